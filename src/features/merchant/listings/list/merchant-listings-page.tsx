import { useMemo } from 'react'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { listingBranchesQuery, merchantListingsQuery } from '@/data/merchant/listings/listings-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { askText } from '@/ui/dialogs/ask-text'
import { AppEmptyState, AppLoadingState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppRadioRows } from '@/ui/fields/toggles'
import { AppList } from '@/ui/lists/app-list'
import AddIcon from '~icons/material-symbols/add-rounded'
import ScannerIcon from '~icons/material-symbols/barcode-scanner-rounded'
import { detailsAddress } from '../listing-parts'
import { useListingRights } from '../use-listing-rights'
import { BulkDeleteButton } from './bulk-delete-button'
import { listingColumns, ProductCard } from './listing-card'
import {
  type ListingFilters,
  sortChoices,
  statusFilters,
  statusValues,
  usualFilters,
  visibleListings,
} from './listing-filters'
import { useListingActions } from './use-listing-actions'

export function MerchantListingsPage() {
  const listings = usePageData(merchantListingsQuery())
  const branches = usePageData(listingBranchesQuery())
  const rights = useListingRights()
  const actionsOf = useListingActions()
  const filters = useFilters('merchant-listings', usualFilters)
  const { q, status, branch, sort } = filters.values

  const scoped = useMemo(() => listings.data?.filter(rights.sees), [listings.data, rights])
  const found = useSearch(scoped, q, one => [one.title, one.sku, one.partNumber, one.branchName, one.cityName])
  const visible = useMemo(
    () => visibleListings(found, { status, branch, sort }, branches.data),
    [found, status, branch, sort, branches.data],
  )
  const statusChoices = useMemo(
    () =>
      statusValues.map(value => ({
        value,
        label: statusFilters[value].chip,
        // Room for the figures, so that no chip moves when they come.
        count: scoped ? scoped.filter(statusFilters[value].passes).length : ('…' as const),
      })),
    [scoped],
  )
  const branchChoices = [
    { value: 'all', label: 'كل الفروع المتاحة' },
    ...(rights.isLimited ? [] : [{ value: 'unassigned', label: 'بدون فرع' }]),
    ...(branches.data ?? []).map(({ id, name }) => ({ value: id, label: name })),
  ]

  return (
    <DashboardShell
      title="المنتجات"
      subtitle="منتجات متجرك وأسعارها وكمياتها"
      onRefresh={async () => void (await Promise.all([listings.reload(), branches.reload()]))}
    >
      <FilterBar
        filters={filters}
        hint="ابحث باسم المنتج أو رقم القطعة أو SKU"
        fields={StatusFields}
        sheet={{ title: 'تصفية المنتجات' }}
        found={scoped && visible.length}
        action={rights.mayCreate && <AppIconButton icon={ScannerIcon} label="بحث بالباركود" onPress={addByCode} />}
      >
        <FilterChips label="فلترة المنتجات" choices={statusChoices} {...filters.field('status')} />
        <div className="flex flex-wrap items-center gap-2">
          <div className="grid max-w-lg flex-[1_1_20rem] grid-cols-[4fr_3fr] gap-2">
            <AppDropdown
              aria-label="عرض المنتجات حسب الفرع"
              choices={branchChoices}
              hint={branches.loading ? 'جاري تحميل الفروع...' : 'الفرع المحدد'}
              error={!branches.data && branches.error ? 'تعذر تحميل الفروع' : undefined}
              {...filters.field('branch')}
            />
            <AppDropdown aria-label="ترتيب المنتجات" choices={sortChoices} {...filters.field('sort')} />
          </div>
          <div className="flex grow flex-wrap items-center justify-between gap-2">
            {rights.mayCreate && <AppButton small icon={AddIcon} label="إضافة منتج" href="/merchant/listings/create" />}
            <BulkDeleteButton visible={visible} filters={filters.values} />
          </div>
        </div>
      </FilterBar>
      <PageState
        of={listings}
        errorTitle="تعذر تحميل المنتجات"
        stale="تعذر تحديث المنتجات الآن. يتم عرض آخر بيانات متاحة."
        loading={<AppLoadingState text="تتم مزامنة المنتجات في الخلفية..." />}
      >
        {() => (
          <AppList
            label="المنتجات"
            steady
            rows={visible}
            keyOf={listing => listing.id}
            columns={listingColumns}
            href={detailsAddress}
            actions={rights.mayCreate ? actionsOf : undefined}
            card={listing => <ProductCard listing={listing} actions={actionsOf(listing)} />}
            cardHeight={230}
            empty={
              filters.active ? (
                <NothingFound title="لا توجد منتجات مطابقة" message="جرّب تغيير البحث أو التصفية" />
              ) : (
                <AppEmptyState title="لا توجد منتجات بعد" message="أضف أول منتج لمتجرك" />
              )
            }
          />
        )}
      </PageState>
    </DashboardShell>
  )
}

function StatusFields({ filters }: { filters: Filters<ListingFilters> }) {
  const choices = statusValues.map(value => ({ value, label: statusFilters[value].sheet }))
  return <AppRadioRows label="فلترة المنتجات" choices={choices} {...filters.field('status')} />
}

async function addByCode() {
  const code = await askText({
    title: 'بحث سريع بالباركود',
    label: 'أدخل الباركود أو رقم القطعة',
    keyboard: 'reference',
    confirmLabel: 'متابعة',
  })
  if (code) go(addressOf('/merchant/listings/create', { code }))
}
