import {
  first,
  firstCode,
  firstDate,
  firstMap,
  firstMaps,
  firstText,
  firstWhole,
  type JsonMap,
  toMap,
  toWhole,
} from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'

const senderNames: Record<string, string> = { MERCHANT: 'التاجر', CUSTOMER: 'العميل', DRIVER: 'الموصل' }

export type MerchantChatMessage = ReturnType<typeof readMessage>

function readMessage(map: JsonMap) {
  const senderType = firstCode(map, 'sender_type', 'senderRole', 'sender.role')
  const attached = first(map, 'attachment', 'file', 'attachments')
  const file = toMap(Array.isArray(attached) ? attached[0] : attached)
  return {
    id: firstText(map, 'id', 'publicId'),
    senderName:
      firstText(map, 'sender_name', 'display_name', 'sender.displayName', 'sender.name') ||
      (lookUp(senderNames, senderType) ?? 'نظام برنتوفا'),
    message: firstText(map, 'message', 'body', 'content', 'text'),
    attachmentUrl:
      firstText(map, 'attachment_url', 'fileUrl', 'viewUrl', 'downloadUrl', 'url') ||
      firstText(file, 'downloadUrl', 'viewUrl', 'fileUrl', 'publicUrl', 'url'),
    attachmentName: firstText(map, 'attachment_name', 'fileName') || firstText(file, 'fileName', 'name'),
    attachmentMimeType:
      firstText(map, 'attachment_mime_type', 'mimeType', 'contentType') || firstText(file, 'mimeType', 'contentType'),
    /** A customer may send four files with one message. */
    furtherAttachments: firstMaps(map, 'attachments')
      .slice(1)
      .map(one => ({
        url: firstText(one, 'downloadUrl', 'viewUrl', 'fileUrl', 'publicUrl', 'url'),
        fileName: firstText(one, 'fileName', 'name'),
        mimeType: firstText(one, 'mimeType', 'contentType'),
      })),
    isMine: map.is_mine === true || map.isMine === true || senderType === 'MERCHANT' || senderType === 'STAFF',
    isRead: map.is_read === true || map.isRead === true || first(map, 'read_at', 'readByMerchantAt') !== undefined,
    createdAt: firstDate(map, 'created_at'),
  }
}

export type MerchantChatTicket = ReturnType<typeof readTicket>

function readTicket(map: JsonMap) {
  const messages = firstMaps(map, 'messages', 'timeline').map(readMessage)
  const id = firstText(map, 'id', 'threadId')
  const publicId = firstText(map, 'publicId', 'ticket_public_id', 'threadPublicId', 'id')
  const productName = firstText(map, 'product_name', 'product.nameAr', 'product.name', 'listing.title')
  const status = firstCode(map, 'status') || 'OPEN'
  const priority = firstCode(map, 'priority') || 'NORMAL'
  const unreadCount = firstWhole(map, 'unread_count') ?? 0
  return {
    id,
    publicId,
    /** The identifier for requests. */
    ticketId: publicId || id,
    subject: firstText(map, 'subject', 'title') || productName || 'محادثة عميل',
    status,
    priority,
    category: firstText(map, 'category', 'category_code'),
    customerName: firstText(map, 'customer_name', 'display_name', 'customer.displayName', 'customer.name') || 'عميل',
    orderNumber: firstText(map, 'order_number', 'order.orderNumber'),
    productName,
    lastMessage:
      firstText(map, 'last_message', 'message', 'description') || messages.at(-1)?.message || 'لا توجد رسالة مختصرة.',
    unreadCount,
    updatedAt: firstDate(map, 'updated_at', 'lastMessageAt'),
    messages,
    canSend: map.can_send !== false && map.canSend !== false,
    chatMode: firstCode(map, 'chat_mode') || 'LIVE',
    deliveryConfirmation: { status: firstCode(firstMap(map, 'delivery_confirmation'), 'status') },
    driverName: firstText(map, 'driver_name'),
    waitingForMerchant: unreadCount > 0 || status === 'WAITING_MERCHANT' || status === 'PENDING',
    isOpen: ['OPEN', 'PENDING', 'WAITING_MERCHANT', 'WAITING_CUSTOMER', 'IN_PROGRESS'].includes(status),
    isUrgent: priority === 'URGENT' || priority === 'HIGH',
  }
}

export type MerchantChatResponse = ReturnType<typeof readResponse>

function readResponse(map: JsonMap) {
  const tickets = firstMaps(map, 'tickets', 'conversations', 'threads', 'chats', 'items', 'data').map(readTicket)
  const sentOr = (key: string, counted: number) => toWhole(first(map, key) ?? counted) ?? 0
  const unread = tickets.reduce((sum, one) => sum + one.unreadCount, 0)
  return {
    tickets,
    unreadCount: sentOr('unread_count', unread),
    /** Those in which the customer waits for the store. */
    waitingCustomerCount: sentOr('waiting_customer_count', tickets.filter(one => one.waitingForMerchant).length),
    resolvedCount: sentOr('resolved_count', tickets.filter(one => ['RESOLVED', 'CLOSED'].includes(one.status)).length),
  }
}

export const MerchantChatMessage = { fromMap: readMessage }
export const MerchantChatTicket = { fromMap: readTicket }
export const MerchantChatResponse = { fromMap: readResponse }
