import type { CheckoutData, CheckoutState } from './checkout-state'
import { movedPickup, wantsDelivery } from './fulfillment'

export const paidAnotherStore =
  'التحويل الذي سجّلته من قبل كان لمتجر آخر، ولا يدفع هذا الطلب. إن كنت قد حوّلت المبلغ فاطلب من ذلك المتجر إعادته.'

/** What the customer chose and cannot have any more: the order would go somewhere else. */
export function movedChoice(data: CheckoutData, chosen: CheckoutState) {
  const { preview, addresses, address, fulfillments } = data
  const [branch] = movedPickup(preview.merchants, chosen.fulfillments)
  if (branch) return `الفرع الذي اخترته لم يعد متاحًا، وطلبك الآن من «${branch}». راجع طريقة الاستلام قبل التأكيد.`
  const isGone = chosen.addressId !== null && addresses.every(one => one.id !== chosen.addressId)
  return isGone && address && wantsDelivery(fulfillments)
    ? `العنوان الذي اخترته لم يعد محفوظًا، والتوصيل الآن إلى «${address.label}». راجعه قبل التأكيد.`
    : ''
}
