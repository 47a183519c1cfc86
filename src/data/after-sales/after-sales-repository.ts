/*
 * Talks to the server about returns and disputes and hands back plain maps, which the queries and
 * request helpers turn into models. Reads and writes run through the small private helpers at the
 * end of the class, which unwrap the reply. Escalating, closing and reopening pair the write with
 * a look at the case, so a lost answer can still be settled by the state the case is in. New
 * returns and disputes are sent plainly here, and `createNew` in the request helpers looks for
 * them instead.
 */
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { strictDataOf } from '@/core/http/reply'
import { firstCode, firstTruth, isMap, type JsonMap, toMap, toMaps } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { filledLists } from '@/data/orders/orders-repository'
import { disputeStatusLabel } from './case-labels'
import { isInStage } from './dispute-models'

type FileIds = readonly string[]

export interface ReturnRequest {
  requestType: string
  reason: string
  refundMethod: string
  returnMethod: string
  /** Each with orderItemId, listingId, quantity, unitPrice and reason. */
  items: readonly JsonMap[]
  details?: string
  contactNote?: string
  conditionCode?: string
  attachments?: FileIds
}

export interface DisputeRequest {
  reasonCode: string
  description: string
  subject?: string
  priority?: string
  attachments?: FileIds
}

const statusOf = (one: JsonMap) => firstCode(one, 'status')
/**
 * The pattern matches part of a code, so UNDER_REVIEW and ADMIN_REVIEW count as well as ESCALATED.
 * A case in review that can still be escalated does not count; a missing `canEscalate` is no
 * hindrance.
 */
const isEscalated = (one: JsonMap) => /ESCALATED|REVIEW/.test(statusOf(one)) && !firstTruth(one, 'canEscalate')

/** The case, once it is as it should be. */
async function ifSo(reading: Promise<JsonMap>, isSo: (one: JsonMap) => boolean) {
  const found = await reading
  // An answer without a status proves nothing. Without this check it could pass a negative test
  // such as the one in `reopenDispute`, and a reopening that failed would look done.
  if (!statusOf(found)) throw unreadable()
  return isSo(found) && found
}

/** Returns and disputes, as the server tells them; the pages that show them have the models. */
export class AfterSalesRepository {
  constructor(private readonly api: ApiClient) {}

  getReturnOptions = (orderId: string) => this.read(ApiEndpoints.orderReturnOptions(orderId))
  getMyReturns = () => this.list(ApiEndpoints.customerReturns)
  getReturnDetail = (returnId: string) => this.read(ApiEndpoints.customerReturnDetail(returnId))

  requestReturn(orderId: string, request: ReturnRequest) {
    // Whatever is not named here lands in `always` and is sent as it stands. A new optional field
    // of `ReturnRequest` must therefore be named here to go through `filled` or `filledLists`.
    const { details, contactNote, conditionCode, attachments, ...always } = request
    const data = { ...always, ...filled({ details, contactNote, conditionCode }), ...filledLists({ attachments }) }
    return this.send(ApiEndpoints.orderReturnRequest(orderId), data)
  }

  escalateReturn = (returnId: string, reason: string) =>
    writeOrConfirm(
      () => this.send(ApiEndpoints.customerReturnEscalate(returnId), { reason: reason.trim() }),
      () => ifSo(this.getReturnDetail(returnId), isEscalated),
    )

  getDisputeOptions = (orderId: string) => this.read(ApiEndpoints.customerOrderDisputeOptions(orderId))
  getMyDisputes = () => this.list(ApiEndpoints.customerDisputes)
  getDisputeDetail = (disputeId: string) => this.read(ApiEndpoints.customerDisputeDetail(disputeId))

  requestDispute(orderId: string, { subject, priority, attachments, ...always }: DisputeRequest) {
    const data = { ...always, ...filled({ subject, priority }), ...filledLists({ attachments }) }
    return this.send(ApiEndpoints.customerOrderDisputeRequest(orderId), data)
  }

  /**
   * The caller's `stamp` goes along as the idempotency key; the other writes of this class pass
   * none. There is no look afterwards, so a failure reaches the caller as it is.
   */
  addDisputeMessage = (disputeId: string, message: string, attachments?: FileIds, stamp?: string) =>
    this.send(
      ApiEndpoints.customerDisputeMessages(disputeId),
      { message: message.trim(), ...filledLists({ attachments }) },
      stamp,
    )

  escalateDispute = (disputeId: string, reason: string, attachments?: FileIds) =>
    writeOrConfirm(
      () =>
        this.send(ApiEndpoints.customerDisputeEscalate(disputeId), {
          reason: reason.trim(),
          ...filledLists({ attachments }),
        }),
      () =>
        ifSo(this.getDisputeDetail(disputeId), now => {
          // Throwing, rather than answering false, gives the caller this text with the present
          // status in place of the failed write's error.
          const status = statusOf(now)
          // It may have been escalated before it ended.
          if (isInStage('ended', status))
            throw new MovedOn(`انتهى هذا النزاع، وحالته الآن «${disputeStatusLabel(status)}».`)
          return isEscalated(now)
        }),
    )

  /**
   * Anything outside the ended stage confirms it, since the case need not come back as OPEN: it
   * may be WAITING_MERCHANT.
   */
  reopenDispute = (disputeId: string, reason: string) =>
    writeOrConfirm(
      () => this.send(ApiEndpoints.customerDisputeReopen(disputeId), { reason: reason.trim() }),
      () => ifSo(this.getDisputeDetail(disputeId), one => !isInStage('ended', statusOf(one))),
    )

  /**
   * Only CLOSED confirms it. A dispute that is RESOLVED has ended too, but not by this call.
   */
  closeDispute = (disputeId: string) =>
    writeOrConfirm(
      () => this.send(ApiEndpoints.customerDisputeClose(disputeId), { note: 'أغلقه العميل بعد المتابعة' }),
      () => ifSo(this.getDisputeDetail(disputeId), one => statusOf(one) === 'CLOSED'),
    )

  getAfterSalesSummary = () => this.read(ApiEndpoints.customerAfterSalesSummary)

  /**
   * The fields above use these helpers only when called, so it does no harm that they are
   * initialised later.
   */
  private read = async (path: string) => strictDataOf(await this.api.get(path))
  private send = async (path: string, data: JsonMap, idempotencyKey?: string) =>
    strictDataOf(await this.api.post(path, { data, idempotencyKey }))

  private async list(path: string) {
    const { data } = toMap((await this.api.get(path)).data)
    // The list may be `data` itself or `data.items`. Null or nothing counts as empty, so `{ data:
    // { items: null } }` gives `[]`, while a text in its place throws rather than passing for an
    // empty list.
    const items = (isMap(data) ? data.items : data) ?? []
    if (!Array.isArray(items)) throw new TypeError('Not a list')
    return toMaps(items)
  }
}

/**
 * The default of `sendReturnRequest` and `sendDisputeRequest`; the tests pass an instance with a
 * signed-in client of their own.
 */
export const afterSalesRepository = new AfterSalesRepository(apiClient)
