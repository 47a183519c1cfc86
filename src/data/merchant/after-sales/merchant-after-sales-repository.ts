/*
 * Reads a store's returns, disputes and reviews, and writes the store's decisions and answers.
 * Each write is handed over with a second function that reads the lists again and judges whether
 * the write took effect. That judgement has three outcomes: it was taken, it was not, or `MovedOn`
 * because somebody else changed the case. Returns go through `moveReturn` for all their steps,
 * while disputes and reviews bring checks of their own.
 */
import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstMap, firstMaps, isMap, type JsonMap, toMap } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasTaken, tellsNote } from '@/data/edits'
import { MerchantMarketRepository } from '../merchant-market-repository'
import { merchantDisputeLabel, merchantReturnLabel } from './merchant-case-labels'
import {
  hasTakenStep,
  isSaidSound,
  type MerchantCase,
  type MerchantDisputeCase,
  MerchantDisputesResponse,
  type MerchantReturnRequest,
  MerchantReturnsResponse,
} from './merchant-cases'
import { type MerchantReview, readReview } from './merchant-reviews'

export interface CaseFilters {
  q?: string
  status?: string
}

/**
 * A blank note leaves the name out altogether; ' ok ' becomes `{ note: 'ok' }`.
 */
const noteIfAny = (note: string) => (note.trim() ? { note: note.trim() } : {})

/** None of these is ever deleted, so a list without it says nothing. */
function found<Row extends { id: string }>(rows: readonly Row[], id: string) {
  const row = rows.find(one => one.id === id)
  // Thrown rather than answered with false, which would claim that the step was not taken.
  if (!row) throw unreadable()
  return row
}

/**
 * Only builds the error; the caller throws it.
 */
const movedOnTo = ({ status }: MerchantDisputeCase) =>
  new MovedOn(`غيّر شخص آخر حالة النزاع إلى «${merchantDisputeLabel(status)}».`)

/** A store's returns, disputes and reviews. */
export class MerchantAfterSalesRepository extends MerchantMarketRepository {
  async getMerchantReturns(filters: CaseFilters = {}) {
    return MerchantReturnsResponse.fromMap(await this.cases(ApiEndpoints.merchantReturns, filters))
  }

  async decideMerchantReturn(request: MerchantReturnRequest, decision: 'APPROVED' | 'REJECTED', note: string) {
    const step = { decision, restockOnReceive: isSaidSound(request) }
    // A rejected return goes no further, so only 'REJECTED' confirms it. An approval is also
    // confirmed by the later statuses.
    await this.moveReturn(request, ApiEndpoints.merchantReturnDecision, step, note, ['PENDING', decision])
  }

  /**
   * With `restock` the parts are on sale again at once. Gives whether they are; undefined when its answer was lost, for then
   * a colleague may have received them with another word.
   */
  async receiveMerchantReturn(request: MerchantCase, { restock, note }: { restock: boolean; note: string }) {
    const way = ['APPROVED', 'RECEIVED'] as const
    const outcome = await this.moveReturn(request, ApiEndpoints.merchantReturnReceive, { restock }, note, way)
    // 'readBack' comes only from the check in `moveReturn`, which sees status and note but not the
    // `restock` that was applied.
    return outcome === 'readBack' ? undefined : restock
  }

  async refundMerchantReturn(request: MerchantCase, note: string) {
    // The goal is 'REFUND_PENDING', so a return already 'PAID' or 'REFUNDED' counts as having got
    // there.
    await this.moveReturn(request, ApiEndpoints.merchantReturnRefund, {}, note, ['RECEIVED', 'REFUND_PENDING'])
  }

  async getMerchantDisputes(filters: CaseFilters = {}) {
    return MerchantDisputesResponse.fromMap(await this.cases(ApiEndpoints.merchantDisputes, filters))
  }

  async addMerchantDisputeMessage(id: string, text: string) {
    // Trimmed before sending, because the look-up below compares the whole text exactly.
    const message = text.trim()
    await createNew(
      () => this.api.post(ApiEndpoints.merchantDisputeMessage(id), { data: { message } }),
      // Nobody can correct a message.
      async () => (await this.disputeWithId(id)).messages.filter(one => one.message === message),
      () => true,
    )
  }

  /** It ends the dispute, so a repeat would be refused even where the first try went through. */
  async resolveMerchantDispute(
    seen: MerchantCase,
    resolution: 'MERCHANT_ACCEPTED' | 'MERCHANT_REJECTED',
    text: string,
  ) {
    const { id } = seen
    const note = text.trim()
    // The server is sent a resolution but shows a status, so the check needs the matching word:
    // 'MERCHANT_ACCEPTED' is read back as 'RESOLVED'.
    const status = resolution === 'MERCHANT_ACCEPTED' ? 'RESOLVED' : 'REJECTED'
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantDisputeResolve(id), { data: { resolution, note } }),
      async () => {
        const dispute = await this.disputeWithId(id)
        if (hasTakenStep(dispute, seen, status, note)) return true
        if (dispute.status === status && dispute.resolutionNote === note) return true
        // Must come after the two checks above: our own resolution also ends in one of these
        // statuses and would otherwise pass for somebody else's.
        if (['RESOLVED', 'REJECTED', 'CLOSED'].includes(dispute.status)) throw movedOnTo(dispute)
        return false
      },
    )
  }

  /** `before` is the status that the person saw. */
  async updateMerchantDisputeStatus(id: string, note: string, before?: string) {
    const data = { status: 'UNDER_REVIEW', ...noteIfAny(note) }
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantDisputeStatus(id), { data }),
      async () => {
        const dispute = await this.disputeWithId(id)
        // The status alone proves little, as a colleague may have set it; the timeline has to tell
        // the note too.
        if (dispute.status === data.status && tellsNote(dispute.timeline, note)) return true
        // With `before` 'OPEN', a dispute now 'CLOSED' was moved by somebody else, and one still
        // 'OPEN' is simply unchanged. Without `before` the two cannot be told apart, and the
        // answer is false.
        if (before && dispute.status !== before) throw movedOnTo(dispute)
        return false
      },
    )
  }

  private async disputeWithId(id: string) {
    // Read without filters, since a dispute whose status has changed would be missing from a
    // filtered list.
    return found((await this.getMerchantDisputes()).items, id)
  }

  async getMerchantReviews() {
    const data = firstMap(toMap((await this.api.get(ApiEndpoints.merchantReviews)).data), 'data')
    // The kind of a review is not read from the review but set by the list it stands in.
    return {
      merchant: firstMaps(data, 'merchant').map(review => readReview(review, 'MERCHANT')),
      products: firstMaps(data, 'products').map(review => readReview(review, 'PRODUCT')),
    }
  }

  /** `before` is the reply that the person saw. */
  async replyToMerchantReview({ kind, id, reply: before }: MerchantReview, text: string) {
    const replyText = text.trim()
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.merchantReviewReply(kind, id), { data: { replyText } }),
      async () => {
        const { merchant, products } = await this.getMerchantReviews()
        // The id is looked up only among reviews of its own kind.
        const { reply } = found(kind === 'MERCHANT' ? merchant : products, id)
        // Compares the reply as it is now with the one wanted and the one seen before.
        return hasTaken({ reply }, { reply: replyText }, { reply: before })
      },
    )
  }

  private async cases(path: string, { q = '', status }: CaseFilters) {
    const queryParameters = { ...(status && { status }), ...(q.trim() && { q: q.trim() }) }
    const { data } = await this.api.get(path, { queryParameters })
    // A reply that is a bare list is wrapped, so that `fromMap` gets a map either way.
    return isMap(data) ? data : { data }
  }

  /** Stock and money move with these steps, so an unclear outcome is read back. A colleague may have gone on since. */
  private moveReturn(
    seen: MerchantCase,
    path: (id: string) => string,
    step: JsonMap,
    note: string,
    [before, status]: readonly [string, string],
  ) {
    const { id } = seen
    const data = { ...step, ...noteIfAny(note) }
    const way = ['APPROVED', 'RECEIVED', 'REFUND_PENDING', 'PAID', 'REFUNDED']
    // The goal and all that follows it: 'REFUND_PENDING' gives itself, 'PAID' and 'REFUNDED'.
    // 'REJECTED' is not on the way and stands alone; without that test `indexOf` would give -1 and
    // the slice would be 'REFUNDED'.
    const reached = way.includes(status) ? way.slice(way.indexOf(status)) : [status]
    return writeOrConfirm(
      () => this.api.patch(path(id), { data }),
      async () => {
        const request = found((await this.getMerchantReturns()).items, id)
        if (hasTakenStep(request, seen, status, note.trim())) return 'readBack' as const
        const { status: now, timeline } = request
        // Has to precede the next check, where the unchanged status, not being among `reached`,
        // would be reported as a colleague's doing.
        if (now === before) return false
        // Both must hold. After receiving, 'PAID' with our note in the timeline confirms the step;
        // 'PAID' without it means that somebody else did it.
        if (!reached.includes(now) || !tellsNote(timeline, note))
          throw new MovedOn(`غيّر شخص آخر حالة المرتجع إلى «${merchantReturnLabel(now)}».`)
        return 'readBack' as const
      },
    )
  }
}

export const merchantAfterSalesRepository = new MerchantAfterSalesRepository(apiClient)
