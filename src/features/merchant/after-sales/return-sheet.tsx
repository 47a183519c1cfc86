import { returnTermFacts } from '@/data/after-sales/case-labels'
import { merchantReturnsQuery } from '@/data/merchant/after-sales/merchant-after-sales-queries'
import type { CaseFilters } from '@/data/merchant/after-sales/merchant-after-sales-repository'
import { merchantReturnLabel } from '@/data/merchant/after-sales/merchant-case-labels'
import type { MerchantReturnRequest } from '@/data/merchant/after-sales/merchant-cases'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { orderStatusLabel, paymentStatusLabel } from '@/data/merchant/orders/order-status'
import { AttachedFiles } from '@/shell/files/attached-files'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { CaseTimeline } from './case-parts'
import { stepsOf } from './return-steps'

interface ReturnSheetProps extends Asked<void> {
  opened: MerchantReturnRequest
  /** The filters of the list that it was opened from. */
  asked: CaseFilters
}

/** Closes after a step, so that no button for money already sent back stays within reach. */
export function ReturnSheet({ opened, asked, answer }: ReturnSheetProps) {
  const listed = usePageData(merchantReturnsQuery(asked)).data?.items.find(one => one.id === opened.id)
  const request = listed ?? opened
  const steps = useMay('merchant.orders.manage') && listed ? stepsOf(listed) : []
  const buttons = steps.map(({ label, longLabel = label, danger, take }) => (
    <AppButton
      key={label}
      label={longLabel}
      tone={danger ? 'danger' : 'primary'}
      outlined={danger}
      onPress={async () => (await take()) && answer()}
    />
  ))
  return (
    <AppDialog
      kind="sheet"
      wide
      title="تفاصيل المرتجع"
      onDismiss={() => answer()}
      actions={buttons.length > 0 && buttons}
    >
      <div className="grid grid-cols-1 gap-3">
        <AppFacts
          blank="-"
          facts={[
            ['رقم الطلب', request.orderNumber],
            ['الحالة', merchantReturnLabel(request.status)],
            ['العميل', request.customerName],
            ['الهاتف', request.customerPhone],
            ['حالة الطلب', orderStatusLabel(request.orderStatus)],
            ['حالة الدفع', paymentStatusLabel(request.paymentStatus)],
            request.discount > 0 && ['خصم الطلب من قيمة القطع', merchantMoney(-request.discount, request.currency)],
            ['المبلغ', merchantMoney(request.amount, request.currency)],
            ...returnTermFacts(request),
            ['السبب', request.reason],
            ifAny('ملاحظة التاجر', request.merchantNote),
          ]}
        />
        <AttachedFiles names={request.attachments} />
        <AppPanel title="المنتجات المرتجعة">
          {request.items.map(item => (
            <AppTile
              key={item.productName}
              title={item.productName}
              text={`الكمية: ${item.quantity}`}
              trailing={<bdi className="font-bold">{merchantMoney(item.totalAmount, request.currency)}</bdi>}
            />
          ))}
          {!request.items.length && <p className="text-muted">لم يتم تحديد منتجات مرتبطة.</p>}
        </AppPanel>
        <CaseTimeline title="السجل الزمني" of={request} labelOf={merchantReturnLabel} />
      </div>
    </AppDialog>
  )
}
