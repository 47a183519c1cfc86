import { counted } from '@/core/format/counted'
import type { AdminProduct, AdminProductsSummary } from '@/data/admin/products/admin-product'
import {
  productPrice,
  productSku,
  productStatusLabel,
  productTitle,
  stockLooks,
} from '@/data/admin/products/product-labels'
import { productProviderType, productStoreName, providerTypeLabel } from '@/data/admin/products/provider-choices'
import { categoriesQuery } from '@/data/marketplace/home-queries'
import { ListingPicture } from '@/features/shared/listings/listing-picture'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppExpander } from '@/ui/layout/app-expander'
import { AppFacts } from '@/ui/layout/app-facts'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppActions, type RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { useWide } from '@/ui/use-wide'
import AddIcon from '~icons/material-symbols/add-rounded'
import DeleteSweepIcon from '~icons/material-symbols/delete-sweep-outline-rounded'
import type { ProductActions } from './use-product-actions'

interface ProductsSectionProps {
  products: readonly AdminProduct[]
  summary: AdminProductsSummary | undefined
  actions: ProductActions
}

const skuOf = (product: AdminProduct) => <bdi className="whitespace-nowrap">{productSku(product) || 'غير محدد'}</bdi>
const stockOf = (product: AdminProduct) => <AppCardStatus {...stockLooks[product.stockStatus]} />
const statusOf = (product: AdminProduct) => productStatusLabel(product.status)

export function ProductsSection({ products, summary, actions }: ProductsSectionProps) {
  const isWide = useWide()
  const add = () => actions.openForm()
  const actionsOf = (product: AdminProduct): RowActions => [
    { label: 'تعديل', onPress: () => actions.openForm(product) },
    {
      label: 'حذف',
      danger: true,
      busy: actions.isDeleting(product.id),
      onPress: () => actions.archiveProduct(product),
    },
  ]
  return (
    <div className="grid grid-cols-1 gap-2">
      <StoreBreakdownCard stores={summary?.storeBreakdown.slice(0, 5) ?? []} />
      <SectionTitle
        low
        title="إدارة المنتجات"
        subtitle={`${counted(products.length, 'منتج', 'منتجات')} • إضافة، تعديل، حذف، ومراقبة مخزون منتجات المتاجر والورش حسب الفلاتر الحالية.`}
        trailing={
          <AppActions
            shown={isWide ? 2 : 1}
            actions={[
              { label: 'إضافة منتج', icon: AddIcon, onPress: actions.isDeletingAll ? undefined : add },
              {
                label: `حذف حسب الفلترة (${products.length})`,
                icon: DeleteSweepIcon,
                danger: true,
                busy: actions.isDeletingAll,
                onPress: products.length ? () => actions.deleteFilteredProducts(products) : undefined,
              },
            ]}
          />
        }
      />
      <AppList
        label="المنتجات"
        rows={products}
        keyOf={product => product.id}
        onOpen={actions.openForm}
        actions={actionsOf}
        columns={[
          { title: 'المنتج', cell: product => <ProductName product={product} />, sortBy: productTitle },
          { title: 'السعر', cell: productPrice, note: skuOf, sortBy: product => product.unitPrice },
          {
            title: 'المتاح',
            cell: product => product.availableQuantity,
            note: product => `محجوز: ${product.reservedQuantity}`,
            sortBy: product => product.availableQuantity,
          },
          { title: 'طلبات عليه', cell: product => product.ordersCount, sortBy: product => product.ordersCount },
          { title: 'الحالة', cell: stockOf, note: statusOf },
        ]}
        card={product => (
          <AppCard
            label={`المنتج ${productTitle(product)} - ${stockLooks[product.stockStatus].label}`}
            tone={product.stockStatus === 'IN_STOCK' ? 'standard' : 'warning'}
            onPress={() => actions.openForm(product)}
            padding="px-4 py-3"
            className="flex flex-col gap-2"
          >
            <ProductName product={product} />
            <ProductFigures product={product} />
            <div className="mt-auto flex flex-wrap items-center justify-between gap-2">
              {stockOf(product)}
              <AppActions actions={actionsOf(product)} />
            </div>
          </AppCard>
        )}
        empty={
          <AppEmptyState
            title="لا توجد منتجات مطابقة"
            message={
              summary?.totalProducts === 0 ? <BeforeFirst /> : 'جرّب تغيير البحث أو الفلاتر، أو أضف منتجًا لمتجر/ورشة.'
            }
            actionLabel="إضافة منتج"
            onAction={add}
          />
        }
      />
    </div>
  )
}

/** Categories and brands have no page of their own, so that an administrator would look for one in vain. */
function BeforeFirst() {
  const categories = usePageData(categoriesQuery())
  return categories.data?.length === 0
    ? 'لا توجد فئات لقطع الغيار بعد. الفئات والماركات تُجهَّز مع المنصة ولا تُضاف من هنا، فاطلبها من الفريق الفني أولًا.'
    : 'أضف أول منتج لمتجر أو ورشة، أو اترك ذلك لأصحابها.'
}

function ProductName({ product }: { product: AdminProduct }) {
  return (
    <span className="flex items-center gap-3">
      <ListingPicture source={product.imageUrl} size="size-12" />
      <span className="min-w-0">
        <span className="block font-bold">{isolate(productTitle(product))}</span>
        <span className="block text-sm font-normal text-muted">
          <Joined parts={[productStoreName(product.raw), providerTypeLabel(productProviderType(product.raw))]} />
        </span>
      </span>
    </span>
  )
}

function ProductFigures({ product }: { product: AdminProduct }) {
  const figures = {
    السعر: productPrice(product),
    المتاح: product.availableQuantity,
    محجوز: product.reservedQuantity,
    SKU: skuOf(product),
    الحالة: statusOf(product),
    'طلبات عليه': product.ordersCount,
  }
  return (
    <dl className="flex flex-wrap gap-y-1 text-sm">
      {Object.entries(figures).map(([label, value]) => (
        <div key={label} className="min-w-1/3 pe-2">
          <dt className="text-xs text-muted">{label}</dt>
          <dd className="font-bold">{isolate(value)}</dd>
        </div>
      ))}
    </dl>
  )
}

function StoreBreakdownCard({ stores }: { stores: AdminProductsSummary['storeBreakdown'] }) {
  if (!stores.length) return null
  return (
    <div className="max-sm:order-last">
      <AppExpander title="أكثر المتاجر والورش حسب عدد المنتجات">
        <AppFacts
          facts={stores.map(store => [
            store.organizationName,
            `${counted(store.productsCount ?? 0, 'منتج', 'منتجات')} • ${store.totalOnHand ?? 0} بالمخزون`,
          ])}
        />
      </AppExpander>
    </div>
  )
}
