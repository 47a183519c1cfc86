/*
 * Lets a store's staff read and answer conversations with customers, which the paths call support
 * tickets. `seenBy` makes the test of store and branch that the list and the single lookups share.
 * Routes on one conversation begin with `own`, which checks the right and finds the conversation
 * before a body is read or anything changes.
 */
import type { Context, Hono } from 'hono'
import {
  type Conversation,
  conversationsWhere,
  conversationWithId,
  markConversationRead,
  sendMessage,
  setConversationStatus,
} from '../../records/conversations'
import { userWithId } from '../../records/users'
import { type Access, inStore } from '../../server/access'
import { invalid, readBody, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { merchantChatDetail, merchantChatRow } from '../../views/conversation'

const seenBy = (access: Access) => (one: Conversation) =>
  one.organizationId === access.organization.id && access.sees(one.branchId)

export function merchantChatRoutes(app: Hono, world: World) {
  function own(c: Context, right: 'view' | 'manage') {
    const access = inStore(world, c, `merchant.orders.${right}`)
    return { person: access.person, conversation: conversationWithId(world, c.req.param('id'), seenBy(access)) }
  }

  app.get('/merchant/support-tickets', c => {
    const { q = '', status } = c.req.query()
    const tickets = conversationsWhere(world, seenBy(inStore(world, c, 'merchant.orders.view'))).flatMap(one => {
      const row = merchantChatRow(world, one)
      // A function, so that the customer is looked up only when there is a search text and the
      // status already fits.
      const words = () => [row.subject, row.customer_name, userWithId(world, one.customerId).phone, row.last_message]
      return (!status || row.status === status) && (!q || words().join(' ').includes(q)) ? [row] : []
    })
    return reply(c, { tickets })
  })

  app.get('/merchant/support-tickets/:id', c => reply(c, merchantChatDetail(world, own(c, 'view').conversation)))

  app.patch('/merchant/support-tickets/:id/read', c => {
    markConversationRead(world, own(c, 'manage').conversation, 'MERCHANT')
    return reply(c, {})
  })

  app.post('/merchant/support-tickets/:id/messages', async c => {
    const { person, conversation } = own(c, 'manage')
    const { message, attachmentUrl } = await readBody(c)
    // The id is what follows `uploaded-files/` up to the next slash: `/uploaded-files/abc/view`
    // gives `['abc']`. Text without such a part leaves `fileIds` undefined.
    const fileIds = /uploaded-files\/([^/]+)/.exec(textOf(attachmentUrl))?.slice(1)
    sendMessage(world, conversation, { side: 'MERCHANT', personId: person.id, text: textOf(message), fileIds })
    // Answering counts as reading, so the store's side is marked once its message is in.
    markConversationRead(world, conversation, 'MERCHANT')
    return reply(c, {}, 201)
  })

  app.patch('/merchant/support-tickets/:id/status', async c => {
    const { conversation } = own(c, 'manage')
    const { status, note } = await readBody(c)
    // Staff can set just these two; another status is refused before the conversation is touched.
    if (status !== 'IN_PROGRESS' && status !== 'RESOLVED') invalid('حالة المحادثة غير صحيحة')
    setConversationStatus(world, conversation, status, textOf(note))
    return reply(c, {})
  })
}
