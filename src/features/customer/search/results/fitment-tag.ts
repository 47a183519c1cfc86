import type { ListingSummary } from '@/data/marketplace/listing-summary'

/** The customer's car as the search took it: there is none, it was left out, or the offers were looked for by it. */
export type SearchedCar = 'none' | 'ignored' | 'matched'

export interface Tag {
  label: string
  tone?: 'success' | 'warning'
}

/** A part that is registered for some cars fits the customer's own only when it was looked for by that car. */
export function fitmentTag(
  { isUniversal, compatibilityCount }: Pick<ListingSummary, 'isUniversal' | 'compatibilityCount'>,
  car: SearchedCar,
): Tag {
  if (car === 'none') return { label: 'اختر سيارة' }
  if (isUniversal) return { label: 'قطعة عامة' }
  if (compatibilityCount > 0 && car === 'matched') return { label: 'مطابقة لسيارتك', tone: 'success' }
  return { label: 'تحتاج تأكيد', tone: 'warning' }
}
