import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { filled } from '@/core/http/body'
import { dataOf, rowsOf, strictDataOf } from '@/core/http/reply'
import { first, firstCode, firstText, type JsonMap, toMap, toMaps } from '@/core/read/read'
import { firstCount, firstFlag } from '@/core/read/records'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { reformatDate } from '@/core/time/dates'
import { DeliveryProof } from './delivery/delivery-proof'
import { CustomerShipmentTrackingModel } from './delivery/shipment-tracking'
import { CancellationOptions } from './order-cancellation'
import { OrderDetail } from './order-detail'
import { InvoiceBundle } from './order-invoice'
import { ReviewOptions } from './order-review'
import { OrderSummaryModel } from './order-summary'

export interface OrderCancellation {
  acknowledged: boolean
  reason: string
  reasonCode?: string
  note?: string
}

export interface OrderReview {
  merchantRating: number
  productRating: number
  deliveryRating: number
  serviceRating: number
  comment?: string
  /** One for each part of the order: productId, orderItemId, rating, comment. */
  productReviews?: readonly JsonMap[]
  /** Ids of uploaded files. */
  attachments?: readonly string[]
}

export interface DeliveryAnswer {
  confirmed: boolean
  note: string
  /** Why the customer says that nothing came. */
  reason?: string
}

/** Everything a customer does with an order once it is placed. */
export class OrdersRepository {
  constructor(private readonly api: ApiClient) {}

  async getMyOrders() {
    const { data: body } = await this.api.get(ApiEndpoints.myOrders)
    const orders = toMap(body).data ?? []
    // An empty list is a promise that there are no orders, so nothing else may pass for one.
    if (!Array.isArray(orders)) throw new TypeError('Not a list of orders')
    return toMaps(orders).map(OrderSummaryModel.fromMap)
  }

  getOrderDetail = async (orderId: string) =>
    OrderDetail.fromMap(strictDataOf(await this.api.get(ApiEndpoints.customerOrderDetail(orderId))))

  async getOrderInvoice(orderId: string) {
    return InvoiceBundle.fromMap(dataOf(await this.api.get(ApiEndpoints.customerOrderInvoice(orderId))))
  }

  async getOrderShipmentTracking(orderId: string) {
    return CustomerShipmentTrackingModel.fromMap(
      strictDataOf(await this.api.get(ApiEndpoints.customerOrderShipment(orderId))),
    )
  }

  /** `scheduledAt` is local time without a zone. */
  async rescheduleShipment(orderId: string, { scheduledAt, ...more }: { scheduledAt: string; note: string }) {
    const data = { scheduledAt, ...filled(more) }
    const note = more.note.trim()
    return writeOrConfirm(
      async () => {
        const reply = await this.api.post(ApiEndpoints.customerOrderShipmentReschedule(orderId), { data })
        return CustomerShipmentTrackingModel.fromMap(strictDataOf(reply))
      },
      async () => {
        const now = await this.getOrderShipmentTracking(orderId)
        const day = dayOf(now.shipment?.scheduledDeliveryAt)
        const isNoted = !note || now.timeline.some(one => one.note === note)
        if (day === dayOf(scheduledAt) && isNoted) return now
        if (!now.canReschedule)
          throw new MovedOn(`لم يعد موعد التسليم قابلًا للتغيير. الموعد الآن: ${day || 'غير محدد'}.`)
      },
    )
  }

  getDeliveryProof = async (orderId: string) =>
    DeliveryProof.fromMap(strictDataOf(await this.api.get(ApiEndpoints.customerOrderDeliveryProof(orderId))))

  /** Puts the order's parts into the cart again; those that cannot be had any more are skipped. */
  async reorder(orderId: string) {
    const reply = strictDataOf(await this.api.post(ApiEndpoints.customerOrderReorder(orderId)))
    return {
      added: firstText(reply, 'addedItems'),
      skipped: firstCount(reply, 'skippedItems'),
    }
  }

  /** Gives the id of the conversation with the merchant. */
  async openMerchantContact(orderId: string) {
    const chat = strictDataOf(await this.api.post(ApiEndpoints.customerOrderContactMerchant(orderId)))
    const id = firstText(chat, 'publicId', 'id')
    if (!id) throw new Error('تعذر فتح المحادثة. حاول مرة أخرى.')
    return id
  }

  /** Gives the id of the support ticket about the order, empty when the server names none. */
  async openSupportContact(orderId: string) {
    const { id } = await createNew(
      async () => {
        const ticket = strictDataOf(await this.api.post(ApiEndpoints.customerOrderContactSupport(orderId)))
        return { id: firstText(ticket, 'id', 'ticketId') }
      },
      async () => rowsOf(await this.api.get(ApiEndpoints.mySupportTickets)).map(readTicket),
      one => one.category === 'ORDER',
      one => one.subject,
    )
    return id
  }

  async getCancellationOptions(orderId: string) {
    const payload = dataOf(await this.api.get(ApiEndpoints.customerOrderCancellationOptions(orderId)))
    const order = toMap(payload.order)
    const organization = toMap(order.organization)
    const either = (...keys: string[]) => first(payload, ...keys) ?? first(order, ...keys) ?? null
    return CancellationOptions.fromMap({
      ...order,
      ...payload,
      orderNumber: either('orderNumber', 'order_number') ?? first(order, 'id') ?? null,
      status: either('status'),
      paymentStatus: either('paymentStatus', 'payment_status'),
      total: first(payload, 'total', 'totalAmount') ?? first(order, 'totalAmount', 'total') ?? null,
      currency: either('currency') ?? 'YER',
      merchantName: first(payload, 'merchantName') ?? first(organization, 'displayName') ?? null,
      canCancel: firstFlag(payload, 'canCancel'),
    })
  }

  async cancelOrder(orderId: string, { acknowledged, ...more }: OrderCancellation) {
    const data = { ...filled(more), acknowledged }
    await carryOut(
      () => this.api.patch(ApiEndpoints.customerOrderCancel(orderId), { data }),
      async () => {
        const { isCancelled, canCancel, status } = await this.getOrderDetail(orderId)
        if (!isCancelled && !canCancel && status)
          throw new MovedOn('بدأ تجهيز الطلب أو خرج للتوصيل، فلم يعد إلغاؤه ممكنًا.')
        return isCancelled
      },
    )
  }

  /** Takes the quantities that the merchant can deliver, or refuses them, which cancels the order. */
  async decidePartialOrderProposal(orderId: string, proposalId: string, decision: 'APPROVE' | 'REJECT') {
    const path = ApiEndpoints.customerPartialProposalDecision(orderId, proposalId)
    await carryOut(
      () => this.api.post(path, { data: { decision } }),
      async () => {
        const { pendingPartialProposal, isCancelled, status } = await this.getOrderDetail(orderId)
        if (!status) throw unreadable()
        if (pendingPartialProposal?.id === proposalId) return false
        if (isCancelled !== (decision === 'REJECT'))
          throw new MovedOn(isCancelled ? 'أُلغي هذا الطلب قبل وصول ردّك.' : 'اعتُمدت الكميات المتاحة قبل وصول ردّك.')
        return true
      },
    )
  }

  /** Says that the order came, or that it did not: then the support looks into it, and nothing is closed. */
  async respondDeliveryConfirmation(orderId: string, { confirmed, reason, ...more }: DeliveryAnswer) {
    const data = { confirmed, ...filled({ ...more, reason: confirmed ? '' : reason }) }
    await carryOut(
      () => this.api.post(ApiEndpoints.orderDeliveryConfirmation(orderId), { data }),
      async () => {
        const { isConfirmed, isDisputed } = (await this.getOrderDetail(orderId)).deliveryConfirmation
        if (isConfirmed && !confirmed) throw new MovedOn('أُكّد استلام هذا الطلب قبل وصول بلاغك.')
        return confirmed ? isConfirmed : isDisputed
      },
    )
  }

  getReviewOptions = async (orderId: string) =>
    ReviewOptions.fromMap(strictDataOf(await this.api.get(ApiEndpoints.customerOrderReviewOptions(orderId))))

  async submitOrderReview(orderId: string, { comment, productReviews, attachments, ...ratings }: OrderReview) {
    const data = { ...ratings, ...filled({ comment }), ...filledLists({ productReviews, attachments }) }
    const isReviewed = async () => {
      const { canReview, reason, orderNumber } = await this.getReviewOptions(orderId)
      if (!canReview && !reason && !orderNumber) throw unreadable()
      return !canReview
    }
    // An order takes one review. Where it has one already, this correction of it is refused, or nobody can tell.
    const before = async () => ((await isReviewed()) ? null : false)
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.customerOrderReviews(orderId), { data }),
      Object.assign(isReviewed, { before }),
    )
  }
}

/**
 * A write whose answer never came may have been carried out all the same, and browsers repeat some of those by
 * themselves, which the server then refuses as a conflict. In both cases its own state tells how it ended.
 */
async function carryOut(write: () => Promise<unknown>, isDone: () => Promise<boolean>) {
  try {
    await writeOrConfirm(write, isDone)
  } catch (error) {
    const status = error instanceof ApiException ? (error.statusCode ?? 0) : 400
    const isRefused = status >= 400 && status < 500 && status !== 409
    if (isRefused || !(await isDone().catch(() => false))) throw error
  }
}

const readTicket = (row: JsonMap) => ({
  id: firstText(row, 'id'),
  category: firstCode(row, 'category'),
  subject: firstText(row, 'subject'),
})

const dayOf = (time = '') => reformatDate(time, 'yyyy-MM-dd')

export const filledLists = (values: Record<string, readonly unknown[] | undefined>): JsonMap =>
  Object.fromEntries(Object.entries(values).filter(([, list]) => list?.length))

export const ordersRepository = new OrdersRepository(apiClient)
