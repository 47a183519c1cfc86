import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { nothingLeft } from '@/core/http/body'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstMaps, firstText } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasAllSent, tellsNote } from '@/data/edits'
import { mostListed } from '../most-listed'
import { unlessBlank, type Versioned } from '../versioned'
import { type EstimateForm, estimateBody, estimateForm } from './estimate-form'
import { estimateStatus } from './maintenance-labels'
import { type Estimate, MaintenanceOrder, readServiceRecord } from './maintenance-order'

export type OrderFilters = { status?: string; branchId?: string; query?: string }
export type EstimateDecision = 'APPROVE' | 'REJECT'

export type Rating = { workshop: number; technician?: number; service?: number; comment?: string }
export type Arrival = { odometerIn: number; complaint?: string }
export type Finding = { text: string; photos: string[] }
export type Photos = { photos: string[]; caption: string }
export type QualityCheck = { result: string; test: string; notes?: string; photos: string[] }
export type Warranty = { days: number; terms: string; nextDate?: string; nextOdometer?: number }
export type HandOver = { otp: string; odometerOut: number }
export type Payment = { amount: number; provider: string; reference?: string; note?: string }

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
    const queryParameters = { status: unlessBlank(status), limit: mostListed }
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

  async rate(id: string, { workshop, technician, service, comment, ...rest }: Rating) {
    const data = {
      ...nothingLeft(rest),
      workshopRating: workshop,
      technicianRating: technician,
      serviceRating: service,
      comment: unlessBlank(comment),
    }
    const isIn = async () => {
      const now = await this.customerOrder(id)
      const stars = [now.rating.workshop, now.rating.technician, now.rating.service]
      const isOther = [workshop, technician, service].some(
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
      limit: mostListed,
    }
    const reply = await this.api.get(ApiEndpoints.workshopMaintenanceOrders, { queryParameters })
    return rowsOf(reply).map(MaintenanceOrder.fromMap)
  }

  /**
   * The latest of a branch, and all in these states. A list ends after a hundred, and a car that has waited for weeks
   * stands beyond them, so those states are then asked for as well.
   */
  async workshopOrdersWith(states: readonly string[], branchId?: string) {
    const latest = await this.workshopOrders({ branchId })
    if (latest.length < mostListed) return latest
    const older = await Promise.all(states.map(status => this.workshopOrders({ branchId, status })))
    return [...new Map([...latest, ...older.flat()].map(order => [order.id, order])).values()]
  }

  async workshopOrder(id: string) {
    return MaintenanceOrder.fromMap(dataOf(await this.api.get(ApiEndpoints.workshopMaintenanceOrder(id))))
  }

  /** Gives the new order's identifier. */
  async openFromBooking(bookingId: string, { odometerIn, complaint, ...rest }: Arrival) {
    const customerComplaint = unlessBlank(complaint)
    const data = { ...nothingLeft(rest), odometerIn, customerComplaint }
    const idempotencyKey = `maintenance-open-${bookingId}`
    const path = ApiEndpoints.workshopMaintenanceFromBooking(bookingId)
    const { id } = await createNew(
      async () => ({ id: firstText(dataOf(await this.api.post(path, { data, idempotencyKey })), 'id') }),
      () => this.workshopOrders(),
      // An order does not name its booking, so the new one is known by the reading just taken.
      one => one.odometerIn === odometerIn && one.customerComplaint === (customerComplaint ?? one.customerComplaint),
      one => [one.code, one.customer.name, one.vehicle.shortLabel].filter(Boolean).join(' • '),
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

  inspection(order: Versioned, { text, photos, ...rest }: Finding) {
    const body = { ...nothingLeft(rest), inspection: text.trim(), mediaFileIds: photos }
    const isSaved = (now: MaintenanceOrder) => now.initialInspection === body.inspection && holdsFiles(now, photos)
    return this.postAction(order, 'inspection', body, isSaved)
  }

  diagnosis(order: Versioned, { text, photos, ...rest }: Finding) {
    const body = { ...nothingLeft(rest), diagnosis: text.trim(), mediaFileIds: photos }
    const isSaved = (now: MaintenanceOrder) => now.diagnosis === body.diagnosis && holdsFiles(now, photos)
    return this.postAction(order, 'diagnosis', body, isSaved)
  }

  createEstimate(order: Versioned, estimate: EstimateForm) {
    const body = estimateBody(estimate)
    const isThis = (one: Estimate) =>
      one.status === 'DRAFT' && hasAllSent(estimateBody(estimateForm(one, one.notes)), body)
    return this.postAction(order, 'estimates', body, now => now.estimates.some(isThis))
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

  addMedia(order: Versioned, { photos, caption, ...rest }: Photos) {
    const body = { ...nothingLeft(rest), mediaType: 'AFTER', fileIds: photos, caption: unlessBlank(caption) }
    return this.postAction(order, 'media', body, now => holdsFiles(now, photos))
  }

  qualityCheck(order: Versioned, { result, test, notes, photos, ...rest }: QualityCheck) {
    const texts = { testResult: test.trim(), qualityNotes: unlessBlank(notes) }
    const body = { ...nothingLeft(rest), result, ...texts, mediaFileIds: photos }
    const isThis = (one: MaintenanceOrder['qualityChecks'][number]) =>
      one.testResult === texts.testResult &&
      one.notes === (texts.qualityNotes ?? '') &&
      one.passed === (result === 'PASSED')
    return this.postAction(order, 'quality-check', body, now => countOf(now.qualityChecks, isThis))
  }

  readyForDelivery(order: Versioned, { days, terms, nextDate, nextOdometer, ...rest }: Warranty) {
    const body = {
      ...nothingLeft(rest),
      warrantyDays: days,
      warrantyTerms: terms.trim(),
      nextServiceDate: nextDate ? `${nextDate}T00:00:00.000` : undefined,
      nextServiceOdometer: nextOdometer,
    }
    const isIssued = ({ status, warranty }: MaintenanceOrder) =>
      status === 'READY_FOR_DELIVERY' && warranty?.days === days && warranty.terms === body.warrantyTerms
    return this.postAction(order, 'ready-for-delivery', body, isIssued)
  }

  issueDeliveryOtp(order: Versioned) {
    return this.postAction(order, 'delivery-otp', {}, now => now.delivery?.otpIssuedAt?.getTime() ?? 0)
  }

  deliver(order: Versioned, { otp, odometerOut, ...rest }: HandOver) {
    const body = { ...nothingLeft(rest), otp: otp.trim(), odometerOut }
    return this.postAction(order, 'deliver', body, now => now.status === 'DELIVERED')
  }

  recordPayment(order: Versioned, { reference, note, ...payment }: Payment) {
    const { amount, provider, ...rest } = payment
    const body = { ...nothingLeft(rest), ...payment, reference: unlessBlank(reference), note: unlessBlank(note) }
    const isThis = (one: MaintenanceOrder['payments'][number]) =>
      one.amount === amount && one.provider === provider && one.reference === (body.reference ?? '')
    return this.postAction(order, 'record-payment', body, now => countOf(now.payments, isThis))
  }

  cancel(order: Versioned, reason: string) {
    const isOwn = ({ status, timeline }: MaintenanceOrder) => status === 'CANCELLED' && tellsNote(timeline, reason)
    return this.postAction(order, 'cancel', { reason: reason.trim() }, isOwn)
  }

  private async postAction({ id, statusVersion }: Versioned, action: string, body: object, trace: Trace) {
    const path = ApiEndpoints.workshopMaintenanceAction(id, action)
    const data = { statusVersion, ...body }
    const idempotencyKey = `maintenance-${action}-${id}-${statusVersion}`
    const read = async () => {
      const now = await this.workshopOrder(id)
      if (!now.status) throw unreadable()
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
      Object.assign(hasHappened, { before: read }),
    )
  }
}

export const maintenanceOrdersRepository = new MaintenanceOrdersRepository(apiClient)
