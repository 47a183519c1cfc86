import type { Context, Hono } from 'hono'
import { repairsOf } from '../../../records/maintenance/books'
import { isDelivered } from '../../../records/orders/order'
import { orders } from '../../../records/orders/orders'
import { addReview, moderateReview, reviewWithId } from '../../../records/reviews'
import { type Review, reviews } from '../../../seed/messages/reviews'
import { inOffice } from '../../../server/access'
import { invalid, readBody, refuse, reply } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import type { World } from '../../../server/world'

const kinds = ['PRODUCT', 'MERCHANT', 'WORKSHOP', 'SERVICE'] as const

function row({ id, rating, title, comment, status, reply, fileIds }: Review) {
  const replies = reply ? [{ body: reply.text }] : []
  return { id, rating, title: title || null, body: comment, status, replies, media: fileIds.map(id => ({ id })) }
}

const byKind = (all: Review[], ending: string) =>
  Object.fromEntries(kinds.map(kind => [kind.toLowerCase() + ending, all.filter(one => one.kind === kind).map(row)]))

const notEntitled = (): never => refuse(422, 'NOT_ENTITLED', 'لا يوجد في حسابك طلب مكتمل أو خدمة مكتملة بهذه الأرقام.')

export function supportReviewRoutes(app: Hono, world: World) {
  const asModerator = (c: Context) => inOffice(world, c, 'manage_reviews', 'manage_support')

  app.get('/reviews/my', c => {
    const { person } = signedIn(world, c)
    const own = reviews(world).filter(one => one.authorId === person.id)
    return reply(c, byKind(own, 's'))
  })

  app.get('/reviews/admin', c => {
    asModerator(c)
    return reply(c, byKind(reviews(world), ''))
  })

  app.patch('/reviews/moderation', async c => {
    asModerator(c)
    const { reviewId, targetType, action } = await readBody(c)
    const review = reviewWithId(world, reviewId)
    if (review.kind !== targetType || (action !== 'HIDDEN' && action !== 'RESTORED')) invalid('الإجراء غير صحيح')
    moderateReview(review, action)
    return reply(c, {})
  })

  for (const kind of kinds) {
    app.post(`/reviews/${kind.toLowerCase()}s`, async c => {
      const { person } = signedIn(world, c)
      const sent = await readBody(c, { title: 'اكتب عنوان التقييم', body: 'اكتب تفاصيل التقييم' })
      const about = (kind === 'PRODUCT' || kind === 'MERCHANT' ? bought : repaired)(world, person.id, kind, sent)
      const verdict = { rating: Number(sent.rating), title: sent.title, comment: sent.body }
      return reply(c, row(addReview(world, person, { kind, ...about, ...verdict })), 201)
    })
  }
}

function repaired(world: World, personId: string, kind: Review['kind'], sent: Record<string, unknown>) {
  const repair = repairsOf(world, personId).find(one => one.id === sent.serviceOrderId && one.status === 'COMPLETED')
  if (!repair) return notEntitled()
  const { organizationId, serviceId } = repair.booking
  if (kind === 'WORKSHOP' && sent.organizationId !== organizationId) notEntitled()
  return { targetId: kind === 'WORKSHOP' ? organizationId : serviceId, organizationId, serviceOrderId: repair.id }
}

function bought(world: World, personId: string, kind: Review['kind'], sent: Record<string, unknown>) {
  const order = orders(world).find(one => one.id === sent.orderId && one.personId === personId && isDelivered(one))
  if (!order) return notEntitled()
  const targetId = kind === 'PRODUCT' ? sent.productId : sent.organizationId
  const reviewable = kind === 'PRODUCT' ? order.lines.map(line => line.productId) : [order.organizationId]
  return {
    targetId: reviewable.find(id => id === targetId) ?? notEntitled(),
    organizationId: order.organizationId,
    orderId: order.id,
  }
}
