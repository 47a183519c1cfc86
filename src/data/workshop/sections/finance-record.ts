import { firstCode, firstDate, firstText, type JsonMap } from '@/core/read/read'
import { sectionLabel, ymd } from './labels'

export type FinanceRecord = ReturnType<typeof readFinanceRecord>

const titleKeys = [
  'invoiceNumber',
  'serviceOrderNumber',
  'bookingNumber',
  'subject',
  'title',
  'name',
  'displayName',
  'code',
]

export const recordId = (record: JsonMap) => firstText(record, 'publicId', 'id')
export const recordTitle = (record: JsonMap) => firstText(record, ...titleKeys) || `سجل #${firstText(record, 'id')}`
export const recordText = (record: JsonMap) =>
  firstText(record, 'body', 'description', 'customerNote', 'problemDescription')
export const personName = (record: JsonMap, key: string) =>
  firstText(record, `${key}.displayName`, `${key}.phoneNormalized`)

/** Amounts stay the texts that the server sent, so that an invoice is never rounded on its way to the customer. */
function readFinanceRecord(record: JsonMap) {
  const type = firstText(record, 'recordType') || 'INVOICE'
  return {
    id: recordId(record),
    title: recordTitle(record),
    text: recordText(record),
    type,
    isInvoice: type.toUpperCase() === 'INVOICE',
    invoiceNumber: firstText(record, 'invoiceNumber'),
    status: firstCode(record, 'status'),
    customer: personName(record, 'customer'),
    orderId: firstText(record, 'serviceOrder.publicId', 'serviceOrder.id'),
    orderNumber: firstText(record, 'serviceOrder.serviceOrderNumber', 'serviceOrder.publicId'),
    subtotal: firstText(record, 'subtotal'),
    taxTotal: firstText(record, 'taxTotal'),
    discountTotal: firstText(record, 'discountTotal'),
    grandTotal: firstText(record, 'grandTotal'),
    currency: firstText(record, 'currency') || 'YER',
    createdAt: firstDate(record, 'createdAt', 'updatedAt'),
    paidAt: firstDate(record, 'paidAt'),
    issuedAtText: firstText(record, 'issuedAt', 'createdAt'),
    paidAtText: firstText(record, 'paidAt'),
  }
}

export const FinanceRecord = { fromMap: readFinanceRecord }

/** Empty where the server sent no amount. */
export const moneyOf = (record: FinanceRecord, amount: string) => amount && `${amount} ${record.currency}`

export function financeFacts(record: FinanceRecord): [label: string, value: string][] {
  const total = record.grandTotal || '0'
  const isSettled = record.status === 'PAID' || record.status === 'REFUNDED'
  return [
    ['النوع', record.type],
    ['رقم الفاتورة', record.invoiceNumber],
    ['الحالة', sectionLabel(record.status)],
    ['العميل', record.customer],
    ['أمر الصيانة', record.orderNumber],
    ['المجموع قبل الضريبة', moneyOf(record, record.subtotal)],
    ['الضريبة', moneyOf(record, record.taxTotal)],
    ['الخصم', moneyOf(record, record.discountTotal)],
    ['الإجمالي', moneyOf(record, record.grandTotal)],
    ['المحصل', moneyOf(record, record.status === 'PAID' ? total : '0')],
    ['المتبقي', moneyOf(record, isSettled ? '0' : total)],
    ['تاريخ الإنشاء', ymd(record.createdAt)],
    ['تاريخ الدفع', ymd(record.paidAt)],
  ]
}
