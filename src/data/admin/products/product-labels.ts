import { formatMoney } from '@/core/format/number'
import { lookUp } from '@/core/texts/labels'
import type { AdminProduct } from './admin-product'

export const productTitle = (product: AdminProduct) => product.title || 'منتج بدون اسم'
export const productSku = (product: AdminProduct) => product.sku || product.oemNumber
export const productPrice = ({ unitPrice, currency }: AdminProduct) =>
  formatMoney(unitPrice ?? 0, currency, { decimals: 2 })

export const stockLooks = {
  IN_STOCK: { label: 'متوفر', tone: 'success' },
  LOW_STOCK: { label: 'قارب على الانتهاء', tone: 'warning' },
  OUT_OF_STOCK: { label: 'نافد', tone: 'error' },
} as const

/** What the office may set, and filter by. */
export const productStatusChoices = [
  { value: 'ACTIVE', label: 'نشط' },
  { value: 'PAUSED', label: 'موقوف مؤقتًا' },
  { value: 'OUT_OF_STOCK', label: 'نفد المخزون' },
  { value: 'DRAFT', label: 'مسودة' },
  { value: 'ARCHIVED', label: 'مؤرشف' },
]

const cardLabels: Record<string, string> = {
  ...Object.fromEntries(productStatusChoices.map(({ value, label }) => [value, label])),
  PAUSED: 'موقوف',
  SUSPENDED: 'معلّق',
  PENDING: 'قيد المراجعة',
  INACTIVE: 'غير نشط',
}

export const productStatusLabel = (status: string) => lookUp(cardLabels, status) ?? (status || 'غير محدد')
