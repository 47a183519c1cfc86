/*
 * Serves a store's after-sales work: returns, disputes and published reviews. Listing routes for
 * cases narrow them with `seenBy`, turn them into view rows, count the summary and then apply the
 * query's filters. Writes on a case go through `managed`, which settles access and reads the body
 * before a records function makes the change; the reply is then drawn from the same case. Reviews
 * are picked by store and kind through `reviewsOf`.
 */
import type { Context, Hono } from 'hono'
import { resolveDispute, reviewDispute, writeInDispute } from '../../records/after-sales/disputes'
import { decideReturn, receiveReturn, refundReturn } from '../../records/after-sales/returns'
import type { Order } from '../../records/orders/order'
import { disputes, findIn, returns } from '../../records/orders/orders'
import { replyToReview } from '../../records/reviews'
import { sumOf } from '../../records/trade'
import { reviews } from '../../seed/messages/reviews'
import { type Access, inStore } from '../../server/access'
import { invalid, readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { merchantDisputeView, merchantReturnView, merchantReviewView } from '../../views/merchant/after-sales'
import { asMerchant } from './orders'

type Case = { id: number; publicId: string; order: Order }

/**
 * Store and branch are taken from the order behind the case, and both must fit: a case in the
 * caller's store but in a branch out of sight is left out.
 */
const seenBy = <One extends Case>(access: Access, cases: readonly One[]) =>
  cases.filter(({ order }) => order.organizationId === access.organization.id && access.sees(order.branchId))

const withStatus = <Row extends { status: string }>(rows: Row[], status: string) =>
  rows.filter(row => row.status === status)

/**
 * The status must match exactly, while the search text ignores case and may stand anywhere in the
 * order number, the customer's name or what `about` picks. Without `status` and `q` every row
 * stays.
 */
function filtered<Row extends { status: string; order_number: string; customer_name: string }>(
  c: Context,
  rows: Row[],
  about: (row: Row) => string,
) {
  const { status, q = '' } = c.req.query()
  return (status ? withStatus(rows, status) : rows).filter(row =>
    `${row.order_number} ${row.customer_name} ${about(row)}`.toLowerCase().includes(q.toLowerCase()),
  )
}

/** True for the first of two words, false for the second; any other is refused. */
const isFirstOf = (sent: unknown, yes: string, no: string) =>
  sent === yes || (sent === no ? false : invalid('القرار غير معروف'))

export function merchantAfterSalesRoutes(app: Hono, world: World) {
  const reader = (c: Context) => inStore(world, c, 'merchant.orders.view', 'merchant.orders.manage')

  /** The case that a write names, if the caller manages its branch. */
  async function managed<One extends Case>(c: Context, cases: readonly One[]) {
    // The case is sought among those the caller sees, so one of another store is not found. Seeing
    // a branch is not managing it, hence the second check; both come before the body is read.
    const access = inStore(world, c, 'merchant.orders.manage')
    const one = findIn(seenBy(access, cases), c.req.param('id'))
    access.branch(one.order.branchId, 'manage')
    const sent = await readBody(c)
    return { one, sent, act: asMerchant(access, sent.note) }
  }

  app.get('/merchant/returns', c => {
    const rows = seenBy(reader(c), returns(world)).map(merchantReturnView)
    // Counted before the query's filters are applied, so the figures stay the same whichever
    // status the list shows. Only `PAID` returns add to the refunded amount.
    const summary = {
      total: rows.length,
      pending: withStatus(rows, 'PENDING').length,
      approved: withStatus(rows, 'APPROVED').length,
      refunded_amount: sumOf(withStatus(rows, 'PAID'), row => row.amount),
      currency: 'YER',
    }
    return reply(c, { summary, items: filtered(c, rows, row => row.reason) })
  })

  app.patch('/merchant/returns/:id/:step{decision|receive|refund}', async c => {
    const { one, sent, act } = await managed(c, returns(world))
    // The path pattern admits just these three words, so the last branch can only mean a refund.
    // `restock` counts only as a literal true; the text 'true' does not restock.
    const step = c.req.param('step')
    if (step === 'decision') decideReturn(world, one, isFirstOf(sent.decision, 'APPROVED', 'REJECTED'), act)
    else if (step === 'receive') receiveReturn(world, one, sent.restock === true, act)
    else refundReturn(world, one, act)
    return reply(c, merchantReturnView(one))
  })

  app.get('/merchant/disputes', c => {
    const rows = seenBy(reader(c), disputes(world)).map(merchantDisputeView)
    const summary = {
      total: rows.length,
      open: withStatus(rows, 'OPEN').length,
      under_review: withStatus(rows, 'UNDER_REVIEW').length,
      resolved: withStatus(rows, 'RESOLVED').length,
    }
    return reply(c, { summary, items: filtered(c, rows, row => row.subject) })
  })

  app.post('/merchant/disputes/:id/messages', async c => {
    const { one, sent, act } = await managed(c, disputes(world))
    writeInDispute(world, one, sent, act)
    return reply(c, merchantDisputeView(one), 201)
  })

  app.patch('/merchant/disputes/:id/:step{status|resolve}', async c => {
    const { one, sent, act } = await managed(c, disputes(world))
    // The `status` step takes nothing but the note from the body, as its one outcome is a review.
    // For `resolve`, `MERCHANT_ACCEPTED` passes true, `MERCHANT_REJECTED` passes false and any
    // other word is refused.
    if (c.req.param('step') === 'status') reviewDispute(world, one, act)
    else resolveDispute(world, one, isFirstOf(sent.resolution, 'MERCHANT_ACCEPTED', 'MERCHANT_REJECTED'), act)
    return reply(c, merchantDisputeView(one))
  })

  // The later `createdAt` sorts first. Replies search here too, so an unpublished review cannot be
  // answered.
  const reviewsOf = ({ organization }: Access, kind: string) =>
    reviews(world)
      .filter(one => one.organizationId === organization.id && one.kind === kind && one.status === 'PUBLISHED')
      .toSorted((one, other) => other.createdAt.localeCompare(one.createdAt))

  app.get('/merchant/reviews', c => {
    const access = inStore(world, c, 'merchant.products.view', 'merchant.orders.view', 'merchant.orders.manage')
    const rows = (kind: string) => reviewsOf(access, kind).map(review => merchantReviewView(world, review))
    return reply(c, { merchant: rows('MERCHANT'), products: rows('PRODUCT') })
  })

  app.post('/merchant/reviews/:kind/:id/replies', async c => {
    const access = inStore(world, c, 'merchant.orders.manage', 'merchant.products.manage')
    // The id counts only within the path's kind: a `PRODUCT` review asked for under `MERCHANT` is
    // not found.
    const review =
      reviewsOf(access, c.req.param('kind')).find(one => String(one.id) === c.req.param('id')) ??
      refuse(404, 'REVIEW_NOT_FOUND', 'التقييم غير موجود')
    const { replyText } = await readBody(c, { replyText: 'اكتب الرد' })
    replyToReview(world, review, access.person, replyText)
    return reply(c, merchantReviewView(world, review), 201)
  })
}
