import { type ReactNode, Suspense } from 'react'
import {
  dateTimeText,
  financeMoney,
  financeStatusLabel,
  methodLabel,
  operationTypeLabels,
} from '@/data/finance/finance-labels'
import { financeListQuery } from '@/data/finance/finance-queries'
import type { FinanceRecord, ProofFile } from '@/data/finance/finance-record'
import {
  type FinanceBundle,
  type FinanceStats,
  isBalanced,
  newestFirst,
  type Records,
} from '@/data/finance/finance-stats'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppEmptyState, AppLoadingState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { lazyPart } from '@/ui/lazy'
import type { RowActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { DeclaredOther, PaidBack } from '../parts/declared-sum'
import { DetailsList } from '../parts/details-list'
import { NotLoaded, rateText } from '../parts/figures'
import { openProofFile } from '../parts/open-proof-file'
import { followColleagues, usePayoutNote } from '../parts/payout-account'
import { oneAtATime, useProofDecisions, useRefundDecisions, useSettlementDecisions } from '../parts/use-decisions'
import {
  amountColumn,
  keyOf,
  moneyColumn,
  payeeOf,
  providerColumn,
  type RecordColumn,
  reasonColumn,
  statusColumn,
  titleColumn,
} from '../record-columns'
import { AccountingHealth, Totals } from './figures'
import { openDetails } from './open-details'

const Details = lazyPart(async () => (await import('./details-sheet')).Details)

interface SectionProps {
  bundle: FinanceBundle
  /** The lists before they were narrowed. */
  loaded: FinanceBundle
  stats: FinanceStats
}

interface RecordsSectionProps {
  /** The records before they were narrowed. One that a decision takes out of the filter then keeps its place. */
  all?: Records
  title: string
  subtitle: string
  /** Undefined when the list could not be read. */
  records: Records | undefined
  columns: RecordColumn[]
  /** Those that are left while a record's details stand beside the list. */
  columnsBeside?: RecordColumn[]
  detailsTitle: string
  empty: string
  actions?: (record: FinanceRecord) => RowActions
  children?: ReactNode
}

const titleAndAmount: RecordColumn[] = [
  { ...titleColumn, note: record => record.providerName },
  { ...amountColumn, note: record => financeStatusLabel(record.status) },
]

function RecordsSection(props: RecordsSectionProps) {
  const { title, subtitle, records, columnsBeside = titleAndAmount, detailsTitle, empty, children, ...list } = props
  const titleOf = (record: FinanceRecord) => (record.type === 'payment' ? 'تفاصيل إثبات الدفع' : detailsTitle)
  return (
    <div className="grid grid-cols-1 gap-2">
      <SectionTitle low title={title} subtitle={subtitle} />
      {children}
      {records ? (
        <DetailsList<FinanceRecord>
          {...list}
          steady
          label={title}
          rows={records}
          keyOf={keyOf}
          columnsBeside={columnsBeside}
          openSheet={record => openDetails(titleOf(record), record)}
          details={record => ({
            title: titleOf(record),
            content: (
              <Suspense fallback={<AppLoadingState />}>
                <Details record={record} />
              </Suspense>
            ),
          })}
          empty={<AppEmptyState title={empty} />}
        />
      ) : (
        <NotLoaded name={title} />
      )}
    </div>
  )
}

/** What was read of several lists; nothing to show is "empty" only when all of them were read. */
function merged(...lists: (Records | undefined)[]) {
  const records = newestFirst(...lists)
  return records.length || lists.every(Boolean) ? records : undefined
}

export function OverviewSection({ bundle, stats }: SectionProps) {
  const { paymentProofs, refunds, settlements, transactions } = bundle
  const typeColumn: RecordColumn = { title: 'نوع العملية', cell: record => operationTypeLabels[record.type] }
  return (
    <>
      <div className="grid grid-cols-1 gap-2">
        <SectionTitle
          title="تحليل مالي مختصر"
          subtitle="الأرقام مبنية على السندات المعتمدة فقط، مع فصل عمولة المنصة وصافي مستحقات المزود بعد الفلترة الحالية."
        />
        <Totals stats={stats} />
        <AccountingHealth books={stats.books} />
      </div>
      <RecordsSection
        title="آخر العمليات"
        subtitle="أحدث العمليات المالية حسب التاريخ والوقت."
        records={merged(paymentProofs, refunds, settlements, transactions)?.slice(0, 6)}
        columns={[titleColumn, typeColumn, providerColumn, amountColumn, statusColumn]}
        detailsTitle="تفاصيل العملية"
        empty="لا توجد عمليات مالية مطابقة حالياً."
      />
    </>
  )
}

const lineAmountColumn = moneyColumn('المبلغ', line => Math.max(line.debit, line.credit, 0) || line.amount)

const ledgerColumns: RecordColumn[] = [
  titleColumn,
  providerColumn,
  moneyColumn('مدين', line => line.debit),
  moneyColumn('دائن', line => line.credit),
  lineAmountColumn,
  {
    title: 'الحالة',
    onCard: 'corner',
    cell: ({ debit, credit }) =>
      isBalanced(debit, credit) ? (
        <AppCardStatus label="متوازن" tone="success" />
      ) : (
        <AppCardStatus label="مراجعة" tone="warning" />
      ),
  },
]

export function LedgerSection({ bundle, stats }: SectionProps) {
  return (
    <RecordsSection
      title="القيود المحاسبية"
      subtitle="متابعة المدين والدائن وربط كل قيد بالطلب أو الدفع أو التسوية."
      records={merged(bundle.journalEntries, bundle.transactions)}
      columns={ledgerColumns}
      columnsBeside={[titleColumn, lineAmountColumn]}
      detailsTitle="تفاصيل القيد المحاسبي"
      empty="لا توجد قيود محاسبية مطابقة للفلترة الحالية."
    >
      <AccountingHealth books={stats.books} />
    </RecordsSection>
  )
}

const OpenProof = ({ file }: { file: ProofFile }) => (
  <button
    type="button"
    className="link flex min-h-11 items-center gap-1 whitespace-nowrap pointer-fine:min-h-8"
    onClick={() => openProofFile(file)}
  >
    <EyeIcon aria-hidden className="size-4" />
    فتح السند
  </button>
)

/** With the customer, whom the receipt and the bank's statement name too. */
const customersColumn: RecordColumn = {
  ...titleColumn,
  note: record => (
    <>
      {isolate(dateTimeText(record.date))}
      <div>{record.uploader}</div>
    </>
  ),
}

const paymentColumns: RecordColumn[] = [
  customersColumn,
  providerColumn,
  {
    ...amountColumn,
    note: proof => (
      <>
        <DeclaredOther proof={proof} />
        <PaidBack refunded={proof.refunded} />
        <span className="flex flex-wrap items-center gap-x-3">
          {methodLabel(proof.method)}
          {proof.file && <OpenProof file={proof.file} />}
        </span>
      </>
    ),
  },
  {
    ...moneyColumn('صافي التاجر', proof => proof.left.providerNet),
    note: ({ split: { gross, commissionRate }, left }) =>
      gross > 0 && `عمولة المنصة ${financeMoney(left.commission)} • ${rateText(commissionRate)}`,
    onCard: 'hidden',
  },
  statusColumn,
]

export function PaymentsSection({ bundle, loaded }: SectionProps) {
  const { approve, reject } = useProofDecisions(loaded.paymentProofs)
  // A customer waits for the word on each new receipt.
  usePageData(financeListQuery('paymentProofs'), { every: 30_000, on: anyEvent })
  return (
    <RecordsSection
      title="إثباتات الدفع والتحويلات"
      subtitle="اعتماد أو رفض التحويلات وربطها بالمتجر/الفرع/المدينة."
      records={bundle.paymentProofs}
      all={loaded.paymentProofs}
      columns={paymentColumns}
      actions={proof =>
        proof.isReviewed
          ? [{ label: 'تمت المراجعة' }]
          : oneAtATime(proof, approve(proof, 'اعتماد'), reject(proof, 'رفض', true))
      }
      detailsTitle="تفاصيل الدفع"
      empty="لا توجد مدفوعات مطابقة للفلترة الحالية."
    />
  )
}

export function RefundsSection({ bundle, loaded }: SectionProps) {
  usePageData(financeListQuery('refunds'), followColleagues)
  const { approve, pay, reject } = useRefundDecisions()
  return (
    <RecordsSection
      title="طلبات الاسترداد"
      subtitle="مراجعة المبالغ المرتجعة وتأثيرها على أرباح المنصة والرصيد."
      records={bundle.refunds}
      all={loaded.refunds}
      columns={[customersColumn, providerColumn, reasonColumn, { ...amountColumn, note: payeeOf }, statusColumn]}
      actions={refund =>
        oneAtATime(refund, approve(refund, 'اعتماد'), pay(refund, 'منفذ'), reject(refund, 'رفض', true))
      }
      detailsTitle="تفاصيل الاسترداد"
      empty="لا توجد استردادات مطابقة للفلترة الحالية."
    />
  )
}

export function SettlementsSection({ bundle, loaded }: SectionProps) {
  usePageData(financeListQuery('settlements'), followColleagues)
  const { approve, pay, accountOf } = useSettlementDecisions()
  return (
    <RecordsSection
      title="تسويات المتاجر والورش"
      subtitle="اعتماد التسويات وتسجيلها كمدفوعة بعد التحقق من الحساب البنكي."
      records={bundle.settlements}
      all={loaded.settlements}
      columns={[titleColumn, providerColumn, { ...amountColumn, note: usePayoutNote(accountOf) }, statusColumn]}
      actions={settlement => oneAtATime(settlement, approve(settlement, 'اعتماد'), pay(settlement, 'مدفوعة'))}
      detailsTitle="تفاصيل التسوية"
      empty="لا توجد تسويات مطابقة للفلترة الحالية."
    />
  )
}

export function BalancesSection({ bundle, loaded }: SectionProps) {
  return (
    <RecordsSection
      title="أرصدة المزودين"
      subtitle="رصيد معلق، رصيد متاح، رصيد مسوى لكل متجر أو ورشة أو مستودع."
      records={bundle.balances}
      all={loaded.balances}
      columns={[
        providerColumn,
        moneyColumn('معلق', one => one.pendingBalance),
        moneyColumn('متاح', one => one.availableBalance),
        moneyColumn('مسوى', one => one.settledBalance),
      ]}
      columnsBeside={[providerColumn, moneyColumn('متاح', one => one.availableBalance)]}
      detailsTitle="تفاصيل الرصيد"
      empty="لا توجد أرصدة مطابقة للفلترة الحالية."
    />
  )
}
