/*
 * Serves a customer's orders after checkout: reading them, rescheduling delivery, confirming
 * receipt, ordering again, contacting the store, cancelling, answering partial proposals and
 * reviewing. Handlers start from the signed-in person, mostly through ownOrder, then check the
 * order's state, change the shared order object and reply with a view built from it. Changes of
 * status go through moveOrder and end, while letMove is what sets a live order going again. At
 * load time the code also registers a control that puts an order into a chosen status and holds it
 * there.
 */
import type { Context, Hono } from 'hono'
import { type Order, totalOf } from '../../orders/order'
import { end, letMove, moveOrder, ship, takeProposal } from '../../orders/order-life'
import { branchOf, orders } from '../../seed/orders'
import { reviews } from '../../seed/reviews'
import { isRecord, readBody, refuse, reply, textOf } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import { nextId, perWorld, type World } from '../../server/world'
import {
  deliveryProof,
  invoiceView,
  isCancellable,
  isDelivered,
  orderCard,
  orderDetail,
  trackingView,
} from '../../views/order'
import { addControls } from '../control'
import { addToCart } from './cart'

/** The order that a customer's request names, when it is theirs. */
export function ownOrder(world: World, c: Context): Order {
  // Somebody else's order gets the same 404 as one that doesn't exist, so the reply doesn't tell
  // them apart. Ids are compared as text, so a path that isn't a number simply matches nothing.
  const { person } = signedIn(world, c)
  const order = orders(world).find(one => String(one.id) === c.req.param('id') && one.personId === person.id)
  return order ?? refuse(404, 'ORDER_NOT_FOUND', 'الطلب غير موجود')
}

export function orderRoutes(app: Hono, world: World) {
  app.get('/orders/my', c => {
    const { person } = signedIn(world, c)
    const own = orders(world).filter(order => order.personId === person.id)
    return reply(
      c,
      own.map(order => orderCard(world, order)),
    )
  })

  // The digits-only pattern keeps words such as "my" from being read as an order id.
  app.get('/orders/:id{[0-9]+}', c => reply(c, orderDetail(world, ownOrder(world, c))))
  app.get('/orders/:id/invoice', c => reply(c, invoiceView(world, ownOrder(world, c))))
  app.get('/orders/:id/shipment', c => reply(c, trackingView(world, ownOrder(world, c))))

  app.post('/orders/:id/shipment/reschedule', async c => {
    const order = ownOrder(world, c)
    const { scheduledAt, note } = await readBody(c, { scheduledAt: 'اختر يوم التسليم' })
    // Needs a shipment that is still on its way to the customer; without this check the next line
    // would have nothing to write to.
    if (!order.shipment || isDelivered(order)) refuse(409, 'NOT_RESCHEDULABLE', 'لا يمكن تغيير موعد هذه الشحنة الآن')
    order.shipment.scheduledAt = scheduledAt
    ship(order, 'RESCHEDULED', world.now().toISOString(), textOf(note))
    // Only an order marked live is handed on to letMove; any other stays where it is after the new
    // date.
    if (order.isLive) letMove(world, order)
    return reply(c, trackingView(world, order))
  })

  app.get('/orders/:id/delivery-proof', c => {
    const order = ownOrder(world, c)
    if (!isDelivered(order) || !order.shipment) refuse(404, 'NO_DELIVERY_PROOF', 'لا يوجد إثبات تسليم لهذا الطلب')
    return reply(c, deliveryProof(order))
  })

  app.post('/orders/:id/delivery-confirmation', async c => {
    const order = ownOrder(world, c)
    const { confirmed, reason } = await readBody(c)
    // DISPUTED is let in as well, so a customer who reported a problem can still confirm the order
    // later.
    if (!['PENDING_CUSTOMER', 'DISPUTED'].includes(order.confirmation))
      refuse(409, 'NOT_DELIVERED', 'لا يحتاج هذا الطلب إلى تأكيد الآن')
    // Written on each answer, so a later confirmation replaces the reason given with an earlier
    // dispute.
    order.disputeReason = textOf(reason)
    // Only a literal true completes the order. A missing value, or the text "true", opens a
    // dispute.
    moveOrder(world, order, confirmed === true ? 'COMPLETED' : 'DISPUTED')
    return reply(c, orderCard(world, order).deliveryConfirmation)
  })

  app.post('/orders/:id/reorder', c => {
    const order = ownOrder(world, c)
    // Each line is tried on its own, so one that addToCart throws on is skipped without losing the
    // rest. With three lines of which one throws, the reply says 2 added and 1 skipped.
    const added = order.lines.filter(line => {
      try {
        return addToCart(world, order.personId, line.listingId, line.quantity)
      } catch {
        return false
      }
    })
    return reply(c, { addedItems: added.length, skippedItems: order.lines.length - added.length })
  })

  app.post('/orders/:id/contact/merchant', c => reply(c, { publicId: contactsOf(world, ownOrder(world, c)).chatId }))
  app.post('/orders/:id/contact/support', c => reply(c, { id: contactsOf(world, ownOrder(world, c)).ticketId }))

  cancellationRoutes(app, world)
  reviewRoutes(app, world)
}

/** Whoever asks again is led to the same conversation and the same ticket. */
const contacts = perWorld(() => new Map<number, { chatId: string; ticketId: number }>())

/**
 * The first contact of either kind draws both ids and stores them under the order, so asking for
 * support after the merchant finds a ticket number already set aside. The store is kept per world.
 */
function contactsOf(world: World, order: Order) {
  const known = contacts(world).get(order.id) ?? { chatId: `chat-${nextId(world)}`, ticketId: nextId(world) }
  contacts(world).set(order.id, known)
  return known
}

function cancellationRoutes(app: Hono, world: World) {
  app.get('/orders/:id/cancellation-options', c => {
    const order = ownOrder(world, c)
    return reply(c, {
      canCancel: isCancellable(order),
      orderNumber: order.number,
      status: order.status,
      paymentStatus: order.paymentStatus,
      total: totalOf(order),
      currency: 'YER',
      merchantName: branchOf(world, order).organization.name,
      message: isCancellable(order) ? 'لم يبدأ المتجر التجهيز بعد.' : 'دخل الطلب مرحلة لا يمكن إلغاؤه فيها.',
      reasons: [],
      policies: [],
      order: { id: order.id },
    })
  })

  app.patch('/orders/:id/cancel', async c => {
    const order = ownOrder(world, c)
    const { reason, acknowledged } = await readBody(c, { reason: 'اكتب سبب الإلغاء' })
    // Must be a literal true. It is checked before the order's state, so a missing consent is
    // reported first even when the order can no longer be cancelled.
    if (acknowledged !== true) refuse(422, 'NOT_ACKNOWLEDGED', 'وافق على سياسة الإلغاء')
    if (!isCancellable(order)) refuse(409, 'NOT_CANCELLABLE', 'بدأ المتجر تجهيز الطلب، فلا يمكن إلغاؤه الآن')
    end(world, order, 'CANCELLED', world.now().toISOString(), reason)
    // Leaves no time for a next move on an order that has ended.
    order.movesAt = null
    return reply(c, orderCard(world, order))
  })

  app.post('/orders/:id/partial-proposals/:proposal/decision', async c => {
    const order = ownOrder(world, c)
    const { decision } = await readBody(c)
    const proposal = order.proposals.find(one => one.id === c.req.param('proposal'))
    // An id that matches no proposal lands here too, since undefined is not PENDING_CUSTOMER.
    if (proposal?.status !== 'PENDING_CUSTOMER') refuse(409, 'ALREADY_DECIDED', 'تم الرد على هذا العرض من قبل')
    if (decision !== 'APPROVE' && decision !== 'REJECT') refuse(422, 'VALIDATION_FAILED', 'وافق على العرض أو ارفضه')
    // Set only after both checks have passed. From here on a second answer to the same proposal
    // meets the 409 above.
    proposal.status = decision === 'APPROVE' ? 'APPROVED' : 'REJECTED'
    if (decision === 'APPROVE') {
      // The order takes the offered quantities before it is confirmed, so whatever follows
      // confirmation works with the new lines. Rejecting takes the other way and ends the whole
      // order, not just the proposal.
      takeProposal(world, order, proposal.quantities)
      moveOrder(world, order, 'CONFIRMED')
      if (order.isLive) letMove(world, order)
    } else end(world, order, 'CANCELLED', world.now().toISOString(), 'رفض العميل الكميات المتاحة')
    return reply(c, orderDetail(world, order))
  })
}

function reviewRoutes(app: Hono, world: World) {
  // An empty text means that the order can be reviewed, so the result serves both as the test and
  // as the message. An order already reviewed is reported as such before delivery is looked at.
  const problemWith = (order: Order) =>
    order.reviewed ? 'قيّمت هذا الطلب من قبل.' : isDelivered(order) ? '' : 'يمكن تقييم الطلب بعد استلامه.'

  app.get('/orders/:id/review-options', c => {
    const order = ownOrder(world, c)
    return reply(c, {
      canReview: !problemWith(order),
      reason: problemWith(order),
      orderNumber: order.number,
      items: order.lines.map(({ id, productId, title, quantity }) => ({ orderItemId: id, productId, title, quantity })),
    })
  })

  app.post('/orders/:id/reviews', async c => {
    const order = ownOrder(world, c)
    const sent = await readBody(c)
    if (problemWith(order)) refuse(409, 'NOT_REVIEWABLE', problemWith(order))
    const { person } = signedIn(world, c)
    const { organization } = branchOf(world, order)
    // Puts the review at the head of the list. The rating is held between 1 and 5: 9 becomes 5 and
    // -2 becomes 1, while 0, a missing value or plain words fall back to 5. The same comment goes
    // with each review written by one request.
    const write = (kind: 'PRODUCT' | 'MERCHANT' | 'WORKSHOP', targetId: number, rating: unknown) =>
      reviews(world).unshift({
        id: nextId(world),
        kind,
        targetId,
        rating: Math.min(5, Math.max(1, Number(rating) || 5)),
        comment: textOf(sent.comment),
        reviewerName: person.name,
        verifiedPurchase: true,
        createdAt: world.now().toISOString(),
        providerReply: '',
        helpfulCount: 0,
      })
    write(organization.type === 'WORKSHOP' ? 'WORKSHOP' : 'MERCHANT', organization.id, sent.merchantRating)
    const products = Array.isArray(sent.productReviews) ? sent.productReviews.filter(isRecord) : []
    // Entries that aren't records were dropped above, and those without a productId are passed
    // over here.
    for (const one of products) if (one.productId) write('PRODUCT', Number(one.productId), one.rating)
    // One flag covers the provider and the products together, so products left out now can't be
    // reviewed through this order later.
    order.reviewed = true
    return reply(c, {}, 201)
  })
}

addControls({
  /** { order: { id, to: 'OUT_FOR_DELIVERY' } }: takes it there, and it stays there. Without `to` it stays where it is. */
  order: (world, { id, to }) => {
    const order = orders(world).find(one => String(one.id) === textOf(id))
    if (!order) refuse(400, 'NO_SUCH_ORDER', `There is no order ${id}`)
    if (to) moveOrder(world, order, textOf(to))
    // Comes after the move, so that a time set along the way doesn't carry the order further.
    order.movesAt = null
    return order.status
  },
})
