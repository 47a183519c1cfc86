import { toCents } from '@/core/format/amounts'
import {
  first,
  firstAmount,
  firstDate,
  firstMap,
  firstMaps,
  firstNumber,
  firstText,
  firstWhole,
  type JsonMap,
  wholePart,
} from '@/core/read/read'
import { firstCount } from '@/core/read/records'
import { readParties } from '../parties'
import { orderStatusLabel, repairMoney } from './maintenance-labels'

const unlessEmpty = (record: JsonMap) => (Object.keys(record).length ? record : null)
/** The workshop's replies keep most of the work under "compatibilityJson". */
const anywhere = (key: string) => [key, `compatibilityJson.${key}`]

function foldedStatus(order: JsonMap) {
  const status = firstText(order, 'status')
  const work = firstMap(order, 'compatibilityJson')
  switch (status) {
    case 'OPEN':
      return unlessEmpty(firstMap(work, 'inspection')) ? 'INSPECTION' : 'DRAFT'
    case 'DIAGNOSIS_IN_PROGRESS':
    case 'WAITING_CUSTOMER_APPROVAL':
      return 'DIAGNOSIS'
    case 'WAITING_PARTS':
      return 'APPROVED'
    case 'IN_REPAIR':
      if (firstMaps(work, 'qualityChecks').at(-1)?.result === 'PASSED') return 'QUALITY_CHECK'
      return firstText(work, 'execution.startedAt') ? 'IN_PROGRESS' : 'APPROVED'
    case 'COMPLETED':
      return 'DELIVERED'
    default:
      return status
  }
}

export type Estimate = ReturnType<typeof readEstimate>

const readEstimate = (estimate: JsonMap) => ({
  id: firstText(estimate, 'id'),
  status: firstText(estimate, 'status'),
  revisionNumber: firstCount(estimate, 'revisionNumber'),
  currency: firstText(estimate, 'currency') || 'YER',
  notes: firstText(estimate, 'notes'),
  laborTotal: firstAmount(estimate, 'laborTotal'),
  partsTotal: firstAmount(estimate, 'partsTotal'),
  discountAmount: firstAmount(estimate, 'discountAmount'),
  taxAmount: firstAmount(estimate, 'taxAmount'),
  grandTotal: firstAmount(estimate, 'grandTotal'),
  lines: firstMaps(estimate, 'lines').map(readLine),
})

function readLine(line: JsonMap) {
  const lineTotal = firstAmount(line, 'lineTotal')
  const quantity = firstNumber(line, 'quantity') || 1
  return {
    isPart: line.lineType === 'PART',
    description: firstText(line, 'description'),
    quantity,
    unitPrice: firstNumber(line, 'unitPrice') ?? toCents(lineTotal / quantity),
    partSource: firstText(line, 'partSource'),
    sourceReference: firstText(line, 'sourceReference'),
    oemNumber: firstText(line, 'oemNumber'),
    warrantyDays: firstCount(line, 'warrantyDays'),
    warrantyTerms: firstText(line, 'warrantyTerms'),
    lineTotal,
  }
}

function readWarranty(warranty: JsonMap) {
  const days = firstCount(warranty, 'days')
  const start = firstDate(warranty, 'startsAt')
  const until = firstDate(warranty, 'until') ?? (start && new Date(start.getTime() + days * 86_400_000))
  return { days, terms: firstText(warranty, 'terms'), until }
}

export type ServiceRecord = ReturnType<typeof readServiceRecord>

/** An entry in a car's history. */
export const readServiceRecord = (record: JsonMap) => ({
  orderId: firstText(record, 'maintenanceOrder.id'),
  summary: firstText(record, 'summary'),
  serviceDate: firstDate(record, 'serviceDate'),
  odometerValue: firstCount(record, 'odometerValue'),
  totalAmount: firstAmount(record, 'totalAmount'),
  currency: firstText(record, 'currency') || 'YER',
  nextServiceDate: firstDate(record, 'nextServiceDate'),
  nextServiceOdometer: firstCount(record, 'nextServiceOdometer'),
})

function readBill(order: JsonMap, isCancelled: boolean) {
  const invoice = unlessEmpty(firstMap(order, 'invoice'))
  const total = invoice
    ? firstAmount(order, 'invoice.grandTotal', 'estimatedAmount', 'totals.total')
    : firstAmount(order, 'totals.total', 'finalAmount', 'approvedAmount', 'estimatedAmount')
  const payments = firstMaps(order, 'payments').filter(payment => payment.status === 'PAID')
  const summed = payments.reduce((sum, payment) => sum + firstAmount(payment, 'amount'), 0)
  const summary = Array.isArray(order.payments) ? {} : firstMap(order, 'paymentSummary')
  const paid = toCents(firstNumber(summary, 'paid') ?? summed)
  return {
    total,
    currency: firstText(order, 'invoice.currency', 'totals.currency') || 'YER',
    paid,
    /** What was paid each time, the latest last. */
    payments: payments.map(payment => ({
      amount: firstAmount(payment, 'amount'),
      provider: firstText(payment, 'provider'),
      reference: firstText(payment, 'reference'),
    })),
    /** Nothing is owed any more for work that was called off. */
    balance: isCancelled ? 0 : toCents(firstNumber(summary, 'balance') ?? total - paid),
    invoice: invoice && {
      number: firstText(invoice, 'number', 'invoiceNumber'),
      issuedAt: firstDate(invoice, 'issuedAt'),
      snapshotHash: firstText(invoice, 'snapshotHash'),
    },
  }
}

export type MaintenanceOrder = ReturnType<typeof readOrder>

function readOrder(order: JsonMap) {
  const status = foldedStatus(order)
  const list = (key: string) => firstMaps(order, ...anywhere(key))
  const warranty = unlessEmpty(firstMap(order, ...anywhere('warranty')))
  const delivery = unlessEmpty(firstMap(order, ...anywhere('delivery')))
  const serviceRecord = unlessEmpty(firstMap(order, 'serviceRecord'))
  return {
    ...readParties(order),
    ...readBill(order, status === 'CANCELLED'),
    id: firstText(order, 'id'),
    code: firstText(order, 'code', 'publicId', 'id'),
    status,
    statusLabel: (status === order.status && firstText(order, 'statusLabel')) || orderStatusLabel(status),
    statusVersion: wholePart(first(order, 'statusVersion')) ?? 1,
    openedAt: firstDate(order, 'openedAt', 'createdAt'),
    odometerIn: firstCount(order, ...anywhere('odometerIn')),
    customerComplaint: firstText(order, 'customerComplaint'),
    initialInspection: firstText(order, 'initialInspection', 'compatibilityJson.inspection.text'),
    diagnosis: firstText(order, 'diagnosis', 'compatibilityJson.diagnosis.text', 'diagnosisSummary'),
    testResult: firstText(order, 'testResult'),
    qualityNotes: firstText(order, 'qualityNotes'),
    estimates: list('estimates').map(readEstimate),
    technicianIds: list('assignments').map(one => firstText(one, 'technicianId')),
    media: list('media').map(one => ({
      type: firstText(one, 'mediaType'),
      caption: firstText(one, 'caption'),
      file: { id: firstText(one, 'fileId'), fileName: firstText(one, 'fileName') },
    })),
    progressUpdates: list('progressUpdates').map(one => ({
      note: firstText(one, 'note'),
      createdAt: firstDate(one, 'createdAt'),
    })),
    partsUsage: list('partsUsage').map(one => ({
      isReturn: one.type === 'RETURN',
      productName: firstText(one, 'productName'),
      quantity: firstCount(one, 'quantity'),
    })),
    qualityChecks: list('qualityChecks').map(one => ({
      passed: one.result === 'PASSED',
      testResult: firstText(one, 'testResult'),
      notes: firstText(one, 'notes'),
      checkedAt: firstDate(one, 'checkedAt'),
    })),
    warranty: warranty && readWarranty(warranty),
    delivery: delivery && {
      otpIssuedAt: firstDate(delivery, 'otpIssuedAt'),
      deliveredAt: firstDate(delivery, 'deliveredAt'),
    },
    serviceRecord: serviceRecord && readServiceRecord(serviceRecord),
    isRated: order.rating != null,
    rating: {
      workshop: firstWhole(order, 'rating.workshopRating'),
      technician: firstWhole(order, 'rating.technicianRating'),
      service: firstWhole(order, 'rating.serviceRating'),
    },
    timeline: firstMaps(order, 'timeline', 'statusHistory').map(event => ({
      eventCode: firstText(event, 'eventCode'),
      actorName: firstText(event, 'actorName'),
      note: firstText(event, 'note'),
      createdAt: firstDate(event, 'createdAt'),
    })),
  }
}

export const MaintenanceOrder = { fromMap: readOrder }

type Priced = Pick<MaintenanceOrder, 'estimates'>

/** The next version goes on from the newest estimate that still counts, else from the one that was refused. */
export const estimateInForce = ({ estimates }: Priced) =>
  estimates.findLast(one => ['DRAFT', 'SENT', 'APPROVED'].includes(one.status)) ?? estimates.at(-1)

/** The newest estimate that its customer can approve or has approved. */
export const toldEstimate = ({ estimates }: Priced) =>
  estimates.findLast(one => one.status === 'SENT' || one.status === 'APPROVED')

export const approvedEstimate = ({ estimates }: Priced) => estimates.findLast(one => one.status === 'APPROVED')

/** What a version takes the place of once its customer approves it; empty when nothing was approved before. */
export function replacementNote(order: Priced, { status }: Estimate) {
  const approved = status === 'DRAFT' || status === 'SENT' ? approvedEstimate(order) : undefined
  return approved ? `يحل محل ${repairMoney(approved.grandTotal, approved.currency)}` : ''
}

/** How many of each part were issued and not given back, by name. */
export function partsHeld({ partsUsage }: Pick<MaintenanceOrder, 'partsUsage'>) {
  const held = new Map<string, number>()
  for (const { productName, quantity, isReturn } of partsUsage)
    held.set(productName, (held.get(productName) ?? 0) + (isReturn ? -quantity : quantity))
  return held
}

export const isOver = ({ status }: Pick<MaintenanceOrder, 'status'>) => status === 'DELIVERED' || status === 'CANCELLED'

const answered = ['SENT', 'APPROVED', 'REJECTED']

/** That the customer turned the last estimate down, and why; empty once the next one is sent, or the repair is over. */
export function refusalOf({ status, estimates, timeline }: MaintenanceOrder) {
  if (isOver({ status }) || estimates.findLast(one => answered.includes(one.status))?.status !== 'REJECTED') return ''
  const reason = timeline.findLast(event => event.eventCode === 'ESTIMATE_REJECTED')?.note
  return ['رفض العميل التقدير', reason].filter(Boolean).join(': ')
}

/** Where it stands for the workshop. A refusal leaves the status as it was. */
export const stateOf = (order: MaintenanceOrder) => [order.statusLabel, refusalOf(order)].filter(Boolean).join(' • ')
