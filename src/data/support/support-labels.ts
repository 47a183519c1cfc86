import type { AppCardStatusTone } from '@/ui/cards/app-card-details'

type Pills = Record<string, [label: string, tone: AppCardStatusTone]>

const statuses: Pills = {
  OPEN: ['مفتوحة', 'info'],
  NEW: ['جديدة', 'info'],
  PENDING: ['معلقة', 'warning'],
  IN_PROGRESS: ['قيد المعالجة', 'warning'],
  WAITING_CUSTOMER: ['بانتظار رد العميل', 'warning'],
  REPORTED: ['مبلغ عنها', 'warning'],
  RESOLVED: ['محلولة', 'success'],
  APPROVED: ['معتمدة', 'success'],
  PUBLISHED: ['منشورة', 'success'],
  CLOSED: ['مغلقة', 'neutral'],
  HIDDEN: ['مخفية', 'neutral'],
}

const priorities: Pills = {
  LOW: ['منخفضة', 'info'],
  NORMAL: ['عادية', 'neutral'],
  MEDIUM: ['متوسطة', 'warning'],
  HIGH: ['عالية', 'error'],
  URGENT: ['عاجلة', 'error'],
  CRITICAL: ['حرجة', 'error'],
}

const categories: Record<string, string> = {
  GENERAL: 'عام',
  ORDER: 'طلب',
  PAYMENT: 'دفع',
  DELIVERY: 'توصيل',
  ACCOUNT: 'حساب',
  TECHNICAL: 'تقني',
}

export const reviewTargets: Record<string, string> = {
  MERCHANT: 'تقييم تاجر',
  PRODUCT: 'تقييم منتج',
  WORKSHOP: 'تقييم ورشة',
  SERVICE: 'تقييم خدمة',
}

function pillOf(pills: Pills, code: string) {
  const [label, tone] = pills[code.toUpperCase()] ?? [code, 'primary' as const]
  return { label, tone }
}

export const statusPill = (status: string) => pillOf(statuses, status)
/** A ticket's priority, or a complaint's severity. */
export const priorityPill = (priority: string) => pillOf(priorities, priority)
export const priorityLabel = (priority: string) => priorityPill(priority).label
export const priorityCodes = Object.keys(priorities)
export const categoryLabel = (category: string) => categories[category.toUpperCase()] ?? category

/** A customer's own reviews name their targets in the plural. */
export const reviewTargetLabel = (targetType: string) => reviewTargets[targetType.replace(/S$/, '')] ?? targetType

/** Who wrote a message of a ticket, as far as its type tells. */
export function ticketAuthor(messageType: string) {
  if (/INTERNAL|NOTE/.test(messageType)) return { side: 'desk', label: 'ملاحظة داخلية' } as const
  if (/SUPPORT|STAFF|AGENT|ADMIN/.test(messageType)) return { side: 'desk', label: 'الدعم' } as const
  if (/CUSTOMER|USER/.test(messageType)) return { side: 'asker', label: 'العميل' } as const
  return { side: null, label: messageType.includes('SYSTEM') ? 'النظام' : 'رسالة' }
}
