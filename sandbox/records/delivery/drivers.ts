/*
 * Holds the drivers of all stores, and ties a driver's record to the account of the person who
 * drives. Records come from the seed, from a store's request through `addDriver`, or from a team
 * membership through `keepMembersDriver`. All three build them with `driverOf` and share the one
 * list per world, where a record is suspended rather than removed.
 */
import { cast, castId, type Person, personWithPhone } from '../../seed/people'
import type { Member, Organization } from '../../seed/providers/organizations'
import { invalid, refuse, textOf } from '../../server/reply'
import { nextId, perWorld, type World } from '../../server/world'
import { addPerson } from '../users'

export interface Driver {
  id: number
  publicId: string
  /** Nothing: the driver has no account, and the store or the office moves the shipments. */
  personId: string | null
  organizationId: number
  branchId: number
  name: string
  phone: string
  vehicleType: string
  vehiclePlate: string
  driverType: 'INTERNAL'
  /**
   * `carrierOf` in the shipments refuses a driver who is not ACTIVE.
   */
  status: 'ACTIVE' | 'SUSPENDED'
  isAvailable: boolean
}

export const shippingCompanies = [
  { id: 1, nameAr: 'السريع للشحن', phone: '+967771300010' },
  { id: 2, nameAr: 'قوافل سبأ للنقل', phone: '+967733300020' },
]

export type ShippingCompany = (typeof shippingCompanies)[number]

/** A shipment's method follows from its carrier. */
export const deliveryMethods = [
  { id: 1, code: 'DRIVER', title: 'موصل المتجر' },
  { id: 2, code: 'SHIPPING_COMPANY', title: 'شركة شحن' },
]

/**
 * `own` is spread last, so what the caller gives wins over the defaults.
 */
const driverOf = (id: number, own: Pick<Driver, 'organizationId' | 'branchId' | 'name'> & Partial<Driver>): Driver => ({
  id,
  publicId: `drv-${id}`,
  personId: null,
  phone: '',
  vehicleType: '',
  vehiclePlate: '',
  driverType: 'INTERNAL',
  status: 'ACTIVE',
  isAvailable: true,
  ...own,
})

export const drivers = perWorld(() => {
  // The organisation is read off the branch number: 112 / 10 rounds down to 11. Driver 2 gets the
  // plate number 20,411 + 2 × 733 = 21,877. The phone has room for a one-digit id only.
  const seed = (id: number, branchId: number, name: string, vehicleType: string, own: Partial<Driver> = {}) =>
    driverOf(id, {
      organizationId: Math.floor(branchId / 10),
      branchId,
      name,
      phone: `+96777400000${id}`,
      vehicleType,
      vehiclePlate: `1-${20_411 + id * 733}`,
      ...own,
    })
  return [
    seed(1, 111, cast.driver[1], 'دراجة نارية', { personId: castId('driver'), phone: cast.driver[0] }),
    seed(2, 112, 'عادل منصور الوصابي', 'باص صغير'),
    seed(3, 113, 'رامي هزاع الحكيمي', 'دراجة نارية', { isAvailable: false }),
    seed(4, 111, 'جميل أحمد العنسي', 'سيارة', { status: 'SUSPENDED', isAvailable: false }),
    seed(5, 121, 'أنور صالح الخولاني', 'دراجة نارية'),
    seed(6, 131, 'وضاح علي باوزير', 'سيارة'),
    seed(7, 141, 'مختار سيف الأديمي', 'شاحنة صغيرة'),
  ]
})

export const driversOf = (world: World, organizationId: number) =>
  drivers(world).filter(one => one.organizationId === organizationId)

/** A new driver of the head office, from the request's body. With a phone they can sign in. */
export function addDriver(world: World, organization: Organization, sent: Record<string, unknown>) {
  const name = textOf(sent.fullName) || invalid('أدخل اسم الموصل')
  // Keeps the last nine digits, so spaces, a leading 0 and a typed country code all drop out.
  // Without a phone this stays empty, and both checks below are skipped.
  const phone = textOf(sent.phone) && `+967${textOf(sent.phone).replace(/\D/g, '').slice(-9)}`
  if (phone && !/^\+9677\d{8}$/.test(phone)) invalid('رقم جوال الموصل غير صحيح')
  // Looks through the drivers of every store, suspended ones too, not just this store's.
  if (phone && drivers(world).some(one => one.phone === phone))
    refuse(409, 'DRIVER_EXISTS', 'يوجد موصل مسجل بهذا الرقم')
  // Comes before `driverAccount`, so a store without a head office is refused before any account
  // is made or changed.
  const headOffice = organization.branches.find(one => one.isHeadOffice) ?? refuse(409, 'NO_BRANCH', 'أضف فرعًا أولًا')
  const driver = driverOf(nextId(world), {
    personId: phone ? driverAccount(world, phone, name).id : null,
    organizationId: organization.id,
    branchId: headOffice.id,
    name,
    phone,
    vehicleType: textOf(sent.vehicleType),
    vehiclePlate: textOf(sent.vehiclePlate),
    isAvailable: sent.isAvailable !== false,
  })
  drivers(world).push(driver)
  return driver
}

/** Whoever drives for a team has a driver's record with it, and is sent nowhere once they have left. */
export function keepMembersDriver(world: World, person: Person, duty?: { organization: Organization; member: Member }) {
  // The record is found by person alone, whichever organisation it belongs to.
  const own = drivers(world).find(one => one.personId === person.id)
  if (!duty) {
    if (own) own.status = 'SUSPENDED'
    return
  }
  // A record that a store entered under the same phone is taken over instead of doubled. The test
  // for a phone matters: drivers without one have an empty string there, and would match a person
  // without one.
  const known = own ?? drivers(world).find(one => person.phone && one.phone === person.phone)
  const { organization, member } = duty
  const { branches } = organization
  // The first branch of the member decides; a member with no branches, or with one the
  // organisation does not have, goes to the head office.
  const branch =
    branches.find(({ id }) => id === member.branches?.[0]?.branchId) ?? branches.find(one => one.isHeadOffice)
  if (!branch) return
  // The zeros last only until the assignment below, which fills in the real organisation and
  // branch.
  const driver = known ?? driverOf(nextId(world), { organizationId: 0, branchId: 0, name: person.name })
  const { id: personId, phone } = person
  // Also moves a known record over from another organisation, and makes a suspended one active
  // again.
  Object.assign(driver, { personId, phone, organizationId: organization.id, branchId: branch.id, status: 'ACTIVE' })
  if (!known) drivers(world).push(driver)
}

function driverAccount(world: World, phone: string, name: string) {
  const person = personWithPhone(world, phone) ?? addPerson(world, { phone, name, roles: [] })
  // The customer role gives way to the driver's, and the set keeps a repeated call from adding it
  // twice.
  person.roles = [...new Set([...person.roles.filter(role => role !== 'customer'), 'driver'])]
  person.permissions = [
    ...new Set([...person.permissions, 'delivery.shipments.assigned', 'delivery.shipments.status.update']),
  ]
  return person
}
