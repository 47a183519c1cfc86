import type { ReactNode } from 'react'
import { sumOf } from '@/core/format/amounts'
import { counted } from '@/core/format/counted'
import { cutTitle } from '@/core/format/cut-title'
import type { MerchantReportModel as Report } from '@/data/merchant/reports/merchant-report'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import type { Icon } from '@/ui/icon'
import { AppTable } from '@/ui/lists/app-table'
import AnalyticsIcon from '~icons/material-symbols/analytics-outline-rounded'
import ChecklistIcon from '~icons/material-symbols/checklist-rounded'
import PeopleIcon from '~icons/material-symbols/group-outline-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import MoneyIcon from '~icons/material-symbols/payments-outline-rounded'
import BranchIcon from '~icons/material-symbols/storefront-outline-rounded'
import { FinanceRows } from '../finance/finance-rows'
import {
  areOrdersKnown,
  areStockTotalsKnown,
  isStockKnown,
  reportDate,
  reportMoney,
  reportOrderStatusLabel,
  reportPaymentStatusLabel,
  statusColour,
  stockLabel,
} from './report-labels'

export function ReportBreakdowns({ report }: { report: Report }) {
  const { inventory, finance, branchPerformance: branches } = report
  const money = (amount: number) => reportMoney(amount, report.summary.currency)
  const stock = (figure: string | number) => (areStockTotalsKnown(report) ? figure : '—')
  const bestBranch = Math.max(0, ...branches.map(branch => branch.sales))
  const products = report.productPerformance.slice(0, 12)

  /** Without the orders, an empty list does not mean that there was nothing. */
  const section = (title: string, icon: Icon, rows: object, empty: string, content: ReactNode) => {
    const isEmpty = Object.keys(rows).length === 0
    if (isEmpty && !areOrdersKnown(report)) return null
    return (
      <AppPanel title={title} icon={icon}>
        {isEmpty ? <p className="py-2 text-muted">{empty}</p> : content}
      </AppPanel>
    )
  }
  const statuses = (title: string, icon: Icon, counts: Record<string, number>, labelOf: (code: string) => string) =>
    section(title, icon, counts, 'لا توجد بيانات لهذه الفترة', <StatusBars counts={counts} labelOf={labelOf} />)

  return (
    <>
      <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
        {statuses('حالات الطلبات', ChecklistIcon, report.orderStatusCounts, reportOrderStatusLabel)}
        {statuses('حالات الدفع', MoneyIcon, report.paymentStatusCounts, reportPaymentStatusLabel)}
        {section(
          cutTitle('أداء الفروع', 'أعلى', 8, branches),
          BranchIcon,
          branches,
          'لا توجد مبيعات حسب الفروع',
          branches.slice(0, 8).map(({ branchId, branchName, sales }) => (
            <div key={branchId ?? branchName} className="pb-2">
              <AppAmountRow label={branchName} amount={money(sales)} />
              <AppProgressBar label={branchName} value={bestBranch && (sales * 100) / bestBranch} />
            </div>
          )),
        )}
        <AppPanel title="المخزون والأرباح" icon={AnalyticsIcon}>
          <AppAmountRow
            label="قيمة المخزون"
            amount={inventory.inventoryValue === null ? '—' : money(inventory.inventoryValue)}
          />
          <AppAmountRow label="الكمية المتاحة" amount={stock(inventory.totalOnHand)} />
          <AppAmountRow label="المحجوزة" amount={stock(inventory.totalReserved)} />
          <AppAmountRow label="منخفض المخزون" amount={stock(inventory.lowStockProducts)} />
          <hr className="my-2 border-line" />
          <AppAmountRow label="إجمالي المقبوضات" amount={money(finance.grossSales)} />
          <AppAmountRow label="صافي المستحقات" amount={money(finance.netReceivable)} />
          <AppAmountRow
            label="قيد الانتظار"
            amount={areOrdersKnown(report) || finance.pendingAmount ? money(finance.pendingAmount) : '—'}
          />
        </AppPanel>
      </div>
      {section(
        cutTitle('أداء المنتجات', 'أعلى', 12, report.productPerformance),
        StockIcon,
        products,
        'لا توجد منتجات مباعة في هذه الفترة',
        <AppTable
          label="جدول أداء المنتجات"
          rows={products}
          keyOf={product => products.indexOf(product)}
          columns={[
            { title: 'المنتج', cell: product => product.productName },
            { title: 'المبيعات', cell: product => money(product.sales) },
            { title: 'الوحدات', cell: product => product.unitsSold },
            { title: 'الطلبات', cell: product => product.ordersCount },
            { title: 'المخزون', cell: product => (isStockKnown(report) ? product.availableQuantity : '—') },
            { title: 'الحالة', cell: product => stockLabel(product.stockStatus) },
          ]}
        />,
      )}
      {section(
        'أفضل العملاء',
        PeopleIcon,
        report.customerPerformance,
        'لا توجد بيانات عملاء في هذه الفترة',
        <FinanceRows
          rows={report.customerPerformance.slice(0, 8).map(customer => ({
            title: customer.customerName,
            notes: [counted(customer.ordersCount, 'طلب', 'طلبات'), `آخر طلب: ${reportDate(customer.lastOrderAt)}`],
            amount: money(customer.sales),
          }))}
        />,
      )}
    </>
  )
}

function StatusBars({ counts, labelOf }: { counts: Record<string, number>; labelOf: (code: string) => string }) {
  const total = sumOf(Object.values(counts), count => count)
  return Object.entries(counts).map(([code, count]) => (
    <div key={code} className="grid grid-cols-[3fr_4fr_2.5rem] items-center gap-2 py-1.5 text-sm">
      <span>{labelOf(code)}</span>
      <AppProgressBar
        label={labelOf(code)}
        value={total && (count * 100) / total}
        className={`h-2 ${statusColour(code)}`}
      />
      <b className="text-end">{count}</b>
    </div>
  ))
}
