import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { mapLink } from '@/core/places/map-link'
import { type JsonMap, toNumber, toText } from '@/core/read/read'
import type { DayHours } from '@/core/time/week-hours'
import type { MerchantBranchModel } from './models/branch'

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

export const storeBody = ({ displayName, ...texts }: StoreValues) => ({
  displayName: displayName.trim(),
  ...optionalTexts(storeTexts, texts),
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

export function policiesBody({
  businessCategoryCode,
  averagePreparationMinutes,
  warrantyPolicyText,
  returnPolicyText,
  deliveryPolicyText,
  minOrderAmount,
  emptied,
  ...rest
}: PolicyValues) {
  const ifEmptied = (name: OptionalPolicy) => (emptied?.(name) ? null : undefined)
  return {
    ...nothingLeft(rest),
    businessCategoryCode: businessCategoryCode.trim() || ifEmptied('businessCategoryCode'),
    averagePreparationMinutes: averagePreparationMinutes ?? ifEmptied('averagePreparationMinutes'),
    warrantyPolicyText: warrantyPolicyText.trim(),
    returnPolicyText: returnPolicyText.trim(),
    deliveryPolicyText: deliveryPolicyText.trim(),
    minOrderAmount: minOrderAmount ?? ifEmptied('minOrderAmount'),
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

export function locationBody(location: LocationValues) {
  const { addressLine1, latitude, longitude, cityId, districtId, areaId, ...rest } = location
  if (!describesPlace(addressLine1)) throw new Error('اكتب وصفًا واضحًا لموقع المتجر أو الفرع')
  return {
    ...nothingLeft(rest),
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

const lastDigits = (phone: unknown) => normalizeDigits(toText(phone)).replace(/\D/g, '').slice(-7)

/**
 * Whether a branch is the one that was sent, in all that both tell. Its hours are compared by nobody, and the first branch
 * becomes the head office whatever was sent.
 */
export function isSameBranch(branch: MerchantBranchModel, sent: JsonMap) {
  const { latitude, longitude } = branch
  const held: JsonMap = {
    ...branch,
    addressLine1: branch.addressLabel,
    phone: lastDigits(branch.phone),
    latitude: latitude?.toFixed(5),
    longitude: longitude?.toFixed(5),
  }
  const wanted: JsonMap = {
    ...sent,
    // A branch without one takes its organisation's.
    phone: lastDigits(sent.phone) || undefined,
    latitude: toNumber(sent.latitude)?.toFixed(5),
    longitude: toNumber(sent.longitude)?.toFixed(5),
  }
  const names = ['branchName', 'cityId', 'addressLine1', 'phone', 'email', 'latitude', 'longitude']
  const services = ['supportsPickup', 'supportsDelivery', 'supportsInstallation', 'supportsMobileService']
  return [...names, ...services].every(name => !wanted[name] || toText(held[name]) === toText(wanted[name]))
}

/** Without the opening hours, which an edit sends on their own. */
export function branchBody(branch: BranchValues) {
  const { branchName, cityId, latitude, longitude, isHeadOffice, ...others } = branch
  const { supportsPickup, supportsDelivery, supportsInstallation, supportsMobileService, ...texts } = others
  const { email, phone, addressLine1: _address, businessHours, emptied, ...rest } = texts
  const { addressLine1, ...contact } = optionalTexts(['email', 'phone', 'addressLine1'], texts)
  return {
    ...nothingLeft(rest),
    branchName: branchName.trim(),
    name: branchName.trim(),
    cityId,
    ...contact,
    ...Object.fromEntries(addressKeys.map(key => [key, addressLine1])),
    ...{ supportsPickup, supportsDelivery, supportsInstallation, supportsMobileService, isHeadOffice },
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
