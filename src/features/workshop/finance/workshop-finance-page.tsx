import { normalizeDigits } from '@/core/phone/yemen-phone'
import { toNumber } from '@/core/read/read'
import { formatDay } from '@/core/time/dates'
import { type FinanceRecord, moneyOf } from '@/data/workshop/sections/finance-record'
import { sectionLabel } from '@/data/workshop/sections/labels'
import { workshopFinanceQuery } from '@/data/workshop/sections/sections-queries'
import { FilterBar } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import { useSettled } from '@/ui/fields/use-settled'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline'
import { BranchFilter, DaysFilter, daysOf, StatusFilter } from '../sections/section-filters'
import { SectionPage } from '../sections/section-page'
import { showFinanceDetails } from './finance-details'

const tones: Record<string, AppCardStatusTone> = {
  DRAFT: 'neutral',
  ISSUED: 'warning',
  PAID: 'success',
  REFUNDED: 'info',
}

const columns: Columns<FinanceRecord> = [
  { title: 'السجل', cell: record => record.title, note: record => record.customer || record.text },
  {
    title: 'الإجمالي',
    cell: record => moneyOf(record, record.grandTotal),
    sortBy: record => toNumber(record.grandTotal),
  },
  { title: 'أمر الصيانة', cell: record => record.orderNumber, onCard: 'hidden' },
  { title: 'التاريخ', cell: record => formatDay(record.createdAt), sortBy: record => record.createdAt },
  {
    title: 'الحالة',
    cell: ({ status }) => status && <AppCardStatus label={sectionLabel(status)} tone={tones[status]} />,
    onCard: 'corner',
  },
]

const noFilters = { q: '', status: '', branchId: '', from: '', to: '' }

function FinanceFilterFields({ filters }: { filters: Filters<typeof noFilters> }) {
  return (
    <>
      <StatusFilter codes={Object.keys(tones)} {...filters.field('status')} />
      <BranchFilter {...filters.field('branchId')} />
      <DaysFilter value={filters.values} onChange={filters.set} />
    </>
  )
}

export function WorkshopFinancePage() {
  const filters = useFilters('workshop-finance', noFilters)
  const q = useSettled(normalizeDigits(filters.values.q), 500)
  const query = workshopFinanceQuery({ ...filters.values, ...daysOf(filters.values), q })
  const page = usePageData(query)
  return (
    <SectionPage
      title="مالية وتسويات الورشة"
      subtitle="الفواتير والإيرادات وحالات التحصيل الخاصة بالورشة"
      icon={WalletIcon}
      of={page}
      filters={
        <FilterBar
          filters={filters}
          hint="بحث برقم الفاتورة أو العميل"
          fields={FinanceFilterFields}
          found={page.data?.items.length}
        />
      }
    >
      {(records, empty) => (
        <AppList
          label="السجلات المالية"
          rows={records}
          keyOf={record => record.id}
          columns={columns}
          onOpen={record => showFinanceDetails(record, query)}
          empty={empty}
        />
      )}
    </SectionPage>
  )
}
