import { formatMoney } from '@/core/format/number'
import { reformatDate } from '@/core/time/dates'
import { cardLabels } from '@/data/orders/order-labels'
import type { OrderSummaryModel } from '@/data/orders/order-summary'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppNotice } from '@/ui/feedback/app-notice'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import CancelIcon from '~icons/material-symbols/cancel-outline-rounded'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'
import ChecklistIcon from '~icons/material-symbols/checklist-rounded'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import RefreshIcon from '~icons/material-symbols/refresh-rounded'
import RouteIcon from '~icons/material-symbols/route-outline'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { orderRoutes } from '../order-routes'
import { useMerchantChat } from '../use-merchant-chat'
import { DeliveryConfirmationPrompt, ItemsPreview, StatusProgress } from './order-card-parts'
import { orderStatusLook } from './order-status-look'

interface OrderCardProps {
  order: OrderSummaryModel
  reordering: boolean
  /** Missing while any order is being put into the cart again. */
  onReorder?: () => void
}

export function OrderCard({ order, reordering, onReorder }: OrderCardProps) {
  const { id, orderNumber, branchName, responsiblePartyLabel, nextStep, cancellationReason, items } = order
  const look = orderStatusLook(order.status)
  const chat = useMerchantChat()
  const details = orderRoutes.detail(id)
  return (
    <AppCard
      tone="elevated"
      label={`الطلب ${orderNumber}`}
      href={details}
      busy={reordering}
      className="flex flex-col gap-3"
    >
      <div className="flex flex-wrap items-start gap-x-3">
        <AppIconContainer icon={look.icon} tone={look.tone} />
        <div className="min-w-0 flex-[1_1_6rem]">
          <h3 className="text-lg leading-snug font-bold">
            <bdi>{orderNumber}</bdi>
          </h3>
          <p className="truncate text-sm">{order.merchantName || 'متجر برنتوفا'}</p>
          {branchName && <p className="truncate text-sm text-muted">{branchName}</p>}
        </div>
        <div className="ms-auto text-end">
          <bdi className="block font-bold text-primary-ink">{formatMoney(order.totalAmount, order.currency)}</bdi>
          <bdi className="text-sm text-muted">{dateLabel(order.createdAt)}</bdi>
        </div>
      </div>
      {order.requiresDeliveryConfirmation && <DeliveryConfirmationPrompt order={order} href={details} />}
      {nextStep && (
        <p className="rounded-field bg-sunken px-3 py-2 text-sm">
          <span className="block text-muted">{`المسؤول الآن: ${responsiblePartyLabel || 'المنصة'}`}</span>
          <span className="line-clamp-2 font-bold">{nextStep}</span>
        </p>
      )}
      <StatusProgress status={order.status} />
      <AppCardStatusList
        items={[
          { icon: ChecklistIcon, label: cardLabels.status(order.status), tone: look.tone },
          {
            icon: PaymentIcon,
            label: cardLabels.payment(order.paymentStatus),
            tone: isPaid(order) ? 'success' : 'warning',
          },
          {
            icon: order.isDelivery ? TruckIcon : StoreIcon,
            label: cardLabels.fulfillment(order.fulfillmentMethod),
            tone: 'primary',
          },
          { icon: BoxIcon, label: `${order.totalQuantity || order.itemCount} قطع` },
        ]}
      />
      <ItemsPreview items={items} />
      {cancellationReason && <AppNotice tone="danger">{`سبب الإلغاء: ${cancellationReason}`}</AppNotice>}
      <div className="mt-auto flex flex-wrap gap-3 *:flex-[1_1_7rem]">
        <AppButton tone={order.canTrack ? 'outline' : 'soft'} icon={ReceiptIcon} label="التفاصيل" href={details} />
        <AppButton
          tone={order.canTrack ? 'soft' : 'outline'}
          icon={RouteIcon}
          label="تتبع"
          href={order.canTrack ? orderRoutes.tracking(id) : undefined}
        />
      </div>
      <div className="-mx-2 -mb-2 flex flex-wrap *:px-2">
        <AppCopyButton named small tone="ghost" text={orderSummary(order)} done="تم نسخ ملخص الطلب" />
        <AppButton small tone="ghost" icon={RefreshIcon} label="إعادة الطلب" onPress={onReorder} />
        <AppButton
          small
          tone="ghost"
          icon={ChatIcon}
          label="محادثة"
          busy={chat.busy}
          onPress={() => void chat.run(id)}
        />
        {order.canCancel && (
          <AppButton
            small
            tone="ghost"
            icon={CancelIcon}
            label="إلغاء"
            href={orderRoutes.cancel(id)}
            className="text-danger!"
          />
        )}
        {order.canReturn && (
          <AppButton small tone="ghost" icon={ReturnIcon} label="إرجاع" href={orderRoutes.return(id)} />
        )}
      </div>
    </AppCard>
  )
}

export const isPaid = ({ paymentStatus }: OrderSummaryModel) =>
  cardLabels.payment(paymentStatus) === cardLabels.payment('PAID')

export const dateLabel = (text: string) => reformatDate(text, 'yyyy/MM/dd')

export const orderSummary = (order: OrderSummaryModel) =>
  [
    `طلب ${order.orderNumber}`,
    `الحالة: ${cardLabels.status(order.status)}`,
    `الدفع: ${cardLabels.payment(order.paymentStatus)}`,
    `التسليم: ${cardLabels.fulfillment(order.fulfillmentMethod)}`,
    `المتجر: ${order.merchantName || 'برنتوفا'}`,
    `الإجمالي: ${formatMoney(order.totalAmount, order.currency)}`,
    ...(order.items.length
      ? [`القطع: ${order.items.map(({ name, quantity }) => `${name} × ${quantity}`).join('، ')}`]
      : []),
  ].join('\n')
