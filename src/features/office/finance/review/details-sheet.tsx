import { useEffect, useState } from 'react'
import { dateTimeText, financeMoney, methodLabel } from '@/data/finance/finance-labels'
import { financeListQuery } from '@/data/finance/finance-queries'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { usePageData } from '@/shell/page/use-page-data'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { declaredSum } from '../parts/declared-sum'
import { dotted, rateText } from '../parts/figures'
import { PaymentDetails } from '../parts/payment-details'
import { followColleagues, usePayoutAccounts } from '../parts/payout-account'
import { isFinished, RecordStatus } from '../record-columns'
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

export function Details({ record }: DetailsProps) {
  const { type, id } = record
  if (type === 'payment') return <ProofDetails record={record} />
  const isPayout = id !== '' && (type === 'refund' || type === 'settlement')
  return isPayout ? <PayoutDetails record={record} list={payoutLists[type]} /> : <RecordDetails record={record} />
}

function SettlementAccount({ record }: DetailsProps) {
  const account = usePayoutAccounts()(record)
  return <AppFacts facts={[['حساب المزود', account === '' ? 'لم يُذكر' : account]]} blank="…" />
}

const payoutLists = { refund: 'refunds', settlement: 'settlements' } as const

/** Whoever opens a payout is about to transfer it, so it is read anew, and follows the colleagues while it is open. */
function PayoutDetails({ record: shown, list }: DetailsProps & { list: 'refunds' | 'settlements' }) {
  const [opened] = useState(shown)
  const { data, reload } = usePageData(financeListQuery(list), followColleagues)
  useEffect(() => void reload(), [reload])
  const record = data?.find(one => one.id === opened.id) ?? opened
  return (
    <>
      {isFinished(record) && !isFinished(opened) && (
        <AppNotice live tone="warning">
          {record.status === 'REJECTED'
            ? 'رُفض هذا الطلب، فلا تحوّل مبلغه.'
            : 'سُجّل هذا المبلغ مدفوعًا، فلا تحوّله بعد الآن.'}
        </AppNotice>
      )}
      <RecordDetails record={record} />
    </>
  )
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
