import type { ReactNode } from 'react'
import { formatNumber } from '@/core/format/number'
import { codeLabel, money, operationTypeLabels } from '@/data/finance/finance-labels'
import type { FinanceRecord } from '@/data/finance/finance-record'
import {
  type FinanceBundle,
  type FinanceStats,
  isBalanced,
  newestFirst,
  type Records,
} from '@/data/finance/finance-stats'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import type { RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { NotLoaded } from '../parts/figures'
import { openProofFile } from '../parts/open-proof-file'
import { useProofDecisions, useRefundDecisions, useSettlementDecisions } from '../parts/use-decisions'
import {
  amountColumn,
  keyOf,
  moneyColumn,
  providerColumn,
  type RecordColumn,
  statusColumn,
  titleColumn,
} from '../record-columns'
import { AccountingHealth, Totals } from './figures'
import { openDetails } from './open-details'

interface SectionProps {
  bundle: FinanceBundle
  stats: FinanceStats
}

interface RecordsSectionProps {
  title: string
  subtitle: string
  /** Undefined when the list could not be read. */
  records: Records | undefined
  columns: RecordColumn[]
  detailsTitle: string
  empty: string
  actions?: (record: FinanceRecord) => RowActions
  children?: ReactNode
}

function RecordsSection(props: RecordsSectionProps) {
  const { title, subtitle, records, columns, detailsTitle, empty, actions, children } = props
  const open = (record: FinanceRecord) => openDetails(detailsTitle, record)
  return (
    <div className="grid grid-cols-1 gap-2">
      <SectionTitle title={title} subtitle={subtitle} />
      {children}
      {records ? (
        <AppList<FinanceRecord>
          label={title}
          rows={records}
          keyOf={keyOf}
          columns={columns}
          onOpen={open}
          actions={actions && (record => [...actions(record), { label: 'تفاصيل', onPress: () => open(record) }])}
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

const ledgerColumns: RecordColumn[] = [
  titleColumn,
  providerColumn,
  moneyColumn('مدين', line => line.debit),
  moneyColumn('دائن', line => line.credit),
  moneyColumn('المبلغ', line => Math.max(line.debit, line.credit, 0) || line.amount),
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
      detailsTitle="تفاصيل القيد المحاسبي"
      empty="لا توجد قيود محاسبية مطابقة للفلترة الحالية."
    >
      <AccountingHealth books={stats.books} />
    </RecordsSection>
  )
}

const paymentColumns: RecordColumn[] = [
  titleColumn,
  providerColumn,
  {
    ...amountColumn,
    note: ({ method, file }) => (
      <>
        {codeLabel(method)}
        {file && (
          <button
            type="button"
            className="link flex min-h-8 items-center gap-1 whitespace-nowrap"
            onClick={() => openProofFile(file)}
          >
            <EyeIcon aria-hidden className="size-4" />
            فتح السند
          </button>
        )}
      </>
    ),
  },
  {
    ...moneyColumn('صافي التاجر', proof => proof.split.providerNet),
    note: ({ split: { gross, commission, commissionRate } }) =>
      gross > 0 && `عمولة المنصة ${money(commission)} • النسبة ${formatNumber(commissionRate * 100, { decimals: 1 })}%`,
  },
  statusColumn,
]

export function PaymentsSection({ bundle }: SectionProps) {
  const { approve, reject } = useProofDecisions()
  return (
    <RecordsSection
      title="إثباتات الدفع والتحويلات"
      subtitle="اعتماد أو رفض التحويلات وربطها بالمتجر/الفرع/المدينة."
      records={bundle.paymentProofs}
      columns={paymentColumns}
      actions={proof =>
        proof.isReviewed ? [{ label: 'تمت المراجعة' }] : [approve(proof, 'اعتماد'), reject(proof, 'رفض', true)]
      }
      detailsTitle="تفاصيل الدفع"
      empty="لا توجد مدفوعات مطابقة للفلترة الحالية."
    />
  )
}

export function RefundsSection({ bundle }: SectionProps) {
  const { approve, pay, reject } = useRefundDecisions()
  return (
    <RecordsSection
      title="طلبات الاسترداد"
      subtitle="مراجعة المبالغ المرتجعة وتأثيرها على أرباح المنصة والرصيد."
      records={bundle.refunds}
      columns={[titleColumn, providerColumn, { ...amountColumn, note: one => codeLabel(one.method) }, statusColumn]}
      actions={refund => [approve(refund, 'اعتماد'), pay(refund, 'منفذ'), reject(refund, 'رفض', true)]}
      detailsTitle="تفاصيل الاسترداد"
      empty="لا توجد استردادات مطابقة للفلترة الحالية."
    />
  )
}

export function SettlementsSection({ bundle }: SectionProps) {
  const { approve, pay } = useSettlementDecisions()
  return (
    <RecordsSection
      title="تسويات المتاجر والورش"
      subtitle="اعتماد التسويات وتسجيلها كمدفوعة بعد التحقق من الحساب البنكي."
      records={bundle.settlements}
      columns={[titleColumn, providerColumn, amountColumn, statusColumn]}
      actions={settlement => [approve(settlement, 'اعتماد'), pay(settlement, 'مدفوعة')]}
      detailsTitle="تفاصيل التسوية"
      empty="لا توجد تسويات مطابقة للفلترة الحالية."
    />
  )
}

export function BalancesSection({ bundle }: SectionProps) {
  return (
    <RecordsSection
      title="أرصدة المزودين"
      subtitle="رصيد معلق، رصيد متاح، رصيد مسوى لكل متجر أو ورشة أو مستودع."
      records={bundle.balances}
      columns={[
        providerColumn,
        moneyColumn('معلق', one => one.pendingBalance),
        moneyColumn('متاح', one => one.availableBalance),
        moneyColumn('مسوى', one => one.settledBalance),
      ]}
      detailsTitle="تفاصيل الرصيد"
      empty="لا توجد أرصدة مطابقة للفلترة الحالية."
    />
  )
}
