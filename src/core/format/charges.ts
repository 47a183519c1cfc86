import { formatMoney } from './number'

interface Charges {
  discount: number
  tax?: number
  deliveryFee: number
  currency: string
}

/** In a copied invoice: what makes its total differ from the sum of its parts. */
export const chargeLines = ({ discount, tax = 0, deliveryFee, currency }: Charges) =>
  Object.entries({ الخصم: discount, الضريبة: tax, 'رسوم التوصيل': deliveryFee })
    .filter(([, amount]) => amount)
    .map(([label, amount]) => `${label}: ${formatMoney(Math.abs(amount), currency)}`)
