import type { ReactNode } from 'react'
import { formatMoney } from '@/core/format/number'
import { UserFacingError } from '@/core/http/api-exception'
import { tr } from '@/core/texts/texts'
import { codeLabel } from '@/data/finance/finance-labels'
import { financeListQuery, ledgerAccountsQuery } from '@/data/finance/finance-queries'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppNotice } from '@/ui/feedback/app-notice'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import { keyOf, type RecordColumn, statusColumn } from '../record-columns'

const inCurrency = (title: string, amountOf: (record: FinanceRecord) => number): RecordColumn => ({
  title,
  cell: record => formatMoney(amountOf(record), record.currency, { decimals: 2 }),
})

const balanceColumns: RecordColumn[] = [
  { title: 'المتجر / الورشة', cell: one => one.displayName || `مؤسسة #${one.organizationId}` },
  inCurrency('قيد التحصيل', one => one.pendingBalance),
  inCurrency('متاح', one => one.availableBalance),
  inCurrency('مسدد', one => one.settledBalance),
]

const entryColumns: RecordColumn[] = [
  { title: 'القيد', cell: one => one.number || `قيد #${one.id}`, note: one => codeLabel(one.sourceType) },
  inCurrency('مدين', one => one.debit),
  inCurrency('دائن', one => one.credit),
  statusColumn,
]

const movementColumns: RecordColumn[] = [
  { title: 'الحركة', cell: one => one.number || `حركة #${one.id}`, note: one => codeLabel(one.sourceType) },
  { title: 'الاتجاه', cell: one => codeLabel(one.direction) },
  { ...inCurrency('المبلغ', one => one.amount), onCard: 'corner' },
]

interface BlockProps<Row> {
  title: string
  of: PageData<Row[]>
  empty: string
  children: (rows: Row[], title: string) => ReactNode
}

/** Each block loads and fails by itself. */
function Block<Row>({ title, of, empty, children }: BlockProps<Row>) {
  return (
    <div className="grid grid-cols-1 gap-2">
      <SectionTitle title={title} />
      {of.error && !of.data ? (
        <AppNotice live tone="danger" actionLabel={tr('common.retry')} onAction={of.reload} busy={of.reloading}>
          تعذر التحميل: {UserFacingError.message(of.error)}
        </AppNotice>
      ) : (
        <PageState of={of} empty={<AppNotice>{empty}</AppNotice>}>
          {rows => children(rows, title)}
        </PageState>
      )}
    </div>
  )
}

const listOf = (columns: RecordColumn[], most?: number) => (rows: FinanceRecord[], title: string) => (
  <AppList label={title} rows={rows.slice(0, most)} keyOf={keyOf} columns={columns} />
)

export function FinanceAccountingPage() {
  const balances = usePageData(financeListQuery('balances'))
  const entries = usePageData(financeListQuery('journalEntries'))
  const movements = usePageData(financeListQuery('transactions'))
  const accounts = usePageData(ledgerAccountsQuery())
  const reload = () => Promise.all([accounts, entries, movements, balances].map(block => block.reload()))
  return (
    <AppScaffold title="القيود والنزاهة المالية" onRefresh={reload}>
      <div className="grid grid-cols-1 gap-4">
        <AppCommerceHero
          low
          title="الدفتر المحاسبي"
          subtitle="عرض الحسابات، القيود، الحركات المالية، وأرصدة التجار والورش بدون تعديل يدوي على القيود."
        />
        <Block title="أرصدة التجار والورش" of={balances} empty="لا توجد أرصدة مالية بعد.">
          {listOf(balanceColumns)}
        </Block>
        <Block title="آخر القيود اليومية" of={entries} empty="لا توجد قيود محاسبية بعد.">
          {listOf(entryColumns, 10)}
        </Block>
        <Block title="الحركات المالية" of={movements} empty="لا توجد حركات مالية.">
          {listOf(movementColumns, 10)}
        </Block>
        <Block title="دليل الحسابات" of={accounts} empty="لا توجد حسابات في الدليل بعد.">
          {rows => <AppCardStatusList items={rows.map(({ code, name }) => ({ label: `${code} - ${name}` }))} />}
        </Block>
      </div>
    </AppScaffold>
  )
}
