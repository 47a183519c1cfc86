import type { ReactNode } from 'react'
import { formatMoney } from '@/core/format/number'
import { financeListQuery } from '@/data/finance/finance-queries'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppEmptyState } from '@/ui/feedback/states'
import type { RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { followColleagues, usePayoutNote } from '../parts/payout-account'
import { oneAtATime, useRefundDecisions, useSettlementDecisions } from '../parts/use-decisions'
import {
  keyOf,
  orderColumn,
  payeeOf,
  providerColumn,
  type RecordColumn,
  reasonColumn,
  statusColumn,
  titleColumn,
} from '../record-columns'

interface PayoutPageProps {
  list: 'refunds' | 'settlements'
  title: string
  heading: string
  subtitle: string
  empty: string
  /** What this kind of record has besides its number, amount and status. */
  columns: RecordColumn[]
  /** Beside the amount: where it goes. */
  payee?: (record: FinanceRecord) => ReactNode
  actions: (record: FinanceRecord) => RowActions
}

function PayoutPage({ list, title, heading, subtitle, empty, columns: own, payee, actions }: PayoutPageProps) {
  const records = usePageData(financeListQuery(list), followColleagues)
  const columns: RecordColumn[] = [
    { ...titleColumn, title: 'الرقم', cell: one => one.number || one.id },
    ...own,
    {
      title: 'المبلغ',
      cell: one => formatMoney(one.amount, one.currency, { decimals: 2 }),
      note: payee,
      sortBy: one => one.amount,
    },
    statusColumn,
  ]
  return (
    <AppScaffold title={title} onRefresh={records.reload}>
      <div className="grid grid-cols-1 gap-3">
        <AppCommerceHero low title={heading} subtitle={subtitle} />
        <PageState of={records} empty={<AppEmptyState title={empty} />}>
          {rows => <AppList label={heading} steady rows={rows} keyOf={keyOf} columns={columns} actions={actions} />}
        </PageState>
      </div>
    </AppScaffold>
  )
}

export function FinanceRefundsPage() {
  const { approve, pay } = useRefundDecisions()
  return (
    <PayoutPage
      list="refunds"
      title="طلبات الاسترداد"
      heading="الاستردادات"
      subtitle="طلبات استرداد قابلة للمراجعة المالية."
      empty="لا توجد طلبات استرداد."
      columns={[orderColumn, providerColumn, reasonColumn]}
      payee={payeeOf}
      actions={refund => oneAtATime(refund, approve(refund, 'اعتماد'), pay(refund, 'تنفيذ الاسترداد'))}
    />
  )
}

export function FinanceSettlementsPage() {
  const { approve, pay, accountOf } = useSettlementDecisions()
  return (
    <PayoutPage
      list="settlements"
      title="التسويات"
      heading="تسويات التجار والورش"
      subtitle="اعتماد وتعليم التسويات كمدفوعة."
      empty="لا توجد تسويات حالياً."
      columns={[{ title: 'المالك', cell: settlement => settlement.displayName || '-' }]}
      payee={usePayoutNote(accountOf)}
      actions={settlement => oneAtATime(settlement, approve(settlement, 'اعتماد'), pay(settlement, 'مدفوعة'))}
    />
  )
}
