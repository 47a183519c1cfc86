import { newestFirst } from '@/data/finance/finance-stats'
import { NotLoaded } from '@/features/office/finance/parts/figures'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppExpander } from '@/ui/layout/app-expander'
import { SectionTitle } from '@/ui/layout/section-title'
import ShieldIcon from '~icons/material-symbols/verified-user-outline-rounded'
import type { PaymentsView } from '../use-payments-page'
import { awaitsReview, PaymentList } from './payment-list'

export function PaymentsTab({ view: { lists, records } }: { view: PaymentsView }) {
  const { payments, proofs } = lists
  const rows = newestFirst(payments, proofs)
  const waiting = proofs?.filter(awaitsReview).length
  return (
    <>
      <SectionTitle
        low
        title="إدارة المدفوعات"
        subtitle="مراجعة السندات تتم من الإدارة، والتاجر يشاهد سنداته قبل قبول الطلب."
        trailing={
          <AppCardStatus label={`بانتظار المراجعة: ${waiting ?? '—'}`} tone={waiting === 0 ? 'success' : 'warning'} />
        }
      />
      <div className="max-sm:order-last">
        <AppExpander icon={ShieldIcon} title="سياسة مراجعة سندات الدفع">
          <p className="text-sm text-muted">
            {
              'يحوّل العميل إلى حساب المتجر ويرفع السند. التاجر يستطيع عرض السند الخاص بطلبه، لكن اعتماد الدفع النهائي وتكوين رصيد التسوية يتم من الإدارة.'
            }
          </p>
        </AppExpander>
      </div>
      <PaymentList
        label="إدارة المدفوعات"
        rows={rows}
        all={records}
        empty={
          payments && proofs ? (
            <AppEmptyState title="لا توجد عمليات دفع أو إثباتات دفع حالياً." />
          ) : (
            <NotLoaded name="المدفوعات" />
          )
        }
      />
    </>
  )
}
