import {
  dateTimeLabel,
  methodLabel,
  paymentMoney,
  recordStatusLabel,
  statusTone,
} from '@/data/admin/payments/payment-labels'
import type { PaymentRecord } from '@/data/admin/payments/payment-record'
import { leftAfterRefund } from '@/data/finance/finance-record'
import { declaredSum } from '@/features/office/finance/parts/declared-sum'
import { PaymentDetails } from '@/features/office/finance/parts/payment-details'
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

const hints = {
  withFile: 'افتح السند لمراجعته واعتماده.',
  withoutFile: 'هذه العملية لا تحتوي على ملف سند قابل للفتح.',
}

function Payment({ record }: { record: PaymentRecord }) {
  const { file, status, date } = record
  const left = leftAfterRefund(record)
  const summary = (
    <AppPanel
      title="ملخص الدفع"
      trailing={<AppCardStatus label={recordStatusLabel(status)} tone={statusTone(status)} />}
    >
      <AppFacts
        dense
        facts={[
          ['إجمالي الدفع', paymentMoney(record.amount)],
          ifAny('ذكر العميل', declaredSum(record)),
          record.refunded > 0 && ['أُعيد للعميل', paymentMoney(record.refunded)],
          ['عمولة المنصة', paymentMoney(left.commission)],
          ['صافي التاجر', paymentMoney(left.providerNet)],
          ['الخصومات', paymentMoney(record.discount)],
        ]}
      />
      {!/brn_wallet/i.test(record.method) && <p className="text-sm text-muted">يدفعه العميل للمتجر مباشرة.</p>}
    </AppPanel>
  )
  return (
    <div className="grid grid-cols-1 gap-3">
      <p className="text-sm text-muted">حالة الدفع وسنده.</p>
      <PaymentDetails file={file} hints={hints} summary={summary}>
        <AppPanel title="بيانات العملية">
          <AppFacts
            facts={[
              ifAny('رقم السند', compact(record.id)),
              ifAny('رقم الطلب', compact(record.orderNumber)),
              ifAny('رقم الدفع', compact(record.paymentId)),
              ifAny('رقم الحوالة', compact(record.reference)),
              ifAny('العميل', compact(record.uploader)),
              ['طريقة الدفع', compact(methodLabel(record.method))],
              ['المتجر/الورشة', compact(record.providerName)],
              ['الفرع', compact(record.branch)],
              ifAny('المدينة', compact(record.city)),
              date && ['تاريخ العملية', dateTimeLabel(date)],
            ]}
          />
        </AppPanel>
      </PaymentDetails>
    </div>
  )
}

const Balance = ({ record }: { record: PaymentRecord }) => (
  <AppFacts
    facts={[
      ['المتجر/الورشة', compact(record.providerName)],
      ifAny('المدينة', compact(record.city)),
      ['متاح', paymentMoney(record.available)],
      ['معلق', paymentMoney(record.held)],
      ['مسوى', paymentMoney(record.settled)],
    ]}
  />
)

export const OperationDetails = ({ record }: { record: PaymentRecord }) =>
  record.list === 'balances' ? <Balance record={record} /> : <Payment record={record} />

function OperationDetailsSheet({ title, record, answer }: { title: string; record: PaymentRecord } & Asked<void>) {
  return (
    <AppDialog
      wide
      kind="sheet"
      title={title}
      onDismiss={() => answer()}
      actions={<AppButton outlined label="إغلاق" onPress={() => answer()} />}
    >
      <OperationDetails record={record} />
    </AppDialog>
  )
}

export const showDetails = (title: string, record: PaymentRecord) => ask(OperationDetailsSheet, { title, record })
