import { formatMoney } from '@/core/format/number'
import { firstText } from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'
import type { AppCardStatusTone } from '@/ui/cards/app-card-details'
import type { AdminOrder } from './admin-order'

type Look = { label: string; tone: AppCardStatusTone }

const onTheWay: Look = { label: 'في الطريق', tone: 'info' }
const delivered: Look = { label: 'تم التسليم', tone: 'success' }

const looks: Record<string, Look> = {
  PENDING: { label: 'جديد', tone: 'primary' },
  CONFIRMED: { label: 'مؤكد', tone: 'warning' },
  PROCESSING: { label: 'قيد التجهيز', tone: 'warning' },
  READY_FOR_PICKUP: { label: 'جاهز للاستلام', tone: 'warning' },
  OUT_FOR_DELIVERY: onTheWay,
  SHIPPED: onTheWay,
  IN_DELIVERY: onTheWay,
  DELIVERED: delivered,
  COMPLETED: delivered,
  CANCELLED: { label: 'ملغي', tone: 'error' },
  REJECTED: { label: 'مرفوض', tone: 'error' },
  RETURN_REQUESTED: { label: 'إرجاع', tone: 'error' },
  REFUNDED: { label: 'مسترد', tone: 'error' },
}

export const orderStatusLook = (status: string): Look =>
  lookUp(looks, status) ?? { label: status || 'غير محدد', tone: 'neutral' }

export const orderStatusLabel = (status: string) => orderStatusLook(status).label

export const statusChoiceLabel = (status: string) =>
  status === 'RETURN_REQUESTED' ? 'طلب إرجاع' : orderStatusLabel(status)

/** What the list may set, and filter by. */
export const orderStatusChoices = [
  ...['PENDING', 'CONFIRMED', 'PROCESSING', 'READY_FOR_PICKUP', 'OUT_FOR_DELIVERY', 'DELIVERED'],
  ...['CANCELLED', 'RETURN_REQUESTED', 'REFUNDED'],
].map(value => ({ value, label: statusChoiceLabel(value) }))

const proposed: Record<string, string> = {
  PENDING: 'CONFIRMED',
  PROCESSING: 'READY_FOR_PICKUP',
  READY_FOR_PICKUP: 'OUT_FOR_DELIVERY',
  OUT_FOR_DELIVERY: 'DELIVERED',
  RETURN_REQUESTED: 'REFUNDED',
}
const finished = ['DELIVERED', 'COMPLETED', 'CANCELLED', 'REJECTED', 'REFUNDED']

/** Somebody still waits for it: for its parts, or for money back. */
export const isOpenOrder = ({ status }: AdminOrder) => !finished.includes(status)

/** What the list's sheet starts on. Nothing for a finished order, which one press must not reopen. */
export const nextOrderStatus = (status: string) =>
  finished.includes(status) ? '' : (lookUp(proposed, status) ?? 'PROCESSING')

const steps: Record<string, string[]> = {
  PENDING: ['CONFIRMED', 'CANCELLED'],
  CONFIRMED: ['PROCESSING', 'CANCELLED'],
  PROCESSING: ['READY_FOR_PICKUP', 'OUT_FOR_DELIVERY', 'CANCELLED'],
  READY_FOR_PICKUP: ['DELIVERED'],
  OUT_FOR_DELIVERY: ['DELIVERED'],
  DELIVERED: ['RETURN_REQUESTED'],
  RETURN_REQUESTED: ['REFUNDED'],
}

/** The steps on an order's own page: forward only, where the list's sheet offers every status. */
export const nextStatuses = (status: string) => lookUp(steps, status) ?? []

export const orderNumber = (order: AdminOrder) => (order.number ? `#${order.number}` : 'طلب بدون رقم')
export const orderCustomerName = (order: AdminOrder) => order.customerName || order.customerPhone || 'عميل غير محدد'
export const orderStoreName = (order: AdminOrder) => order.organizationName || 'مزود غير محدد'
export const orderMoney = (order: AdminOrder, amount = order.total ?? 0) =>
  formatMoney(amount, firstText(order.raw, 'currency') || 'ر.ي', { decimals: 2 })

export const itemText = ({ name, quantity }: AdminOrder['items'][number]) => `${name || 'منتج'} × ${quantity ?? 0}`
export const orderProductsText = (order: AdminOrder) => order.items.map(itemText).join('، ') || 'لا توجد تفاصيل منتجات'
