import { toCents } from '@/core/format/amounts'
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstMaps, firstText } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { unlessBlank, type Versioned } from '../versioned'
import { type EstimateLineForm, estimateLineBody } from './estimate-form'
import { estimateStatus } from './maintenance-labels'
import { MaintenanceOrder, readServiceRecord } from './maintenance-order'

export type OrderFilters = { status?: string; branchId?: string; query?: string }
export type EstimateDecision = 'APPROVE' | 'REJECT'

/**
 * How an order shows that a step was taken. A number counts what is like the sent one, and has to grow: an equal payment
 * or note may be there already.
 */
type Trace = (now: MaintenanceOrder) => boolean | number

/** Kept with what was sent, and compared with the order as it is later. */
interface Before {
  statusVersion: number
  trace: boolean | number
}

const otherStands =
  'لم يُحفظ هذا، فقد سبقه حفظ آخر بحسابك من هذا الجهاز أو من غيره. راجع أمر الصيانة ثم أرسله من جديد إن لزم.'

const starsText = ([workshop, technician, service]: (number | null)[]) =>
  `الورشة ${workshop}، الفني ${technician}، الخدمة ${service}`

const holdsFiles = ({ media }: MaintenanceOrder, ids: string[]) =>
  ids.every(id => media.some(({ file }) => file.id === id))

const countOf = <Entry>(entries: readonly Entry[], isThis: (entry: Entry) => boolean) => entries.filter(isThis).length

/** A car's stay in a workshop, for its owner and for the workshop. */
export class MaintenanceOrdersRepository {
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
    const data = { decision, statusVersion, note: unlessBlank(note) }
    const idempotencyKey = `maintenance-estimate-${id}-${estimateId}-${decision}-${statusVersion}`
    const answered = decision === 'APPROVE' ? 'APPROVED' : 'REJECTED'
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.customerMaintenanceEstimateResponse(id, estimateId), { data, idempotencyKey }),
      async () => {
        const now = (await this.customerOrder(id)).estimates.find(one => one.id === estimateId)?.status
        if (now !== answered && (now === 'APPROVED' || now === 'REJECTED'))
          throw new MovedOn(`وصل ردّ آخر على هذا التقدير قبل ردّك، وهو القائم: «${estimateStatus(now)}».`)
        return now === answered
      },
    )
  }

  async rate(id: string, rating: { workshop: number; technician?: number; service?: number; comment?: string }) {
    const data = {
      workshopRating: rating.workshop,
      technicianRating: rating.technician,
      serviceRating: rating.service,
      comment: unlessBlank(rating.comment),
    }
    const isIn = async () => {
      const now = await this.customerOrder(id)
      const stars = [now.rating.workshop, now.rating.technician, now.rating.service]
      const isOther = [rating.workshop, rating.technician, rating.service].some(
        (given, index) => given && stars[index] && given !== stars[index],
      )
      if (isOther) throw new MovedOn(`وصل تقييمك الأول قبل هذا التصحيح، وهو القائم: ${starsText(stars)}.`)
      return now.isRated
    }
    await writeOrConfirm(
      () =>
        this.api.post(ApiEndpoints.customerMaintenanceRating(id), { data, idempotencyKey: `maintenance-rating-${id}` }),
      isIn,
    )
    // The key may have brought back the answer to an earlier rating.
    await isIn().catch(error => {
      if (error instanceof MovedOn) throw error
    })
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

  async workshopOrder(id: string, { forceRefresh = false } = {}) {
    return MaintenanceOrder.fromMap(
      dataOf(await this.api.get(ApiEndpoints.workshopMaintenanceOrder(id), { forceRefresh })),
    )
  }

  /** Gives the new order's identifier. */
  async openFromBooking(bookingId: string, odometerIn: number, complaint = '') {
    const data = { odometerIn, customerComplaint: unlessBlank(complaint) }
    const idempotencyKey = `maintenance-open-${bookingId}`
    const path = ApiEndpoints.workshopMaintenanceFromBooking(bookingId)
    const { id } = await createNew(
      async () => ({ id: firstText(dataOf(await this.api.post(path, { data, idempotencyKey })), 'id') }),
      // An order does not name its booking, so the new one is known by the reading just taken.
      async () => (await this.workshopOrders()).filter(one => one.status === 'DRAFT' && one.odometerIn === odometerIn),
    )
    const now = await this.workshopOrder(id).catch(() => undefined)
    // The key may have brought back the order that somebody opened before.
    if (now?.odometerIn && now.odometerIn !== odometerIn) {
      const message = `فُتح لهذا الحجز أمر الصيانة ${now.code} من قبل، وقراءة العداد فيه ${now.odometerIn}.`
      throw new ApiException(message, { statusCode: 409 })
    }
    return id
  }

  async sendEstimate({ id, statusVersion }: Versioned, estimateId: string) {
    const idempotencyKey = `maintenance-send-estimate-${id}-${estimateId}-${statusVersion}`
    const path = ApiEndpoints.workshopMaintenanceEstimateSend(id, estimateId)
    await writeOrConfirm(
      () => this.api.post(path, { data: { statusVersion }, idempotencyKey }),
      async () => {
        const now = (await this.workshopOrder(id)).estimates.find(one => one.id === estimateId)
        if (!now) throw new MovedOn('استُبدلت هذه النسخة بنسخة أحدث، ولم تُرسل.')
        return now.status !== 'DRAFT'
      },
    )
  }

  inspection(order: Versioned, typed: string, mediaFileIds: string[]) {
    const inspection = typed.trim()
    const isSaved = (now: MaintenanceOrder) => now.initialInspection === inspection && holdsFiles(now, mediaFileIds)
    return this.postAction(order, 'inspection', { inspection, mediaFileIds }, isSaved)
  }

  diagnosis(order: Versioned, typed: string, mediaFileIds: string[]) {
    const diagnosis = typed.trim()
    const isSaved = (now: MaintenanceOrder) => now.diagnosis === diagnosis && holdsFiles(now, mediaFileIds)
    return this.postAction(order, 'diagnosis', { diagnosis, mediaFileIds }, isSaved)
  }

  createEstimate(
    order: Versioned,
    estimate: { lines: EstimateLineForm[]; discount: number; tax: number; notes?: string },
  ) {
    const lines = estimate.lines.map(estimateLineBody)
    const texts = (all: readonly { description: string }[]) => all.map(line => line.description).join('\n')
    const total = lines.reduce((sum, line) => sum + toCents((line.quantity ?? 0) * (line.unitPrice ?? 0)), 0)
    const body = {
      lines,
      discountAmount: estimate.discount,
      taxAmount: estimate.tax,
      notes: unlessBlank(estimate.notes),
    }
    return this.postAction(order, 'estimates', body, ({ estimates }) =>
      estimates.some(
        one =>
          one.status === 'DRAFT' &&
          texts(one.lines) === texts(lines) &&
          toCents(one.laborTotal + one.partsTotal) === toCents(total) &&
          one.discountAmount === estimate.discount &&
          one.taxAmount === estimate.tax,
      ),
    )
  }

  /** The first is the primary technician. */
  assignTechnicians(order: Versioned, technicianIds: string[]) {
    const body = { technicianIds, primaryTechnicianId: technicianIds[0] }
    return this.postAction(order, 'assignments', body, now => `${now.technicianIds}` === `${technicianIds}`)
  }

  start(order: Versioned) {
    return this.postAction(order, 'start', {}, now => now.status === 'IN_PROGRESS')
  }

  progress(order: Versioned, typed: string) {
    const note = typed.trim()
    return this.postAction(order, 'progress', { note }, now => countOf(now.progressUpdates, one => one.note === note))
  }

  addMedia(order: Versioned, fileIds: string[], caption: string) {
    const body = { mediaType: 'AFTER', fileIds, caption: unlessBlank(caption) }
    return this.postAction(order, 'media', body, now => holdsFiles(now, fileIds))
  }

  qualityCheck(order: Versioned, check: { result: string; test: string; notes?: string }, mediaFileIds: string[]) {
    const texts = { testResult: check.test.trim(), qualityNotes: unlessBlank(check.notes) }
    const body = { result: check.result, ...texts, mediaFileIds }
    const isThis = ({ testResult, passed }: MaintenanceOrder['qualityChecks'][number]) =>
      testResult === texts.testResult && passed === (check.result === 'PASSED')
    return this.postAction(order, 'quality-check', body, now => countOf(now.qualityChecks, isThis))
  }

  readyForDelivery(
    order: Versioned,
    warranty: { days: number; terms: string; nextDate?: string; nextOdometer?: number },
  ) {
    const body = {
      warrantyDays: warranty.days,
      warrantyTerms: warranty.terms.trim(),
      nextServiceDate: warranty.nextDate ? `${warranty.nextDate}T00:00:00.000` : undefined,
      nextServiceOdometer: warranty.nextOdometer,
    }
    const isIssued = ({ status, warranty: issued }: MaintenanceOrder) =>
      status === 'READY_FOR_DELIVERY' && issued?.days === warranty.days && issued.terms === body.warrantyTerms
    return this.postAction(order, 'ready-for-delivery', body, isIssued)
  }

  issueDeliveryOtp(order: Versioned) {
    return this.postAction(order, 'delivery-otp', {}, now => now.delivery?.otpIssuedAt?.getTime() ?? 0)
  }

  deliver(order: Versioned, otp: string, odometerOut: number) {
    return this.postAction(order, 'deliver', { otp: otp.trim(), odometerOut }, now => now.status === 'DELIVERED')
  }

  recordPayment(order: Versioned, payment: { amount: number; provider: string; reference?: string; note?: string }) {
    const { amount, provider } = payment
    const texts = { reference: unlessBlank(payment.reference), note: unlessBlank(payment.note) }
    const body = { amount, provider, ...texts }
    return this.postAction(order, 'record-payment', body, now => countOf(now.payments, one => one === amount))
  }

  cancel(order: Versioned, reason: string) {
    return this.postAction(order, 'cancel', { reason: reason.trim() }, now => now.status === 'CANCELLED')
  }

  private async postAction({ id, statusVersion }: Versioned, action: string, body: object, trace: Trace) {
    const path = ApiEndpoints.workshopMaintenanceAction(id, action)
    const data = { statusVersion, ...body }
    const idempotencyKey = `maintenance-${action}-${id}-${statusVersion}`
    const read = async () => {
      const now = await this.workshopOrder(id, { forceRefresh: true })
      return { statusVersion: now.statusVersion, trace: trace(now), statusLabel: now.statusLabel }
    }
    const isShown = (now: Before, before: Before) => now.trace === true || Number(now.trace) > Number(before.trace)

    async function hasHappened(before?: unknown) {
      const [now, then] = [await read(), before as Before]
      if (isShown(now, then)) return true
      // The server takes no step on an older version.
      if (now.statusVersion !== then.statusVersion)
        throw new MovedOn(`تغيّر أمر الصيانة أثناء الحفظ، وحالته الآن «${now.statusLabel}». راجعه قبل أن تعيد المحاولة.`)
      return false
    }
    /** An older version’s key may have been used, from another device too: then it only brings back that answer. */
    async function checkAnswer(before: unknown) {
      const then = before as Before | null
      if (!then || then.statusVersion === statusVersion) return
      const now = await read().catch(() => null)
      if (now?.statusVersion === then.statusVersion && !isShown(now, then))
        throw new ApiException(otherStands, { statusCode: 409 })
    }
    await writeOrConfirm(
      () => this.api.post(path, { data, idempotencyKey, checkAnswer }),
      Object.assign(hasHappened, { before: await read().catch(() => null) }),
    )
  }
}

export const maintenanceOrdersRepository = new MaintenanceOrdersRepository(apiClient)
