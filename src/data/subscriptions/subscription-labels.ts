import { formatMoney } from '@/core/format/number'

const statuses: Record<string, string> = {
  ACTIVE: 'نشط',
  PENDING_REVIEW: 'قيد المراجعة',
  PENDING: 'قيد المراجعة',
  REJECTED: 'مرفوض',
  SUSPENDED: 'مرفوض',
  EXPIRED: 'منتهي',
  CANCELLED: 'ملغي',
}

export const subscriptionStatusLabel = (status: string) => statuses[status.toUpperCase()] ?? status

/** 15000 YER, 12.50 YER */
export const money = (currency: string, amount: number) => formatMoney(amount, currency, { decimals: 2 })
