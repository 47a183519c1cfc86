import { type Labels, teller } from '@/core/texts/labels'
import { methodName } from '@/data/payments/method-name'
import type { OrderDetail } from './order-detail'
import { isTransferAtHandover } from './written-note'

// Each page has words of its own for the same status, on purpose. For the rarer payment codes none of them has any.
const payments: Labels = {
  PENDING: 'بانتظار الدفع',
  PENDING_COD: 'سيتم التحصيل عند الاستلام',
  UNPAID: 'غير مدفوع',
  FAILED: 'فشل الدفع',
  REJECTED: 'مرفوض',
  CANCELLED: 'ملغي',
  EXPIRED: 'منتهي',
  REFUNDED: 'مسترد',
  PARTIALLY_REFUNDED: 'مسترد جزئيًا',
  PAID: 'مدفوع',
  CONFIRMED: 'مدفوع',
  APPROVED: 'مدفوع',
  CAPTURED: 'مدفوع',
  COMPLETED: 'مدفوع',
}

/** In the list of orders. */
export const cardLabels = {
  status: teller(
    {
      PENDING: 'بانتظار التأكيد',
      CREATED: 'بانتظار التأكيد',
      CONFIRMED: 'تم التأكيد',
      PROCESSING: 'قيد التجهيز',
      PREPARING: 'قيد التجهيز',
      READY: 'جاهز للاستلام',
      READY_FOR_PICKUP: 'جاهز للاستلام',
      SHIPPED: 'قيد التوصيل',
      DELIVERING: 'قيد التوصيل',
      OUT_FOR_DELIVERY: 'قيد التوصيل',
      DELIVERED: 'تم التسليم',
      COMPLETED: 'تم التسليم',
      REJECTED: 'مرفوض',
      CANCELLED: 'ملغي',
      CANCELED: 'ملغي',
    },
    'غير محددة',
  ),
  payment: teller(
    { PENDING_REVIEW: 'قيد مراجعة الدفع', PENDING: 'غير مدفوع', PENDING_COD: 'غير مدفوع' },
    'غير مدفوع',
    payments,
  ),
  fulfillment: (method: string) => (method.toUpperCase() === 'DELIVERY' ? 'توصيل للعنوان' : 'استلام من المتجر'),
}

/** On the page of one order. */
export const detailLabels = {
  status: teller(
    {
      PENDING: 'طلب جديد',
      CONFIRMED: 'مؤكد',
      PREPARING: 'قيد التجهيز',
      PROCESSING: 'قيد التجهيز',
      READY_FOR_PICKUP: 'جاهز للاستلام',
      OUT_FOR_DELIVERY: 'قيد التوصيل',
      DELIVERED: 'تم التسليم',
      COMPLETED: 'تم التسليم',
      CANCELLED: 'ملغي',
      REJECTED: 'مرفوض',
    },
    'غير محدد',
  ),
  payment: teller({ PENDING_REVIEW: 'قيد المراجعة' }, 'غير محدد', payments),
  // WALLET is the store's own account with a mobile wallet, not the platform's wallet.
  paymentMethod: (code: string) =>
    /^(BANK_TRANSFER|WALLET)$/i.test(code) ? 'تحويل بنكي/محفظة خارجية' : methodName(code) || 'غير محدد',
  fulfillment: teller({ DELIVERY: 'توصيل', PICKUP: 'استلام من الفرع' }, 'غير محدد'),
}

/** How and when an order is paid. */
export function paymentCollectionLabel(order: OrderDetail) {
  const { paymentMethod, paymentStatus, fulfillmentMethod, customerNote } = order
  const code = (text: string) => text.trim().toUpperCase()
  const atHandover =
    ['CASH_ON_DELIVERY', 'CASH_ON_PICKUP', 'COD'].includes(code(paymentMethod)) || code(paymentStatus) === 'PENDING_COD'
  if (!atHandover) return detailLabels.paymentMethod(paymentMethod)
  const place = code(fulfillmentMethod) === 'DELIVERY' ? 'عند التوصيل' : 'عند الاستلام من الفرع'
  return `${isTransferAtHandover(customerNote) ? 'تحويل بنكي/محفظة' : 'نقدًا'} ${place}`
}

const travelling = teller(
  {
    PENDING: 'بانتظار التأكيد',
    CONFIRMED: 'تم تأكيد الطلب',
    PREPARING: 'قيد التجهيز',
    PROCESSING: 'قيد التجهيز',
    READY_FOR_PICKUP: 'تم إسناد الموصل بانتظار الاستلام',
    CREATED: 'تم إنشاء الشحنة',
    ASSIGNED: 'تم إسناد الشحنة',
    PICKED_UP: 'استلم الموصل الطلب',
    IN_TRANSIT: 'الموصل في الطريق',
    OUT_FOR_DELIVERY: 'الموصل في الطريق',
    DELIVERED: 'تم التسليم',
    FAILED: 'فشل التسليم',
    RESCHEDULED: 'تمت إعادة الجدولة',
    COMPLETED: 'مكتمل',
    CANCELLED: 'ملغي',
    REJECTED: 'مرفوض',
  },
  'غير محدد',
)

/** On the page that follows a shipment. */
export const trackingLabels = {
  /** What is ready for the driver is, in an order without one, ready for the customer. */
  status: (code: string, isPickup: boolean) =>
    isPickup && code.toUpperCase() === 'READY_FOR_PICKUP' ? cardLabels.status(code) : travelling(code),
  payment: teller({ PENDING_REVIEW: 'قيد مراجعة الدفع' }, 'حالة الدفع غير محددة', payments),
}

/** On the page that cancels an order. */
export const cancelLabels = {
  status: teller(
    {
      PENDING: 'طلب جديد',
      CONFIRMED: 'مؤكد',
      PREPARING: 'قيد التجهيز',
      READY_FOR_PICKUP: 'جاهز للاستلام',
      OUT_FOR_DELIVERY: 'قيد التوصيل',
      COMPLETED: 'مكتمل',
      CANCELLED: 'ملغي',
      CANCELED: 'ملغي',
      REJECTED: 'مرفوض',
    },
    '',
    { DELIVERED: 'تم التسليم' },
  ),
  payment: teller({ PENDING_REVIEW: 'قيد المراجعة' }, '', payments),
}
