import { toCode } from '@/core/read/read'

const statusAliases = new Map([
  ['', 'PENDING'],
  ['NEW', 'PENDING'],
  ['CREATED', 'PENDING'],
  ['ACCEPTED', 'CONFIRMED'],
  ['PROCESSING', 'PREPARING'],
  ['READY', 'READY_FOR_PICKUP'],
  ['DELIVERED', 'COMPLETED'],
  ['CANCELED', 'CANCELLED'],
])

export const normalizedOrderStatus = (status: unknown) => statusAliases.get(toCode(status)) ?? toCode(status)

/** "ALL" is the group of a status that nobody here knows. */
export type StatusGroup = 'NEW' | 'PROCESSING' | 'READY' | 'COMPLETED' | 'CANCELLED' | 'ALL'

const statuses = new Map<string, { label: string; group: StatusGroup; stage: number }>([
  ['PENDING', { label: 'طلب جديد', group: 'NEW', stage: 0 }],
  ['CONFIRMED', { label: 'مقبول', group: 'PROCESSING', stage: 1 }],
  ['PREPARING', { label: 'قيد التجهيز', group: 'PROCESSING', stage: 2 }],
  ['READY_FOR_PICKUP', { label: 'جاهز', group: 'READY', stage: 3 }],
  ['OUT_FOR_DELIVERY', { label: 'قيد التوصيل', group: 'READY', stage: 3 }],
  ['COMPLETED', { label: 'تم التسليم', group: 'COMPLETED', stage: 4 }],
  ['CANCELLED', { label: 'ملغي', group: 'CANCELLED', stage: 2 }],
  ['REJECTED', { label: 'مرفوض', group: 'CANCELLED', stage: 2 }],
])

const entryOf = (status: string) => statuses.get(status) ?? statuses.get(normalizedOrderStatus(status))

export const orderStatusLabel = (status: string) => entryOf(status)?.label ?? status
export const statusGroup = (status: string) => entryOf(status)?.group ?? 'ALL'
export const orderStageIndex = (status: string) => entryOf(status)?.stage ?? 0

const groupTones = {
  NEW: 'info',
  PROCESSING: 'warning',
  READY: 'primary',
  COMPLETED: 'success',
  CANCELLED: 'error',
  ALL: 'neutral',
} as const

export const orderStatusTone = (status: string) => groupTones[statusGroup(status)]

const paymentGroups = new Map(
  Object.entries({
    PENDING_REVIEW: ['UNDER_REVIEW', 'PENDING', 'AUTHORIZED'],
    PAID: ['CONFIRMED', 'SUCCESS', 'SUCCEEDED', 'CAPTURED'],
    REFUNDED: ['PARTIALLY_REFUNDED'],
    UNPAID: ['INITIATED', ''],
  }).flatMap(([group, codes]) => codes.map(code => [code, group] as const)),
)

export const paymentStatusGroup = (status: string) => paymentGroups.get(toCode(status)) ?? toCode(status)

const paymentLabels = new Map([
  ['UNPAID', 'غير مدفوع'],
  ['WAITING_PROOF', 'بانتظار سند الدفع'],
  ['PENDING_REVIEW', 'السند قيد المراجعة'],
  ['PENDING_COD', 'الدفع عند التسليم/الاستلام'],
  ['PAID', 'مدفوع ومؤكد'],
  ['FAILED', 'فشل/رفض الدفع'],
  ['REJECTED', 'فشل/رفض الدفع'],
  ['REFUNDED', 'مسترد'],
  ['CANCELLED', 'ألغي الدفع'],
])

export const paymentStatusLabel = (status: string) => paymentLabels.get(paymentStatusGroup(status)) ?? status

export function fulfillmentLabel(method: string) {
  if (['DELIVERY', 'SHIPPING'].includes(toCode(method))) return 'توصيل'
  return ['PICKUP', 'PICK_UP', 'BRANCH_PICKUP'].includes(toCode(method)) ? 'استلام من الفرع' : method
}
