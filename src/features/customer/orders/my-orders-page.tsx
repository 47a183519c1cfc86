import { counted } from '@/core/format/counted'
import { go } from '@/core/routes/go'
import { cardLabels } from '@/data/orders/order-labels'
import type { OrderSummaryModel } from '@/data/orders/order-summary'
import { ordersQuery } from '@/data/orders/orders-queries'
import { ordersRepository } from '@/data/orders/orders-repository'
import {
  activeFilterCount,
  isInTab,
  noFilters,
  type OrdersFilters,
  type OrdersTab,
  visibleOrders,
} from '@/data/orders/visible-orders'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { useQuestions } from '@/ui/dialogs/ask'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { useSettled } from '@/ui/fields/use-settled'
import { AppTabs } from '@/ui/layout/app-tabs'
import { isolate } from '@/ui/text/isolate'
import CloseIcon from '~icons/material-symbols/close-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import SearchOffIcon from '~icons/material-symbols/search-off-rounded'
import { dateLabel } from './list/order-card'
import { OrderList } from './list/order-list'
import { askOrderFilters } from './list/orders-filters-sheet'
import { OrdersHeader } from './list/orders-header'
import { orderRoutes } from './order-routes'

export function MyOrdersPage() {
  const reorder = useReorder()
  const covered = useQuestions(({ open }) => open.length > 0)
  const orders = usePageData(ordersQuery(), { every: 30_000, rests: covered || reorder.busy })
  return (
    <AppScaffold title="طلباتي" onRefresh={orders.reload}>
      <PageState of={orders} errorTitle="تعذر تحميل الطلبات" loading={<AppCardSkeletonList count={5} />}>
        {({ signInRequired, orders: all }) => {
          if (signInRequired) return <LoginRequired />
          if (!all.length) {
            return (
              <AppEmptyState
                icon={ReceiptIcon}
                title="لا توجد طلبات حتى الآن"
                message="عند تنفيذ أول طلب ستظهر تفاصيله وحالته هنا مباشرة."
              />
            )
          }
          return <Orders orders={all} reorder={reorder} />
        }}
      </PageState>
    </AppScaffold>
  )
}

function useReorder() {
  return useAction((orderId: string, _count: number) => ordersRepository.reorder(orderId), {
    done: ({ added, skipped }, _, count) =>
      skipped > 0
        ? `تمت إضافة ${counted(added || count, 'عنصر متاح', 'عناصر متاحة')}، وتعذر إضافة ${skipped}. راجع الأسعار والكميات الحالية قبل إتمام الطلب.`
        : 'تمت إعادة القطع إلى السلة. راجع السعر الحالي ثم أكمل الطلب.',
    onDone: () => go('/marketplace/cart'),
    failed: 'تعذر إعادة الطلب: ',
    lookIn: 'السلة',
  })
}

const tabs: { value: OrdersTab; label: string }[] = [
  { value: 'current', label: 'الحالية' },
  { value: 'history', label: 'السابقة' },
  { value: 'all', label: 'الكل' },
]

interface OrdersProps {
  orders: readonly OrderSummaryModel[]
  reorder: ReturnType<typeof useReorder>
}

function Orders({ orders, reorder }: OrdersProps) {
  const tab = useFilters('customer-orders-tab', { chosen: 'current' as OrdersTab }).field('chosen')
  const filters = useFilters('customer-orders', { q: '', ...noFilters })
  const { q } = filters.values
  const settled = useSettled(q, 180)
  const visible = visibleOrders(orders, { tab: tab.value, filters: filters.values, search: q && settled })
  return (
    <div className="grid gap-3">
      <OrdersHeader orders={orders} />
      <div className="flex flex-col gap-3 sm:flex-row sm:items-center">
        <AppTabs
          label="الطلبات"
          tabs={tabs.map(one => ({ ...one, count: orders.filter(order => isInTab(order, one.value)).length }))}
          {...tab}
        />
        <AppSearchField
          className="sm:flex-1"
          hint="ابحث برقم الطلب أو المتجر أو القطعة"
          {...filters.field('q')}
          filterCount={activeFilterCount(filters.values)}
          onFilter={() => askOrderFilters(filters)}
        />
      </div>
      <ActiveFilters filters={filters.values} onClear={() => filters.set(noFilters)} />
      <OrderList
        orders={visible}
        isReordering={order => reorder.busyWith(order.id)}
        onReorder={reorder.busy ? undefined : order => void reorder.run(order.id, order.itemCount)}
        empty={
          <AppEmptyState
            icon={SearchOffIcon}
            title="لا توجد طلبات مطابقة"
            message="غيّر البحث أو الفلتر لعرض طلبات أخرى."
          />
        }
      />
    </div>
  )
}

function ActiveFilters({ filters, onClear }: { filters: OrdersFilters; onClear: () => void }) {
  const { payment, fulfillment, range } = filters
  const [from, to] = [dateLabel(range.from), dateLabel(range.to)]
  const active = [
    payment !== 'all' && cardLabels.payment(payment),
    fulfillment !== 'all' && cardLabels.fulfillment(fulfillment),
    from && to ? `${from} - ${to}` : (from && `من تاريخ ${from}`) || (to && `إلى تاريخ ${to}`),
  ].filter(Boolean)
  if (!active.length) return null
  return (
    <div className="flex flex-wrap items-center gap-2">
      {active.map(label => (
        <span key={String(label)} className="rounded-full bg-primary-soft px-4 py-2 text-sm font-bold text-primary-ink">
          {isolate(label)}
        </span>
      ))}
      <AppButton small tone="ghost" icon={CloseIcon} label="مسح الفلاتر" onPress={onClear} />
    </div>
  )
}

function LoginRequired() {
  return (
    <AppEmptyState
      icon={LockIcon}
      title="سجل دخولك لمشاهدة طلباتك"
      message={
        <>
          يمكنك التصفح كزائر، لكن الطلبات والتتبع تحتاج حسابًا حتى نحفظ مشترياتك ونربطها برقم جوالك.
          <span className="mt-5 flex flex-wrap justify-center gap-3">
            <AppButton label="تسجيل الدخول" href={`/login?next=${encodeURIComponent(orderRoutes.list)}`} />
            <AppButton outlined label="متابعة التسوق" href="/marketplace" />
          </span>
        </>
      }
    />
  )
}
