import { sumOf } from '@/core/format/amounts'
import { financeListQuery } from '@/data/finance/finance-queries'
import { type FinanceBundle, FinanceStats, type Records } from '@/data/finance/finance-stats'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { SourcesNotice } from '@/shell/page/sources-notice'
import { useSources } from '@/shell/page/use-sources'
import { AppTabs } from '@/ui/layout/app-tabs'
import { useNarrowedLists } from '../parts/use-narrowed-lists'
import { FinanceHeader } from './figures'
import { ReviewFilterBar } from './review-filter-bar'
import { matcherOf, noFilters } from './review-filters'
import * as sections from './sections'

const listNames = {
  paymentProofs: 'المدفوعات',
  refunds: 'الاسترداد',
  settlements: 'التسويات',
  balances: 'الأرصدة',
  transactions: 'الحركات المالية',
  journalEntries: 'القيود',
}
const lists = Object.keys(listNames) as (keyof FinanceBundle)[]

const tabs = [
  { value: 'overview', label: 'الملخص', Section: sections.OverviewSection, lists },
  { value: 'ledger', label: 'القيود', Section: sections.LedgerSection, lists: ['transactions', 'journalEntries'] },
  { value: 'payments', label: 'المدفوعات', Section: sections.PaymentsSection, lists: ['paymentProofs'] },
  { value: 'refunds', label: 'الاسترداد', Section: sections.RefundsSection, lists: ['refunds'] },
  { value: 'settlements', label: 'التسويات', Section: sections.SettlementsSection, lists: ['settlements'] },
  { value: 'balances', label: 'الأرصدة', Section: sections.BalancesSection, lists: ['balances'] },
] as const

const firstTab: { tab: (typeof tabs)[number]['value'] } = { tab: 'overview' }

const countOf = (counted: (Records | undefined)[]) =>
  counted.every(Boolean) ? counted.reduce((count, list) => count + (list?.length ?? 0), 0) : undefined

export function FinanceReviewPage() {
  const page = useSources({
    paymentProofs: financeListQuery('paymentProofs'),
    refunds: financeListQuery('refunds'),
    settlements: financeListQuery('settlements'),
    balances: financeListQuery('balances'),
    transactions: financeListQuery('transactions'),
    journalEntries: financeListQuery('journalEntries'),
  })
  return (
    <AppScaffold title="المركز المالي" onRefresh={page.reload}>
      <SourcesNotice of={page} names={listNames} />
      <PageState of={page} errorTitle="تعذر تحميل المركز المالي">
        {loaded => <FinanceCentre {...loaded} />}
      </PageState>
    </AppScaffold>
  )
}

function FinanceCentre(loaded: FinanceBundle) {
  const tab = useFilters('finance-review.tab', firstTab).field('tab')
  const filters = useFilters('finance-review', noFilters)
  const { records, lists: bundle, stats } = useNarrowedLists(loaded, filters, matcherOf, FinanceStats.fromBundle)
  const { Section } = tabs.find(one => one.value === tab.value) ?? tabs[0]

  return (
    <div className="grid grid-cols-1 gap-3">
      <FinanceHeader stats={stats} />
      <div>
        <ReviewFilterBar filters={filters} records={records} found={sumOf(lists, list => bundle[list]?.length ?? 0)} />
        <AppTabs
          label="أقسام المركز المالي"
          tabs={tabs.map(({ value, label, lists }) => ({
            value,
            label,
            count: countOf(lists.map(one => bundle[one])),
          }))}
          {...tab}
        />
      </div>
      <Section bundle={bundle} loaded={loaded} stats={stats} />
    </div>
  )
}
