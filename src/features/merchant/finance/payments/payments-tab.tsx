import { useMemo } from 'react'
import { sumOf } from '@/core/format/amounts'
import type { MerchantPayment } from '@/data/merchant/finance/finance-models'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import type { Filters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { SummaryLine } from '../../summary-line'
import { FinanceStatus } from '../finance-status-pill'
import { channelOf, statusChoices, timeText } from '../finance-texts'

const statuses = statusChoices('PENDING', 'PENDING_REVIEW', 'CONFIRMED', 'FAILED', 'CANCELLED', 'REFUNDED')

const columns: Columns<MerchantPayment> = [
  {
    title: 'المبلغ',
    cell: payment => merchantMoney(payment.amount, payment.currency),
    note: ({ refundedAmount, currency }) =>
      refundedAmount > 0 && `أُعيد منه إلى العميل ${merchantMoney(refundedAmount, currency)}`,
    sortBy: payment => payment.amount,
  },
  { title: 'الطلب', cell: payment => payment.orderNumber },
  { title: 'العميل', cell: payment => payment.customerName },
  { title: 'القناة', cell: channelOf },
  { title: 'المرجع', cell: payment => payment.providerReference },
  { title: 'التاريخ', cell: payment => timeText(payment.createdAt), sortBy: payment => payment.createdAt },
  { title: 'الحالة', cell: payment => <FinanceStatus status={payment.status} />, onCard: 'corner' },
]

/** Cash that is still to be collected is waited for like any other payment. */
const matches = (payment: MerchantPayment, status: string) =>
  ['ALL', payment.status].includes(status) || (status === 'PENDING' && payment.status === 'COD')

interface PaymentsTabProps {
  payments: PageData<MerchantPayment[]>
  proofsCount: number | undefined
  filters: Filters<{ q: string; status: string }>
}

export function PaymentsTab({ payments, proofsCount, filters }: PaymentsTabProps) {
  const { q, status } = filters.values
  const found = useSearch(payments.data, q, one => [one.orderNumber, one.customerName, one.providerReference])
  const shown = useMemo(() => found.filter(one => matches(one, status)), [found, status])
  return (
    <PageState of={payments} errorTitle="تعذر تحميل المدفوعات">
      {all => (
        <>
          <div>
            <div className="mb-2">
              <SummaryLine
                title="أرقام المدفوعات"
                figures={[
                  [
                    merchantMoney(
                      sumOf(all, one => one.amount),
                      all[0]?.currency ?? 'YER',
                    ),
                    'مدفوعات الطلبات',
                  ],
                  [proofsCount ?? '—', 'سندات مرفوعة'],
                ]}
              />
            </div>
            <FilterBar filters={filters} hint="بحث برقم الطلب أو العميل أو المرجع" found={shown.length}>
              <FilterChips label="فلترة الحالة" choices={statuses} {...filters.field('status')} />
            </FilterBar>
            <AppList
              label="مدفوعات العملاء"
              rows={shown}
              keyOf={payment => payment.id}
              columns={columns}
              cardHeight={190}
              empty={
                <NothingFound
                  title="لا توجد مدفوعات مطابقة"
                  message="هنا ستظهر سندات دفع العملاء المرتبطة بطلبات متجرك فقط."
                />
              }
            />
          </div>
        </>
      )}
    </PageState>
  )
}
