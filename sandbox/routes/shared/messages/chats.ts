import type { Context, Hono } from 'hono'
import {
  blockConversation,
  type Conversation,
  conversationsWhere,
  conversationWithId,
  driverOf,
  markConversationRead,
  openConversation,
  reportConversation,
  sendMessage,
  setConversationStatus,
} from '../../../records/conversations'
import { isUnderWay, type Order } from '../../../records/orders/order'
import { findIn, orders, shippedOrders } from '../../../records/orders/orders'
import { listings } from '../../../seed/catalog/products'
import { findOrganization } from '../../../seed/providers/organizations'
import { invalid, isRecord, readBody, refuse, reply, textOf } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import type { World } from '../../../server/world'
import { chatDetail, chatRow } from '../../../views/conversation'

const aboutOrder = ({ id, number, personId, organizationId, branchId }: Order) => ({
  customerId: personId,
  organizationId,
  branchId,
  orderId: id,
  subject: `الطلب ${number}`,
})

const statusesOf: Record<string, string[]> = { OPEN: ['OPEN', 'IN_PROGRESS'], PENDING: ['WAITING_CUSTOMER'] }

export function chatRoutes(app: Hono, world: World) {
  const personId = (c: Context) => signedIn(world, c).person.id

  /** What customers and drivers do alike. Answers with the way to find the caller's conversation. */
  function sideRoutes(base: string, side: 'CUSTOMER' | 'DRIVER') {
    const takesPart = (id: string) => (one: Conversation) =>
      id === (side === 'DRIVER' ? driverOf(world, one) : one.customerId)
    const own = (c: Context) => conversationWithId(world, c.req.param('id'), takesPart(personId(c)))

    app.get(base, c => {
      const { q = '', status, unreadOnly } = c.req.query()
      const conversations = conversationsWhere(world, takesPart(personId(c)))
        .filter(one => !status || (statusesOf[status] ?? [status]).includes(one.status))
        .map(one => chatRow(world, one, side))
        .filter(row => !unreadOnly || row.unread_count > 0)
        .filter(row => [row.listing_title, row.provider_name, row.last_message?.message].join(' ').includes(q))
      return reply(c, { conversations, total: conversations.length })
    })

    app.get(`${base}/:id`, c => reply(c, chatDetail(world, own(c), side)))

    app.patch(`${base}/:id/read`, c => {
      markConversationRead(world, own(c), side)
      return reply(c, {})
    })

    app.post(`${base}/:id/messages`, async c => {
      const conversation = own(c)
      const { message, attachments, clientMessageId } = await readBody(c)
      sendMessage(world, conversation, {
        side,
        personId: personId(c),
        text: textOf(message),
        fileIds: Array.isArray(attachments) ? attachments.filter(isRecord).map(one => textOf(one.fileId)) : [],
        clientMessageId: textOf(clientMessageId),
      })
      return reply(c, chatDetail(world, conversation, side), 201)
    })
    return own
  }

  // A driver cannot begin a conversation, so every order on their way has one.
  app.use('/driver/chats', async (c, next) => {
    const driverId = personId(c)
    const carried = shippedOrders(world).filter(one => one.shipment.driver?.personId === driverId && isUnderWay(one))
    for (const order of carried) openConversation(world, aboutOrder(order))
    await next()
  })
  sideRoutes('/driver/chats', 'DRIVER')

  const own = sideRoutes('/me/chats', 'CUSTOMER')
  const answer = (c: Context, conversation: Conversation) => reply(c, chatDetail(world, conversation, 'CUSTOMER'))

  app.post('/me/chats/open', async c =>
    answer(c, openConversation(world, topicOf(world, personId(c), await readBody(c)))),
  )

  app.post('/me/chats/:id/reports', async c => {
    const { reason, details } = await readBody(c, { reason: 'اختر سبب البلاغ' })
    reportConversation(world, own(c), personId(c), reason, textOf(details))
    return reply(c, {}, 201)
  })

  app.post('/me/chats/:id/block', async c => {
    blockConversation(world, own(c), textOf((await readBody(c)).reason))
    return answer(c, own(c))
  })

  app.delete('/me/chats/:id/block', c => {
    blockConversation(world, own(c), null)
    return answer(c, own(c))
  })

  app.patch('/me/chats/:id/status', async c => {
    const { status } = await readBody(c)
    if (status !== 'OPEN' && status !== 'CLOSED') invalid('حالة المحادثة غير صحيحة')
    setConversationStatus(world, own(c), status)
    return answer(c, own(c))
  })
}

function topicOf(world: World, customerId: string, sent: Record<string, unknown>) {
  if (sent.orderId) {
    const own = orders(world).filter(order => order.personId === customerId)
    return aboutOrder(findIn(own, sent.orderId))
  }
  if (sent.listingId) {
    const { id, organizationId, branchId, title } = findIn(listings(world), sent.listingId)
    return { customerId, organizationId, branchId, listingId: id, subject: title }
  }
  const organization =
    findOrganization(world, sent.organizationId) ?? refuse(404, 'ORGANIZATION_NOT_FOUND', 'المنشأة غير موجودة')
  return { customerId, organizationId: organization.id, subject: textOf(sent.listingTitle) || organization.name }
}
