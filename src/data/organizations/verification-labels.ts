import { toCode } from '@/core/read/read'
import { choicesOf } from '@/core/texts/labels'

const documentTypeNames: Record<string, string> = {
  COMMERCIAL_REGISTRATION: 'السجل التجاري',
  SHOP_GUARANTEE: 'ضمان المحل',
  NATIONAL_ID: 'هوية المالك',
  BANK_PROOF: 'إثبات الحساب البنكي',
  STORE_FRONT: 'واجهة المتجر',
  OTHER: 'أخرى',
}

export const documentTypes = choicesOf(documentTypeNames)

export const documentTypeLabel = (code: string) => documentTypeNames[toCode(code)] ?? (code || 'مستند')

const statuses = [
  ['PENDING_REVIEW', 'قيد المراجعة', 'warning', ['PENDING', 'SUBMITTED', 'UNDER_REVIEW', 'IN_REVIEW']],
  ['DOCUMENTS_REQUIRED', 'يحتاج استكمال', 'info', ['NEEDS_DOCUMENTS', 'NEEDS_MORE_INFO', 'REQUIRES_ACTION']],
  ['APPROVED', 'معتمد', 'success', ['VERIFIED', 'ACTIVE']],
  ['REJECTED', 'مرفوض', 'error', ['DECLINED']],
  ['SUSPENDED', 'معلّق', 'error', ['BLOCKED']],
  ['CANCELLED', 'ملغي', 'neutral', ['CANCELED']],
  ['DRAFT', 'لم يتم الإرسال', 'neutral', ['']],
] as const

/** A verification status, as its provider reads it. One that is unknown is shown as it came. */
export function verificationStatus(raw: string) {
  const code = toCode(raw)
  const known = statuses.find(([name, , , spellings]) => [name, ...spellings].some(one => one === code))
  return { normalized: known?.[0] ?? code, label: known?.[1] ?? raw, tone: known?.[2] ?? ('neutral' as const) }
}
