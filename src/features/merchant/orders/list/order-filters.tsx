import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { matchesOrderAgeFilter } from '@/data/merchant/orders/order-rules'
import { paymentStatusGroup, paymentStatusLabel } from '@/data/merchant/orders/order-status'
import type { Filters } from '@/shell/lists/use-filters'
import { AppDropdown } from '@/ui/fields/app-dropdown'

export const noOrderFilters = { q: '', stage: 'ALL', payment: 'ALL', age: 'SMART', fulfillment: 'ALL' }

type OrderFilters = typeof noOrderFilters

export const passesFilters = (
  order: MerchantOrderModel,
  { payment, age, fulfillment }: Omit<OrderFilters, 'q' | 'stage'>,
  now: Date,
) =>
  (payment === 'ALL' || paymentStatusGroup(order.paymentStatus) === payment) &&
  (fulfillment === 'ALL' || order.fulfillmentMethod === fulfillment) &&
  matchesOrderAgeFilter(order, age, now)

export const stages = [
  { value: 'ALL', label: 'الكل' },
  { value: 'NEW', label: 'جديدة' },
  { value: 'PROCESSING', label: 'قيد التنفيذ' },
  { value: 'READY', label: 'جاهزة' },
  { value: 'COMPLETED', label: 'مكتملة' },
  { value: 'CANCELLED', label: 'ملغية/مرفوضة' },
] as const

const payments = [
  { value: 'ALL', label: 'كل حالات الدفع' },
  ...['UNPAID', 'WAITING_PROOF', 'PENDING_REVIEW', 'PENDING_COD', 'PAID', 'REFUNDED'].map(value => ({
    value,
    label: paymentStatusLabel(value),
  })),
]

const ages = [
  { value: 'SMART', label: 'أولوية ذكية تلقائيًا' },
  { value: 'LAST_HOUR', label: 'خلال آخر ساعة' },
  { value: 'TODAY', label: 'طلبات اليوم' },
  { value: 'NEEDS_ATTENTION', label: 'تحتاج متابعة الآن' },
  { value: 'OLDER_24H', label: 'أقدم من ٢٤ ساعة' },
]

const fulfillments = [
  { value: 'ALL', label: 'كل طرق التسليم' },
  { value: 'PICKUP', label: 'استلام من الفرع' },
  { value: 'DELIVERY', label: 'توصيل' },
]

export function OrderFilterFields({ filters }: { filters: Filters<OrderFilters> }) {
  return (
    <>
      <AppDropdown label="الدفع" choices={payments} {...filters.field('payment')} />
      <AppDropdown label="عمر الطلب" choices={ages} {...filters.field('age')} />
      <AppDropdown label="التسليم" choices={fulfillments} {...filters.field('fulfillment')} />
    </>
  )
}
