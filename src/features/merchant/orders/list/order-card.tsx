import { memo } from 'react'
import { formatMoney } from '@/core/format/number'
import { addressOf } from '@/core/routes/address'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import {
  awaitsProofReview,
  buildInvoiceText,
  canAssignMerchantOrderToDriver,
  isPaid,
  nextOrderActionLabel,
  orderNeedsAttention,
  shouldOpenShipping,
} from '@/data/merchant/orders/order-rules'
import {
  fulfillmentLabel,
  orderStageIndex,
  orderStatusLabel,
  orderStatusTone,
  paymentStatusLabel,
  statusGroup,
} from '@/data/merchant/orders/order-status'
import { useMay, useOpens } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppCardStatusList } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppRelativeTimeBadge } from '@/ui/feedback/app-relative-time-badge'
import { AppActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import NextIcon from '~icons/material-symbols/arrow-back-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { showMerchantDriverAssignmentDialog } from '../driver-assignment-dialog'
import { useDriverName, useMayAssignDrivers, useOrderStep } from '../order-work'
import { RejectOrderSheet } from '../reject-order-sheet'
import { StageBar } from '../stage-bar'

interface OrderCardProps {
  order: MerchantOrderModel
  now: Date
  branchName: string
  driverName: string
  managesBranch: boolean
}

const stages = ['قبول', 'تجهيز', 'جاهز', 'تسليم', 'مكتمل']
const moved = 'تم تحويل الطلب إلى '
const stepTexts = {
  done: moved,
  failed: (isRefusedStep: boolean) =>
    isRefusedStep ? 'تعذر تحديث حالة الطلب، تحقق من الحالة المرسلة' : 'تعذر تحديث الطلب',
}

export const OrderCard = memo(({ order, now, branchName, managesBranch, ...shipment }: OrderCardProps) => {
  const mayManage = useMay('merchant.orders.manage') && managesBranch
  const mayAssign = useMayAssignDrivers() && managesBranch
  const opens = useOpens()
  const step = useOrderStep(order, stepTexts)
  const [driverName, noteDriver] = useDriverName(shipment.driverName)

  const details = addressOf('/merchant/orders/:id', { id: order.id })
  const number = order.orderNumber.trim() || order.id
  const customer = order.customerName.trim() || 'عميل غير معروف'
  const isLate = orderNeedsAttention(order, now)
  const group = statusGroup(order.status)
  const money = (amount: number) => formatMoney(amount, order.currency)
  const proof = order.hasApprovedPaymentProof ? 'معتمد' : order.hasPaymentProof ? 'راجع التفاصيل' : 'بانتظار العميل'
  const moreItems = order.items.length - 2

  function mainButton() {
    const label = nextOrderActionLabel(order)
    if (awaitsProofReview(order))
      return { label: order.hasPaymentProof ? 'معاينة السند' : 'تفاصيل الدفع', icon: EyeIcon, href: details }
    if (shouldOpenShipping(order))
      return { label, icon: TruckIcon, href: '/merchant/shipments' as const, disabled: !opens('/merchant/shipments') }
    return step.next ? { label, icon: NextIcon, onPress: step.advance, busy: step.busy } : { label }
  }

  const reject = () =>
    ask(RejectOrderSheet, { order, status: 'CANCELLED', done: moved + orderStatusLabel('CANCELLED') })
  const assign = async () => noteDriver(await showMerchantDriverAssignmentDialog(order))
  const canAssign = canAssignMerchantOrderToDriver(order)
  const driverAction = mayAssign &&
    order.needsDelivery &&
    !order.isFinal && {
      label: driverName ? 'تغيير الموصل' : 'إسناد موصل',
      onPress: canAssign && !step.busy ? assign : undefined,
    }

  return (
    <AppCard
      label={`طلب ${number} للعميل ${customer}`}
      href={details}
      edge={isLate ? 'warning' : undefined}
      padding="px-4 py-3"
      className="flex flex-col gap-2 text-sm"
    >
      <div className="flex flex-wrap items-center gap-1.5">
        <h2 className="me-auto text-base font-bold">{isolate(number)}</h2>
        {isLate ? (
          <AppCardStatus label="تحتاج متابعة" tone="error" />
        ) : (
          group === 'NEW' && <AppCardStatus label="جديد" tone="primary" />
        )}

        <AppCardStatus label={orderStatusLabel(order.status)} tone={orderStatusTone(order.status)} />
      </div>
      <div className="text-muted">
        <div className="flex flex-wrap items-center justify-between gap-x-2">
          <b className="text-ink">{isolate(`العميل: ${customer}`)}</b>
          <AppRelativeTimeBadge
            time={order.createdAt}
            now={now}
            tone={order.isFinal ? 'neutral' : isLate ? 'error' : 'info'}
          />
        </div>
        <p>
          <Joined
            parts={[`الهاتف: ${order.customerPhone?.trim() || 'لا يوجد رقم'}`, branchName && `الفرع: ${branchName}`]}
          />
        </p>
        <p>
          <Joined
            parts={[
              `${order.productsCount} قطعة`,
              fulfillmentLabel(order.fulfillmentMethod),
              paymentStatusLabel(order.paymentStatus),
            ]}
          />
        </p>
      </div>
      <ul>
        {order.items.slice(0, 2).map((item, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines have no identifier and no state
          <li key={index} className="flex justify-between gap-2">
            <span className="truncate">{isolate(item.productName)}</span>
            <b>{isolate(`×${item.quantity}`)}</b>
          </li>
        ))}
        {moreItems > 0 && <li className="text-muted">{isolate(`+${moreItems} منتجات`)}</li>}
      </ul>
      <PaymentOverview order={order} />
      <p className="text-xs text-muted">
        <Joined
          parts={[
            `العميل دفع: ${money(order.total)}`,
            `صافي مبيعات المتجر: ${money(order.merchantNet)}`,
            order.needsDelivery && `رسوم التوصيل: ${money(order.deliveryFee)}`,
            order.requiresPaymentProof && (order.hasPaymentProof || !isPaid(order)) && `السند: ${proof}`,
          ]}
        />
      </p>
      {driverName && <AppCardStatusList items={[{ label: `الموصل: ${driverName}`, tone: 'info' }]} />}
      <div className="mt-auto">
        <StageBar
          label="مراحل الطلب"
          stages={stages}
          current={orderStageIndex(order.status)}
          stopped={group === 'CANCELLED'}
        />
      </div>
      <div className="flex flex-wrap items-center gap-x-1.5 gap-y-2">
        <b className="me-auto">{isolate(money(order.total))}</b>
        {mayManage && <AppButton small tone={step.next ? 'primary' : 'soft'} {...mainButton()} />}
        <AppActions
          shown={1}
          className="gap-0!"
          actions={[
            canAssign && driverAction,
            mayManage && order.canReject && { label: 'رفض', danger: true, onPress: step.busy ? undefined : reject },
            { label: 'التفاصيل', href: details },
            !canAssign && driverAction,
            { label: 'نسخ الفاتورة', onPress: () => copyAndSay(buildInvoiceText(order), 'تم نسخ ملخص الفاتورة') },
          ]}
        />
      </div>
    </AppCard>
  )
})

function paymentBadge(order: MerchantOrderModel) {
  if (order.isPayAtReceipt)
    return { label: order.usesAccountAtReceipt ? 'تحويل وقت الاستلام' : 'تحصيل نقدي', tone: 'success' } as const
  if (order.areProofsRefused && !isPaid(order)) return { label: 'السند مرفوض', tone: 'error' } as const
  if (order.hasPaymentProof) return { label: 'السند مرفوع', tone: 'success' } as const
  return !isPaid(order) && !order.isFinal && ({ label: 'بانتظار السند', tone: 'error' } as const)
}

function PaymentOverview({ order }: { order: MerchantOrderModel }) {
  const badge = paymentBadge(order)
  const account = order.paymentDestination.compactLabel
  const advice = account
    ? `تم التحويل إلى: ${account}. افتح التفاصيل لمعاينة السند قبل الموافقة.`
    : 'افتح تفاصيل الطلب لمراجعة حساب الاستلام ومعاينة سند الدفع قبل الموافقة.'
  const text = order.isPayAtReceipt ? order.paymentCollectionDescription : !isPaid(order) && advice
  return (
    <div className="rounded-field bg-sunken px-3 py-2">
      <div className="flex flex-wrap items-center justify-between gap-x-2">
        <b>{isolate(order.paymentCollectionLabel)}</b>
        {badge && <AppCardStatus {...badge} />}
      </div>
      {text && !order.isFinal && <p className="text-xs text-muted">{isolate(text)}</p>}
    </div>
  )
}
