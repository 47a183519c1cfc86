import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { dataOf, rowsOf } from '@/core/http/reply'
import { writeOrConfirm } from '@/core/http/write-or-confirm'
import { firstMaps, firstText } from '@/core/read/read'
import { unlessBlank, type Versioned } from '../versioned'
import { type EstimateLineForm, estimateLineBody } from './estimate-form'
import { MaintenanceOrder, readServiceRecord } from './maintenance-order'

export type OrderFilters = { status?: string; branchId?: string; query?: string }
export type EstimateDecision = 'APPROVE' | 'REJECT'

const savedBeforeCorrection =
  'يبدو أن محاولتك السابقة حُفظت كما أُرسلت، ولم يُحفظ هذا التعديل. أغلق النافذة وراجع أمر الصيانة قبل إدخاله من جديد.'

/** A car's stay in a workshop, for its owner and for the workshop. */
export class MaintenanceOrdersRepository {
  /** What was first sent under each idempotency key whose answer never came. */
  private readonly unanswered = new Map<string, string>()

  constructor(private readonly api: ApiClient) {}

  async customerOrders(status = '') {
    const queryParameters = { status: unlessBlank(status), limit: 100 }
    const reply = await this.api.get(ApiEndpoints.customerMaintenanceOrders, { queryParameters })
    return rowsOf(reply).map(MaintenanceOrder.fromMap)
  }

  async customerOrder(id: string) {
    return MaintenanceOrder.fromMap(dataOf(await this.api.get(ApiEndpoints.customerMaintenanceOrder(id))))
  }

  async vehicleHistory(vehicleId: string) {
    const history = dataOf(await this.api.get(ApiEndpoints.customerVehicleMaintenanceHistory(vehicleId)))
    return firstMaps(history, 'records').map((record, position) => ({ ...readServiceRecord(record), position }))
  }

  async respondToEstimate({ id, statusVersion }: Versioned, estimateId: string, decision: EstimateDecision, note = '') {
    await this.api.post(ApiEndpoints.customerMaintenanceEstimateResponse(id, estimateId), {
      data: { decision, statusVersion, note: unlessBlank(note) },
      idempotencyKey: `maintenance-estimate-${id}-${estimateId}-${decision}-${statusVersion}`,
    })
  }

  async rate(id: string, rating: { workshop: number; technician?: number; service?: number; comment?: string }) {
    const data = {
      workshopRating: rating.workshop,
      technicianRating: rating.technician,
      serviceRating: rating.service,
      comment: unlessBlank(rating.comment),
    }
    await this.postForm(ApiEndpoints.customerMaintenanceRating(id), data, `maintenance-rating-${id}`)
  }

  async workshopOrders({ status, branchId, query }: OrderFilters = {}) {
    const queryParameters = {
      status: unlessBlank(status),
      branchId: unlessBlank(branchId),
      q: unlessBlank(query),
      limit: 100,
    }
    const reply = await this.api.get(ApiEndpoints.workshopMaintenanceOrders, { queryParameters })
    return rowsOf(reply).map(MaintenanceOrder.fromMap)
  }

  async workshopOrder(id: string) {
    return MaintenanceOrder.fromMap(dataOf(await this.api.get(ApiEndpoints.workshopMaintenanceOrder(id))))
  }

  /** Gives the new order's identifier. */
  async openFromBooking(bookingId: string, odometerIn: number, complaint = '') {
    const data = { odometerIn, customerComplaint: unlessBlank(complaint) }
    // The identifier is typed by hand, and a header takes no Arabic letters.
    const key = `maintenance-open-${encodeURIComponent(bookingId)}`
    const reply = await this.postForm(ApiEndpoints.workshopMaintenanceFromBooking(bookingId), data, key)
    return firstText(dataOf(reply), 'id')
  }

  async sendEstimate({ id, statusVersion }: Versioned, estimateId: string) {
    await this.api.post(ApiEndpoints.workshopMaintenanceEstimateSend(id, estimateId), {
      data: { statusVersion },
      idempotencyKey: `maintenance-send-estimate-${id}-${estimateId}-${statusVersion}`,
    })
  }

  inspection(order: Versioned, text: string, mediaFileIds: string[]) {
    return this.postAction(order, 'inspection', { inspection: text.trim(), mediaFileIds })
  }

  diagnosis(order: Versioned, text: string, mediaFileIds: string[]) {
    return this.postAction(order, 'diagnosis', { diagnosis: text.trim(), mediaFileIds })
  }

  createEstimate(
    order: Versioned,
    estimate: { lines: EstimateLineForm[]; discount: number; tax: number; notes?: string },
  ) {
    return this.postAction(order, 'estimates', {
      lines: estimate.lines.map(estimateLineBody),
      discountAmount: estimate.discount,
      taxAmount: estimate.tax,
      notes: unlessBlank(estimate.notes),
    })
  }

  /** The first is the primary technician. */
  assignTechnicians(order: Versioned, technicianIds: string[]) {
    return this.postAction(order, 'assignments', { technicianIds, primaryTechnicianId: technicianIds[0] })
  }

  start(order: Versioned) {
    return this.postAction(order, 'start')
  }

  progress(order: Versioned, note: string) {
    return this.postAction(order, 'progress', { note: note.trim() })
  }

  addMedia(order: Versioned, fileIds: string[], caption: string) {
    return this.postAction(order, 'media', { mediaType: 'AFTER', fileIds, caption: unlessBlank(caption) })
  }

  qualityCheck(order: Versioned, check: { result: string; test: string; notes?: string }, mediaFileIds: string[]) {
    const texts = { testResult: check.test.trim(), qualityNotes: unlessBlank(check.notes) }
    return this.postAction(order, 'quality-check', { result: check.result, ...texts, mediaFileIds })
  }

  readyForDelivery(
    order: Versioned,
    warranty: { days: number; terms: string; nextDate?: string; nextOdometer?: number },
  ) {
    return this.postAction(order, 'ready-for-delivery', {
      warrantyDays: warranty.days,
      warrantyTerms: warranty.terms.trim(),
      nextServiceDate: warranty.nextDate ? `${warranty.nextDate}T00:00:00.000` : undefined,
      nextServiceOdometer: warranty.nextOdometer,
    })
  }

  issueDeliveryOtp(order: Versioned) {
    return this.postAction(order, 'delivery-otp')
  }

  deliver(order: Versioned, otp: string, odometerOut: number) {
    return this.postAction(order, 'deliver', { otp: otp.trim(), odometerOut })
  }

  recordPayment(order: Versioned, payment: { amount: number; provider: string; reference?: string; note?: string }) {
    const texts = { reference: unlessBlank(payment.reference), note: unlessBlank(payment.note) }
    return this.postAction(order, 'record-payment', { amount: payment.amount, provider: payment.provider, ...texts })
  }

  cancel(order: Versioned, reason: string) {
    return this.postAction(order, 'cancel', { reason: reason.trim() })
  }

  private async postAction({ id, statusVersion }: Versioned, action: string, body: object = {}) {
    const path = ApiEndpoints.workshopMaintenanceAction(id, action)
    const send = () => this.postForm(path, { statusVersion, ...body }, `maintenance-${action}-${id}-${statusVersion}`)
    // Once the order has moved on, a repeat changes nothing: it is answered as this step, or refused as a colleague's.
    await writeOrConfirm(send, async () => (await this.workshopOrder(id)).statusVersion > statusVersion && send())
  }

  /**
   * The server answers a known key with its first success, whatever is sent. So a form that was corrected after a lost
   * answer goes without that key: it is saved if the first never arrived, and conflicts if it did.
   */
  private async postForm(path: string, data: object, key: string) {
    const content = JSON.stringify(data)
    const isCorrected = (this.unanswered.get(key) ?? content) !== content
    try {
      return await this.api.post(path, { data, idempotencyKey: isCorrected ? undefined : key })
    } catch (error) {
      if (!(error instanceof ApiException)) throw error
      if (error.unknownOutcome && !isCorrected) this.unanswered.set(key, content)
      throw isCorrected && error.statusCode === 409 ? new Error(savedBeforeCorrection) : error
    }
  }
}

export const maintenanceOrdersRepository = new MaintenanceOrdersRepository(apiClient)
