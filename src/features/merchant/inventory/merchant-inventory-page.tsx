import { useState } from 'react'
import { pastedText } from '@/core/exports/sheets'
import { merchantInventoryQuery } from '@/data/merchant/inventory/inventory-queries'
import { branchNameOf, codeOf, freeOf, stockStatus } from '@/data/merchant/inventory/stock-rules'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppIconButton } from '@/ui/buttons/app-button'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTabs } from '@/ui/layout/app-tabs'
import ChecklistIcon from '~icons/material-symbols/checklist-rounded'
import DownloadIcon from '~icons/material-symbols/download-rounded'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import MovementsIcon from '~icons/material-symbols/swap-vert-rounded'
import { MovementsTab } from './movements/movements-tab'
import { StocktakeTab } from './movements/stocktake-tab'
import { InventoryTab } from './stock/inventory-tab'
import { useStockChanges } from './use-stock-changes'
import { useStockList } from './use-stock-list'

const tabs = [
  { value: 'stock', label: 'المخزون', icon: BoxIcon },
  { value: 'movements', label: 'الحركات', icon: MovementsIcon },
  { value: 'stocktake', label: 'الجرد', icon: ChecklistIcon },
] as const

const stockText = (listings: readonly MerchantListingModel[]) =>
  pastedText([
    ['المنتج', 'SKU', 'الفرع', 'المخزون', 'المحجوز', 'المتاح للبيع', 'الحالة'],
    ...listings.map(one => [
      one.title,
      codeOf(one),
      branchNameOf(one),
      one.availableQuantity,
      one.reservedQuantity,
      freeOf(one),
      stockStatus(one).label,
    ]),
  ])

export function MerchantInventoryPage() {
  const [tab, setTab] = useState<(typeof tabs)[number]['value']>('stock')
  const stock = useStockList()
  const changes = useStockChanges(stock)
  const { page, permissions } = stock

  // Stocktakes are those of the whole store, except for somebody who is held to their branches.
  const isOfBranch = tab === 'movements' || (tab === 'stocktake' && stock.scope.isLimited)
  const history = usePageData(merchantInventoryQuery(isOfBranch ? stock.branch?.value : undefined))
  const reload = () => Promise.all([page.reload(), isOfBranch && history.reload()])

  function content() {
    if (!permissions.canView)
      return (
        <AppEmptyState
          icon={LockIcon}
          title="ليس لديك صلاحية الوصول إلى إدارة المخزون"
          message="اطلب من مالك المتجر منحك صلاحية عرض أو إدارة المخزون."
        />
      )
    if (stock.isUnassigned)
      return (
        <AppEmptyState
          icon={StoreIcon}
          title="لم يتم ربطك بأي فرع"
          message="يرجى مراجعة مالك المتجر لربط حسابك بالفرع المسموح."
        />
      )
    return (
      <div className="grid grid-cols-1 gap-3">
        <AppTabs label="أقسام المخزون" tabs={tabs} value={tab} onChange={setTab} />
        <PageState
          of={page}
          loading={<AppCardSkeletonList count={4} />}
          errorTitle="تعذر تحميل المخزون"
          fallback="تعذر تحميل المخزون. حاول مرة أخرى."
        >
          {({ store }) => (
            <>
              {tab === 'stock' && <InventoryTab stock={stock} changes={changes} />}
              {tab === 'movements' && (
                <MovementsTab stock={stock} history={history} notes={changes.notes} storeName={store.displayName} />
              )}
              {tab === 'stocktake' && <StocktakeTab stock={stock} history={history} changes={changes} />}
            </>
          )}
        </PageState>
      </div>
    )
  }

  return (
    <DashboardShell
      title="إدارة المخزون"
      subtitle="الكميات والحركات والجرد والتنبيهات"
      onRefresh={reload}
      actions={
        permissions.canExport &&
        tab === 'stock' && (
          <AppIconButton
            icon={DownloadIcon}
            label="تصدير CSV"
            onPress={
              page.data && (() => copyAndSay(stockText(stock.found), 'تم نسخ بيانات المخزون ويمكن لصقها في Excel'))
            }
          />
        )
      }
    >
      {content()}
    </DashboardShell>
  )
}
