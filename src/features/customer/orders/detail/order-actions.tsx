import { formatMoney } from '@/core/format/number'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import type { OrderDetail } from '@/data/orders/order-detail'
import { detailLabels, paymentCollectionLabel } from '@/data/orders/order-labels'
import { ordersRepository } from '@/data/orders/orders-repository'
import { useAction } from '@/shell/saving/use-action'
import { AppButton, type AppButtonProps } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import CancelIcon from '~icons/material-symbols/cancel-outline-rounded'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import StarIcon from '~icons/material-symbols/star-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import ProofIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { orderRoutes } from '../order-routes'
import { useMerchantChat } from '../use-merchant-chat'
import { showDeliveryProof } from './delivery-proof-sheet'
import { showInvoice } from './invoice'

const byWidth = (short: string, long: string) => (
  <>
    <span className="sm:hidden">{short}</span>
    <span className="max-sm:hidden">{long}</span>
  </>
)

/** The most frequent actions, near the top of the page. */
export function QuickActions({ order }: { order: OrderDetail }) {
  const { id } = order
  const chat = useMerchantChat()
  const chip = (props: Omit<AppButtonProps, 'small' | 'outlined'>) => <AppButton small outlined {...props} />
  return (
    <div className="flex flex-wrap gap-2 max-sm:*:grow max-sm:*:px-2">
      {order.canTrack && (
        <AppButton
          small
          outlined={order.awaitsPayment || order.deliveryConfirmation.requiresCustomerAction}
          icon={TruckIcon}
          label={byWidth('التتبع', 'تتبع هذا الطلب')}
          href={orderRoutes.tracking(id)}
        />
      )}
      {chip({ icon: ReceiptIcon, label: 'عرض الفاتورة', onPress: () => showInvoice(id) })}
      <AppCopyButton named small outlined text={orderText(order)} label="نسخ الملخص" done="تم نسخ ملخص الطلب" />
      {chip({
        icon: ChatIcon,
        label: byWidth('المحادثة', 'محادثة المتجر'),
        busy: chat.busy,
        onPress: () => void chat.run(id),
      })}
      {order.canViewDeliveryProof &&
        chip({ icon: ProofIcon, label: 'إثبات التسليم', onPress: () => showDeliveryProof(id) })}
      {order.canRequestReturn &&
        chip({ icon: ReturnIcon, label: 'طلب إرجاع أو استبدال', href: orderRoutes.return(id) })}
      {order.canRequestReturn && chip({ icon: StarIcon, label: 'تقييم الطلب', href: orderRoutes.review(id) })}
      {order.canCancel &&
        chip({ icon: CancelIcon, tone: 'danger', label: 'إلغاء الطلب', href: orderRoutes.cancel(id) })}
    </div>
  )
}

/** What is needed rarely, at the end of the page. */
export function ActionPanel({ order }: { order: OrderDetail }) {
  const { id, canRequestReturn, canViewDeliveryProof } = order
  const support = useAction((orderId: string) => ordersRepository.openSupportContact(orderId), {
    done: 'تم فتح تذكرة الدعم المرتبطة بالطلب',
    onDone: ticketId =>
      go(ticketId ? addressOf('/customer/support-tickets/:id', { id: ticketId }) : '/customer/support-tickets'),
    failed: 'تعذر فتح تذكرة الدعم: ',
    lookIn: 'تذاكر الدعم',
  })
  const button = (props: AppButtonProps) => <AppButton outlined {...props} />
  return (
    <div className="flex flex-wrap gap-3 max-sm:*:grow">
      {canRequestReturn && (
        <>
          {button({ icon: GavelIcon, label: 'فتح نزاع أو شكوى', href: orderRoutes.dispute(id) })}
          {button({ icon: StarIcon, label: 'تقييم المتجر والطلب', href: orderRoutes.review(id) })}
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
