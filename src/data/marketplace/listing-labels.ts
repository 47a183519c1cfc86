import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { type ListingSummary, priceBefore, priceToPay } from './listing-summary'

// What the marketplace says of an offer, the same on every page.

export const isWorkshop = ({ providerType }: Pick<ListingSummary, 'providerType'>) => providerType === 'WORKSHOP'

/** The price that the customer pays, and the one before the sale when there is a sale. */
export function priceLabels(listing: ListingSummary, quantity = 1) {
  const before = priceBefore(listing)
  return {
    price: formatMoney(priceToPay(listing) * quantity, listing.currency),
    oldPrice: before === null ? null : formatMoney(before * quantity, listing.currency),
  }
}

export function providerTypeLabel({ providerType }: ListingSummary) {
  return providerType === 'WORKSHOP' ? 'ورشة' : providerType === 'MERCHANT' ? 'متجر' : 'متجر/ورشة'
}

const conditions: Record<string, string> = { NEW: 'جديدة', USED: 'مستعملة', REFURBISHED: 'مجددة' }

export const conditionLabel = ({ condition, conditionText }: ListingSummary) =>
  conditions[condition] ?? (conditionText || 'غير محدد')

export function warrantyLabel({ warrantyDays: days }: ListingSummary) {
  if (days <= 0) return 'بدون ضمان'
  if (days < 30) return counted(days, 'يوم ضمان', 'أيام ضمان')
  return days < 365
    ? counted(Math.round(days / 30), 'شهر ضمان', 'أشهر ضمان')
    : counted(Math.round(days / 365), 'سنة ضمان', 'سنوات ضمان')
}

export function customerAvailabilityLabel({ availableQuantity: count }: ListingSummary) {
  if (count <= 0) return 'غير متوفر حاليًا'
  return count <= 3 ? `متاح ${count} فقط` : `متاح ${count}`
}

/** Empty when nobody knows how far it is. */
export function distanceLabel({ distanceKm: km }: ListingSummary) {
  if (km <= 0) return ''
  if (km < 1) return `${Math.round(km * 1000)} م منك`
  return `${km < 10 ? km.toFixed(1) : Math.round(km)} كم منك`
}

const unknownPlace = 'موقع المزود غير محدد'

export function customerLocationLabel({ branchName, districtName, cityName, addressLabel }: ListingSummary) {
  const names = new Set([branchName, districtName, cityName].filter(Boolean))
  return [...names].join(' • ') || addressLabel || unknownPlace
}

export function customerProviderLine(listing: ListingSummary) {
  const place = customerLocationLabel(listing)
  const parts = [listing.providerName, providerTypeLabel(listing), place !== unknownPlace && place]
  return [...parts, distanceLabel(listing)].filter(Boolean).join(' • ')
}

export const ratingLabel = ({ rating, reviewCount }: ListingSummary) =>
  rating > 0 ? `${rating.toFixed(1)} (${reviewCount})` : 'دون تقييمات'

type Services = Pick<ListingSummary, 'supportsPickup' | 'supportsDelivery' | 'supportsInstallation'>

export function serviceLabel({ supportsPickup, supportsDelivery, supportsInstallation }: Services) {
  if (supportsInstallation) return supportsDelivery ? 'توصيل وتركيب' : 'تركيب متاح'
  if (supportsDelivery) return 'توصيل متاح'
  return supportsPickup ? 'استلام من الفرع' : 'تواصل مع البائع'
}
