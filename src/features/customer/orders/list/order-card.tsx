import { formatMoney } from '@/core/format/number'
import { reformatDate } from '@/core/time/dates'
import { cardLabels } from '@/data/orders/order-labels'
import type { OrderSummaryModel } from '@/data/orders/order-summary'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import type { RowAction } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import MoreIcon from '~icons/material-symbols/more-vert'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import RouteIcon from '~icons/material-symbols/route-outline'
import { orderRoutes } from '../order-routes'
import { DeliveryConfirmationPrompt, StatusProgress } from './order-card-parts'
import { showMore } from './order-more'

interface OrderCardProps {
  order: OrderSummaryModel
  /** Its parts are being put into the cart again. */
  reordering: boolean
  /** What "المزيد" offers. */
  actions: readonly RowAction[]
}

export function OrderCard({ order, reordering, actions }: OrderCardProps) {
  const { id, orderNumber, nextStep, cancellationReason } = order
  const details = orderRoutes.detail(id)
  return (
    <AppCard
      tone="elevated"
      label={`الطلب ${orderNumber}`}
      href={details}
      busy={reordering}
      padding="px-4 pt-3 pb-2"
      className="flex flex-col gap-2"
    >
      <div>
        <div className="flex flex-wrap items-baseline gap-x-2">
          <h3 className="text-lg leading-snug font-bold">
            <bdi>{orderNumber}</bdi>
          </h3>
          <bdi className="text-sm text-muted">{dateLabel(order.createdAt)}</bdi>
          <span className="ms-auto font-bold text-primary-ink">
            <bdi>{formatMoney(order.totalAmount, order.currency)}</bdi>
          </span>
        </div>
        <p className="truncate text-sm text-muted">{storeOf(order)}</p>
      </div>
      {order.requiresDeliveryConfirmation ? (
        <DeliveryConfirmationPrompt order={order} href={details} />
      ) : (
        <p className="line-clamp-2 text-sm">
          {nextStep && (
            <span className="text-muted">{`المسؤول الآن: ${order.responsiblePartyLabel || 'المنصة'} • `}</span>
          )}
          <span className="font-bold">{isolate(nextStep || cardLabels.status(order.status))}</span>
        </p>
      )}
      {cancellationReason && (
        <p className="truncate text-sm text-danger">{isolate(`سبب الإلغاء: ${cancellationReason}`)}</p>
      )}
      <StatusProgress status={order.status} />
      <div className="mt-auto flex flex-wrap items-center gap-2">
        <AppButton
          small
          tone={order.canTrack ? 'outline' : 'soft'}
          icon={ReceiptIcon}
          label="التفاصيل"
          href={details}
          className="flex-1"
        />
        <AppButton
          small
          tone={order.canTrack ? 'soft' : 'outline'}
          icon={RouteIcon}
          label="تتبع"
          href={order.canTrack ? orderRoutes.tracking(id) : undefined}
          className="flex-1"
        />
        <AppIconButton
          small
          icon={MoreIcon}
          label="المزيد"
          busy={actions.some(({ busy }) => busy)}
          onPress={() => showMore({ order, actions })}
          className="-me-2"
        />
      </div>
    </AppCard>
  )
}

export const storeOf = ({ merchantName, branchName }: OrderSummaryModel) =>
  [merchantName || 'متجر برنتوفا', branchName].filter(Boolean).join(' • ')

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
