import { figure } from '@/data/admin/payments/payment-labels'
import { MetricGrid, NotLoaded } from '@/features/office/finance/parts/figures'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import PaymentsIcon from '~icons/material-symbols/payments-rounded'
import PendingIcon from '~icons/material-symbols/pending-actions-rounded'
import PercentIcon from '~icons/material-symbols/percent-rounded'
import OfferIcon from '~icons/material-symbols/sell'
import StoreIcon from '~icons/material-symbols/storefront-rounded'
import UndoIcon from '~icons/material-symbols/undo-rounded'
import { PaymentList } from './payments/payment-list'
import { CommissionPolicyCard, MoneyCycleCard } from './policy/policy-cards'
import type { PaymentsView } from './use-payments-page'

export function OverviewTab({ view: { stats, lists, records, policy, flowPreview } }: { view: PaymentsView }) {
  return (
    <>
      <MetricGrid
        metrics={[
          ['إجمالي المدفوعات', figure(stats.totalPaid), PaymentsIcon],
          ['الخصومات', figure(stats.discounts), OfferIcon, 'warning'],
          ['عمولة المنصة', figure(stats.commissions), PercentIcon, 'info'],
          ['صافي المزودين', figure(stats.providerNet), StoreIcon, 'success'],
          ['الاستردادات', figure(stats.refunds), UndoIcon, 'error'],
          ['المعلّقة', String(stats.pendingCount ?? '—'), PendingIcon, 'warning'],
        ]}
      />
      {policy ? (
        <div className="grid grid-cols-1 gap-3 xl:grid-cols-2">
          <CommissionPolicyCard policy={policy} preview={flowPreview} />
          <MoneyCycleCard policy={policy} preview={flowPreview} />
        </div>
      ) : (
        <NotLoaded name="سياسة العمولات" />
      )}
      <SectionTitle title="أحدث العمليات" subtitle="آخر عمليات الدفع والتحويل المرتبطة بالطلبات والمتاجر والورش." />
      {lists.payments ? (
        <PaymentList
          label="أحدث العمليات"
          rows={lists.payments.slice(0, 5)}
          all={records}
          empty={<AppEmptyState title="لا توجد مدفوعات مطابقة للفلاتر الحالية." />}
        />
      ) : (
        <NotLoaded name="المدفوعات" />
      )}
    </>
  )
}
