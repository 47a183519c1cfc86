import { dateTimeText, financeMoney, methodLabel } from '@/data/finance/finance-labels'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { declaredSum } from '../parts/declared-sum'
import { dotted, rateText } from '../parts/figures'
import { PaymentDetails } from '../parts/payment-details'
import { usePayoutAccounts } from '../parts/payout-account'
import { RecordStatus } from '../record-columns'
import { detailFields, noteFields } from './detail-fields'

interface DetailsProps {
  record: FinanceRecord
}

export function DetailsSheet({ title, answer, record }: DetailsProps & { title: string } & Asked<void>) {
  return (
    <AppDialog wide kind="sheet" title={title} onDismiss={() => answer()}>
      <div className="grid grid-cols-1 gap-3">
        <Details record={record} />
      </div>
    </AppDialog>
  )
}

export const Details = ({ record }: DetailsProps) =>
  record.type === 'payment' ? <ProofDetails record={record} /> : <RecordDetails record={record} />

function SettlementAccount({ record }: DetailsProps) {
  const account = usePayoutAccounts()(record)
  return <AppFacts facts={[['حساب المزود', account === '' ? 'لم يُذكر' : account]]} blank="…" />
}

function RecordDetails({ record }: DetailsProps) {
  const fields = detailFields(record.raw)
  return (
    <>
      <p className="text-sm text-muted">أهم البيانات.</p>
      {record.type === 'settlement' && <SettlementAccount record={record} />}
      {fields.length ? <AppFacts facts={fields} /> : <AppEmptyState title="لا توجد تفاصيل قابلة للعرض." />}
    </>
  )
}

const hints = {
  withFile: 'افتح السند لمراجعة الصورة أو ملف PDF قبل الاعتماد.',
  withoutFile: 'لا يمكن اعتماد الدفع بدون سند واضح من العميل.',
}

function ProofDetails({ record }: DetailsProps) {
  const { split, left, file, refunded } = record
  const notes = noteFields(record.raw)
  return (
    <>
      <p className="text-sm text-muted">السند والمبلغ وعمولة المنصة ومستحق التاجر أو الورشة.</p>
      <PaymentDetails
        file={file}
        hints={hints}
        summary={
          <AppPanel title={record.providerName} trailing={<RecordStatus status={record.status} />}>
            <AppFacts
              dense
              facts={[
                ['إجمالي الدفع', financeMoney(split.gross)],
                ifAny('ذكر العميل', declaredSum(record)),
                refunded > 0 && ['أُعيد للعميل', financeMoney(refunded)],
                [
                  'عمولة المنصة',
                  dotted(financeMoney(left.commission), split.gross > 0 ? rateText(split.commissionRate) : ''),
                ],
                [record.providerType === 'workshop' ? 'صافي الورشة' : 'صافي التاجر', financeMoney(left.providerNet)],
                ['الخصومات', financeMoney(split.discount)],
              ]}
            />
          </AppPanel>
        }
      >
        <AppPanel title="بيانات العملية">
          <AppFacts
            facts={[
              ifAny('رقم السند', record.id),
              ifAny('رقم الطلب', record.orderNumber),
              ifAny('رقم الدفع', record.paymentId),
              ['المتجر / الورشة', record.providerName],
              ['طريقة الدفع', methodLabel(record.method) || 'تحويل بنكي / محفظة'],
              ifAny('المحافظة', record.governorate),
              ifAny('المدينة', record.city),
              ifAny('الفرع', record.branch),
              ifAny('رافع السند', record.uploader),
              ifAny('تاريخ الرفع', dateTimeText(record.date)),
            ]}
          />
        </AppPanel>
        {notes.length > 0 && (
          <AppPanel title="ملاحظات وبيانات إضافية">
            <AppFacts facts={notes} />
          </AppPanel>
        )}
      </PaymentDetails>
    </>
  )
}
