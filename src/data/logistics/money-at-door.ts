import { formatMoney } from '@/core/format/number'
import type { ShipmentModel } from './shipment'

/** What the driver takes from the customer, or that it is nothing. Blank when the server does not say how the order is paid. */
export function moneyAtDoor({ payment, orderTotal, currency }: ShipmentModel) {
  const sum = orderTotal === null ? 'ثمن الطلب مع التوصيل' : `${formatMoney(orderTotal, currency)} مع التوصيل`
  switch (payment) {
    case 'CASH':
      return { collects: true, text: `حصّل نقدًا: ${sum}` }
    case 'TRANSFER_AT_DOOR':
      return { collects: true, text: `يحوّل العميل عند التسليم: ${sum}` }
    case 'PAID':
      return { collects: false, text: 'مدفوع مع التوصيل، فلا تحصّل شيئًا' }
    case 'TRANSFER':
      return { collects: false, text: 'التحويل إلى المتجر لم يتأكد بعد. اسأله قبل التسليم، ولا تحصّل شيئًا' }
  }
}
