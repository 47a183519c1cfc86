import type { CheckoutMerchantPreview, CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import type { CheckoutRepository } from '@/data/cart/checkout/checkout-repository'
import { type CustomerAddressModel, isOnMap } from '@/data/profile/customer-address'
import {
  branchDeliversNothing,
  checkoutProblem,
  couponProblem,
  deliveryUnavailable,
  isAddressMissing,
  isCouponRefused,
  isDeliveryUnsupported,
} from './checkout-errors'
import {
  allPickup,
  type Fulfillments,
  possibleFulfillments,
  pricedFulfillments,
  selectionsFor,
  serviceOf,
  wantsDelivery,
} from './fulfillment'

interface PricingInput {
  /** Those who are known to have parts in the cart; nobody before the first quote. */
  merchants: readonly CheckoutMerchantPreview[]
  fulfillments: Fulfillments
  address: CustomerAddressModel | null
  /** Whether it can be delivered to that address. */
  hasAddress: boolean
  cityId: number | null
  districtId: number | null
  couponCode: string | null
}

/** A quote, with exactly what it is for. */
export interface PricedCart extends Omit<PricingInput, 'merchants'> {
  preview: CheckoutPreviewModel
  /** Why the coupon, or the delivery, that was asked for is not in it. */
  couponNotice: string
  deliveryNotice: string
}

type Ask = CheckoutRepository['checkoutPreview']
type Request = PricingInput & Pick<PricedCart, 'couponNotice' | 'deliveryNotice'>

export const isDeliverable = (address: CustomerAddressModel | null) =>
  address !== null && isOnMap(address) && (address.deliveryAvailable || address.cityId !== null)

/**
 * Prices the cart the way the customer wants it. Who sells and what they can do is known only from a quote, so a choice
 * that the first one did not meet is asked for once more.
 */
export async function priceCart(ask: Ask, input: PricingInput): Promise<PricedCart> {
  const first = await price(ask, { ...input, couponNotice: '', deliveryNotice: '' })
  const { merchants } = first.preview
  // That one store does not deliver says nothing of the others.
  const isOneStores =
    first.deliveryNotice === branchDeliversNothing &&
    merchants.some(one => !serviceOf(one, input.fulfillments[one.organizationId]?.branchId).delivery)
  const wanted = isOneStores ? input : first
  const fulfillments = possibleFulfillments(merchants, wanted.fulfillments, wanted.hasAddress)
  const priced = pricedFulfillments(merchants, fulfillments, wanted.hasAddress)
  if (JSON.stringify(priced) === JSON.stringify(fulfillments)) return { ...first, fulfillments }
  const second = await price(ask, { ...first, hasAddress: wanted.hasAddress, merchants, fulfillments })
  return {
    ...second,
    fulfillments: pricedFulfillments(second.preview.merchants, second.fulfillments, second.hasAddress),
  }
}

/** Leaves out what the server refuses, and says so, rather than having nothing to show. */
async function price(ask: Ask, request: Request): Promise<Request & { preview: CheckoutPreviewModel }> {
  const { merchants, fulfillments, address, hasAddress, cityId, districtId, couponCode } = request
  try {
    const preview = await ask({
      // Not everybody in the cart may deliver: whoever is not known yet is asked for the usual way.
      fulfillmentMethod: merchants.length && hasAddress && wantsDelivery(fulfillments) ? 'delivery' : 'pickup',
      providerSelections: selectionsFor(merchants, fulfillments, hasAddress),
      addressId: hasAddress ? address?.checkoutAddressId : null,
      customerAddressId: hasAddress ? address?.id : null,
      cityId,
      districtId,
      couponCode,
    })
    return { ...request, preview }
  } catch (error) {
    const less = withoutTheRefused(request, error)
    if (less) return price(ask, less)
    throw error
  }
}

function withoutTheRefused(request: Request, error: unknown): Request | null {
  if (request.couponCode && isCouponRefused(error)) {
    return { ...request, couponCode: null, couponNotice: couponProblem(error) }
  }
  if (!request.hasAddress) return null
  if (isDeliveryUnsupported(error)) {
    const deliveryNotice = wantsDelivery(request.fulfillments) ? checkoutProblem(error, null) : ''
    // To another address it may go, so it waits for one.
    if (deliveryNotice === deliveryUnavailable) return { ...request, hasAddress: false }
    return { ...request, hasAddress: false, fulfillments: allPickup(request.fulfillments), deliveryNotice }
  }
  return isAddressMissing(error) ? { ...request, hasAddress: false, address: null } : null
}
