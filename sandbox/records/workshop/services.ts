/*
 * Holds the services that workshops offer, along with the fixed lists of specialties and catalogue
 * names they refer to. New and edited services take the same path: `changeService` works on a
 * copy, checks it and only then writes to the service. Lookups start from what the caller's access
 * can see, so a service of another organization is reported as not found. Removal archives
 * whatever slots or claims still refer to.
 */
import type { Access } from '../../server/access'
import { addLongList, longListLength } from '../../server/long-lists'
import { invalid, refuse, textOf } from '../../server/reply'
import { nextId, perWorld, type World } from '../../server/world'
import { amountIn, copyFlags, copyTexts, type Sent } from '../organizations/sent'
import { claims } from './claims'

/**
 * Ids come from the position in the text, starting at 1. Services store these ids, so a new name
 * belongs at the end; one put in the middle would shift the meaning of those after it.
 */
const numbered = (names: string) => names.split('، ').map((name, index) => ({ id: index + 1, name }))

export const specialties = numbered('ميكانيكا، فرامل، كهرباء وفحص كمبيوتر، تكييف وتبريد، ميزان وتعليق، سمكرة ودهان')
export const serviceCatalog = numbered(
  'تغيير زيت وفلتر، تغيير فحمات الفرامل، فحص كمبيوتر، صيانة المكيف، وزن أذرعة وترصيص، تغيير بطارية',
)

const priceTypes = ['FIXED', 'STARTING_FROM', 'QUOTE_REQUIRED'] as const

export interface Service {
  id: number
  organizationId: number
  /** Nothing means every branch. */
  branchId: number | null
  /**
   * An id from `serviceCatalog`. It supplies the name when `customNameAr` is empty, so at least
   * one of the two must lead to a name.
   */
  catalogId: number | null
  customNameAr: string
  description: string
  status: 'ACTIVE' | 'ARCHIVED'
  priceType: (typeof priceTypes)[number]
  price: number | null
  minPrice: number | null
  maxPrice: number | null
  durationMinutes: number
  specialtyIds: number[]
  primarySpecialtyId: number | null
  isMobileAvailable: boolean
  requiresDiagnosis: boolean
}

const newService = (id: number, organizationId: number, own: Partial<Service> = {}): Service => ({
  id,
  organizationId,
  branchId: null,
  catalogId: null,
  customNameAr: '',
  description: '',
  status: 'ACTIVE',
  priceType: 'FIXED',
  price: null,
  minPrice: null,
  maxPrice: null,
  durationMinutes: 60,
  specialtyIds: [],
  primarySpecialtyId: own.specialtyIds?.[0] ?? null,
  isMobileAvailable: false,
  requiresDiagnosis: false,
  ...own,
})

/**
 * `price` and `minPrice` carry the same number: `from(6000, 12000)` runs from 6000 to 12000, and
 * `from(8000)` has no upper end.
 */
const from = (price: number, maxPrice: number | null = null) =>
  ({ priceType: 'STARTING_FROM', price, minPrice: price, maxPrice }) as const

export const services = perWorld(() => [
  newService(1, 21, { catalogId: 1, price: 4000, durationMinutes: 30, specialtyIds: [1] }),
  newService(2, 21, { catalogId: 2, ...from(6000, 12000), specialtyIds: [2, 1], description: 'مع فحص الهوبات.' }),
  newService(3, 21, { catalogId: 3, price: 5000, durationMinutes: 45, specialtyIds: [3], isMobileAvailable: true }),
  newService(4, 21, {
    customNameAr: 'توضيب محرك',
    branchId: 211,
    priceType: 'QUOTE_REQUIRED',
    durationMinutes: 120,
    specialtyIds: [1],
    requiresDiagnosis: true,
  }),
  newService(5, 21, { customNameAr: 'تلميع الأنوار', price: 2500, status: 'ARCHIVED' }),
  newService(6, 22, { catalogId: 4, ...from(8000), specialtyIds: [4], isMobileAvailable: true }),
  newService(7, 23, { catalogId: 5, price: 7000, specialtyIds: [5] }),
])

addLongList(world => {
  for (let n = 0; n < longListLength; n++)
    services(world).push(newService(1_000_000 + n, 21, { customNameAr: `خدمة صيانة ${n + 1}`, price: 1000 + n }))
})

export const serviceName = (service: Service) =>
  service.customNameAr || (serviceCatalog.find(one => one.id === service.catalogId)?.name ?? '')

/**
 * A service without a branch takes on the branch being asked about, so the comparison holds
 * everywhere.
 */
export const isOfferedAt = (service: Service, branchId: number) => (service.branchId ?? branchId) === branchId

export const servicesSeenBy = (world: World, access: Access) =>
  services(world).filter(one => one.organizationId === access.organization.id && access.sees(one.branchId))

export const serviceWithId = (world: World, access: Access, id: unknown) =>
  servicesSeenBy(world, access).find(one => String(one.id) === String(id)) ??
  refuse(404, 'SERVICE_NOT_FOUND', 'الخدمة غير موجودة')

export function addService(world: World, access: Access, sent: Sent) {
  // The draft is pushed after `changeService` returns, so a refused one never enters the list.
  const service = changeService(access, newService(nextId(world), access.organization.id), sent)
  services(world).push(service)
  return service
}

/** Changes what was sent, or nothing when any of it is refused. */
export function changeService(access: Access, service: Service, sent: Sent) {
  // Edits go to a copy because a later field may still be refused. Without sent specialties the
  // second spread adds nothing and the old ones stay.
  const changed = { ...service, ...specialtiesIn(sent) }
  // A missing key keeps the branch, while an empty value widens the service to every branch. A
  // named branch must be one the caller may manage.
  if ('branchId' in sent) changed.branchId = sent.branchId ? access.branch(sent.branchId, 'manage').id : null
  if ('serviceId' in sent)
    changed.catalogId = serviceCatalog.find(one => String(one.id) === textOf(sent.serviceId))?.id ?? null
  if ('priceType' in sent)
    changed.priceType = priceTypes.find(type => type === sent.priceType) ?? invalid('اختر طريقة التسعير')
  // A sent null clears a price; a field left out keeps its value.
  for (const field of ['price', 'minPrice', 'maxPrice'] as const)
    if (field in sent) changed[field] = sent[field] === null ? null : amountIn(sent, field, 0)
  changed.durationMinutes = amountIn(sent, 'durationMinutes', service.durationMinutes)
  copyTexts(changed, sent, 'customNameAr', 'description')
  copyFlags(changed, sent, 'isMobileAvailable', 'requiresDiagnosis')
  // Checked after both the catalogue id and the texts are in place: an unknown catalogue id
  // becomes null and is accepted only with a custom name.
  if (!serviceName(changed)) invalid('اختر خدمة أو اكتب اسمًا')
  if (changed.durationMinutes < 5) invalid('المدة لا تقل عن 5 دقائق')
  // Writes into the existing object, so the list and other holders of the service see the change.
  return Object.assign(service, changed)
}

/**
 * Shared by services and technicians. Unknown ids are refused, but an unlisted primary falls back
 * to the first: for [2, 1], primary 1 gives 1 and primary 5 gives 2. An empty list is let through
 * with a null primary.
 */
export function specialtiesIn({ specialtyIds: sentIds, primarySpecialtyId }: Sent) {
  if (!Array.isArray(sentIds)) return undefined
  const specialtyIds = sentIds.map(
    id => specialties.find(one => String(one.id) === String(id))?.id ?? invalid('التخصص المختار غير موجود'),
  )
  const primary = specialtyIds.find(id => String(id) === textOf(primarySpecialtyId))
  return { specialtyIds, primarySpecialtyId: primary ?? specialtyIds[0] ?? null }
}

/**
 * The caller reports whether slots exist. A service that is still referred to stays in the list as
 * archived, so its id keeps resolving.
 */
export function removeService(world: World, service: Service, { hasSlots }: { hasSlots: boolean }) {
  if (hasSlots || claims(world).some(claim => claim.serviceId === service.id)) service.status = 'ARCHIVED'
  else services(world).splice(services(world).indexOf(service), 1)
}
