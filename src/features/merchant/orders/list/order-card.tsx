import { memo, useState } from 'react'
import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { exactDateTimeAr, relativeTimeAr } from '@/core/time/time'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import {
  earnedNet,
  isPaid,
  orderNeedsAttention,
  paidBackOf,
  refusedProofNote,
  wasPaid,
} from '@/data/merchant/orders/order-rules'
import {
  fulfillmentLabel,
  orderStageIndex,
  orderStatusLabel,
  orderStatusTone,
  paymentStatusLabel,
  statusGroup,
} from '@/data/merchant/orders/order-status'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppCardStatusList } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import UnfoldIcon from '~icons/material-symbols/expand-more-rounded'
import { useDriverName } from '../order-work'
import { StageBar } from '../stage-bar'
import { OrderButtons, orderPage } from './order-buttons'
import { customerIn, itemsText, moreItemsText, orderName, paymentBadge, totalText } from './order-texts'

export interface ListedOrderProps {
  order: MerchantOrderModel
  now: Date
  branchName: string
  /** Several branches' orders stand in the list. */
  isAmongBranches: boolean
  /** The driver of the order's shipment. */
  driverName: string
  managesBranch: boolean
}

const stages = ['قبول', 'تجهيز', 'جاهز', 'تسليم', 'مكتمل']

/** An order on a phone: low enough for three in sight. The rest unfolds under its buttons. */
export const OrderCard = memo((props: ListedOrderProps) => {
  const { order, now, branchName, isAmongBranches, driverName, managesBranch } = props
  const [isOpen, setOpen] = useState(false)
  const driver = useDriverName(driverName)
  const isLate = orderNeedsAttention(order, now)
  const badge = paymentBadge(order)
  return (
    <AppCard
      label={`طلب ${orderName(order)} للعميل ${customerIn(order)}`}
      href={orderPage(order)}
      edge={isLate ? 'warning' : undefined}
      padding="px-3 pt-2 pb-1.5"
      className="flex flex-col gap-1 text-sm"
    >
      <div className="flex flex-wrap items-center gap-1.5">
        <h2 className="truncate text-base font-bold">{isolate(orderName(order))}</h2>
        <span className="me-auto text-xs whitespace-nowrap text-muted" title={exactDateTimeAr(order.createdAt)}>
          {relativeTimeAr(order.createdAt, { now })}
        </span>
        <PriorityBadge order={order} now={now} />
        <AppCardStatus label={orderStatusLabel(order.status)} tone={orderStatusTone(order.status)} />
      </div>
      <div className="flex justify-between gap-2 font-bold">
        <span className="truncate">{isolate(`العميل: ${customerIn(order)}`)}</span>
        <span className="shrink-0">{isolate(totalText(order))}</span>
      </div>
      <p className="text-muted">
        <Joined parts={[(isAmongBranches ? `${branchName}: ` : '') + itemsText(order), moreItemsText(order)]} />
      </p>
      <div className="flex items-center gap-2">
        <span className="me-auto min-w-0">{isolate(order.paymentCollectionLabel)}</span>
        {badge && <AppCardStatus {...badge} />}
        <AppIconButton
          small
          icon={UnfoldIcon}
          label="بقية بيانات الطلب"
          pressed={isOpen}
          onPress={() => setOpen(!isOpen)}
          className={cx('-my-2.5 -me-2.5 text-muted', isOpen && 'rotate-180')}
        />
      </div>
      <div className={cx(isOpen && 'invisible')}>
        <OrderStages order={order} slim />
      </div>
      <OrderButtons order={order} managesBranch={managesBranch} driver={driver} />
      {isOpen && <OrderRest order={order} branchName={branchName} driverName={driver[0]} />}
    </AppCard>
  )
})

export const OrderStages = ({ order, slim }: { order: MerchantOrderModel; slim?: boolean }) => (
  <StageBar
    label="مراحل الطلب"
    stages={stages}
    current={orderStageIndex(order.status)}
    stopped={statusGroup(order.status) === 'CANCELLED'}
    slim={slim}
  />
)

export function PriorityBadge({ order, now }: Pick<ListedOrderProps, 'order' | 'now'>) {
  if (orderNeedsAttention(order, now)) return <AppCardStatus label="تحتاج متابعة" tone="error" />
  return statusGroup(order.status) === 'NEW' ? <AppCardStatus label="جديد" tone="primary" /> : null
}

function OrderRest({ order, branchName, driverName }: Pick<ListedOrderProps, 'order' | 'branchName' | 'driverName'>) {
  const money = (amount: number) => formatMoney(amount, order.currency)
  const refusal = refusedProofNote(order)
  const proof = order.hasApprovedPaymentProof
    ? 'معتمد'
    : refusal
      ? 'مرفوض'
      : order.hasPaymentProof
        ? 'راجع التفاصيل'
        : 'بانتظار العميل'
  const account = order.paymentDestination.compactLabel
  const advice = account
    ? `${order.hasPaymentProof ? 'تم التحويل' : 'التحويل'} إلى: ${account}. افتح التفاصيل لمعاينة السند قبل الموافقة.`
    : 'افتح تفاصيل الطلب لمراجعة حساب الاستلام ومعاينة سند الدفع قبل الموافقة.'
  const toCollect = order.isPayAtReceipt ? order.paymentCollectionDescription : !isPaid(order) && advice
  const payment = refusal || (!order.isFinal && toCollect)
  return (
    <div className="grid grid-cols-1 gap-1 border-t border-line pt-2 pb-1 text-muted">
      <OrderStages order={order} />
      <p>
        <Joined
          parts={[`الهاتف: ${order.customerPhone?.trim() || 'لا يوجد رقم'}`, branchName && `الفرع: ${branchName}`]}
        />
      </p>
      <p>
        <Joined
          parts={[
            counted(order.productsCount, 'قطعة', 'قطع'),
            fulfillmentLabel(order.fulfillmentMethod),
            paymentStatusLabel(order.paymentStatus),
          ]}
        />
      </p>
      {payment && <p>{isolate(payment)}</p>}
      <p>
        <Joined
          parts={[
            `${wasPaid(order) ? 'العميل دفع' : 'إجمالي الطلب'}: ${money(order.total)}`,
            paidBackOf(order) > 0 && `أُعيد إلى العميل: ${money(paidBackOf(order))}`,
            `صافي مبيعات المتجر: ${money(earnedNet(order))}`,
            order.needsDelivery && `رسوم التوصيل: ${money(order.deliveryFee)}`,
            order.requiresPaymentProof && (order.hasPaymentProof || !isPaid(order)) && `السند: ${proof}`,
          ]}
        />
      </p>
      {driverName && <AppCardStatusList items={[{ label: `الموصل: ${driverName}`, tone: 'info' }]} />}
    </div>
  )
}
