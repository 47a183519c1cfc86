import { counted } from '@/core/format/counted'
import { addressOf } from '@/core/routes/address'
import type { AdminOrder } from '@/data/admin/orders/admin-order'
import {
  orderCustomerName,
  orderMoney,
  orderNumber,
  orderProductsText,
  orderStatusLabel,
  orderStatusLook,
  orderStoreName,
} from '@/data/admin/orders/order-status'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppActions, type RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { OrderPayment } from './order-payment'
import { OrderStatusSheet } from './order-status-sheet'

const pageOf = (order: AdminOrder) =>
  order.numericId ? addressOf('/admin/orders/:id', { id: order.numericId }) : undefined

const actionsOf = (order: AdminOrder): RowActions =>
  order.numericId
    ? [
        { label: 'تحديث الحالة', onPress: () => ask(OrderStatusSheet, { order }) },
        { label: 'تفاصيل', href: pageOf(order) },
      ]
    : []

const numberOf = (order: AdminOrder) => <bdi className="whitespace-nowrap">{orderNumber(order)}</bdi>
const statusOf = (order: AdminOrder) => <AppCardStatus {...orderStatusLook(order.status)} />
const paymentOf = (order: AdminOrder) => <OrderPayment order={order} />
const productsOf = (order: AdminOrder) => <p className="line-clamp-2 text-sm">{isolate(orderProductsText(order))}</p>

export function OrdersSection({ orders, onReset }: { orders: readonly AdminOrder[]; onReset: () => void }) {
  return (
    <div className="grid grid-cols-1 gap-2">
      <SectionTitle
        low
        title="طلبات المنتجات"
        subtitle="متابعة الطلبات ومعرفة العميل والمتجر والمنتجات المطلوبة وتحديث الحالة عند الحاجة."
        trailing={<AppCardStatus label={counted(orders.length, 'طلب', 'طلبات')} tone="neutral" />}
      />
      <AppList
        label="طلبات المنتجات"
        steady
        rows={orders}
        keyOf={order => order.id}
        href={pageOf}
        actions={actionsOf}
        columns={[
          { title: 'الطلب', cell: numberOf, sortBy: order => order.number },
          { title: 'العميل والمزود', cell: orderCustomerName, note: orderStoreName, sortBy: orderCustomerName },
          { title: 'المنتجات', cell: productsOf },
          { title: 'الإجمالي', cell: order => orderMoney(order), note: paymentOf, sortBy: order => order.total },
          { title: 'الحالة', cell: statusOf, sortBy: order => order.status },
        ]}
        card={order => <OrderProductCard order={order} />}
        empty={
          <AppEmptyState
            title="لا توجد طلبات مطابقة"
            message="جرّب تغيير البحث أو الفلاتر الحالية."
            actionLabel="مسح الفلاتر"
            onAction={onReset}
          />
        }
      />
    </div>
  )
}

function OrderProductCard({ order }: { order: AdminOrder }) {
  return (
    <AppCard
      label={`الطلب ${orderNumber(order)} - ${orderStatusLabel(order.status)}`}
      tone={['CANCELLED', 'REFUNDED'].includes(order.status) ? 'warning' : 'standard'}
      href={pageOf(order)}
      padding="px-4 py-3"
      className="flex flex-col gap-1"
    >
      <div className="flex flex-wrap items-start justify-between gap-x-3 font-bold">
        {numberOf(order)}
        {statusOf(order)}
      </div>
      <p className="text-sm text-muted">
        <Joined parts={[orderCustomerName(order), orderStoreName(order)]} />
      </p>
      {productsOf(order)}
      {paymentOf(order)}
      <div className="mt-auto flex flex-wrap items-center justify-between gap-2 pt-1">
        <span className="font-bold text-primary-ink">{isolate(orderMoney(order))}</span>
        <AppActions actions={actionsOf(order)} />
      </div>
    </AppCard>
  )
}
