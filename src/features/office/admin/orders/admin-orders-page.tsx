import { useMemo } from 'react'
import { adminOrdersQuery } from '@/data/admin/orders/admin-orders-queries'
import {
  filteredOrders,
  filteredProducts,
  noGoodsFilters,
  orderSearchFields,
  productSearchFields,
} from '@/data/admin/orders/goods-filters'
import { productStats, productsLimit } from '@/data/admin/products/admin-product'
import { adminProductsQuery, adminProductsSummaryQuery } from '@/data/admin/products/admin-products-queries'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppNotice } from '@/ui/feedback/app-notice'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppTabs } from '@/ui/layout/app-tabs'
import InventoryIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import { ProductsSection } from '../products/products-section'
import { useProductActions } from '../products/use-product-actions'
import { filterSheetTexts, GoodsFilterFields } from './goods-filter-fields'
import { OrdersSection } from './orders-section'

const modes = [
  { value: 'PRODUCTS', label: 'إدارة المنتجات', icon: InventoryIcon },
  { value: 'ORDERS', label: 'طلبات المنتجات', icon: ReceiptIcon },
] as const

const hints = {
  PRODUCTS: 'بحث ذكي: المنتج، SKU، رقم القطعة، المتجر أو التصنيف',
  ORDERS: 'بحث ذكي: رقم الطلب، العميل، الجوال، المتجر أو المنتج',
}

export function AdminOrdersPage() {
  const products = usePageData(adminProductsQuery())
  const orders = usePageData({ ...adminOrdersQuery(), refetchOnMount: 'always' })
  const summary = usePageData(adminProductsSummaryQuery())
  const stores = usePageData({ ...adminStoresQuery(), refetchOnMount: 'always' })
  const sources = [products, orders, summary, stores]
  const reload = async () => void (await Promise.all(sources.map(source => source.reload())))
  const reloading = sources.some(source => source.reloading)

  const filters = useFilters('admin-goods', noGoodsFilters)
  // Apart from the filters, because clearing those leaves it chosen.
  const mode = useFilters('admin-goods-mode', { chosen: 'PRODUCTS' as keyof typeof hints }).field('chosen')
  const showsProducts = mode.value === 'PRODUCTS'
  const actions = useProductActions()

  const storeRecords = useMemo(() => stores.data?.map(store => store.raw) ?? [], [stores.data])
  const productHits = useSearch(products.data, filters.values.q, productSearchFields)
  const orderHits = useSearch(showsProducts ? undefined : orders.data, filters.values.q, orderSearchFields)
  const foundProducts = filteredProducts(productHits, storeRecords, filters.values)
  const stats = productStats(products.data && foundProducts, summary.data)

  // The list in sight tells its own failure.
  const list = showsProducts ? products : orders
  const isPartlyStale = !list.error && (summary.error || stores.error)
  const loading = <AppNotice live>تتم مزامنة المنتجات والطلبات في الخلفية...</AppNotice>

  return (
    <AppScaffold title="إدارة طلبات ومنتجات المزودين" onRefresh={reload}>
      <AppCommerceHero
        low
        title="إدارة المنتجات وطلبات المنتجات"
        subtitle="صفحة إدارية لمساعدة المتاجر والورش: إضافة وتعديل وأرشفة المنتجات، مراقبة المخزون، ومتابعة طلبات المنتجات من مكان واحد."
        icon={InventoryIcon}
        actions={
          // On a phone both are in sight without it: above the list, and as a tab.
          <span className="max-sm:hidden">
            <AppButton
              small
              label={showsProducts ? 'إضافة منتج لمزود' : 'عرض المنتجات'}
              onPress={() => (showsProducts ? actions.openForm() : mode.onChange('PRODUCTS'))}
            />
          </span>
        }
        className="mb-2"
      >
        <AppHeroFigures
          figures={[
            [stats.total ?? '—', 'إجمالي المنتجات'],
            [stats.onHand ?? '—', 'المتاح بالمخزون'],
            [stats.low ?? '—', 'قاربت على الانتهاء', 'text-warning'],
            [stats.out ?? '—', 'نافدة من المخزون', 'text-danger'],
          ]}
        />
      </AppCommerceHero>
      <div className="mb-2">
        <AppTabs label="المنتجات والطلبات" tabs={modes} {...mode} />
      </div>
      <FilterBar filters={filters} hint={hints[mode.value]} fields={GoodsFilterFields} sheet={filterSheetTexts} />
      {isPartlyStale && (
        <StaleNotice
          message="تعذر تحديث المنتجات والطلبات الآن. ستبقى آخر بيانات متاحة ظاهرة."
          onRetry={reload}
          retrying={reloading}
        />
      )}
      {showsProducts && filters.active && products.data?.length === productsLimit && (
        <AppNotice className="mb-3">{`يشمل البحث ${productsLimit} منتج فقط.`}</AppNotice>
      )}
      {showsProducts ? (
        <PageState of={{ ...products, reload }} loading={loading}>
          {() => <ProductsSection products={foundProducts} summary={summary.data} actions={actions} />}
        </PageState>
      ) : (
        <PageState of={{ ...orders, reload }} loading={loading}>
          {() => (
            <OrdersSection orders={filteredOrders(orderHits, storeRecords, filters.values)} onReset={filters.clear} />
          )}
        </PageState>
      )}
    </AppScaffold>
  )
}
