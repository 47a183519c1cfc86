import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { counted } from '@/core/format/counted'
import { caseTone } from '@/data/after-sales/case-labels'
import { merchantReturnsQuery } from '@/data/merchant/after-sales/merchant-after-sales-queries'
import { merchantReturnLabel } from '@/data/merchant/after-sales/merchant-case-labels'
import type { MerchantReturnRequest } from '@/data/merchant/after-sales/merchant-cases'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import { SummaryLine, SummaryLinePlace } from '../summary-line'
import { Excerpt, useCaseFilters } from './case-parts'
import { ReturnSheet } from './return-sheet'
import { stepsOf } from './return-steps'

const statuses = [
  { value: 'ALL', label: 'الكل' },
  { value: 'PENDING', label: 'قيد المراجعة' },
  { value: 'APPROVED', label: 'مقبول' },
  { value: 'RECEIVED', label: 'مستلم' },
  { value: 'REFUND_PENDING', label: 'بانتظار الاسترداد' },
  { value: 'PAID', label: 'مسترد' },
  { value: 'REJECTED', label: 'مرفوض' },
]

const columns: Columns<MerchantReturnRequest> = [
  { title: 'الطلب', cell: one => `طلب ${one.orderNumber || one.id}`, note: one => one.customerName },
  {
    title: 'المبلغ',
    cell: one => merchantMoney(one.amount, one.currency),
    note: one => one.items.length > 0 && counted(one.items.length, 'منتج', 'منتجات'),
    sortBy: one => one.amount,
  },
  { title: 'السبب', cell: one => <Excerpt text={one.reason} /> },
  {
    title: 'الحالة',
    cell: one => <AppCardStatus label={merchantReturnLabel(one.status)} tone={caseTone(one.status)} />,
    onCard: 'corner',
  },
]

export function MerchantReturnsPage() {
  const { filters, asked } = useCaseFilters('merchant-returns')
  const query = merchantReturnsQuery(asked)
  const returns = usePageData(query)
  // The figures stay while the rows of another filter load.
  const summary = useQuery({ ...query, placeholderData: keepPreviousData }).data?.summary
  const mayManage = useMay('merchant.orders.manage')
  const showDetails = (opened: MerchantReturnRequest) => ask(ReturnSheet, { opened, asked })
  return (
    <DashboardShell
      title="المرتجعات"
      subtitle="إدارة دورة الإرجاع كاملة: قبول، رفض، استلام، إرجاع للمخزون، واسترداد مالي."
      onRefresh={returns.reload}
    >
      <div className="mb-2 empty:hidden">
        {summary ? (
          <SummaryLine
            title="طلبات الإرجاع"
            figures={[
              [summary.total, 'الإجمالي'],
              [summary.pending, 'قيد المراجعة'],
              [summary.approved, 'مقبولة'],
              [merchantMoney(summary.refundedAmount, summary.currency), 'مسترد'],
            ]}
          />
        ) : (
          !returns.error && <SummaryLinePlace />
        )}
      </div>
      <FilterBar filters={filters} hint="بحث برقم الطلب أو العميل أو السبب" found={returns.data?.items.length}>
        <FilterChips label="فلترة حالة المرتجع" choices={statuses} {...filters.field('status')} />
      </FilterBar>
      <PageState of={returns} errorTitle="تعذر تحميل المرتجعات">
        {({ items }) => (
          <AppList
            label="المرتجعات"
            rows={items}
            keyOf={one => one.id}
            columns={columns}
            onOpen={showDetails}
            actions={one => [
              ...(mayManage ? stepsOf(one) : []).map(({ label, danger, take }) => ({ label, danger, onPress: take })),
              { label: 'التفاصيل', onPress: () => showDetails(one) },
            ]}
            empty={
              filters.active ? (
                <NothingFound />
              ) : (
                <AppEmptyState
                  icon={ReturnIcon}
                  title="لا توجد مرتجعات"
                  message="طلبات الإرجاع التي يرسلها العملاء ستظهر هنا للمراجعة والتوثيق."
                />
              )
            }
          />
        )}
      </PageState>
    </DashboardShell>
  )
}
