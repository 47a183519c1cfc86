import { formatMoney } from '@/core/format/number'
import { go } from '@/core/routes/go'
import { RouteNames } from '@/core/routes/route-names'
import type { OrderDetail } from '@/data/orders/order-detail'
import { detailLabels, paymentCollectionLabel } from '@/data/orders/order-labels'
import { ordersRepository } from '@/data/orders/orders-repository'
import { AppButton, type AppButtonProps } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import CancelIcon from '~icons/material-symbols/cancel-outline-rounded'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import StarIcon from '~icons/material-symbols/star-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import ProofIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { orderRoutes } from '../order-routes'
import { useMerchantChat } from '../use-merchant-chat'
import { useOrderAction } from '../use-order-action'
import { showDeliveryProof } from './delivery-proof-sheet'
import { showInvoice } from './invoice'

/** What is done most, near the top of the page. */
export function QuickActions({ order }: { order: OrderDetail }) {
  const { id } = order
  const chat = useMerchantChat()
  const chip = (props: Omit<AppButtonProps, 'small' | 'outlined'>) => <AppButton small outlined {...props} />
  return (
    <div className="flex flex-wrap gap-2">
      {order.awaitsPayment && (
        <AppButton small icon={PaymentIcon} label="الدفع" onPress={() => go(orderRoutes.payment(id))} />
      )}
      {chip({ icon: ReceiptIcon, label: 'عرض الفاتورة', onPress: () => showInvoice(id) })}
      <AppCopyButton named small outlined text={orderText(order)} label="نسخ الملخص" done="تم نسخ ملخص الطلب" />
      {order.canTrack && chip({ icon: TruckIcon, label: 'التتبع', onPress: () => go(orderRoutes.tracking(id)) })}
      {order.canCancel && chip({ icon: CancelIcon, label: 'إلغاء الطلب', onPress: () => go(orderRoutes.cancel(id)) })}
      {chip({ icon: ChatIcon, label: 'المحادثة', busy: chat.busy, onPress: () => void chat.run(id) })}
      {order.canViewDeliveryProof &&
        chip({ icon: ProofIcon, label: 'إثبات التسليم', onPress: () => showDeliveryProof(id) })}
      {order.canRequestReturn &&
        chip({ icon: StarIcon, label: 'تقييم الطلب', onPress: () => go(orderRoutes.review(id)) })}
    </div>
  )
}

/** Everything that can be done with the order. */
export function ActionPanel({ order }: { order: OrderDetail }) {
  const { id, canTrack, canCancel, canRequestReturn, canViewDeliveryProof } = order
  const chat = useMerchantChat()
  const support = useOrderAction((orderId: string) => ordersRepository.openSupportContact(orderId), {
    done: 'تم فتح تذكرة الدعم المرتبطة بالطلب',
    onDone: ticketId => go(ticketId ? RouteNames.customerSupportTicketDetails(ticketId) : '/customer/support-tickets'),
    failed: 'تعذر فتح تذكرة الدعم: ',
  })
  const button = (props: AppButtonProps) => <AppButton wide outlined {...props} />
  return (
    <div className="grid gap-3">
      {canTrack && button({ outlined: false, label: 'تتبع هذا الطلب', onPress: () => go(orderRoutes.tracking(id)) })}
      {button({ label: 'محادثة المتجر', busy: chat.busy, onPress: () => void chat.run(id) })}
      {canCancel && button({ icon: CancelIcon, label: 'إلغاء الطلب', onPress: () => go(orderRoutes.cancel(id)) })}
      {canRequestReturn && (
        <>
          {button({
            icon: ReturnIcon,
            label: 'طلب إرجاع أو استبدال',
            onPress: () => go(orderRoutes.return(id)),
          })}
          {button({ icon: GavelIcon, label: 'فتح نزاع أو شكوى', onPress: () => go(orderRoutes.dispute(id)) })}
          {button({ icon: StarIcon, label: 'تقييم المتجر والطلب', onPress: () => go(orderRoutes.review(id)) })}
        </>
      )}
      {canViewDeliveryProof &&
        button({ icon: ProofIcon, label: 'عرض إثبات التسليم الآمن', onPress: () => showDeliveryProof(id) })}
      {button({
        icon: SupportIcon,
        label: 'التواصل مع الدعم حول هذا الطلب',
        busy: support.busy,
        onPress: () => void support.run(id),
      })}
    </div>
  )
}

const orderText = (order: OrderDetail) =>
  [
    `طلب: ${order.orderNumber}`,
    `الحالة: ${detailLabels.status(order.status)}`,
    `المتجر: ${order.providerName}`,
    `الدفع: ${paymentCollectionLabel(order)} - ${detailLabels.payment(order.paymentStatus)}`,
    `الإجمالي: ${formatMoney(order.total, order.currency)}`,
    '',
  ].join('\n')
