import { forSaleOf, freeOf, lowStockLimit, type StockFilter } from '@/data/merchant/inventory/stock-rules'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'
import { FilterBar, NothingFound } from '@/shell/lists/filter-bar'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown, type Choice } from '@/ui/fields/app-dropdown'
import type { RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import AddIcon from '~icons/material-symbols/add-rounded'
import ChecklistIcon from '~icons/material-symbols/checklist-rounded'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import RemoveIcon from '~icons/material-symbols/remove-rounded'
import DamageIcon from '~icons/material-symbols/report-outline-rounded'
import TransferIcon from '~icons/material-symbols/swap-horiz-rounded'
import { SummaryLine } from '../../summary-line'
import { BranchFilter } from '../branch-filter'
import type { StockChanges } from '../use-stock-changes'
import type { StockList } from '../use-stock-list'
import { InventoryAlerts } from './inventory-alerts'
import { InventoryItemCard, stockColumns } from './inventory-item'

const statuses: Choice<StockFilter>[] = [
  { value: 'all', label: 'الكل' },
  { value: 'available', label: 'متوفر' },
  { value: 'low', label: 'قريب من النفاد' },
  { value: 'out', label: 'نافد' },
  { value: 'expiring', label: 'قريب الانتهاء' },
  { value: 'expired', label: 'منتهي' },
  { value: 'damaged', label: 'تالف' },
]

const StatusField = ({ filters }: { filters: StockList['filters'] }) => (
  <AppDropdown label="حالة المخزون" choices={statuses} {...filters.field('status')} />
)

export function InventoryTab({ stock, changes }: { stock: StockList; changes: StockChanges }) {
  const { found, filters, permissions } = stock
  const mayAdjust = permissions.canAdjust && stock.scope.manages(...(stock.branch?.ids ?? []))

  const actions = (listing: Listing): RowActions => [
    { label: 'إضافة كمية', icon: AddIcon, onPress: () => changes.adjust(listing, 'IN') },
    { label: 'صرف', icon: RemoveIcon, onPress: () => changes.adjust(listing, 'OUT') },
    { label: 'تالف', icon: DamageIcon, danger: true, onPress: () => changes.adjust(listing, 'DAMAGED') },
    permissions.canTransfer && { label: 'تحويل', icon: TransferIcon, onPress: () => changes.transfer(listing) },
    permissions.canStocktake && { label: 'جرد', icon: ChecklistIcon, onPress: () => changes.stocktake(listing) },
  ]

  return (
    <>
      <InventoryStats listings={found} />
      <div className="-mb-3">
        <FilterBar
          filters={filters}
          hint="اسم المنتج أو SKU أو رقم القطعة"
          fields={StatusField}
          found={found.length}
          action={<BranchFilter stock={stock} className="w-40 shrink-0 sm:w-56" />}
        />
      </div>
      <InventoryAlerts listings={found} />
      {!mayAdjust && <AppNotice>عرض فقط — لا توجد صلاحية لتعديل هذا المخزون</AppNotice>}
      <AppList
        label="المخزون"
        rows={found}
        keyOf={listing => listing.id}
        columns={stockColumns}
        actions={mayAdjust ? actions : undefined}
        card={listing => <InventoryItemCard listing={listing} actions={mayAdjust ? actions(listing) : []} />}
        cardHeight={230}
        empty={<NoStock stock={stock} />}
      />
    </>
  )
}

function InventoryStats({ listings }: { listings: readonly Listing[] }) {
  const sum = (figure: (listing: Listing) => number | boolean) =>
    listings.reduce((total, listing) => total + Number(figure(listing)), 0)
  const low = sum(one => freeOf(one) > 0 && freeOf(one) <= lowStockLimit)
  const out = sum(one => !freeOf(one))
  return (
    <SummaryLine
      title="أرقام المخزون"
      figures={[
        [listings.length, 'المنتجات'],
        [low, 'منخفض', low > 0 && 'text-warning'],
        [out, 'نافد', out > 0 && 'text-danger'],
        [sum(one => one.availableQuantity), 'إجمالي الكمية'],
        [sum(one => one.reservedQuantity), 'المحجوز'],
        [sum(freeOf), 'المتاح غير المحجوز'],
        [sum(forSaleOf), 'المتاح للبيع'],
        [sum(one => !one.isCurrentlyPublished), 'غير منشور'],
      ]}
    />
  )
}

function NoStock({ stock: { scoped: listings, branches, branch } }: { stock: StockList }) {
  if (!listings.length)
    return (
      <AppEmptyState
        icon={BoxIcon}
        title="لا توجد منتجات في المخزون"
        message="أضف منتجات أولًا من صفحة المنتجات، ثم اربطها بالفروع."
      />
    )
  if (!listings.some(listing => listing.isInventoryTracked))
    return (
      <AppEmptyState
        icon={BoxIcon}
        title="لا توجد سجلات مخزون قابلة للعرض"
        message="المنتجات المحذوفة فقط لا تظهر في إدارة المخزون."
      />
    )
  const elsewhere = branches.length > 1 && branch && `لا شيء في «${branch.label}».`
  return <NothingFound message={elsewhere || 'غيّر البحث أو الفلتر لعرض منتجات أخرى.'} />
}
