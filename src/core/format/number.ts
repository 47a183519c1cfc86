import { normalizeDigits } from '@/core/phone/yemen-phone'

interface NumberFormat {
  /** Written only when the number is not whole. Without them it is rounded, halves away from zero. */
  decimals?: number
  /** 1,234,567 */
  grouped?: boolean
}

/** Always in Western digits: 1500, -20, 12.50. */
export function formatNumber(value: number, { decimals = 0, grouped = false }: NumberFormat = {}) {
  const [whole = '', fraction = ''] = Math.abs(value).toFixed(decimals).split('.')
  const text = (grouped ? whole.replace(/\B(?=(\d{3})+$)/g, ',') : whole) + (Number(fraction) ? `.${fraction}` : '')
  return value < 0 && text !== '0' ? `-${text}` : text
}

export function formatMoney(amount: number, currency = 'YER', format?: NumberFormat) {
  return `${formatNumber(amount, format)} ${currency}`
}

/** A number as people type it, in Arabic, Persian or Western digits: ١٬٥٠٠٫٥, 1،500.5 or 1,500.5. Anything else is null. */
export function parseTypedNumber(typed: string) {
  const text = normalizeDigits(typed).replace(/[٬،]/g, ',').replace('٫', '.')
  if (!/^[+-]?([1-9]\d{0,2}(,\d{3})+|\d*)(\.\d*)?$/.test(text) || !/\d/.test(text)) return null
  return Number(text.replaceAll(',', ''))
}
