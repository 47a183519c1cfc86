import { formatMoney } from '@/core/format/number'
import { lookUp } from '@/core/texts/labels'
import type { ShipmentModel } from './shipment'

interface Money {
  text: string
  /** "due" is taken at the door; "missing" should have come before. */
  state: 'due' | 'paid' | 'missing'
}

export const moneyLook = { due: 'text-warning', paid: 'text-success', missing: 'text-danger' }

const missing = {
  AWAITED: 'لم يحوّل العميل ثمن الطلب بعد',
  TRANSFER: 'لم يتأكد وصول تحويل العميل بعد',
  REFUSED: 'رُفض سند تحويل العميل، فالطلب لم يُدفع',
  UNCLEAR: 'لم يتأكد دفع ثمن الطلب كاملًا',
}

/** What the driver takes from the customer, or that it is nothing. None when the server does not say how the order is paid. */
export function moneyAtDoor({ payment, orderTotal, currency }: ShipmentModel): Money | undefined {
  const sum = orderTotal === null ? 'ثمن الطلب مع التوصيل' : `${formatMoney(orderTotal, currency)} مع التوصيل`
  switch (payment) {
    case 'CASH':
      return { state: 'due', text: `حصّل نقدًا: ${sum}` }
    case 'TRANSFER_AT_DOOR':
      return { state: 'due', text: `يحوّل العميل عند التسليم: ${sum}` }
    case 'PAID':
      return { state: 'paid', text: 'مدفوع مع التوصيل، فلا تحصّل شيئًا' }
  }
  const reason = lookUp(missing, payment)
  return reason ? { state: 'missing', text: `${reason}. اسأل المتجر قبل التسليم، ولا تحصّل شيئًا` } : undefined
}

/** The same for the office, which writes down what a driver or a company did. */
export function moneyOnRecord({ payment, orderTotal, currency }: ShipmentModel): Money | undefined {
  const sum = orderTotal === null ? 'ثمن الطلب' : formatMoney(orderTotal, currency)
  if (payment === 'PAID') return { state: 'paid', text: 'دُفع ثمن الطلب' }
  if (payment === 'CASH') return { state: 'due', text: `يُسجَّل بذلك أن العميل دفع ${sum} نقدًا` }
  if (payment === 'TRANSFER_AT_DOOR') return { state: 'due', text: `يُسجَّل بذلك أن العميل حوّل ${sum}` }
  const reason = lookUp(missing, payment)
  return reason ? { state: 'missing', text: reason } : undefined
}
