import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { caseTone, disputeReasonLabel } from '@/data/after-sales/case-labels'
import { isInStage } from '@/data/after-sales/dispute-models'
import { merchantDisputesQuery } from '@/data/merchant/after-sales/merchant-after-sales-queries'
import { merchantDisputeLabel, merchantPriorityLabel } from '@/data/merchant/after-sales/merchant-case-labels'
import type { MerchantDisputeCase } from '@/data/merchant/after-sales/merchant-cases'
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
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import { SummaryLine, SummaryLinePlace } from '../summary-line'
import { Excerpt, useCaseFilters } from './case-parts'
import { DisputeSheet } from './dispute-sheet'
import { replyToDispute } from './dispute-steps'

const statuses = [
  { value: 'ALL', label: 'الكل' },
  { value: 'OPEN', label: 'مفتوحة' },
  { value: 'UNDER_REVIEW', label: 'قيد المراجعة' },
  { value: 'RESOLVED', label: 'محلولة' },
  { value: 'REJECTED', label: 'مرفوضة' },
]

const columns: Columns<MerchantDisputeCase> = [
  {
    title: 'الموضوع',
    cell: one => disputeReasonLabel(one.subject),
    note: one => one.orderNumber && `طلب ${one.orderNumber}`,
  },
  { title: 'العميل', cell: one => one.customerName },
  { title: 'الأولوية', cell: one => merchantPriorityLabel(one.priority) },
  { title: 'الوصف', cell: one => <Excerpt text={one.description} /> },
  {
    title: 'الحالة',
    cell: one => <AppCardStatus label={merchantDisputeLabel(one.status)} tone={caseTone(one.status)} />,
    onCard: 'corner',
  },
]

export function MerchantDisputesPage() {
  const { filters, asked } = useCaseFilters('merchant-disputes')
  const query = merchantDisputesQuery(asked)
  const disputes = usePageData(query)
  // The figures stay while the rows of another filter load.
  const summary = useQuery({ ...query, placeholderData: keepPreviousData }).data?.summary
  const mayManage = useMay('merchant.orders.manage')
  const showDetails = (opened: MerchantDisputeCase) => ask(DisputeSheet, { opened, asked })
  return (
    <DashboardShell
      title="الشكاوى والنزاعات"
      subtitle="متابعة النزاعات، الرد عليها، توثيق القرار، وإغلاقها بشكل منظم."
      onRefresh={disputes.reload}
    >
      <div className="mb-2 empty:hidden">
        {summary ? (
          <SummaryLine
            title="نزاعات المتجر"
            figures={[
              [summary.open, 'مفتوحة'],
              [summary.underReview, 'قيد المراجعة'],
              [summary.resolved, 'محلولة'],
              [summary.total, 'الإجمالي'],
            ]}
          />
        ) : (
          !disputes.error && <SummaryLinePlace />
        )}
      </div>
      <FilterBar filters={filters} hint="بحث برقم الطلب أو العميل أو موضوع النزاع" found={disputes.data?.items.length}>
        <FilterChips label="فلترة حالة النزاع" choices={statuses} {...filters.field('status')} />
      </FilterBar>
      <PageState of={disputes} errorTitle="تعذر تحميل النزاعات">
        {({ items }) => (
          <AppList
            label="النزاعات"
            rows={items}
            keyOf={one => one.id}
            columns={columns}
            onOpen={showDetails}
            actions={one => [
              mayManage && !isInStage('ended', one.status) && { label: 'رد', onPress: () => replyToDispute(one) },
              { label: 'التفاصيل', onPress: () => showDetails(one) },
            ]}
            empty={
              filters.active ? (
                <NothingFound />
              ) : (
                <AppEmptyState
                  icon={GavelIcon}
                  title="لا توجد نزاعات"
                  message="الشكاوى المرتبطة بمتجرك ستظهر هنا لمراجعتها ومعالجتها من مكان واحد."
                />
              )
            }
          />
        )}
      </PageState>
    </DashboardShell>
  )
}
