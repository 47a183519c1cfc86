import { useMemo } from 'react'
import { branchIdsIn, branchNameIn, isInBranch } from '@/data/merchant/orders/order-branch'
import { compareOrdersSmart, countGroup } from '@/data/merchant/orders/order-rules'
import { findMerchantShipmentForOrder } from '@/data/merchant/shipments/merchant-shipment'
import { merchantShipmentsQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { MerchantDashboardScaffold } from '@/shell/consoles/merchant-scaffold'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppList } from '@/ui/lists/app-list'
import { useNow } from '@/ui/use-now'
import { followOthers } from '../order-work'
import { OrderCard } from './order-card'
import { OrderFigures } from './order-figures'
import { noOrderFilters, OrderFilterFields, passesFilters, stages } from './order-filters'
import { useListedOrders } from './use-listed-orders'

interface MerchantOrdersPageProps {
  branchId?: string | null
  branchName?: string | null
}

export function MerchantOrdersPage({ branchId, branchName }: MerchantOrdersPageProps) {
  const { page, orders, scope, branchesOf, branch, branchField } = useListedOrders({
    branchId: branchId?.trim() ?? '',
    branchName: branchName?.trim() ?? '',
  })
  const seesShipments = useMay('delivery.shipments.manage', 'manage_shipments')
  const shipping = usePageData({ ...merchantShipmentsQuery(), enabled: seesShipments }, followOthers)
  const reload = () => Promise.all([page.reload(), shipping.reload()])
  const now = useNow()

  const filters = useFilters('merchant-orders', noOrderFilters)
  const { q, stage, payment, age, fulfillment } = filters.values
  const sorted = useMemo(
    () =>
      orders
        .filter(order => !branch || isInBranch(branchesOf(order), branch))
        .filter(order => passesFilters(order, { stage, payment, age, fulfillment }, now))
        .sort((one, other) => compareOrdersSmart(one, other, now)),
    [orders, branch, branchesOf, stage, payment, age, fulfillment, now],
  )
  const found = useSearch(sorted, q, order => [
    ...[order.orderNumber, order.customerName, order.customerPhone, order.branchName],
    ...order.itemNames,
  ])
  const counted = useMemo(
    () => stages.map(one => ({ ...one, count: one.value === 'ALL' ? orders.length : countGroup(orders, one.value) })),
    [orders],
  )

  return (
    <MerchantDashboardScaffold
      title="إدارة الطلبات"
      subtitle="قبول، تجهيز، تسليم، رفض، وفوترة الطلبات"
      onRefresh={reload}
    >
      <div className="mb-3 grid grid-cols-1 gap-2 empty:hidden">
        {page.data && <OrderFigures orders={orders} now={now} />}
      </div>
      <FilterBar
        filters={filters}
        hint="بحث برقم الطلب أو العميل أو المنتج"
        fields={OrderFilterFields}
        found={page.data && found.length}
      >
        <div className="grid grid-cols-1 items-center gap-x-6 gap-y-2 lg:grid-cols-[14rem_minmax(0,1fr)]">
          <AppDropdown aria-label="الفرع" {...branchField} />
          <FilterChips<string>
            label="فلترة الطلبات حسب المرحلة"
            choices={page.data ? counted : stages}
            {...filters.field('stage')}
          />
        </div>
      </FilterBar>
      <PageState
        of={page}
        errorTitle="تعذر تحميل الطلبات"
        empty={<AppEmptyState title="لا توجد طلبات حتى الآن" message="ستظهر طلبات العملاء هنا فور وصولها." />}
      >
        {() => (
          <AppList
            label="الطلبات"
            rows={found}
            keyOf={order => order.id}
            cardHeight={380}
            card={order => {
              const shipment = findMerchantShipmentForOrder(shipping.data?.shipments ?? [], order)
              return (
                <OrderCard
                  order={order}
                  now={now}
                  branchName={branchNameIn(branchesOf(order))}
                  driverName={shipment?.driverName ?? ''}
                  managesBranch={scope.manages(...branchIdsIn(branchesOf(order)))}
                />
              )
            }}
            empty={
              <NothingFound title="لا توجد طلبات مطابقة للفلتر الحالي" message="غيّر الفلاتر أو اسحب لتحديث القائمة." />
            }
          />
        )}
      </PageState>
    </MerchantDashboardScaffold>
  )
}
