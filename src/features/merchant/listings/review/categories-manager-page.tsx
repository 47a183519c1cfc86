import { counted } from '@/core/format/counted'
import { listingCategoriesQuery, merchantListingsQuery } from '@/data/merchant/listings/listings-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppIconContainer } from '@/ui/cards/app-card-details'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import FolderIcon from '~icons/material-symbols/folder-outline-rounded'
import ProductIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import { listingsIn } from './catalog-review'

export function MerchantCategoriesManagerPage() {
  const page = useSources(
    { categories: listingCategoriesQuery(), listings: merchantListingsQuery() },
    { needs: ['categories', 'listings'] },
  )
  return (
    <DashboardShell sections title="الأصناف والأقسام" subtitle="منتجات متجرك حسب أصناف برنتوفا" onRefresh={page.reload}>
      <PageState of={page} errorTitle="تعذر تحميل الأصناف">
        {({ categories, listings }) => {
          const unfiled = listings.filter(listing => !listing.categoryId).length
          return (
            <>
              <EnterpriseResponsiveGrid>
                <DashboardMetricCard icon={CategoryIcon} label="أصناف الكتالوج" value={categories.length} />
                <DashboardMetricCard icon={ProductIcon} label="منتجات المتجر" value={listings.length} />
              </EnterpriseResponsiveGrid>
              {unfiled > 0 && (
                <AppNotice tone="warning">{`منتجات بلا صنف: ${unfiled}. يجدها العملاء بالبحث فقط. يُحدد الصنف عند إضافة المنتج، ولا يتغير بعدها.`}</AppNotice>
              )}
              <AppList
                label="أصناف الكتالوج"
                rows={categories}
                keyOf={category => category.id}
                card={category => <CategoryCard name={category.name} count={listingsIn(category, listings)} />}
                empty={
                  <AppEmptyState icon={CategoryIcon} title="لا توجد أصناف" message="ستظهر الأصناف هنا فور توفرها." />
                }
              />
            </>
          )
        }}
      </PageState>
    </DashboardShell>
  )
}

function CategoryCard({ name, count }: { name: string; count: number }) {
  return (
    <AppCard label={name} padding="p-3" className="flex items-center gap-3">
      <AppIconContainer icon={FolderIcon} />
      <div className="min-w-0 flex-1">
        <b>{name}</b>
        <p className="text-sm text-muted">{counted(count, 'منتج', 'منتجات')} في هذا الصنف</p>
      </div>
      <AppCardStatus label={count} tone={count ? 'primary' : 'neutral'} />
    </AppCard>
  )
}
