import { firstCode, firstDate, firstText, type JsonMap } from '@/core/read/read'
import { formatDay } from '@/core/time/dates'
import type { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { sectionLabel } from './labels'
import { withoutZeros } from './sums'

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
    issuedAt: firstDate(record, 'issuedAt', 'createdAt'),
  }
}

export const FinanceRecord = { fromMap: readFinanceRecord }

/** Empty where the server sent no amount. */
export const moneyOf = (record: FinanceRecord, amount: string) => amount && `${withoutZeros(amount)} ${record.currency}`

type Repair = Pick<MaintenanceOrder, 'paid' | 'balance'>

/** Payments in part are known only to the maintenance order. */
export const mayBePartlyPaid = ({ status, orderId }: FinanceRecord) =>
  orderId !== '' && ['ISSUED', 'CANCELLED'].includes(status)

/** Empty where only the `repair` tells, and it is not there. */
export function collectionOf(record: FinanceRecord, repair?: Repair) {
  const { status, grandTotal } = record
  const total = grandTotal || '0'
  const isOver = ['PAID', 'REFUNDED', 'CANCELLED'].includes(status)
  const inPart = mayBePartlyPaid(record) && { paid: `${repair?.paid ?? ''}`, balance: `${repair?.balance ?? ''}` }
  return {
    paid: inPart ? inPart.paid : status === 'PAID' ? total : '0',
    balance: isOver ? '0' : inPart ? inPart.balance : total,
  }
}

export function financeFacts(record: FinanceRecord, repair?: Repair): [label: string, value: string][] {
  const { paid, balance } = collectionOf(record, repair)
  return [
    ['النوع', sectionLabel(record.type.toUpperCase())],
    ['رقم الفاتورة', record.invoiceNumber],
    ['الحالة', sectionLabel(record.status)],
    ['العميل', record.customer],
    ['أمر الصيانة', record.orderNumber],
    ['المجموع قبل الضريبة', moneyOf(record, record.subtotal)],
    ['الضريبة', moneyOf(record, record.taxTotal)],
    ['الخصم', moneyOf(record, record.discountTotal)],
    ['الإجمالي', moneyOf(record, record.grandTotal)],
    ['المحصل', moneyOf(record, paid)],
    ['المتبقي', moneyOf(record, balance)],
    ['تاريخ الإنشاء', formatDay(record.createdAt)],
    ['تاريخ الدفع', formatDay(record.paidAt)],
  ]
}
