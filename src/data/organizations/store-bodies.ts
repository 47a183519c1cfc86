import { mapLink } from '@/core/places/map-link'
import type { DayHours } from '@/core/time/week-hours'

/** Pass `form.emptied`: a blank field is left out of a request, unless the person removed what stood in it. */
interface Emptied<Name> {
  emptied?: (name: Name) => boolean
}

function optionalTexts<Name extends string>(names: readonly Name[], values: { [N in Name]?: string } & Emptied<Name>) {
  const texts = names.map(name => [name, values[name]?.trim() ?? ''] as const)
  return Object.fromEntries(texts.filter(([name, text]) => text || values.emptied?.(name)))
}

const storeTexts = [
  ...['legalName', 'primaryPhone', 'contactEmail', 'whatsappPhone', 'commercialRegistration'],
  ...['logoUrl', 'coverUrl', 'vacationMessage'],
] as const
type StoreText = (typeof storeTexts)[number]

export type StoreValues = { displayName: string } & { [Name in StoreText]?: string } & Emptied<StoreText>

export const storeBody = (store: StoreValues) => ({
  displayName: store.displayName.trim(),
  ...optionalTexts(storeTexts, store),
})

type OptionalPolicy = 'businessCategoryCode' | 'averagePreparationMinutes' | 'minOrderAmount'

export interface PolicyValues extends Emptied<OptionalPolicy> {
  businessCategoryCode: string
  averagePreparationMinutes: number | null
  warrantyPolicyText: string
  returnPolicyText: string
  deliveryPolicyText: string
  minOrderAmount: number | null
}

export function policiesBody(policies: PolicyValues) {
  const ifEmptied = (name: OptionalPolicy) => (policies.emptied?.(name) ? null : undefined)
  return {
    businessCategoryCode: policies.businessCategoryCode.trim() || ifEmptied('businessCategoryCode'),
    averagePreparationMinutes: policies.averagePreparationMinutes ?? ifEmptied('averagePreparationMinutes'),
    warrantyPolicyText: policies.warrantyPolicyText.trim(),
    returnPolicyText: policies.returnPolicyText.trim(),
    deliveryPolicyText: policies.deliveryPolicyText.trim(),
    minOrderAmount: policies.minOrderAmount ?? ifEmptied('minOrderAmount'),
  }
}

export interface LocationValues {
  addressLine1: string
  latitude: number
  longitude: number
  cityId?: number | null
  districtId?: number | null
  areaId?: number | null
}

export const describesPlace = (address: string) => address.trim().length >= 5

export function locationBody({ addressLine1, latitude, longitude, cityId, districtId, areaId }: LocationValues) {
  if (!describesPlace(addressLine1)) throw new Error('اكتب وصفًا واضحًا لموقع المتجر أو الفرع')
  return {
    latitude,
    longitude,
    addressLine1: addressLine1.trim(),
    cityId: cityId ?? undefined,
    districtId: districtId ?? undefined,
    areaId: areaId ?? undefined,
  }
}

export interface BranchValues extends Emptied<'email' | 'phone' | 'addressLine1'> {
  branchName: string
  addressLine1: string
  email: string
  phone: string
  cityId: number
  latitude: number | null
  longitude: number | null
  isHeadOffice: boolean
  supportsPickup: boolean
  supportsDelivery: boolean
  supportsInstallation: boolean
  supportsMobileService: boolean
  businessHours: readonly DayHours[]
}

/** Versions of the server read a branch's address under different keys. */
const addressKeys = ['addressLine1', 'address_line_1', 'address', 'addressLabel', 'formattedAddress', 'locationAddress']

/** Without the opening hours, which an edit sends on their own. */
export function branchBody(branch: BranchValues) {
  const { latitude, longitude } = branch
  const { addressLine1, ...contact } = optionalTexts(['email', 'phone', 'addressLine1'], branch)
  return {
    branchName: branch.branchName.trim(),
    name: branch.branchName.trim(),
    cityId: branch.cityId,
    ...contact,
    ...Object.fromEntries(addressKeys.map(key => [key, addressLine1])),
    supportsPickup: branch.supportsPickup,
    supportsDelivery: branch.supportsDelivery,
    supportsInstallation: branch.supportsInstallation,
    supportsMobileService: branch.supportsMobileService,
    isHeadOffice: branch.isHeadOffice,
    latitude: latitude ?? undefined,
    longitude: longitude ?? undefined,
    mapUrl: latitude === null || longitude === null ? undefined : mapSearchLink(latitude, longitude),
  }
}

function mapSearchLink(latitude: number, longitude: number) {
  return mapLink({ latitude, longitude }, degrees => (Number.isInteger(degrees) ? degrees.toFixed(1) : String(degrees)))
}

export const hoursBody = (week: readonly DayHours[]) =>
  week.map(({ dayOfWeek, openTime, closeTime, isClosed }) =>
    isClosed ? { dayOfWeek, isClosed } : { dayOfWeek, openTime, closeTime, isClosed },
  )
