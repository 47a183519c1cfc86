import { repairMoney } from '@/data/maintenance/orders/maintenance-labels'
import { refusalOf } from '@/data/maintenance/orders/maintenance-order'
import { PaidBeforeCancelling } from '@/features/shared/maintenance/bill-cards'
import type { OrderProps } from '@/features/shared/maintenance/order-cards'
import { AppNotice } from '@/ui/feedback/app-notice'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import { PaymentDialog } from './dialogs/hand-over-dialogs'
import { askStep } from './dialogs/step'

/** What the workshop still has to settle with the customer. */
export function OwedOrRefused({ order, mayManage }: OrderProps & { mayManage: boolean }) {
  const refusal = refusalOf(order)
  return (
    <>
      {refusal && <AppNotice tone="danger">{refusal}</AppNotice>}
      <PaidBeforeCancelling order={order} />
      {order.invoice && order.balance > 0 && (
        <AppNotice
          tone="warning"
          icon={PaymentIcon}
          actionLabel={mayManage ? 'تسجيل دفعة' : undefined}
          onAction={() => askStep(PaymentDialog, order)}
        >
          {`المتبقي: ${repairMoney(order.balance, order.currency)}`}
        </AppNotice>
      )}
    </>
  )
}
