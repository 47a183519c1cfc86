import { formatMoney } from '@/core/format/number'

/** 1500 YER, 12.50 YER */
export const merchantMoney = (amount: number, currency: string) => formatMoney(amount, currency, { decimals: 2 })
