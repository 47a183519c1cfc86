/*
 * Builds the inbox rows and the detailed replies for conversations, in one shape for customers and
 * drivers and another for the store. Both shapes start from commonView, and both details are their
 * row plus the messages, each passed through messageView. The side handed in decides whose unread
 * messages are counted.
 */
import {
  type Conversation,
  canSend,
  chatModeOf,
  driverOf,
  type Message,
  orderOf,
  type Side,
  unreadCount,
} from '../records/conversations'
import { nameOf } from '../records/users'
import { files } from '../seed/files'
import { findOrganization } from '../seed/providers/organizations'
import type { World } from '../server/world'

function messageView(world: World, conversation: Conversation, message: Message) {
  const { id, side, personId, text, fileIds, readBy, at } = message
  // For other sides this is false, and for an unknown organization undefined. Either way
  // sender_name falls back to the person's name, or to an empty text when the message has no
  // person.
  const provider = side === 'MERCHANT' && findOrganization(world, conversation.organizationId)?.name
  // A message counts as read once a side other than the sender's is in readBy. A MERCHANT message
  // read by MERCHANT alone is unread; with CUSTOMER added it is read.
  return {
    id,
    publicId: `m${id}`,
    message: text,
    sender_type: side,
    sender_name: provider || (personId ? nameOf(world, personId) : ''),
    created_at: at,
    read: readBy.some(reader => reader !== side),
    attachments: fileIds.map(fileId => {
      // The empty object keeps a missing file from throwing: the attachment then goes out with its
      // id and url but without name or type.
      const { fileName, mimeType } = files(world).get(fileId) ?? {}
      return { id: fileId, fileName, mimeType, url: `/api/v1/files/uploaded-files/${fileId}/secure-view` }
    }),
  }
}

function commonView(world: World, conversation: Conversation, side: Side) {
  const order = orderOf(world, conversation)
  const driverId = driverOf(world, conversation)
  // A conversation without an order has no delivery_confirmation to show. The dispute's reason is
  // sent only while the confirmation is DISPUTED, otherwise null.
  return {
    id: conversation.id,
    publicId: String(conversation.id),
    status: conversation.status,
    priority: conversation.priority,
    unread_count: unreadCount(conversation, side),
    updated_at: conversation.updatedAt,
    can_send: canSend(world, conversation),
    chat_mode: chatModeOf(world, conversation),
    driver_name: driverId ? nameOf(world, driverId) : '',
    delivery_confirmation: order && {
      status: order.confirmation,
      dispute_reason: order.confirmation === 'DISPUTED' ? order.disputeReason : null,
    },
  }
}

/** A row of the customer's or the driver's inbox. */
export function chatRow(world: World, conversation: Conversation, side: Side) {
  const common = commonView(world, conversation, side)
  const organization = findOrganization(world, conversation.organizationId)
  const isWorkshop = organization?.type === 'WORKSHOP'
  const last = conversation.messages.at(-1)
  // Either of the last two may be missing: the organization when it is not found, the driver's
  // name when there is no driver. The filter below drops both cases.
  const names = [nameOf(world, conversation.customerId), organization?.name, common.driver_name]
  // An order decides the service label before the type does: a workshop's conversation about an
  // order is labelled as following up the order, not as maintenance.
  return {
    ...common,
    listing_id: conversation.listingId,
    order_id: conversation.orderId,
    listing_title: conversation.subject,
    provider_name: organization?.name,
    provider_type_label: isWorkshop ? 'ورشة' : 'متجر',
    service_label: conversation.orderId ? 'متابعة طلب' : isWorkshop ? 'صيانة' : 'قطع غيار',
    is_blocked: conversation.block !== null,
    block_reason: conversation.block?.reason,
    participants: names.filter(Boolean).map(name => ({ name })),
    last_message: last && messageView(world, conversation, last),
  }
}

export const chatDetail = (world: World, conversation: Conversation, side: Side) => ({
  ...chatRow(world, conversation, side),
  messages: conversation.messages.map(message => messageView(world, conversation, message)),
})

/** A row of the store's inbox. The store reads an open conversation whose last word is the customer's as waiting for it. */
export function merchantChatRow(world: World, conversation: Conversation) {
  const last = conversation.messages.at(-1)
  const isWaiting = conversation.status === 'OPEN' && last?.side === 'CUSTOMER'
  // The status has to stand after the spread, since commonView brings the stored one, which would
  // otherwise win. A last message without text, such as one with only a file, is shown by a fixed
  // word.
  return {
    ...commonView(world, conversation, 'MERCHANT'),
    status: isWaiting ? 'WAITING_MERCHANT' : conversation.status,
    subject: conversation.subject,
    customer_name: nameOf(world, conversation.customerId),
    order_number: orderOf(world, conversation)?.number,
    product_name: conversation.listingId ? conversation.subject : null,
    last_message: last && (last.text || 'مرفق'),
  }
}

export const merchantChatDetail = (world: World, conversation: Conversation) => ({
  ...merchantChatRow(world, conversation),
  messages: conversation.messages.map(message => {
    // The store's app gets the flag as is_read, so read is taken out and not sent twice.
    const { read, ...view } = messageView(world, conversation, message)
    return { ...view, is_read: read }
  }),
})
