/*
 * Reads the server's quote into a typed preview and fills in whatever it leaves out.
 * CheckoutPreviewModel.fromMap hands each nested list to its own reader for merchants, branches,
 * items, changes or payment options, so callers get lists and defaults instead of gaps. Sums over
 * the merchants stand in for a subtotal or delivery fee that was not sent. quoteExpired then
 * judges the finished preview by its expiry alone.
 */
import { sumOf } from '@/core/format/amounts'
import {
  first,
  firstAmount,
  firstText,
  type JsonMap,
  toDate,
  toMap,
  toMaps,
  toNumber,
  toText,
  toTruth,
  toWhole,
} from '@/core/read/read'

/**
 * The default applies only when none of the keys is there. A value that is present but does not
 * read as true gives false, even where the default is true.
 */
function flag(map: JsonMap, missing: boolean, ...keys: string[]) {
  const value = first(map, ...keys)
  return value === undefined ? missing : toTruth(value) === true
}

export type CheckoutBranchOption = ReturnType<typeof readBranch>
/**
 * A branch that says nothing offers pickup but no delivery, so delivery has to be stated outright.
 */
const readBranch = (map: JsonMap) => ({
  id: firstText(map, 'id'),
  name: firstText(map, 'name', 'branchName') || 'فرع',
  cityName: firstText(map, 'cityName'),
  supportsPickup: flag(map, true, 'supportsPickup', 'supports_pickup'),
  supportsDelivery: flag(map, false, 'supportsDelivery', 'supports_delivery'),
  distanceLabel: firstText(map, 'distance_label'),
  deliveryEstimateLabel: firstText(map, 'delivery_estimate_label'),
})

export type CheckoutItemPreview = ReturnType<typeof readItem>
/**
 * A line without a readable quantity counts as one piece.
 */
const readItem = (map: JsonMap) => ({
  title: firstText(map, 'title') || 'قطعة',
  quantity: toWhole(map.quantity) ?? 1,
  unitPrice: firstAmount(map, 'unit_price'),
  total: firstAmount(map, 'total'),
})

/** What one merchant will do: from which branch, how it gets to the customer, and for how much. */
export type CheckoutMerchantPreview = ReturnType<typeof readMerchant>

/**
 * Makes one merchant usable even from a sparse quote: it ends up with at least one fulfillment
 * option and at least one branch.
 */
function readMerchant(map: JsonMap) {
  const organizationId = firstText(map, 'organization_id')
  const selectedBranchId = firstText(map, 'selected_branch_id')
  const sentOptions = Array.isArray(map.fulfillment_options) ? map.fulfillment_options : []
  // Upper case makes "pickup" match the checks below, and blank entries fall out so that they do
  // not count as an option.
  const named = sentOptions.map(one => toText(one).toUpperCase()).filter(Boolean)
  // An absent list, one that is no array and one with only blanks are treated alike: both ways are
  // offered. A list with just DELIVERY stays as it is and rules out pickup.
  const fulfillmentOptions = named.length ? named : ['PICKUP', 'DELIVERY']
  const supportsPickup = fulfillmentOptions.includes('PICKUP')
  const supportsDelivery = fulfillmentOptions.includes('DELIVERY')
  const branches = toMaps(map.eligible_branches).map(readBranch)
  // Takes the place of the eligible branches when the server lists none, so there is still
  // something to choose. Its id is the selected branch or, failing that, the organization, and it
  // offers what the merchant as a whole offers.
  const onlyBranch: CheckoutBranchOption = {
    id: selectedBranchId || organizationId,
    name: firstText(map, 'selected_branch_name') || 'الفرع الرئيسي',
    cityName: '',
    supportsPickup,
    supportsDelivery,
    distanceLabel: '',
    deliveryEstimateLabel: '',
  }
  return {
    organizationId,
    organizationName: firstText(map, 'organization_name') || 'متجر',
    selectedBranchId,
    eligibleBranches: branches.length ? branches : [onlyBranch],
    fulfillmentMethod: firstText(map, 'fulfillment_method') || 'DELIVERY',
    fulfillmentOptions,
    supportsPickup,
    supportsDelivery,
    subtotal: firstAmount(map, 'subtotal'),
    discount: firstAmount(map, 'discount'),
    deliveryFee: firstAmount(map, 'delivery_fee'),
    total: firstAmount(map, 'total'),
    distanceMeters: toNumber(first(map, 'distance_meters')),
    distanceLabel: firstText(map, 'distance_label'),
    deliveryFeeRatePerMeter: toNumber(first(map, 'delivery_fee_rate_per_meter')) ?? 50,
    minDeliveryFee: toNumber(first(map, 'min_delivery_fee')),
    maxDeliveryFee: toNumber(first(map, 'max_delivery_fee')),
    deliveryEstimateLabel: firstText(map, 'delivery_estimate_label'),
    items: toMaps(map.items).map(readItem),
  }
}

/** What differs from the cart as the customer filled it. */
export type CheckoutChangeModel = ReturnType<typeof readChange>
/**
 * The title has a fallback because it is shown to the customer, while type and message stay empty
 * when they are not sent.
 */
const readChange = (map: JsonMap) => ({
  type: firstText(map, 'type'),
  title: firstText(map, 'title') || 'قطعة',
  message: firstText(map, 'message'),
})

/** An account to transfer to. */
export type CheckoutPaymentDestination = ReturnType<typeof readDestination>
/**
 * The names of the keys vary, and the first one that is found counts.
 */
const readDestination = (map: JsonMap) => ({
  id: firstText(map, 'id'),
  providerName: firstText(map, 'provider_name', 'bankName'),
  accountName: firstText(map, 'account_name'),
  accountIdentifier: firstText(map, 'account_identifier', 'account_number'),
})

/**
 * destination is the single account the option names and null when there is none. destinations is
 * the list to choose from and is empty, never null.
 */
export interface CheckoutPaymentOption {
  code: string
  paymentMethod: string
  title: string
  subtitle: string
  methodType: string
  requiresProof: boolean
  available: boolean
  unavailableReason: string
  destination: CheckoutPaymentDestination | null
  destinations: readonly CheckoutPaymentDestination[]
}

/**
 * Holds only when toMap hands back the very value it was given, so an absent or malformed entry
 * fails the comparison. It keeps "not sent" apart from a map of blanks, and destination and coupon
 * become null instead of objects with empty fields.
 */
const isMapIn = (map: JsonMap, key: string) => toMap(map[key]) === map[key]

/**
 * An option counts as available unless the server says otherwise, and asks for proof only when the
 * server says so.
 */
const readPaymentOption = (map: JsonMap): CheckoutPaymentOption => ({
  code: firstText(map, 'code'),
  paymentMethod: firstText(map, 'payment_method'),
  title: firstText(map, 'title'),
  subtitle: firstText(map, 'subtitle'),
  methodType: firstText(map, 'method_type'),
  requiresProof: flag(map, false, 'requires_proof'),
  available: flag(map, true, 'available'),
  unavailableReason: firstText(map, 'unavailable_reason'),
  destination: isMapIn(map, 'destination') ? readDestination(toMap(map.destination)) : null,
  destinations: toMaps(first(map, 'destinations', 'platform_accounts')).map(readDestination),
})

/** The server's quote for the cart: the one thing an order can be made of, until it expires. */
export interface CheckoutPreviewModel {
  checkoutToken: string
  /**
   * Null means that no expiry is known, and quoteExpired then never reports the quote as expired.
   */
  quoteExpiresAt: Date | null
  subtotal: number
  discount: number
  deliveryFee: number
  total: number
  currency: string
  coupon: { code: string; discountAmount: number } | null
  merchants: readonly CheckoutMerchantPreview[]
  deliveryEstimateLabel: string
  paymentInstructions: string
  /**
   * False when the server does not mention it, even if changes has entries.
   */
  requiresChangesAcceptance: boolean
  changes: readonly CheckoutChangeModel[]
  warnings: readonly string[]
  paymentOptions: readonly CheckoutPaymentOption[]
  /** The merchants' accounts did not come in time, so none among the options does not mean that there are none. */
  accountsUnread: boolean
  walletBalance: number
  /** When it was asked for, by this device's clock: an order placed after that has taken the cart it speaks of. */
  askedAt: number
}

export const CheckoutPreviewModel = {
  // The caller should pass the time at which the request was sent. The default is the time of
  // reading, which is later by as long as the answer took.
  fromMap(map: JsonMap, askedAt = Date.now()): CheckoutPreviewModel {
    // Read before the rest because both fallback sums below need the merchants' amounts.
    const merchants = toMaps(map.merchants).map(readMerchant)
    const coupon = toMap(map.coupon)
    // Undefined and unreadable are told apart. Without a subtotal, merchants of 3000 and 2000 give
    // 5000, but one that was sent and is no number gives 0. The delivery fee follows the same
    // rule.
    const subtotal = first(map, 'subtotal')
    const deliveryFee = first(map, 'deliveryFee')
    return {
      checkoutToken: firstText(map, 'checkout_token'),
      quoteExpiresAt: toDate(first(map, 'quote_expires_at', 'expires_at')),
      subtotal: subtotal === undefined ? sumOf(merchants, one => one.subtotal) : (toNumber(subtotal) ?? 0),
      discount: firstAmount(map, 'discount'),
      deliveryFee: deliveryFee === undefined ? sumOf(merchants, one => one.deliveryFee) : (toNumber(deliveryFee) ?? 0),
      total: firstAmount(map, 'total', 'grand_total'),
      currency: firstText(map, 'currency') || 'YER',
      coupon: isMapIn(map, 'coupon')
        ? { code: firstText(coupon, 'code'), discountAmount: firstAmount(coupon, 'discount_amount') }
        : null,
      merchants,
      deliveryEstimateLabel: firstText(map, 'delivery_estimate_label'),
      paymentInstructions: firstText(map, 'payment_instructions'),
      requiresChangesAcceptance: flag(map, false, 'requires_changes_acceptance', 'requiresChangesAcceptance'),
      changes: toMaps(map.changes).map(readChange),
      warnings: (Array.isArray(map.warnings) ? map.warnings : []).map(toText).filter(one => one.trim()),
      paymentOptions: toMaps(map.payment_options).map(readPaymentOption),
      accountsUnread: false,
      walletBalance: firstAmount(map, 'wallet_balance'),
      askedAt,
    }
  },
}

/**
 * The instant of expiry itself already counts as expired. A caller can pass now to judge the quote
 * for another moment.
 */
export const quoteExpired = ({ quoteExpiresAt }: Pick<CheckoutPreviewModel, 'quoteExpiresAt'>, now = new Date()) =>
  quoteExpiresAt !== null && quoteExpiresAt <= now
