/*
 * Defines the record of a repair and works out prices, balances and stages from it.
 * `priceEstimate` turns the sent lines into totals, the approved estimate supplies the repair's
 * price and later its invoice, and payments are taken off that price to give what is due. Few
 * facts are stored twice: the stage, the amount due and the end of the warranty are computed from
 * the record when asked for. Apart from these calculations the code changes nothing.
 */
import type { Appointment } from './appointment'

export interface EstimateLine {
  lineType: 'LABOR' | 'PART'
  description: string
  quantity: number
  unitPrice: number
  partSource?: string
  sourceReference?: string
  oemNumber?: string
  warrantyDays?: number
  warrantyTerms?: string
}

/**
 * Rounds to two decimals but stays in the main unit: 10.239 becomes 10.24, not 1024. It also
 * clears floating-point residue, as in 0.1 + 0.2.
 */
export const toCents = (amount: number) => Math.round(amount * 100) / 100

export function priceEstimate(sent: EstimateLine[], discountAmount: number, taxAmount: number) {
  // Each line is rounded before it is added, so the totals agree with the line amounts shown.
  const lines = sent.map(line => ({ ...line, lineTotal: toCents(line.quantity * line.unitPrice) }))
  const totalOf = (type: string) =>
    toCents(lines.reduce((sum, line) => sum + (line.lineType === type ? line.lineTotal : 0), 0))
  const [laborTotal, partsTotal] = [totalOf('LABOR'), totalOf('PART')]
  // Discount and tax are amounts, not rates. Labour of 2 × 15.50 and a part at 40 make 71; less a
  // discount of 5 and plus a tax of 3.30, the total is 69.30.
  const grandTotal = toCents(laborTotal + partsTotal - discountAmount + taxAmount)
  return { lines, laborTotal, partsTotal, discountAmount, taxAmount, grandTotal, currency: 'YER' }
}

/**
 * Takes its price fields from what `priceEstimate` returns, so a field added there appears here
 * too.
 */
export interface Estimate extends ReturnType<typeof priceEstimate> {
  id: number
  revisionNumber: number
  status: 'DRAFT' | 'SENT' | 'APPROVED' | 'REJECTED' | 'SUPERSEDED'
  notes: string
}

/** One car's stay in a workshop, from its reception to the customer's rating. */
export interface Repair {
  id: number
  publicId: string
  /** Workshop, branch, service, customer and car are the booking's. */
  booking: Appointment
  /**
   * The stored status is coarser than the stage: OPEN and IN_REPAIR are split further by
   * `stageOf`.
   */
  status:
    | 'OPEN'
    | 'DIAGNOSIS_IN_PROGRESS'
    | 'WAITING_CUSTOMER_APPROVAL'
    | 'IN_REPAIR'
    | 'READY_FOR_DELIVERY'
    | 'COMPLETED'
    | 'CANCELLED'
  /**
   * Goes up with each history entry and is compared with the version the client sends.
   */
  statusVersion: number
  openedAt: string
  odometerIn: number
  customerComplaint: string
  inspection: string
  diagnosis: string
  estimates: Estimate[]
  /** The first is the primary one. */
  technicianIds: number[]
  /**
   * Null until the work begins, which is how `stageOf` tells APPROVED from IN_PROGRESS.
   */
  startedAt: string | null
  media: { mediaType: string; fileId: string | null; fileName: string; caption: string }[]
  progressUpdates: { note: string; createdAt: string }[]
  partsUsage: { type: 'ISSUE' | 'RETURN'; productName: string; quantity: number; createdAt: string; itemId?: number }[]
  qualityChecks: { result: string; testResult: string; notes: string; checkedAt: string }[]
  warranty: {
    days: number
    terms: string
    startsAt: string
    nextServiceDate: string | null
    nextServiceOdometer: number | null
  } | null
  /** A repair that came back under its warranty. */
  rework: { status: 'OPEN' | 'CLOSED'; reason: string; resolution: string } | null
  /**
   * Null until the repair is declared ready for delivery.
   */
  invoice: ReturnType<typeof invoiceFor> | null
  payments: { id: number; amount: number; provider: string; reference: string; note: string; paidAt: string }[]
  /**
   * Null until a handover code is issued; the optional fields are filled in when the car is handed
   * over.
   */
  delivery: { otpIssuedAt: string; deliveredAt?: string; odometerOut?: number } | null
  rating: { workshopRating: number; technicianRating: number; serviceRating: number; comment: string } | null
  history: { eventCode: string; actorName: string; note: string; createdAt: string }[]
}

/**
 * A technician already chosen in the booking becomes the first, and so the primary, technician.
 * The remaining lists start empty.
 */
export const newRepair = (id: number, booking: Appointment, openedAt: string, odometerIn: number): Repair => ({
  id,
  publicId: `MO-${id}`,
  booking,
  status: 'OPEN',
  statusVersion: 1,
  openedAt,
  odometerIn,
  customerComplaint: booking.problemDescription,
  inspection: '',
  diagnosis: '',
  estimates: [],
  technicianIds: booking.technicianId ? [booking.technicianId] : [],
  startedAt: null,
  media: [],
  progressUpdates: [],
  partsUsage: [],
  qualityChecks: [],
  warranty: null,
  rework: null,
  invoice: null,
  payments: [],
  delivery: null,
  rating: null,
  history: [],
})

/**
 * The figures are copied, so the invoice does not follow later changes to the estimate's own
 * fields.
 */
export const invoiceFor = (repairId: number, estimate: Estimate, issuedAt: string) => ({
  invoiceNumber: `INV-W${repairId}`,
  subtotal: toCents(estimate.laborTotal + estimate.partsTotal),
  discountTotal: estimate.discountAmount,
  taxTotal: estimate.taxAmount,
  grandTotal: estimate.grandTotal,
  currency: estimate.currency,
  issuedAt,
  snapshotHash: (Date.parse(issuedAt) + repairId).toString(16),
})

/**
 * Relies on there being at most one approved estimate, which `answerEstimate` ensures by
 * superseding the earlier one.
 */
export const approvedEstimate = (repair: Repair) => repair.estimates.find(one => one.status === 'APPROVED')
/**
 * Zero as long as nothing is approved, so nothing can be due yet.
 */
export const repairTotal = (repair: Repair) => approvedEstimate(repair)?.grandTotal ?? 0
export const paidOf = (repair: Repair) => toCents(repair.payments.reduce((sum, one) => sum + one.amount, 0))
/** Nothing is owed any more for work that was called off. */
export const dueOf = (repair: Repair) =>
  repair.status === 'CANCELLED' ? 0 : toCents(repairTotal(repair) - paidOf(repair))
/**
 * A car that is ready but not yet collected still counts as under way.
 */
export const isUnderWay = ({ status }: Repair) => status !== 'COMPLETED' && status !== 'CANCELLED'

/**
 * Counts days of 24 hours from the start, so 30 days from 1 March at noon UTC end on 31 March at
 * noon UTC. Without a warranty the result is null.
 */
export const warrantyEndOf = ({ warranty }: Repair) =>
  warranty && new Date(Date.parse(warranty.startsAt) + warranty.days * 86_400_000).toISOString()

/** The finer step that customers are told and that both sides filter by. */
export function stageOf(repair: Repair) {
  switch (repair.status) {
    case 'OPEN':
      return repair.inspection ? 'INSPECTION' : 'DRAFT'
    case 'DIAGNOSIS_IN_PROGRESS':
      return 'DIAGNOSIS'
    case 'WAITING_CUSTOMER_APPROVAL':
      return 'AWAITING_APPROVAL'
    case 'IN_REPAIR':
      // The last check decides, so FAILED followed by PASSED gives QUALITY_CHECK. It is tested
      // before `startedAt`, which remains set and would otherwise report IN_PROGRESS.
      if (repair.qualityChecks.at(-1)?.result === 'PASSED') return 'QUALITY_CHECK'
      return repair.startedAt ? 'IN_PROGRESS' : 'APPROVED'
    case 'COMPLETED':
      return 'DELIVERED'
    // READY_FOR_DELIVERY and CANCELLED serve as stages under their own names.
    default:
      return repair.status
  }
}

export type Stage = ReturnType<typeof stageOf>
