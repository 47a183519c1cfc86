import { useState } from 'react'
import { counted } from '@/core/format/counted'
import { cutTitle } from '@/core/format/cut-title'
import { formatMoney } from '@/core/format/number'
import { UserFacingError } from '@/core/http/api-exception'
import { watchPage } from '@/core/routes/watch-page'
import type { MerchantFinanceSummary as Summary } from '@/data/merchant/finance/finance-models'
import { merchantFinanceStatusLabel as label } from '@/data/merchant/finance/finance-status'
import { merchantFinanceRepository } from '@/data/merchant/finance/merchant-finance-repository'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { copyText } from '@/platform/clipboard'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { DashboardMetricCard } from '@/ui/dashboard/metrics'
import { showSnack } from '@/ui/feedback/snack'
import DownloadIcon from '~icons/material-symbols/download-rounded'
import OutIcon from '~icons/material-symbols/north-east-rounded'
import MoneyIcon from '~icons/material-symbols/payments-outline-rounded'
import PendingIcon from '~icons/material-symbols/pending-actions-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import QuoteIcon from '~icons/material-symbols/request-quote-outline-rounded'
import BagIcon from '~icons/material-symbols/shopping-bag-outline'
import InIcon from '~icons/material-symbols/south-west-rounded'
import { useStoreName } from '../../own-store'
import { FinanceRows } from '../finance-rows'
import { channelOf, timeText } from '../finance-texts'

export function CopyStatementButton() {
  const [busy, setBusy] = useState(false)
  const storeName = useStoreName()

  async function copyStatement() {
    const isHere = watchPage()
    setBusy(true)
    try {
      if (!(await copyText(merchantFinanceRepository.getMerchantFinanceStatement(storeName))))
        throw new Error('تعذر النسخ')
      if (isHere()) showSnack('تم نسخ الكشف ويمكن لصقه في Excel', { tone: 'success' })
    } catch (error) {
      if (isHere()) showSnack(`تعذر تصدير كشف الحساب: ${UserFacingError.message(error)}`, { tone: 'danger' })
    }
    setBusy(false)
  }

  return <AppIconButton icon={DownloadIcon} label="تصدير كشف CSV" busy={busy} onPress={copyStatement} />
}

export function FinanceSummaryGrid({ summary }: { summary: Summary }) {
  const money = (amount: number) => formatMoney(amount, summary.currency)
  return (
    <div className="grid grid-cols-2 gap-3 md:grid-cols-3">
      <DashboardMetricCard icon={BagIcon} label="إجمالي قيمة الطلبات" value={money(summary.totalSales)} />
      <DashboardMetricCard icon={MoneyIcon} label="مدفوعات محصلة" value={money(summary.collected)} tone="success" />
      <DashboardMetricCard
        icon={PendingIcon}
        label="قيد التأكيد"
        value={money(summary.pendingBalance)}
        tone="warning"
      />
      <DashboardMetricCard icon={ReceiptIcon} label="صافي قيمة الطلبات" value={money(summary.netSales)} />
      <DashboardMetricCard
        icon={ReceiptIcon}
        label="عدد الفواتير والطلبات"
        value={summary.invoiceCount.toFixed(0)}
        tone="info"
      />
      <DashboardMetricCard
        icon={QuoteIcon}
        label="إجمالي قيمة الفواتير"
        value={merchantMoney(summary.invoiceTotal, summary.currency)}
        tone="info"
      />
    </div>
  )
}

export function FinanceStatusPanel({ summary: { paymentStatuses, currency } }: { summary: Summary }) {
  return (
    <AppPanel title="حالة مدفوعات العملاء">
      {paymentStatuses.length ? (
        <FinanceRows
          rows={paymentStatuses.map(({ status, count, total }) => ({
            title: label(status),
            notes: [counted(count, 'عملية', 'عمليات')],
            amount: formatMoney(total, currency),
          }))}
        />
      ) : (
        <p className="text-muted">لا توجد بيانات بعد.</p>
      )}
    </AppPanel>
  )
}

export function RecentInvoices({ recentInvoices }: Pick<Summary, 'recentInvoices'>) {
  if (!recentInvoices.length) return null
  return (
    <AppPanel title="أحدث الفواتير والطلبات" icon={ReceiptIcon}>
      <FinanceRows
        rows={recentInvoices.slice(0, 5).map(one => ({
          title: one.invoiceNumber,
          notes: [one.orderNumber && `الطلب: ${one.orderNumber}`, `العميل: ${one.customerName}`, label(one.status)],
          amount: merchantMoney(one.total, one.currency),
        }))}
      />
    </AppPanel>
  )
}

export function RecentPayments({ recentPayments }: Pick<Summary, 'recentPayments'>) {
  if (!recentPayments.length) return null
  return (
    <AppPanel title="أحدث مدفوعات العملاء" icon={MoneyIcon}>
      <FinanceRows
        rows={recentPayments.slice(0, 5).map(one => ({
          title: one.orderNumber ? `طلب ${one.orderNumber}` : 'دفعة عميل',
          notes: [label(one.status), one.customerName, channelOf(one)],
          amount: merchantMoney(one.amount, one.currency),
        }))}
      />
    </AppPanel>
  )
}

export function LedgerList({ ledger }: Pick<Summary, 'ledger'>) {
  return (
    <AppPanel title={cutTitle('الحركات المالية المؤكدة', 'أحدث', 20, ledger)}>
      {ledger.length ? (
        <FinanceRows
          rows={ledger.slice(0, 20).map(one => ({
            icon: one.amount < 0 ? OutIcon : InIcon,
            title: label(one.transactionType),
            notes: [one.description, timeText(one.createdAt)],
            amount: formatMoney(one.amount, one.currency),
          }))}
        />
      ) : (
        <p className="text-muted">لا توجد حركات مؤكدة بعد. ستظهر هنا بعد تأكيد دفعة العميل.</p>
      )}
    </AppPanel>
  )
}
