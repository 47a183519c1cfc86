import type { OrderDetail } from '@/data/orders/order-detail'
import { DeliveryAnswerButtons } from '@/features/shared/chat/delivery-answer-buttons'
import { AppCard } from '@/ui/cards/app-card'

/** The customer says whether the order came. Only then is it over. */
export function DeliveryConfirmationCard({ order }: { order: OrderDetail }) {
  const { isDisputed, statusLabel, disputeReason } = order.deliveryConfirmation
  const title = isDisputed ? 'بلاغ عدم الاستلام قيد المتابعة' : 'هل تم تسليم الطلب لك؟'
  return (
    <AppCard tone={isDisputed ? 'warning' : 'accent'} label={title} className="grid gap-3">
      <div>
        <h2 className="font-bold">{title}</h2>
        <p className="text-sm text-muted">{statusLabel}</p>
        {disputeReason.trim() && <p className="text-sm text-muted">{`سبب البلاغ: ${disputeReason}`}</p>}
      </div>
      <DeliveryAnswerButtons orderId={order.id} isDisputed={isDisputed} />
    </AppCard>
  )
}
