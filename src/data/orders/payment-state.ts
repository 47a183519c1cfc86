import { toCode } from '@/core/read/read'

const paid = ['PAID', 'CONFIRMED', 'APPROVED', 'CAPTURED', 'COMPLETED']
const unpaid = ['', 'UNPAID', 'PENDING', 'PENDING_COD']

/** To the customer several codes of an order's payment are one. Any other stands for itself. */
export function paymentStateOf(status: string) {
  const code = toCode(status)
  return paid.includes(code) ? 'PAID' : unpaid.includes(code) ? 'UNPAID' : code
}

/** Its money came. The price of a part may be with the customer again; the order stays paid. */
export const isPaidStatus = (status: string) => ['PAID', 'PARTIALLY_REFUNDED'].includes(paymentStateOf(status))
