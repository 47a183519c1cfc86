import { normalizeDigits } from '@/core/phone/yemen-phone'
import { recordChoices } from '@/core/texts/labels'
import { workshopInventoryQuery } from '@/data/workshop/inventory/inventory-queries'
import type { StockItem } from '@/data/workshop/inventory/stock-item'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { StockFigures } from '@/features/shared/stock/stock-figures'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar } from '@/shell/lists/filter-bar'
import { useFilters, useWorkplace } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { useSettled } from '@/ui/fields/use-settled'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import AddIcon from '~icons/material-symbols/add-rounded'
import { InventoryHistoryDialog } from './inventory-history-dialog'
import { useStockActions } from './use-stock-actions'

const statuses = [
  { value: '', label: 'كل الحالات' },
  { value: 'AVAILABLE', label: 'متاح' },
  { value: 'LOW_STOCK', label: 'منخفض' },
  { value: 'OUT_OF_STOCK', label: 'نافد' },
]

const tones: Record<string, AppCardStatusTone> = { LOW_STOCK: 'warning', OUT_OF_STOCK: 'error' }

const columns: Columns<StockItem> = [
  {
    title: 'الصنف',
    cell: item => item.name || 'قطعة',
    note: item =>
      [item.branchName, item.sku || 'دون SKU', item.brand && `العلامة: ${item.brand}`].filter(Boolean).join(' • '),
    sortBy: item => item.name,
  },
  { title: 'الرصيد', cell: item => item.balance, sortBy: item => item.balance },
  { title: 'المحجوز', cell: item => item.reserved },
  { title: 'حد التنبيه', cell: item => item.reorderLevel },
  {
    title: 'المتاح',
    cell: item => <AppCardStatus label={`متاح ${item.usable}`} tone={tones[item.status] ?? 'success'} />,
    sortBy: item => item.usable,
    onCard: 'corner',
  },
]

/** Until a branch is chosen, the head office's stock is shown; the empty text is every branch. */
const usualPlace = { branchId: null as string | null }

export function WorkshopInventoryPage() {
  const filters = useFilters('workshop-inventory', { q: '', status: '' })
  const place = useWorkplace('workshop-inventory-branch', usualPlace)
  const { status } = filters.values
  const q = useSettled(normalizeDigits(filters.values.q), 500)
  const branches = usePageData(workshopBranchesQuery())
  const headOffice = branches.data?.find(branch => branch.isHeadOffice) ?? branches.data?.[0]
  const branchId = place.values.branchId ?? headOffice?.id ?? ''
  const stock = usePageData({ ...workshopInventoryQuery(branchId, q), enabled: branches.data !== undefined })
  const page = branches.data ? stock : { ...branches, data: undefined }
  const { actionsOf, add } = useStockActions(branches.data)

  return (
    <DashboardShell
      title="المخزون الداخلي للورشة"
      subtitle="استلام وصرف وإرجاع وتسوية وتحويل القطع دون عرضها في المتجر"
      onRefresh={page.reload}
    >
      <FilterBar
        filters={filters}
        hint="بحث بالقطعة أو SKU"
        action={add && <AppButton small icon={AddIcon} label="إضافة صنف داخلي" {...add} />}
      >
        <div className="grid max-w-2xl grid-cols-2 gap-2">
          <AppDropdown
            aria-label="الفرع"
            choices={recordChoices(branches.data, 'كل الفروع')}
            {...place.field('branchId')}
            value={branchId}
          />
          <AppDropdown aria-label="حالة المخزون" choices={statuses} {...filters.field('status')} />
        </div>
      </FilterBar>
      <PageState of={page} errorTitle="تعذر تحميل المخزون">
        {({ summary, items }) => (
          <div className="grid grid-cols-1 gap-3">
            <StockFigures
              figures={[
                ['الأصناف', summary.products],
                ['المتاح', summary.available],
                ['محجوز', summary.reserved],
                ['منخفض', summary.lowStock, 'text-warning'],
                ['نافد', summary.outOfStock, 'text-danger'],
              ]}
            />
            <AppList
              label="أصناف المخزون"
              steady
              rows={status ? items.filter(item => item.status === status) : items}
              keyOf={item => item.id}
              columns={columns}
              onOpen={item => ask(InventoryHistoryDialog, { item })}
              actions={actionsOf}
              empty={<AppEmptyState title="لا توجد أصناف مخزون مطابقة." />}
            />
          </div>
        )}
      </PageState>
    </DashboardShell>
  )
}
