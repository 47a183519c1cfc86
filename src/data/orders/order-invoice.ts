import { first, firstText, type JsonMap, toMap, toMaps, toNumber, wholePart } from '@/core/read/read'
import { readShipment } from './order-detail'

const readLine = (map: JsonMap) => ({
  productName: firstText(map, 'productName') || 'قطعة',
  quantity: wholePart(map.quantity) ?? 1,
  unitPrice: toNumber(first(map, 'unitPrice')) ?? 0,
  total: toNumber(first(map, 'totalAmount')) ?? 0,
})

/** The invoice of an order. */
export type InvoiceBundle = ReturnType<typeof readInvoice>

function readInvoice(payload: JsonMap) {
  const isIssued = 'invoice' in payload
  // Before an invoice is issued, amounts and lines in the reply are not those of an invoice.
  const bundle = isIssued ? payload : {}
  const invoice = toMap(bundle.invoice)
  const amount = (...keys: string[]) => toNumber(first(invoice, ...keys)) ?? 0
  const shipment = first(bundle, 'shipment')
  return {
    isIssued,
    number: firstText(invoice, 'invoiceNumber', 'number') || 'غير محدد',
    subtotal: amount('subtotalAmount', 'subtotal_amount'),
    discount: amount('discountAmount', 'discount_amount'),
    tax: amount('taxAmount', 'tax_amount'),
    deliveryFee: amount('deliveryFee', 'delivery_fee'),
    total: amount('totalAmount', 'total_amount', 'total'),
    currency: firstText(invoice, 'currency') || 'YER',
    issuedAt: firstText(invoice, 'issuedAt', 'createdAt'),
    lines: toMaps(first(bundle, 'lines', 'items', 'invoiceLines')).map(readLine),
    shipment: shipment === undefined ? null : readShipment(toMap(shipment)),
  }
}

export const InvoiceBundle = { fromMap: readInvoice }
