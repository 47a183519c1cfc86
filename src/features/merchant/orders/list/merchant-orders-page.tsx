import { useMemo } from 'react'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { branchIdsIn, branchNameIn, isInBranch } from '@/data/merchant/orders/order-branch'
import { compareOrdersSmart, countGroup, orderNeedsAttention } from '@/data/merchant/orders/order-rules'
import { statusGroup } from '@/data/merchant/orders/order-status'
import { merchantShipmentsQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { findMerchantShipmentForOrder } from '@/data/merchant/shipments/shipment-for-order'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppList } from '@/ui/lists/app-list'
import { useNow } from '@/ui/use-now'
import { SummaryLinePlace } from '../../summary-line'
import { followOthers } from '../order-work'
import { orderPage } from './order-buttons'
import { OrderCard } from './order-card'
import { orderColumns } from './order-columns'
import { OrderFigures } from './order-figures'
import { noOrderFilters, OrderFilterFields, passesFilters, stages } from './order-filters'
import { useFoundOrders } from './use-found-orders'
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
  // The drivers' names follow the rows: their code and their reply would share a slow line with the orders.
  const shipping = usePageData({ ...merchantShipmentsQuery(), enabled: seesShipments && !!page.data }, followOthers)
  const reload = () => Promise.all([page.reload(), shipping.reload()])
  const now = useNow()

  const filters = useFilters('merchant-orders', noOrderFilters)
  const { q, stage, payment, age, fulfillment } = filters.values
  const ofBranch = useMemo(
    () => orders.filter(order => !branch || isInBranch(branchesOf(order), branch)),
    [orders, branch, branchesOf],
  )
  const sorted = useMemo(() => {
    // The count of new orders leads to all branches. Whoever follows it looks for what has just come, not for what is late.
    const isNews = (order: MerchantOrderModel) =>
      branchId === 'ALL' && statusGroup(order.status) === 'NEW' && !orderNeedsAttention(order, now)
    return ofBranch
      .filter(order => passesFilters(order, { payment, age, fulfillment }, now))
      .sort((one, other) => Number(isNews(other)) - Number(isNews(one)) || compareOrdersSmart(one, other, now))
  }, [branchId, ofBranch, payment, age, fulfillment, now])
  const found = useFoundOrders(sorted, q)
  const listed = useMemo(
    () => (stage === 'ALL' ? found : found.filter(order => statusGroup(order.status) === stage)),
    [found, stage],
  )
  const counted = useMemo(
    () => stages.map(one => ({ ...one, count: one.value === 'ALL' ? found.length : countGroup(found, one.value) })),
    [found],
  )

  const isAmongBranches = !branch && branchField.choices.length > 2
  const propsOf = (order: MerchantOrderModel) => ({
    order,
    now,
    branchName: branchNameIn(branchesOf(order)),
    isAmongBranches,
    driverName: findMerchantShipmentForOrder(shipping.data?.shipments ?? [], order)?.driverName ?? '',
    managesBranch: scope.manages(...branchIdsIn(branchesOf(order))),
  })

  return (
    <DashboardShell title="إدارة الطلبات" subtitle="قبول، تجهيز، تسليم، رفض، وفوترة الطلبات" onRefresh={reload}>
      <div className="mb-3 grid grid-cols-1 gap-2 empty:hidden">
        {page.data ? <OrderFigures orders={ofBranch} now={now} /> : !page.error && <SummaryLinePlace />}
      </div>
      <FilterBar
        filters={filters}
        hint="بحث برقم الطلب أو العميل أو المنتج"
        fields={OrderFilterFields}
        found={page.data && listed.length}
        action={<AppDropdown aria-label="الفرع" {...branchField} className="w-40 shrink-0 sm:w-56" />}
      >
        <FilterChips<string>
          label="فلترة الطلبات حسب المرحلة"
          choices={
            page.data ? counted : stages.map(one => ({ ...one, count: page.error ? undefined : ('…' as const) }))
          }
          {...filters.field('stage')}
        />
      </FilterBar>
      <PageState
        of={page}
        errorTitle="تعذر تحميل الطلبات"
        empty={<AppEmptyState title="لا توجد طلبات حتى الآن" message="ستظهر طلبات العملاء هنا فور وصولها." />}
      >
        {() => (
          <AppList
            label="الطلبات"
            steady
            all={orders}
            rows={listed}
            keyOf={order => order.id}
            columns={orderColumns(now, propsOf)}
            href={orderPage}
            cardHeight={188}
            card={order => <OrderCard {...propsOf(order)} />}
            empty={
              <NothingFound
                title="لا توجد طلبات مطابقة للفلتر الحالي"
                message="غيّر الفلاتر أو اسحب لتحديث القائمة."
                // While one searches on a phone, nothing else tells that only one branch is looked through.
                {...(branch &&
                  branchField.choices.length > 2 && {
                    message: `لا شيء في «${branch.label}».`,
                    actionLabel: 'عرض كل الفروع',
                    onAction: () => branchField.onChange('ALL'),
                  })}
              />
            }
          />
        )}
      </PageState>
    </DashboardShell>
  )
}
