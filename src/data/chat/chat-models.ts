import { first, firstDate, firstMaps, firstText, isMap, type JsonMap, toMaps, toText } from '@/core/read/read'
import { firstCount } from '@/core/read/records'
import { DeliveryConfirmationState } from '@/data/orders/delivery/delivery-confirmation'

export type ChatSender = 'customer' | 'provider' | 'driver' | 'support' | 'system'

const count = (map: JsonMap, key: string) => Math.max(0, firstCount(map, key))

/** Anything but a list fails the read: an empty chat must never stand in for one that could not be understood. */
function listIn(map: JsonMap, key: string): unknown[] {
  const value = first(map, key) ?? []
  if (Array.isArray(value)) return value
  throw new Error('تعذر قراءة بيانات المحادثة')
}

function readAttachment(map: JsonMap) {
  return {
    id: toText(first(map, 'id', 'publicId')),
    fileName: toText(first(map, 'fileName') ?? 'مرفق'),
    mimeType: firstText(map, 'mimeType') || 'application/octet-stream',
    url: toText(first(map, 'url', 'fileUrl', 'viewUrl', 'publicUrl', 'downloadUrl')),
  }
}

function readAttachments(value: unknown) {
  const all: unknown[] = Array.isArray(value) ? value : typeof value === 'string' ? [value] : []
  return all
    .map(one => readAttachment(isMap(one) ? one : { id: one, fileName: toText(one), url: one }))
    .filter(one => one.fileName.trim())
}

function senderOf(map: JsonMap): ChatSender {
  const word = firstText(map, 'sender_type', 'sender_role', 'sender').toLowerCase()
  if (word === 'user' || word === 'me') return 'customer'
  return (['customer', 'driver', 'system', 'support'] as const).find(one => word.includes(one)) ?? 'provider'
}

export type CustomerChatMessage = ReturnType<typeof readMessage>

function readMessage(map: JsonMap) {
  return {
    id: firstText(map, 'publicId', 'id'),
    text: firstText(map, 'message', 'text'),
    sender: senderOf(map),
    createdAt: firstDate(map, 'created_at') ?? new Date(),
    attachments: readAttachments(map.attachments),
    senderName: firstText(map, 'sender_name'),
    read: map.read !== false,
  }
}

export type CustomerConversation = ReturnType<typeof readConversation>

function readConversation(map: JsonMap) {
  const messages = toMaps(listIn(map, 'messages')).map(readMessage)
  const availableActions = listIn(map, 'available_actions').map(toText)
  const last = first(map, 'last_message')
  const confirmation = first(map, 'delivery_confirmation')
  const deliveryConfirmation = isMap(confirmation) ? DeliveryConfirmationState.fromMap(confirmation) : null
  const status = (firstText(map, 'status') || 'OPEN').toUpperCase()
  const chatMode = (firstText(map, 'chat_mode') || 'LIVE').toUpperCase()
  const isBlocked = map.is_blocked === true || map.isBlocked === true
  const isReadOnly = map.is_read_only === true || map.isReadOnly === true
  const canSend = map.can_send !== false && map.canSend !== false
  return {
    id: firstText(map, 'publicId', 'id'),
    listingId: firstText(map, 'listing_id'),
    orderId: firstText(map, 'order_id'),
    title: firstText(map, 'listing_title', 'subject') || 'محادثة عميل',
    providerName: firstText(map, 'provider_name', 'organization_name') || 'الدعم أو المتجر',
    providerTypeLabel: firstText(map, 'provider_type_label') || 'مزود',
    serviceLabel: firstText(map, 'service_label', 'category') || 'محادثة',
    status,
    priority: firstText(map, 'priority') || 'NORMAL',
    unreadCount: count(map, 'unread_count'),
    updatedAt: firstDate(map, 'updated_at'),
    lastMessage: isMap(last) ? readMessage(last) : (messages.at(-1) ?? null),
    messages,
    isBlocked,
    canSend,
    chatMode,
    lockReason: firstText(map, 'lock_reason', 'block_reason'),
    deliveryConfirmation,
    driverName: firstText(map, 'driver_name'),
    participants: firstMaps(map, 'participants').map(one => ({ name: firstText(one, 'name', 'displayName') })),
    isOpen: status !== 'RESOLVED' && status !== 'CLOSED',
    canReply: canSend && !isReadOnly && !isBlocked && (!availableActions.length || availableActions.includes('reply')),
    requiresDeliveryConfirmation:
      !!deliveryConfirmation?.requiresCustomerAction ||
      ['CONFIRMATION_ONLY', 'READ_ONLY_CONFIRMATION'].includes(chatMode),
    deliveryDisputed: !!deliveryConfirmation?.isDisputed || chatMode === 'DISPUTE_READ_ONLY',
  }
}

export type CustomerChatInbox = ReturnType<typeof readInbox>

/** A count that the server leaves out, or sends as zero, is counted here. */
function readInbox(map: JsonMap) {
  const conversations = toMaps(listIn(map, 'conversations')).map(readConversation)
  const waiting = conversations.filter(one => one.status.includes('WAIT') || one.requiresDeliveryConfirmation)
  return {
    conversations,
    total: count(map, 'total') || conversations.length,
    openCount: count(map, 'open_count') || conversations.filter(one => one.isOpen).length,
    unreadCount: count(map, 'unread_count') || conversations.reduce((sum, one) => sum + one.unreadCount, 0),
    waitingReplyCount: count(map, 'waiting_reply_count') || waiting.length,
  }
}

export const CustomerChatMessage = { fromMap: readMessage }
export const CustomerConversation = { fromMap: readConversation }
export const CustomerChatInbox = { fromMap: readInbox }
