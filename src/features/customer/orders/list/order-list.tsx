import type { ReactNode } from 'react'
import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { cardLabels } from '@/data/orders/order-labels'
import { isPaid, type OrderSummaryModel } from '@/data/orders/order-summary'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import type { RowAction } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { orderRoutes } from '../order-routes'
import { useMerchantChat } from '../use-merchant-chat'
import { dateLabel, OrderCard, orderSummary, storeOf } from './order-card'
import { deliveryQuestion } from './order-card-parts'
import { orderStatusLook } from './order-status-look'

const nextStepOf = ({ nextStep, responsiblePartyLabel }: OrderSummaryModel) =>
  nextStep && `المسؤول الآن: ${responsiblePartyLabel || 'المنصة'} • ${nextStep}`

const columns: Columns<OrderSummaryModel> = [
  {
    title: 'الطلب',
    cell: order => order.orderNumber,
    note: order => dateLabel(order.createdAt),
    sortBy: order => order.createdAt,
  },
  {
    title: 'المتجر',
    cell: storeOf,
    note: order => order.items.map(({ name, quantity }) => `${name} (× ${quantity})`).join('، '),
  },
  {
    title: 'الحالة',
    cell: ({ status }) => <AppCardStatus label={cardLabels.status(status)} tone={orderStatusLook(status).tone} />,
    note: order =>
      order.requiresDeliveryConfirmation ? deliveryQuestion(order) : order.cancellationReason || nextStepOf(order),
  },
  {
    title: 'الدفع',
    cell: order => (
      <AppCardStatus label={cardLabels.payment(order.paymentStatus)} tone={isPaid(order) ? 'success' : 'warning'} />
    ),
    note: order => cardLabels.fulfillment(order.fulfillmentMethod),
  },
  {
    title: 'الإجمالي',
    cell: order => formatMoney(order.totalAmount, order.currency),
    note: order => counted(order.totalQuantity || order.itemCount, 'قطعة', 'قطع'),
    sortBy: order => order.totalAmount,
  },
]

interface OrderListProps {
  orders: readonly OrderSummaryModel[]
  isReordering: (order: OrderSummaryModel) => boolean
  /** Undefined while any order is being put into the cart again. */
  onReorder?: (order: OrderSummaryModel) => void
  empty: ReactNode
}

export function OrderList({ orders, isReordering, onReorder, empty }: OrderListProps) {
  const chat = useMerchantChat()
  const more = (order: OrderSummaryModel): RowAction[] => [
    {
      label: 'إعادة الطلب',
      onPress: onReorder && (() => onReorder(order)),
      busy: isReordering(order),
    },
    { label: 'محادثة', onPress: () => chat.run(order.id), busy: chat.busyWith(order.id) },
    { label: 'نسخ', onPress: () => copyAndSay(orderSummary(order), 'تم نسخ ملخص الطلب') },
    ...(order.canReturn ? [{ label: 'إرجاع', href: orderRoutes.return(order.id) }] : []),
    ...(order.canCancel ? [{ label: 'إلغاء', danger: true, href: orderRoutes.cancel(order.id) }] : []),
  ]
  return (
    <AppList
      label="قائمة الطلبات"
      rows={orders}
      keyOf={order => order.id}
      columns={columns}
      href={order => orderRoutes.detail(order.id)}
      actions={order => [
        { label: 'التفاصيل', href: orderRoutes.detail(order.id) },
        { label: 'تتبع', href: order.canTrack ? orderRoutes.tracking(order.id) : undefined },
        ...more(order),
      ]}
      card={order => <OrderCard order={order} reordering={isReordering(order)} actions={more(order)} />}
      cardHeight={200}
      empty={empty}
    />
  )
}
