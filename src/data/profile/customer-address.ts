import { nothingLeft } from '@/core/http/body'
import { first, firstText, firstWhole, type JsonMap, toMap, toNumber, toWhole } from '@/core/read/read'
import { firstFlag } from '@/core/read/records'
import { DeliveryCoverageModel } from './delivery-coverage'

// The server has one text for everything that a driver should know beside the street. We write it in lines, and read
// them out of it again.
const landmarkLine = 'أقرب معلم: '
const notesLine = 'ملاحظات للسائق: '
const secondPhoneLine = 'رقم بديل: '
export const vehicleLine = 'مركبة العميل: '
export const chosenOnMap = 'تم اختيار عنوان الشحن من الخريطة.'

/** What can only be the beginning of the notes. */
const notesBegin = (line: string) => [notesLine, vehicleLine, chosenOnMap].some(words => line.startsWith(words))

const typeLabels: Partial<Record<string, string>> = { HOME: 'المنزل', WORK: 'العمل' }
/** What kind of address it is, and its name until the person gives it one. */
export const addressTypeLabel = (type: string) => typeLabels[type] ?? 'عنوان آخر'
/** A saved address has no other word for its kind than its name. */
const typeNamed = (label: string) => Object.keys(typeLabels).find(type => typeLabels[type] === label) ?? 'OTHER'

/** An address as the person gives it. */
export interface CustomerAddressPayload {
  label: string
  recipientName: string
  phone: string
  alternativePhone: string
  cityId: number
  districtId: number | null
  areaId: number | null
  addressLine1: string
  addressLine2: string
  landmark: string
  deliveryNotes: string
  latitude: number | null
  longitude: number | null
  isDefault: boolean
}

export const CustomerAddressPayload = {
  toApi({ label, recipientName, phone, addressLine1, ...more }: CustomerAddressPayload) {
    const { addressLine2, landmark, deliveryNotes, alternativePhone, ...where } = more
    const { cityId, districtId, areaId, latitude, longitude, isDefault, ...rest } = where
    const marked = (mark: string, text: string) => text.trim() && mark + text.trim()
    const notes = deliveryNotes.trim()
    const lines = [
      addressLine2.trim(),
      marked(landmarkLine, landmark),
      // Notes that follow the building directly would be read as a part of it.
      landmark.trim() || notesBegin(notes) ? notes : marked(notesLine, notes),
      marked(secondPhoneLine, alternativePhone),
    ].filter(Boolean)
    return {
      ...nothingLeft(rest),
      label: label.trim() || 'عنوان',
      recipientName: recipientName.trim(),
      phone: phone.trim(),
      cityId,
      districtId,
      areaId,
      addressLine1: addressLine1.trim(),
      addressLine2: lines.join('\n') || null,
      latitude,
      longitude,
      isDefault,
    }
  },
}

/** Takes the marked lines out of the text; what stands after the landmark are the notes. */
function readLines(text: string) {
  const lines = text.split('\n')
  const take = (mark: string) => {
    const at = lines.findIndex(line => line.startsWith(mark))
    return at < 0 ? undefined : { at, text: lines.splice(at, 1)[0]?.slice(mark.length).trim() ?? '' }
  }
  const alternativePhone = take(secondPhoneLine)?.text ?? ''
  const landmark = take(landmarkLine)
  const notesAt = landmark?.at ?? lines.findIndex(notesBegin)
  const notes = notesAt < 0 ? '' : lines.splice(notesAt).join('\n').trim()
  return {
    addressLine2: lines.join('\n').trim(),
    landmark: landmark?.text ?? '',
    deliveryNotes: notes.startsWith(notesLine) ? notes.slice(notesLine.length) : notes,
    alternativePhone,
  }
}

/** One of the places where a customer's parts are delivered. */
export type CustomerAddressModel = ReturnType<typeof CustomerAddressModel.fromApi>

export const CustomerAddressModel = {
  fromApi(map: JsonMap) {
    const addressId = firstWhole(map, 'id', 'addressId')
    const id = firstText(map, 'public_id', 'id')
    const nameOf = (part: string, ...keys: string[]) =>
      firstText(map, ...keys) || firstText(toMap(map[part]), 'nameAr', 'name_ar', 'name')
    const cityName = nameOf('city', 'governorate_name', 'city_name', 'cityName')
    const districtName = nameOf('district', 'district_name', 'districtName')
    const areaName = nameOf('area', 'area_name', 'areaName')
    const addressLine1 = firstText(map, 'address_line_1', 'addressLine1')
    const lines = readLines(firstText(map, 'address_line_2', 'addressLine2'))
    const landmark = firstText(map, 'landmark') || lines.landmark
    const coverage = coverageOf(map)
    const label = firstText(map, 'label') || 'عنوان'
    return {
      id,
      addressId,
      label,
      addressType: firstText(map, 'address_type') || typeNamed(label),
      locationSource: firstText(map, 'location_source') || 'MANUAL',
      recipientName: firstText(map, 'recipient_name'),
      phone: firstText(map, 'phone'),
      alternativePhone: firstText(map, 'alternative_phone') || lines.alternativePhone,
      cityId: firstWhole(map, 'governorate_id', 'city_id'),
      districtId: firstWhole(map, 'district_id'),
      areaId: firstWhole(map, 'area_id'),
      cityName,
      districtName,
      areaName,
      addressLine1,
      addressLine2: lines.addressLine2,
      landmark,
      deliveryNotes: firstText(map, 'delivery_notes') || lines.deliveryNotes,
      latitude: toNumber(map.latitude),
      longitude: toNumber(map.longitude),
      isDefault: firstFlag(map, 'is_default'),
      deliveryAvailable: coverage.available,
      coverage,
      fullAddress: [addressLine1, lines.addressLine2, landmark].filter(Boolean).join('، '),
      locationLabel: [cityName, districtName, areaName].filter(Boolean).join(' - '),
      /** The address's identifier in an order. */
      checkoutAddressId: addressId ?? toWhole(id),
    }
  },
}

export const isOnMap = ({ latitude, longitude }: CustomerAddressModel) => latitude !== null && longitude !== null

const coverageKeys = [
  'is_delivery_available',
  'isDeliveryAvailable',
  'delivery_coverage_status',
  'deliveryCoverageStatus',
]

/** An address about whose coverage nothing at all is said counts as served. */
function coverageOf(address: JsonMap) {
  const rule = toMap(first(toMap(address.city), 'deliveryFee', 'delivery_fee'))
  const told = coverageKeys.some(key => Object.hasOwn(address, key)) || Object.keys(rule).length > 0
  const either = (ofAddress: string[], ofRule: string[]) => first(address, ...ofAddress) ?? first(rule, ...ofRule)
  return DeliveryCoverageModel.fromApi({
    available:
      either(['is_delivery_available', 'isDeliveryAvailable'], ['isDeliveryAvailable', 'is_delivery_available']) ??
      (told ? null : true),
    status: first(address, 'delivery_coverage_status'),
    reasonCode: first(address, 'delivery_coverage_reason'),
    feeAmount: either(['delivery_fee_amount', 'deliveryFeeAmount'], ['deliveryFee', 'delivery_fee']),
    currency: either(['delivery_currency', 'deliveryCurrency'], ['currency']),
    minOrderAmount: first(address, 'minimum_order_amount'),
    estimatedMinMinutes: first(address, 'estimated_min_minutes'),
    estimatedMaxMinutes: first(address, 'estimated_max_minutes'),
    estimatedMinDays: first(rule, 'estimatedMinDays'),
    estimatedMaxDays: first(rule, 'estimatedMaxDays'),
  })
}
