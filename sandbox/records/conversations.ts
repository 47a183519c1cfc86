/*
 * Keeps the conversations between a customer and a provider, with the driver of the order as a
 * possible third side, and decides who may write and who hears of it. `openConversation` finds or
 * makes the record; the other functions change that same object in place. `sendMessage` checks
 * everything first, then opens the files, stores the message, moves the status, notifies the other
 * sides and publishes an event. Who takes part and whether the chat is live are worked out from
 * the order and the organisation at each call, not stored here.
 */
import { crowdId } from '../seed/customers/crowd'
import { files } from '../seed/files'
import { seedConversations } from '../seed/messages/conversations'
import { findOrganization } from '../seed/providers/organizations'
import { publish } from '../server/live'
import { addLongList, longListLength } from '../server/long-lists'
import { invalid, refuse } from '../server/reply'
import { nextId, perWorld, type World } from '../server/world'
import { notify } from './notifications'
import { orders } from './orders/orders'
import { nameOf } from './users'

/** MERCHANT is the provider's side, a workshop's too. */
export type Side = 'CUSTOMER' | 'MERCHANT' | 'DRIVER'
export type ConversationStatus = 'OPEN' | 'IN_PROGRESS' | 'WAITING_CUSTOMER' | 'RESOLVED' | 'CLOSED'

export interface Message {
  id: number
  side: Side | 'SUPPORT' | 'SYSTEM'
  /** Nobody, for the system's own. */
  personId: string | null
  text: string
  fileIds: string[]
  /**
   * Empty when the sender gave none; such messages are never matched as repeats.
   */
  clientMessageId: string
  /**
   * Counted by side, not by person: once one member of a store has read a message, it is read for
   * all their colleagues.
   */
  readBy: Side[]
  at: string
}

/** One table under /me/chats, /driver/chats, /workshop/chats and /merchant/support-tickets. */
export interface Conversation {
  id: number
  customerId: string
  organizationId: number
  branchId: number | null
  subject: string
  /** What it is about: one of the three, or none. */
  orderId: number | null
  listingId: number | null
  serviceOrderId: number | null
  status: ConversationStatus
  priority: 'NORMAL' | 'HIGH'
  /** The customer has blocked the provider. */
  block: { reason: string; at: string } | null
  reports: { personId: string; reason: string; details: string; at: string }[]
  /** The oldest first. */
  messages: Message[]
  createdAt: string
  /**
   * Lists sort by this text, which works because ISO times in UTC sort as they follow in time.
   * Messages and status changes move it; reading, blocking and reporting do not.
   */
  updatedAt: string
}

export const conversations = perWorld((world): Conversation[] => seedConversations(world))

/** The conversations that pass the test, the latest first. */
export const conversationsWhere = (world: World, test: (one: Conversation) => boolean) =>
  conversations(world)
    .filter(test)
    .sort((one, other) => other.updatedAt.localeCompare(one.updatedAt))

/** 404 for one that is not the caller's, too. */
export const conversationWithId = (world: World, id: unknown, isOwn: (one: Conversation) => boolean) =>
  conversations(world).find(one => String(one.id) === String(id) && isOwn(one)) ??
  refuse(404, 'CONVERSATION_NOT_FOUND', 'المحادثة غير موجودة')

/**
 * Undefined both for a conversation about no order and for an order that is not found, so callers
 * have one case to handle.
 */
export const orderOf = (world: World, { orderId }: Conversation) =>
  orderId === null ? undefined : orders(world).find(order => order.id === orderId)

/** The person who carries the conversation's order takes part in it. */
export const driverOf = (world: World, conversation: Conversation) =>
  orderOf(world, conversation)?.shipment?.driver?.personId ?? null

/**
 * Keyed by the order's `confirmation`. A conversation without an order falls back to NOT_READY and
 * so stays LIVE.
 */
const modes = {
  NOT_READY: 'LIVE',
  PENDING_CUSTOMER: 'CONFIRMATION_ONLY',
  CONFIRMED: 'CLOSED_DELIVERY',
  DISPUTED: 'DISPUTE_READ_ONLY',
} as const

/** Once an order is delivered, its conversation only serves to confirm that. */
export const chatModeOf = (world: World, conversation: Conversation) =>
  modes[orderOf(world, conversation)?.confirmation ?? 'NOT_READY']

/** A closed conversation still takes a message, which opens it again. */
export const canSend = (world: World, conversation: Conversation) =>
  !conversation.block && chatModeOf(world, conversation) === 'LIVE'

export const unreadCount = (conversation: Conversation, side: Side) =>
  conversation.messages.filter(message => !message.readBy.includes(side)).length

type Topic = Pick<Conversation, 'customerId' | 'organizationId' | 'subject'> &
  Partial<Pick<Conversation, 'branchId' | 'orderId' | 'listingId' | 'serviceOrderId'>>

/** Whoever asks again about the same order, listing or repair is led to the same conversation. */
export function openConversation(world: World, topic: Topic) {
  // Links the topic leaves out become null, so a general question matches only a conversation that
  // is about no order, listing or repair.
  const wanted = { branchId: null, orderId: null, listingId: null, serviceOrderId: null, ...topic }
  // Branch and subject are not compared: asking about the same order with another subject leads to
  // the first conversation, which keeps its own subject. Its status is not looked at either, so a
  // closed one is found too.
  const keys = ['customerId', 'organizationId', 'orderId', 'listingId', 'serviceOrderId'] as const
  const known = conversations(world).find(one => keys.every(key => one[key] === wanted[key]))
  if (known) return known
  const at = world.now().toISOString()
  const conversation: Conversation = {
    ...wanted,
    id: nextId(world),
    status: 'OPEN',
    priority: 'NORMAL',
    block: null,
    reports: [],
    messages: [],
    createdAt: at,
    updatedAt: at,
  }
  conversations(world).push(conversation)
  return conversation
}

interface NewMessage {
  side: Side
  personId: string
  text: string
  fileIds?: string[]
  clientMessageId?: string
}

/** The same `clientMessageId` again is the same message. Its files open to everybody in the conversation. */
export function sendMessage(world: World, conversation: Conversation, sent: NewMessage) {
  const { side, personId, text, fileIds = [], clientMessageId = '' } = sent
  // Looked up before the lock is checked, so an app that retries after the chat was locked still
  // gets its stored message back instead of a 409.
  const known = conversation.messages.find(one => one.personId === personId && one.clientMessageId === clientMessageId)
  if (clientMessageId && known) return known
  if (!canSend(world, conversation)) refuse(409, 'CHAT_LOCKED', 'لا يمكن إرسال رسائل في هذه المحادثة الآن')
  if (!text && !fileIds.length) invalid('اكتب رسالة أو أرفق ملفًا')
  const attached = fileIds.map(id => files(world).get(id))
  // An unknown file id gives undefined, whose owner is no one, so it is refused just like somebody
  // else's file. This is the last check; nothing has been written until here.
  if (attached.some(file => file?.ownerId !== personId)) refuse(422, 'FILE_NOT_FOUND', 'الملف المرفق غير موجود')

  // Worked out once, for both the files' readers and the notifications below.
  const sides = peopleIn(world, conversation)
  for (const file of attached) file?.readers.push(...Object.values(sides).flat())
  const at = world.now().toISOString()
  // The sender's side has read it from the start, so `unreadCount` leaves out one's own messages.
  const message = { id: nextId(world), side, personId, text, fileIds, clientMessageId, readBy: [side], at }
  conversation.messages.push(message)
  conversation.updatedAt = at
  // A customer's message opens a closed or resolved conversation again, and a provider's answer
  // makes it wait for the customer. A driver's message leaves the status alone.
  if (side === 'CUSTOMER') conversation.status = 'OPEN'
  if (side === 'MERCHANT') conversation.status = 'WAITING_CUSTOMER'

  const organization = findOrganization(world, conversation.organizationId)
  // The customer and the driver see the provider's name, not that of the member who wrote.
  const sender = side === 'MERCHANT' ? organization?.name : nameOf(world, personId)
  for (const other of ['CUSTOMER', 'MERCHANT', 'DRIVER'] as const) {
    if (other === side) continue
    notify(world, sides[other], {
      category: 'CHAT',
      eventKey: 'CHAT_MESSAGE',
      title: `رسالة جديدة من ${sender}`,
      body: text || 'مرفق',
      data: { conversation_id: conversation.id },
      audience: other === 'MERCHANT' && organization?.type === 'WORKSHOP' ? 'WORKSHOP' : other,
    })
  }
  tellFollowers(world, conversation, 'chat.message')
  return message
}

/** Silent when nothing was unread: an app that reloads on this event marks as read again. */
export function markConversationRead(world: World, conversation: Conversation, side: Side) {
  // Collected before the loop changes `readBy`, because the length decides afterwards whether the
  // event goes out.
  const unread = conversation.messages.filter(message => !message.readBy.includes(side))
  for (const message of unread) message.readBy.push(side)
  if (unread.length) tellFollowers(world, conversation, 'chat.read')
}

export function setConversationStatus(world: World, conversation: Conversation, status: ConversationStatus, note = '') {
  const at = world.now().toISOString()
  conversation.status = status
  conversation.updatedAt = at
  const remark = { side: 'SYSTEM', personId: null, text: note, clientMessageId: '', at } as const
  // The note counts as read for the provider and as unread for the customer and the driver. The
  // arrays are made here because `as const` above would make them readonly.
  if (note) conversation.messages.push({ ...remark, id: nextId(world), fileIds: [], readBy: ['MERCHANT'] })
  tellFollowers(world, conversation, 'conversation.updated')
}

/** No reason lifts the block. */
export function blockConversation(world: World, conversation: Conversation, reason: string | null) {
  // Only null lifts it. An empty reason still blocks, since `canSend` looks at whether the object
  // is there.
  conversation.block = reason === null ? null : { reason, at: world.now().toISOString() }
  tellFollowers(world, conversation, 'conversation.updated')
}

export function reportConversation(
  world: World,
  conversation: Conversation,
  personId: string,
  reason: string,
  details = '',
) {
  conversation.reports.push({ personId, reason, details, at: world.now().toISOString() })
}

function peopleIn(world: World, conversation: Conversation): Record<Side, string[]> {
  const { customerId, organizationId, branchId } = conversation
  const driverId = driverOf(world, conversation)
  // An organisation that is not found has no members, so the provider's side is then empty and
  // nobody there is notified.
  const members = findOrganization(world, organizationId)?.members.filter(one => one.status === 'ACTIVE') ?? []
  // A member without a list of branches takes part everywhere, and a conversation without a branch
  // reaches every active member. With branch 112, a member who has only branch 111 is left out.
  return {
    CUSTOMER: [customerId],
    DRIVER: driverId ? [driverId] : [],
    MERCHANT: members
      .filter(({ branches }) => !branches || branchId === null || branches.some(one => one.branchId === branchId))
      .map(member => member.personId),
  }
}

/**
 * The event carries only the id; followers have to fetch what changed.
 */
const tellFollowers = (world: World, { id: conversationId }: Conversation, event: string) =>
  publish(world, { conversationId }, event, { conversationId })

addLongList(world => {
  // Filtered before the loop adds anything, so copies are never copied again.
  const samples = conversations(world).filter(one => !one.orderId && [11, 21].includes(one.organizationId))
  for (let n = 0; n < longListLength * 2; n++) {
    // Odd numbers copy organisation 11 and even ones 21, each going round its own samples: n = 0
    // takes the first of 21, n = 1 the first of 11, n = 2 the second of 21. Each of the two needs
    // at least one sample.
    const own = samples.filter(one => one.organizationId === (n % 2 ? 11 : 21))
    // A deep copy, so that the new customer's id below does not end up in the sample's messages.
    const copy = structuredClone(own[Math.floor(n / 2) % own.length] as Conversation)
    const customerId = crowdId(n)
    for (const message of copy.messages) if (message.side === 'CUSTOMER') message.personId = customerId
    conversations(world).push({ ...copy, id: nextId(world), customerId })
  }
})
