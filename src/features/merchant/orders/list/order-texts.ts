import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { isPaid, refusedProofNote } from '@/data/merchant/orders/order-rules'

export const orderName = (order: MerchantOrderModel) => order.orderNumber.trim() || order.id
export const customerIn = (order: MerchantOrderModel) => order.customerName.trim() || 'عميل غير معروف'
export const totalText = (order: MerchantOrderModel) => formatMoney(order.total, order.currency)
export const deliveryFeeText = (order: MerchantOrderModel) => formatMoney(order.deliveryFee, order.currency)

/** The first two lines of an order; what follows them is only counted. */
export const itemsText = ({ items }: MerchantOrderModel) =>
  items
    .slice(0, 2)
    .map(item => `${item.productName}\u00a0×${item.quantity}`)
    .join('، ')

export const moreItemsText = ({ items }: MerchantOrderModel) =>
  items.length > 2 && `+${counted(items.length - 2, 'منتج', 'منتجات')}`

export function paymentBadge(order: MerchantOrderModel) {
  if (order.isPayAtReceipt)
    return { label: order.usesAccountAtReceipt ? 'تحويل وقت الاستلام' : 'تحصيل نقدي', tone: 'success' } as const
  if (refusedProofNote(order)) return { label: 'السند مرفوض', tone: 'error' } as const
  if (order.hasPaymentProof) return { label: 'السند مرفوع', tone: 'success' } as const
  return !isPaid(order) && !order.isFinal && ({ label: 'بانتظار السند', tone: 'error' } as const)
}
