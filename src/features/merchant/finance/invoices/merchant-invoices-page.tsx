import { useMemo, useState } from 'react'
import { sumOf } from '@/core/format/amounts'
import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import type { MerchantInvoice } from '@/data/merchant/finance/finance-models'
import { isConfirmedFinanceStatus, isOpenInvoiceStatus } from '@/data/merchant/finance/finance-status'
import { merchantInvoicesQuery } from '@/data/merchant/finance/merchant-finance-queries'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import type { MerchantOrganizationModel } from '@/data/organizations/models/organization'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope } from '@/shell/rights/use-rights'
import { ask } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { Joined } from '@/ui/text/joined'
import { SummaryLine } from '../../summary-line'
import { FinanceStatus } from '../finance-status-pill'
import { issueTime, statusChoices } from '../finance-texts'
import { copyInvoice, useInvoiceExport } from './invoice-actions'
import { branchOfInvoice, mainBranchOf } from './invoice-branch'
import { InvoiceDetailsSheet } from './invoice-details-sheet'

const statuses = statusChoices('ISSUED', 'UNPAID', 'PENDING', 'COD', 'PAID', 'CONFIRMED', 'CANCELLED', 'REFUNDED')

function amountsOf({ subtotal, deliveryFee, discount, currency }: MerchantInvoice) {
  const amounts = [
    ['قبل الخصم', subtotal],
    ['التوصيل', deliveryFee],
    ['الخصم', discount],
  ] as const
  return amounts.filter(([, amount]) => amount).map(([name, amount]) => `${name}: ${formatMoney(amount, currency)}`)
}

const columns: Columns<MerchantInvoice> = [
  {
    title: 'الفاتورة',
    cell: invoice => invoice.invoiceNumber,
    note: invoice => `تاريخ الإصدار: ${issueTime(invoice)}`,
    sortBy: invoice => issueTime(invoice),
  },
  {
    title: 'العميل',
    cell: invoice => invoice.customerName,
    note: ({ orderNumber, items }) => (
      <Joined
        parts={[
          orderNumber && `طلب ${orderNumber}`,
          items.length ? counted(items.length, 'منتج', 'منتجات') : '',
        ].filter(Boolean)}
      />
    ),
  },
  {
    title: 'إجمالي الفاتورة',
    cell: invoice => formatMoney(invoice.total, invoice.currency),
    note: invoice => <Joined parts={amountsOf(invoice)} />,
    sortBy: invoice => invoice.total,
  },
  { title: 'الحالة', cell: invoice => <FinanceStatus status={invoice.status} />, onCard: 'corner' },
]

export function MerchantInvoicesPage() {
  const page = useSources(
    { invoices: merchantInvoicesQuery(), store: merchantOrganizationQuery() },
    { needs: ['invoices', 'store'] },
  )
  return (
    <DashboardShell
      title="فواتير المتجر"
      subtitle="فاتورة واضحة لكل طلب مكتمل مع تفاصيل العميل والمنتجات والمبالغ."
      onRefresh={page.reload}
    >
      <PageState of={page} errorTitle="تعذر تحميل الفواتير">
        {({ invoices, store }) => <BranchInvoices invoices={invoices} store={store} />}
      </PageState>
    </DashboardShell>
  )
}

function BranchInvoices({ invoices, store }: { invoices: MerchantInvoice[]; store: MerchantOrganizationModel }) {
  const { branches, isLimited } = useBranchScope(store.branches)
  const [chosenId, setChosenId] = useState<string | null>(null)
  const branch = branches.find(({ id }) => id === chosenId) ?? mainBranchOf(branches)
  const ofBranch = useMemo(
    () =>
      branch || isLimited
        ? invoices.filter(one => branch && branchOfInvoice(one, store.branches) === branch)
        : invoices,
    [invoices, store, branch, isLimited],
  )
  const filters = useFilters('merchant-invoices', { q: '', status: 'ALL' })
  const { q, status } = filters.values
  const found = useSearch(ofBranch, q, one => [
    ...[one.invoiceNumber, one.orderNumber, one.customerName],
    ...one.items.flatMap(line => [line.productName, line.sku]),
  ])
  const shown = useMemo(() => found.filter(one => status === 'ALL' || one.status === status), [found, status])
  const pdf = useInvoiceExport(store.displayName)
  const open = (invoice: MerchantInvoice) => ask(InvoiceDetailsSheet, { invoice, storeName: store.displayName })

  return (
    <>
      <div className="mb-2">
        <InvoiceTotals invoices={ofBranch} />
      </div>
      <FilterBar
        filters={filters}
        hint="بحث برقم الفاتورة أو الطلب أو العميل أو SKU"
        found={shown.length}
        action={
          branch && (
            <AppDropdown
              aria-label="فواتير الفرع"
              value={branch.id}
              onChange={setChosenId}
              choices={branches.map(one => ({
                value: one.id,
                label: one.branchName + (one.isHeadOffice ? ' (المتجر الرئيسي)' : ''),
              }))}
              className="w-40 shrink-0 sm:w-56"
            />
          )
        }
      >
        <FilterChips label="فلترة الحالة" choices={statuses} {...filters.field('status')} />
      </FilterBar>
      <AppList
        label="الفواتير"
        rows={shown}
        keyOf={invoice => `${invoice.id} ${invoice.invoiceNumber}`}
        columns={columns}
        cardHeight={220}
        onOpen={open}
        actions={invoice => [
          { label: 'PDF', onPress: () => pdf.run(invoice), busy: pdf.busyWith(invoice) },
          { label: 'نسخ', onPress: () => copyInvoice(invoice) },
          { label: 'التفاصيل', onPress: () => open(invoice) },
        ]}
        empty={
          <NothingFound
            title="لا توجد فواتير مطابقة"
            message={
              branches.length > 1 && branch
                ? `لا شيء في «${branch.branchName}».`
                : 'تظهر فاتورة لكل طلب مكتمل. غيّر البحث أو الفلتر إذا كانت هناك فواتير أخرى.'
            }
          />
        }
      />
    </>
  )
}

function InvoiceTotals({ invoices }: { invoices: MerchantInvoice[] }) {
  const sum = (some: MerchantInvoice[]) =>
    formatMoney(
      sumOf(some, one => one.total),
      invoices[0]?.currency,
    )
  return (
    <SummaryLine
      title="أرقام الفواتير"
      figures={[
        [sum(invoices), 'قيمة الفواتير'],
        [invoices.length, 'عدد الفواتير'],
        [sum(invoices.filter(one => isConfirmedFinanceStatus(one.status))), 'مدفوعة/مؤكدة'],
        [invoices.filter(one => isOpenInvoiceStatus(one.status)).length, 'صادرة/بانتظار الدفع'],
      ]}
    />
  )
}
