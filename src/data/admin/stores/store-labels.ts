import type { Labels } from '@/core/texts/labels'
import { lookUp } from '@/core/texts/labels'

export const storeTypeLabels: Labels = { MERCHANT: 'متجر قطع غيار', WORKSHOP: 'ورشة' }

/** Warehouses stand in the list too, although the office does not open them here. */
export const storeTypeLabel = (type: string) =>
  lookUp(storeTypeLabels, type) ?? (type === 'WAREHOUSE' ? 'مستودع' : type)

export const storeStatusLabels: Labels = {
  ACTIVE: 'نشط',
  APPROVED: 'معتمد',
  PENDING_REVIEW: 'قيد المراجعة',
  DOCUMENTS_REQUIRED: 'مطلوب مستندات',
  DRAFT: 'مسودة',
  SUSPENDED: 'معطل',
  INACTIVE: 'غير نشط',
  REJECTED: 'مرفوض',
}

export const verificationLabels: Labels = {
  APPROVED: 'اعتماد مكتمل',
  SUBMITTED: 'اعتماد مرسل',
  PENDING_REVIEW: 'اعتماد قيد المراجعة',
  UNDER_REVIEW: 'تحت المراجعة',
  DOCUMENTS_REQUIRED: 'مطلوب مستندات',
  DRAFT: 'اعتماد غير مرسل',
  REJECTED: 'اعتماد مرفوض',
  SUSPENDED: 'اعتماد موقوف',
  WITHDRAWN: 'اعتماد مسحوب',
  NONE: 'لا يوجد طلب اعتماد',
}

export const storeSubscriptionLabels: Labels = {
  ACTIVE: 'اشتراك نشط',
  PENDING_REVIEW: 'اشتراك قيد المراجعة',
  REJECTED: 'اشتراك مرفوض',
  EXPIRED: 'اشتراك منتهي',
  CANCELLED: 'اشتراك ملغي',
  NONE: 'بدون اشتراك',
}

export const activeStatuses = ['ACTIVE', 'APPROVED']
export const disabledStatuses = ['SUSPENDED', 'INACTIVE']
const waiting = ['PENDING_REVIEW', 'UNDER_REVIEW', 'SUBMITTED', 'DOCUMENTS_REQUIRED', 'DRAFT']
const stopped = [...disabledStatuses, 'REJECTED', 'WITHDRAWN', 'EXPIRED', 'CANCELLED', 'NONE']

function toneOf(code: string): 'success' | 'warning' | 'error' | 'info' {
  if (activeStatuses.includes(code)) return 'success'
  if (waiting.includes(code)) return 'warning'
  return stopped.includes(code) ? 'error' : 'info'
}

export const badgeOf = (code: string, labels: Labels) => ({ label: lookUp(labels, code) ?? code, tone: toneOf(code) })
