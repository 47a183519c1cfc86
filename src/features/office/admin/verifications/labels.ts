import { lookUp } from '@/core/texts/labels'
import type { AppCardStatusTone } from '@/ui/cards/app-card-details'

type Looks = Record<string, { label: string; tone: AppCardStatusTone }>

const waiting = { label: 'قيد المراجعة', tone: 'info' } as const

const statuses: Looks = {
  SUBMITTED: waiting,
  PENDING_REVIEW: waiting,
  UNDER_REVIEW: waiting,
  DOCUMENTS_REQUIRED: { label: 'مطلوب مستندات', tone: 'warning' },
  APPROVED: { label: 'معتمد', tone: 'success' },
  REJECTED: { label: 'مرفوض', tone: 'error' },
  SUSPENDED: { label: 'معلّق', tone: 'neutral' },
  // Statuses that only organisations have.
  ACTIVE: { label: 'نشط', tone: 'success' },
  DRAFT: { label: 'مسودة', tone: 'neutral' },
}

/** Of a request, or of its organisation. */
export const statusLook = (status: string) =>
  lookUp(statuses, status) ?? { label: status || '-', tone: 'neutral' as const }

export const statusChoices = ['ALL', 'PENDING_REVIEW', 'DOCUMENTS_REQUIRED', 'APPROVED', 'REJECTED', 'SUSPENDED'].map(
  value => ({ value, label: statuses[value]?.label ?? 'الكل' }),
)

const types: Record<string, string> = {
  ALL: 'كل الأنواع',
  MERCHANT: 'متاجر قطع غيار',
  WORKSHOP: 'ورش',
  WAREHOUSE: 'مستودعات',
}

export const typeLabel = (type: string) => lookUp(types, type) ?? type

export const typeChoices = ['ALL', 'MERCHANT', 'WORKSHOP'].map(value => ({ value, label: typeLabel(value) }))

const proofWaits = { label: 'قيد مراجعة سند الدفع', tone: 'info' } as const

const subscriptionStatuses: Looks = {
  ACTIVE: { label: 'نشط', tone: 'success' },
  APPROVED: { label: 'معتمد', tone: 'success' },
  PENDING: proofWaits,
  PENDING_REVIEW: proofWaits,
  REJECTED: { label: 'مرفوض', tone: 'error' },
  CANCELLED: { label: 'ملغي', tone: 'error' },
  EXPIRED: { label: 'منتهي', tone: 'warning' },
}

export const subscriptionLook = (status: string) =>
  lookUp(subscriptionStatuses, status) ?? { label: status || 'غير محدد', tone: 'neutral' as const }
