/*
 * Lets workshop staff work through two inboxes: conversations with customers, and their own
 * notifications. Both lists use one helper that filters by status and counts, while changes are
 * handed to the record functions. Conversations are bounded by organization and branch,
 * notifications by the person reading. Deleting a notification moves it to an archive kept per
 * world, which the list route can read back.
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
import {
  inboxOf,
  markNotificationsRead,
  type Notification,
  ownNotification,
  removeNotification,
} from '../../records/notifications'
import { type Access, inWorkshop } from '../../server/access'
import { invalid, readBody, reply, textOf } from '../../server/reply'
import { perWorld, type World } from '../../server/world'
import { repairWithId, workshopChatDetail, workshopChatRow } from '../../views/workshop/sections'
import { branchFilter } from './finance'

const chatStatuses = ['OPEN', 'IN_PROGRESS', 'WAITING_CUSTOMER', 'RESOLVED', 'CLOSED'] as const

/** The rows of the status that was asked for, and how many there are of some statuses. */
function inbox(c: Context, rows: { status: string }[], counted: string[]) {
  // The total and the counts are taken from all rows, so they stay put when a status is picked:
  // with three OPEN and two CLOSED, asking for OPEN returns three items and a total of 5.
  const withStatus = (status?: string) => rows.filter(row => !status || row.status === status)
  const counts = Object.fromEntries(counted.map(status => [status, withStatus(status).length]))
  return reply(c, { summary: { total: rows.length, ...counts }, items: withStatus(c.req.query('status')) })
}

export function workshopChatRoutes(app: Hono, world: World) {
  const asStaff = (c: Context) => inWorkshop(world, c, 'workshop.chats.manage')
  // The chat's own branch wins; the linked repair's branch is used when it has none.
  const branchOf = (chat: Conversation) => chat.branchId ?? repairWithId(world, chat.serviceOrderId)?.booking.branchId
  // Takes the access first, so that the resulting test can be passed to both the list and the
  // single lookup, which keeps them under the same rule.
  const seenBy = (access: Access) => (chat: Conversation) =>
    chat.organizationId === access.organization.id && access.sees(branchOf(chat))
  const own = (c: Context) => conversationWithId(world, c.req.param('id'), seenBy(asStaff(c)))

  app.get('/workshop/chats', c => {
    const inBranch = branchFilter(c, asStaff(c))
    const chats = conversationsWhere(world, seenBy(asStaff(c))).filter(one => inBranch(branchOf(one)))
    return inbox(
      c,
      chats.map(one => workshopChatRow(world, one)),
      ['OPEN', 'WAITING_CUSTOMER', 'RESOLVED'],
    )
  })

  app.get('/workshop/chats/:id', c => reply(c, workshopChatDetail(world, own(c))))

  app.post('/workshop/chats/:id/messages', async c => {
    const sent = await readBody(c)
    // Anything but an array counts as no files.
    const fileIds = Array.isArray(sent.fileIds) ? sent.fileIds.map(String) : []
    sendMessage(world, own(c), { side: 'MERCHANT', personId: asStaff(c).person.id, text: textOf(sent.body), fileIds })
    return reply(c, {}, 201)
  })

  app.post('/workshop/chats/:id/read', c => {
    markConversationRead(world, own(c), 'MERCHANT')
    return reply(c, {})
  })

  app.patch('/workshop/chats/:id/status', async c => {
    const { status } = await readBody(c)
    // find gives back the typed constant instead of the caller's value. The conversation is looked
    // up before the status is checked, as arguments are evaluated from left to right.
    setConversationStatus(world, own(c), chatStatuses.find(one => one === status) ?? invalid('حالة المحادثة غير صحيحة'))
    return reply(c, {})
  })
}

/** Only a workshop can look at what it has put away. */
const archive = perWorld((): Notification[] => [])

export function workshopNotificationRoutes(app: Hono, world: World) {
  const reader = (c: Context) => inWorkshop(world, c, 'workshop.notifications.manage').person.id
  const own = (c: Context) => ownNotification(world, reader(c), c.req.param('id') ?? '')
  // READ and UNREAD follow from whether readAt is set.
  const view = ({ id, title, body, createdAt, data, readAt }: Notification) => ({
    ...{ id, title, body, createdAt },
    status: readAt ? 'READ' : 'UNREAD',
    dataJson: data,
  })

  app.get('/workshop/notifications', c => {
    const personId = reader(c)
    // Archived notifications have left the inbox, so they are listed from the archive, without a
    // summary. The archive is shared by everyone in the world, hence the match on the person.
    if (c.req.query('status') !== 'ARCHIVED')
      return inbox(c, inboxOf(world, personId, 'WORKSHOP').map(view), ['UNREAD', 'READ'])
    const archived = archive(world).filter(one => one.personId === personId)
    return reply(c, { items: archived.map(one => ({ ...view(one), status: 'ARCHIVED' })) })
  })

  app.post('/workshop/notifications/read-all', c => {
    markNotificationsRead(world, inboxOf(world, reader(c), 'WORKSHOP'))
    return reply(c, {})
  })

  app.post('/workshop/notifications/:id/read', c => {
    markNotificationsRead(world, [own(c)])
    return reply(c, {})
  })

  app.delete('/workshop/notifications/:id', c => {
    // Held here before the removal so that it can still be archived. unshift puts the latest
    // first, and relies on perWorld handing back the same array for the same world.
    const notification = own(c)
    removeNotification(world, notification)
    archive(world).unshift(notification)
    return reply(c, {})
  })
}
