import { formatNumber } from '@/core/format/number'
import { lookUp } from '@/core/texts/labels'
import { formatDate } from '@/core/time/time'
import { friendlyRoleLabel } from '../users/user-labels'

/** Picks one of a text's two languages. */
export const inLanguage = (arabic: boolean) => (ar: string, en: string) => (arabic ? ar : en)

export const reportNumber = (value: number) => formatNumber(value, { decimals: 2, grouped: true })

export const inRiyals = (value: number) => `${reportNumber(value)} ريال يمني`

export function formatCompact(value: number) {
  if (Math.abs(value) >= 1e6) return `${reportNumber(value / 1e6)} مليون`
  return Math.abs(value) >= 1e3 ? `${reportNumber(value / 1e3)} ألف` : reportNumber(value)
}

export const reportDate = (date: Date) => formatDate(date, 'dd MM yyyy')

export const reportDateTime = (date: Date | null) => (date ? formatDate(date, 'dd MM yyyy HH mm') : '')

/** Plain blanks between its numbers would turn a date round inside an Arabic line on screen. */
export const keepDatesWhole = (text: string) => text.replace(/(\d) (?=\d)/g, '$1\u00A0')

export const partialDataText = (arabic: boolean) =>
  arabic
    ? 'بعض مصادر البيانات لم ترجع نتيجة، وتم عرض البيانات المتاحة فقط.'
    : 'Some data sources did not respond; showing only what is available.'

export const filterReachText = (arabic: boolean) =>
  arabic
    ? 'الفلاتر تسري على المتاجر والورش وقائمة الحسابات. الاشتراكات وإيراداتها وإجمالي المستخدمين وسجل الإدارة للمنصة كلها.'
    : 'Filters apply to stores, workshops and the list of accounts. Subscriptions, their revenue, total users and the audit log cover the whole platform.'

const statusLabels: Record<string, string> = {
  PENDING: 'قيد الانتظار',
  PROCESSING: 'قيد المعالجة',
  DELIVERED: 'مكتمل',
  COMPLETED: 'مكتمل',
  CANCELLED: 'ملغي',
  CANCELED: 'ملغي',
  RETURNED: 'مرتجع',
  PAID: 'مدفوع',
  UNPAID: 'غير مدفوع',
  PENDING_COD: 'الدفع عند الاستلام',
  ACTIVE: 'نشط',
  APPROVED: 'نشط',
  SUSPENDED: 'موقوف',
  INACTIVE: 'غير نشط',
  BLOCKED: 'محظور',
  DRAFT: 'مسودة',
  SUBMITTED: 'مرسل للمراجعة',
  PENDING_REVIEW: 'قيد المراجعة',
  UNDER_REVIEW: 'قيد المراجعة',
  DOCUMENTS_REQUIRED: 'مطلوب مستندات',
  REJECTED: 'مرفوض',
  CONFIRMED: 'مؤكد',
  READY_FOR_PICKUP: 'جاهز للاستلام',
  OUT_FOR_DELIVERY: 'خرج للتوصيل',
  RETURN_REQUESTED: 'طلب إرجاع',
  REFUNDED: 'مسترد',
  PARTIALLY_REFUNDED: 'مسترد جزئيًا',
  FAILED: 'فشل',
}

export function reportStatusLabel(status: string, arabic = true) {
  if (!status.trim()) return arabic ? 'غير محدد' : 'N/A'
  return (arabic && statusLabels[status.trim().toUpperCase()]) || status
}

const roleLabels: Record<string, string> = {
  admin_super: 'إدارة النظام',
  admin_operations: 'إدارة العمليات',
  finance: 'المالية',
  support: 'الدعم',
  merchant_owner: 'تاجر',
  merchant_employee: 'موظف متجر',
  workshop_employee: 'موظف ورشة',
  warehouse: 'مستودع',
  driver: 'موصل',
}

export const roleLabel = (role: string) => lookUp(roleLabels, role.toLowerCase()) ?? friendlyRoleLabel(role)
