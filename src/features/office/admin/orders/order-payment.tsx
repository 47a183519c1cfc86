import type { AdminOrder } from '@/data/admin/orders/admin-order'
import { discountText, paymentLook, paymentMethodLabel, refundedText } from '@/data/admin/orders/order-payment'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { isolate } from '@/ui/text/isolate'

/** How an order is paid, whether it is, and what went back. Nothing where the server does not tell it. */
export function OrderPayment({ order }: { order: AdminOrder }) {
  const look = paymentLook(order)
  const method = paymentMethodLabel(order)
  const refunded = refundedText(order)
  const discount = discountText(order)
  return (
    look && (
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-sm font-normal">
        <AppCardStatus {...look} />
        {method !== look.label && isolate(method)}
        {discount && <span className="basis-full text-muted">{isolate(discount)}</span>}
        {refunded && <span className="basis-full text-danger">{isolate(refunded)}</span>}
      </div>
    )
  )
}
