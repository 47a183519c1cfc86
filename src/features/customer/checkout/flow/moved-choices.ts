import { isOnMap } from '@/data/profile/customer-address'
import { deliveryUnavailable } from './checkout-errors'
import type { CheckoutData, CheckoutState } from './checkout-state'
import { movedPickup, serviceOf, wantsDelivery } from './fulfillment'

export const paidAnotherStore =
  'التحويل الذي سجّلته من قبل كان لمتجر آخر، ولا يدفع هذا الطلب. إن كنت قد حوّلت المبلغ فاطلب من ذلك المتجر إعادته.'

/** What the customer chose and cannot have any more: the order would go somewhere else. */
export function movedChoice(data: CheckoutData, chosen: CheckoutState) {
  const { preview, addresses, address, fulfillments } = data
  const [branch] = movedPickup(preview.merchants, chosen.fulfillments)
  if (branch) return `الفرع الذي اخترته لم يعد متاحًا، وطلبك الآن من «${branch}». راجع طريقة الاستلام قبل التأكيد.`
  const fetched = preview.merchants.find(
    ({ organizationId: id }) => chosen.fulfillments[id]?.mode === 'delivery' && fulfillments[id]?.mode === 'pickup',
  )
  if (fetched) {
    const { name } = serviceOf(fetched).branch ?? {}
    return `التوصيل غير متاح لهذا الطلب، وهو الآن للاستلام من «${name}». راجع طريقة الاستلام قبل التأكيد.`
  }
  if (!address || !wantsDelivery(fulfillments)) return ''
  if (isOnMap(address) && !data.hasAddress) return deliveryUnavailable
  const isGone = chosen.addressId !== null && addresses.every(one => one.id !== chosen.addressId)
  return isGone ? `العنوان الذي اخترته لم يعد محفوظًا، والتوصيل الآن إلى «${address.label}». راجعه قبل التأكيد.` : ''
}
