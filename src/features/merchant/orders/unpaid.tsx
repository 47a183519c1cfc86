import { merchantOrderDetailQuery } from '@/data/merchant/orders/merchant-orders-queries'
import { unpaidWarning } from '@/data/merchant/orders/order-rules'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { AppNotice } from '@/ui/feedback/app-notice'

const unsure = 'تعذر التأكد من أن العميل دفع.'

/**
 * A shipment does not tell whether its order is paid, so the order is asked before its parts leave the store. Whoever may
 * not read orders is told nothing.
 */
export function useUnpaid(orderId: string) {
  const enabled = useOpens()('/merchant/orders') && orderId !== ''
  const order = usePageData({ ...merchantOrderDetailQuery(orderId), enabled })
  return {
    isKnown: !enabled || !order.loading,
    warning: order.data ? unpaidWarning(order.data) : order.error ? unsure : '',
  }
}

interface UnpaidNoticeProps {
  /** Empty where the order is paid. */
  warning: string
}

export const UnpaidNotice = ({ warning }: UnpaidNoticeProps) =>
  warning && (
    <AppNotice live tone="danger" className="col-span-full">
      {warning}
    </AppNotice>
  )

/** The button of a dialog that gives an order's parts away: what is unpaid goes by a press that says so. */
export const sendingButton = (warning: string, submitLabel?: string) =>
  warning ? { danger: true, submitLabel: warning === unsure ? 'إرسال دون تأكد' : 'إرسال قبل الدفع' } : { submitLabel }
