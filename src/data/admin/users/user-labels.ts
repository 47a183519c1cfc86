import type { AdminRole } from './admin-user'

export const subscriptionLabels: Record<string, string> = {
  ACTIVE: 'اشتراك نشط',
  PENDING_REVIEW: 'اشتراك قيد المراجعة',
  APPROVED: 'دفع معتمد',
  REJECTED: 'اشتراك مرفوض',
  EXPIRED: 'اشتراك منتهي',
  CANCELLED: 'اشتراك ملغي',
  NONE: 'بدون اشتراك',
}

/** Of a verification or a subscription. */
export function linkedStatusTone(status: string) {
  if (['ACTIVE', 'APPROVED'].includes(status)) return 'success'
  if (['PENDING_REVIEW', 'UNDER_REVIEW', 'SUBMITTED', 'DOCUMENTS_REQUIRED', 'DRAFT'].includes(status)) return 'warning'
  return ['REJECTED', 'SUSPENDED', 'WITHDRAWN', 'EXPIRED', 'CANCELLED'].includes(status) ? 'error' : 'neutral'
}

const accountStatuses = [
  { code: 'ACTIVE', label: 'نشط', tone: 'success' },
  { code: 'BLOCKED', label: 'محظور', tone: 'error' },
  { code: 'SUSPENDED', label: 'موقوف', tone: 'warning' },
  { code: 'PENDING', label: 'قيد الانتظار', tone: 'info' },
] as const

export const accountStatus = (status: string) =>
  accountStatuses.find(({ code }) => code === status) ?? { label: status || '-', tone: 'neutral' as const }

export const organizationTypeLabel = (type: string) =>
  ({ MERCHANT: 'متجر', WORKSHOP: 'ورشة', WAREHOUSE: 'مستودع' })[type] ?? 'بدون جهة'

const roleLabels: Record<string, string> = {
  ADMIN: 'إدارة النظام',
  SUPER_ADMIN: 'إدارة النظام',
  CUSTOMER: 'عميل',
  USER: 'عميل',
  MERCHANT: 'تاجر',
  WORKSHOP_OWNER: 'صاحب ورشة',
  WORKSHOP: 'صاحب ورشة',
  MERCHANT_STAFF: 'موظف متجر',
  STAFF: 'موظف متجر',
  WORKSHOP_STAFF: 'موظف ورشة',
}

/** A role that has no label here goes by the name that the server gives it. */
export const friendlyRoleLabel = (code: string, roles: readonly AdminRole[] = []) =>
  roleLabels[code.toUpperCase()] ?? (roles.find(role => role.code === code)?.name ?? code).replaceAll('_', ' ')
