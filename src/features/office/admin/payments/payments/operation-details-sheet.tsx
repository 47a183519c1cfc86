import { previewKindOf } from '@/core/files/secure-files'
import { dateTimeLabel, methodLabel, money, statusLabel, statusTone } from '@/data/admin/payments/payment-labels'
import type { PaymentRecord } from '@/data/admin/payments/payment-record'
import { ProofFilePanel } from '@/features/office/finance/proof-file-panel'
import { openProofFile } from '@/features/office/finance/review/open-details'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'

/** File contents that strayed into a field are no value to show. */
function compact(text: string) {
  if (text.length > 300 || /^null$|filecontentbase64|^data:(image|application\/pdf)/i.test(text)) return ''
  return text.length > 52 ? `${text.slice(0, 24)}…${text.slice(-14)}` : text
}

function OperationDetailsSheet({ title, record, answer }: { title: string; record: PaymentRecord } & Asked<void>) {
  const { file, status, date } = record
  const isBalance = record.list === 'balances'
  return (
    <AppDialog
      wide
      kind="sheet"
      title={title}
      onDismiss={() => answer()}
      actions={<AppButton outlined label="إغلاق" onPress={() => answer()} />}
    >
      <div className="grid grid-cols-1 gap-3">
        <p className="text-sm text-muted">ملخص واضح لحالة الدفع والسند بدون عرض البيانات التقنية الطويلة.</p>
        <AppPanel title="ملخص الدفع" trailing={<AppCardStatus label={statusLabel(status)} tone={statusTone(status)} />}>
          <AppFacts
            facts={[
              isBalance && ['متاح', money(record.available)],
              isBalance && ['معلق', money(record.held)],
              isBalance && ['مسوى', money(record.settled)],
              ['إجمالي الدفع', money(record.amount)],
              ['عمولة المنصة', money(record.commission)],
              ['صافي التاجر', money(record.providerNet)],
              ['الخصومات', money(record.discount)],
            ]}
          />
          {!isBalance && <p className="text-sm text-muted">يدخل حساب المنصة أولاً</p>}
        </AppPanel>
        {file ? (
          <ProofFilePanel
            file={file}
            subtitle="افتح السند لمراجعته واعتماده."
            title={previewKindOf(file) === 'pdf' ? 'ملف PDF مرفق، اضغط للمعاينة' : undefined}
            open={() => openProofFile(file)}
          />
        ) : (
          <AppPanel tone="warning" title="لا يوجد سند مرفق">
            هذه العملية لا تحتوي على ملف سند قابل للفتح.
          </AppPanel>
        )}
        <AppPanel title="بيانات العملية">
          <AppFacts
            facts={[
              ifAny('رقم السند', compact(record.id)),
              ifAny('رقم الطلب', compact(record.orderNumber)),
              ifAny('رقم الدفع', compact(record.paymentId)),
              ['طريقة الدفع', compact(methodLabel(record.method))],
              ['المتجر/الورشة', compact(record.providerName)],
              ['الفرع', compact(record.branch)],
              ifAny('المدينة', compact(record.city)),
              date && ['تاريخ العملية', dateTimeLabel(date)],
            ]}
          />
        </AppPanel>
      </div>
    </AppDialog>
  )
}

export const showDetails = (title: string, record: PaymentRecord) => ask(OperationDetailsSheet, { title, record })
