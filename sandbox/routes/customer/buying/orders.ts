/*
 * Lets customers read their orders and act on them: reschedule, confirm delivery, reorder, ask for
 * help, cancel, answer a proposal and review. Every route with an order id first goes through
 * ownOrder, which ties the order to the signed-in person before anything is read or changed. The
 * changes themselves are made by the record functions on that same order object, so a view built
 * afterwards shows the new state. Where an answer may let the order go on, letMove is called after
 * the change and before the view.
 */
import type { Context, Hono } from 'hono'
import { filesFor } from '../../../records/after-sales/cases'
import { answerDelivery } from '../../../records/after-sales/disputes'
import { openConversation } from '../../../records/conversations'
import { rescheduleShipment } from '../../../records/delivery/shipments'
import { isCancellable, isDelivered, type Order, totalOf } from '../../../records/orders/order'
import { answerProposal, moveOrder } from '../../../records/orders/order-changes'
import { asCustomer } from '../../../records/orders/order-steps'
import { orders } from '../../../records/orders/orders'
import { branchOf } from '../../../records/orders/parties'
import { letMove } from '../../../records/orders/self-walking'
import { addReview } from '../../../records/reviews'
import { openTicket } from '../../../records/tickets'
import { invalid, isRecord, readBody, refuse, reply, textOf } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import type { World } from '../../../server/world'
import { deliveryProof, invoiceView, orderCard, orderDetail, trackingView } from '../../../views/trade/order'
import { addToCart } from './cart'

/** The order that a customer's request names, when it is theirs. */
export function ownOrder(world: World, c: Context): Order {
  const { person } = signedIn(world, c)
  // The id is compared as text, so 007 does not find order 7. Someone else's order and one that
  // does not exist end in the same 404.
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

  // The pattern takes digits only, so a word such as "my" is never read as an order id.
  app.get('/orders/:id{[0-9]+}', c => reply(c, orderDetail(world, ownOrder(world, c))))
  app.get('/orders/:id/invoice', c => reply(c, invoiceView(ownOrder(world, c))))
  app.get('/orders/:id/shipment', c => reply(c, trackingView(world, ownOrder(world, c))))

  app.post('/orders/:id/shipment/reschedule', async c => {
    const order = ownOrder(world, c)
    const { scheduledAt, note } = await readBody(c, { scheduledAt: 'اختر يوم التسليم' })
    rescheduleShipment(world, order, scheduledAt, asCustomer(order, textOf(note)))
    letMove(world, order)
    return reply(c, trackingView(world, order))
  })

  app.get('/orders/:id/delivery-proof', c => {
    const order = ownOrder(world, c)
    // Delivery alone is not enough: without a shipment there is nothing to build the proof from,
    // and deliveryProof is not called.
    if (!isDelivered(order) || !order.shipment) refuse(404, 'NO_DELIVERY_PROOF', 'لا يوجد إثبات تسليم لهذا الطلب')
    return reply(c, deliveryProof(order))
  })

  app.post('/orders/:id/delivery-confirmation', async c => {
    const order = ownOrder(world, c)
    const { confirmed, reason, note } = await readBody(c)
    // Only the boolean true confirms. A missing or any other value is passed on as a denial, with
    // the reason as its text, or the note when no reason was given.
    answerDelivery(world, order, confirmed === true, asCustomer(order, textOf(reason) || textOf(note)))
    return reply(c, orderCard(world, order).deliveryConfirmation)
  })

  app.post('/orders/:id/reorder', c => {
    const order = ownOrder(world, c)
    // The filter does the adding as it goes. A line that throws is counted as skipped and the rest
    // are still tried, so three lines with one failure give 2 added and 1 skipped. Without the
    // catch one failing item would end the request with the earlier lines already in the cart.
    const added = order.lines.filter(line => {
      try {
        return addToCart(world, order.personId, line.listingId, line.quantity)
      } catch {
        return false
      }
    })
    return reply(c, { addedItems: added.length, skippedItems: order.lines.length - added.length })
  })

  app.post('/orders/:id/contact/merchant', c => {
    // The conversation takes its customer, organization and branch from the order, so the request
    // cannot direct it to another store.
    const { id, number, personId, organizationId, branchId } = ownOrder(world, c)
    const topic = { customerId: personId, organizationId, branchId, orderId: id, subject: `الطلب ${number}` }
    return reply(c, { publicId: String(openConversation(world, topic).id) })
  })

  app.post('/orders/:id/contact/support', c => {
    const { id, number, organizationId } = ownOrder(world, c)
    const subject = `مساعدة في الطلب ${number}`
    const about = { orderId: id, organizationId, category: 'ORDER', subject, description: subject }
    return reply(c, { id: openTicket(world, signedIn(world, c).person, about).id })
  })

  cancellationRoutes(app, world)
  reviewRoutes(app, world)
}

function cancellationRoutes(app: Hono, world: World) {
  app.get('/orders/:id/cancellation-options', c => {
    const order = ownOrder(world, c)
    // The flag and the message both come from isCancellable, so they cannot contradict each other.
    // Nothing is changed here; the cancelling is a separate request.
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
    // The policy has to be accepted with the boolean true before the order is touched.
    if (acknowledged !== true) refuse(422, 'NOT_ACKNOWLEDGED', 'وافق على سياسة الإلغاء')
    moveOrder(world, order, 'CANCELLED', asCustomer(order, reason))
    return reply(c, orderCard(world, order))
  })

  app.post('/orders/:id/partial-proposals/:proposal/decision', async c => {
    const order = ownOrder(world, c)
    const { decision } = await readBody(c)
    // Both words are spelled out because the call below only asks whether the decision is APPROVE;
    // without this line a typing error would reject the proposal.
    if (decision !== 'APPROVE' && decision !== 'REJECT') invalid('وافق على العرض أو ارفضه')
    answerProposal(world, order, c.req.param('proposal'), decision === 'APPROVE', asCustomer(order))
    letMove(world, order)
    return reply(c, orderDetail(world, order))
  })
}

function reviewRoutes(app: Hono, world: World) {
  // Gives the reason a review is not possible, or an empty text when it is. Callers use it both as
  // the test and as the message, so a new obstacle must return a text that is not empty.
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
    // The same rule that review-options shows is applied again, since a customer can post without
    // asking for the options first.
    if (problemWith(order)) refuse(409, 'NOT_REVIEWABLE', problemWith(order))
    const { person } = signedIn(world, c)
    const { organization } = branchOf(world, order)
    const photos = filesFor(world, order, sent.attachments)
    // Ratings are rounded and held between 1 and 5: 3.6 becomes 4, 7 becomes 5 and -2 becomes 1. A
    // missing, unreadable or zero rating becomes 5. All reviews of one request share the comment,
    // while the photos go only to the merchant or workshop review.
    const write = (kind: 'PRODUCT' | 'MERCHANT' | 'WORKSHOP', targetId: number, rating: unknown) =>
      addReview(world, person, {
        kind,
        targetId,
        organizationId: organization.id,
        orderId: order.id,
        rating: Math.min(5, Math.max(1, Math.round(Number(rating)) || 5)),
        comment: textOf(sent.comment),
        fileIds: kind === 'PRODUCT' ? [] : photos,
      })
    write(organization.type === 'WORKSHOP' ? 'WORKSHOP' : 'MERCHANT', organization.id, sent.merchantRating)
    const products = Array.isArray(sent.productReviews) ? sent.productReviews.filter(isRecord) : []
    // The map keeps one rating for each product, the last one sent, so a product listed twice is
    // reviewed once. Ids that are 0 or not a number are skipped in the loop below.
    const ratings = new Map(products.map(one => [Number(one.productId), one.rating]))
    for (const [productId, rating] of ratings) if (productId) write('PRODUCT', productId, rating)
    // Set after the reviews are written, so a failure on the way does not close the order to
    // another attempt. From then on problemWith refuses a second review.
    order.reviewed = true
    return reply(c, {}, 201)
  })
}
