import { formatNumber, parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { firstCode, firstNumber, firstText, firstWhole, type JsonMap } from '@/core/read/read'
import { hasAllSent, orEmptied } from '@/data/edits'
import { anyIsTrue, entityName, readSpecialties, typedNumber } from './readers'

export type WorkshopService = ReturnType<typeof readService>

function readService(service: JsonMap) {
  return {
    id: firstText(service, 'id'),
    internalId: firstText(service, 'internalId'),
    name: entityName({ ...service, branch: null }) || firstText(service, 'customNameAr') || 'خدمة',
    customNameAr: firstText(service, 'customNameAr'),
    description: firstText(service, 'description'),
    isArchived: firstCode(service, 'status') === 'ARCHIVED',
    priceType: firstText(service, 'priceType') || 'FIXED',
    price: firstNumber(service, 'price'),
    minPrice: firstNumber(service, 'minPrice'),
    maxPrice: firstNumber(service, 'maxPrice'),
    durationMinutes: firstWhole(service, 'durationMinutes', 'estimatedDurationMinutes'),
    /** Empty when every branch offers it. */
    branchId: firstText(service, 'branchId', 'branch.id'),
    branchName: entityName(service.branch),
    catalogId: firstText(service, 'catalogService.id'),
    specialties: readSpecialties(service),
    isMobileAvailable: anyIsTrue(service, 'isMobileAvailable'),
    requiresDiagnosis: anyIsTrue(service, 'requiresDiagnosis'),
  }
}

export const WorkshopService = { fromMap: readService }

export function priceLabel({ priceType, price, minPrice }: WorkshopService) {
  const rials = (amount: number | null) => `${formatNumber(amount ?? 0, { decimals: 2 })} ر.ي`
  if (priceType === 'QUOTE_REQUIRED') return 'حسب المعاينة'
  return priceType === 'STARTING_FROM' ? `يبدأ من ${rials(minPrice ?? price)}` : rials(price)
}

export type ServiceValues = ReturnType<typeof serviceValues>

export const serviceValues = (service = readService({})) => ({
  branchId: service.branchId,
  catalogId: service.catalogId,
  name: service.customNameAr,
  description: service.description,
  specialties: service.specialties,
  priceType: service.priceType,
  price: String(service.price ?? ''),
  minPrice: String(service.minPrice ?? ''),
  maxPrice: String(service.maxPrice ?? ''),
  duration: String(service.durationMinutes ?? 60),
  isMobileAvailable: service.isMobileAvailable,
  requiresDiagnosis: service.requiresDiagnosis,
})

/** What the list shows of a form that was saved. */
export const serviceOf = ({ name, price, minPrice, maxPrice, duration, ...values }: ServiceValues) => ({
  ...values,
  ...(name.trim() && { name: name.trim() }),
  customNameAr: name.trim(),
  price: parseTypedNumber(price),
  minPrice: parseTypedNumber(minPrice),
  maxPrice: parseTypedNumber(maxPrice),
  durationMinutes: parseTypedNumber(duration),
})

/** Of an edit, only its changes. The server keeps what is not sent, so a choice that was taken back is null. */
export function serviceBody({ catalogId, name, specialties, duration, ...values }: Partial<ServiceValues>) {
  const { branchId, description, priceType, price, minPrice, maxPrice, ...flags } = values
  const { isMobileAvailable, requiresDiagnosis, ...rest } = flags
  return {
    ...nothingLeft(rest),
    branchId: orEmptied(branchId),
    serviceId: orEmptied(catalogId),
    specialtyIds: specialties?.ids,
    primarySpecialtyId: orEmptied(specialties?.primary),
    customNameAr: orEmptied(name),
    description: description?.trim(),
    priceType,
    price: typedNumber(priceType === 'FIXED' ? price : minPrice),
    minPrice: typedNumber(minPrice),
    maxPrice: typedNumber(maxPrice),
    currency: priceType && 'YER',
    durationMinutes: typedNumber(duration),
    isMobileAvailable,
    requiresDiagnosis,
  }
}

/** Whether a new service that was sent is this one. */
export const isSameService = (service: WorkshopService, sent: JsonMap) =>
  hasAllSent(serviceBody(serviceValues(service)), sent)
