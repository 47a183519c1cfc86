import type { SecureUploadedFile } from '@/core/files/secure-files'
import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled, nothingLeft } from '@/core/http/body'
import { dataOf } from '@/core/http/reply'
import { isMap, toMap } from '@/core/read/read'
import { unreadable } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { CustomerChatInbox, CustomerConversation } from './chat-models'

export interface ChatInboxFilters {
  query?: string
  status?: string
  unreadOnly?: boolean
}

/** What a conversation is about. The server leads to the one that exists already, or begins one. */
export type ChatTopic = Partial<
  Record<
    'orderId' | 'listingId' | 'organizationId' | 'listingTitle' | 'providerName' | 'providerTypeLabel' | 'serviceLabel',
    string
  >
>

export interface NewChatMessage {
  conversationId: string
  text: string
  attachments?: readonly SecureUploadedFile[]
  /** The same at every try of one message. */
  stamp: string
}

// Messages come seconds apart, so no read is answered from the client's cache.
const fresh = { forceRefresh: true }

/** The conversations of a customer and of a driver. */
export class CustomerChatRepository {
  constructor(private readonly api: ApiClient) {}

  async conversations({ query, status = 'ALL', unreadOnly }: ChatInboxFilters = {}) {
    const queryParameters = {
      ...filled({ q: query }),
      ...(status !== 'ALL' && { status }),
      ...(unreadOnly && { unreadOnly }),
    }
    return inboxIn(await this.api.get(ApiEndpoints.customerChats, { ...fresh, queryParameters }))
  }

  async driverConversations() {
    return inboxIn(await this.api.get(ApiEndpoints.driverChats, fresh))
  }

  async getConversation(id: string) {
    return conversationIn(await this.api.get(ApiEndpoints.customerChat(id), fresh))
  }

  async getDriverConversation(id: string) {
    return conversationIn(await this.api.get(ApiEndpoints.driverChat(id), fresh))
  }

  async openConversation({ orderId: named = '', listingId = '', ...about }: ChatTopic) {
    const [, inListingId] = /^order-(.*)/.exec(listingId.trim()) ?? []
    const orderId = named.trim() || inListingId
    const data = {
      ...filled({ orderId, listingId: inListingId === undefined ? listingId : '', ...about }),
      source: orderId ? 'ORDER' : 'LISTING',
    }
    return conversationIn(await this.api.post(ApiEndpoints.customerChatOpen, { data }))
  }

  async markRead(id: string) {
    await this.api.patch(ApiEndpoints.customerChatRead(id))
  }

  async markDriverRead(id: string) {
    await this.api.patch(ApiEndpoints.driverChatRead(id))
  }

  addMessage(message: NewChatMessage) {
    return this.send(ApiEndpoints.customerChatMessages(message.conversationId), 'mobile-', message)
  }

  addDriverMessage(message: NewChatMessage) {
    return this.send(ApiEndpoints.driverChatMessages(message.conversationId), 'driver-', message)
  }

  async report(id: string, report: { reason: string; details?: string }) {
    await this.api.post(ApiEndpoints.customerChatReports(id), { data: filled(report) })
  }

  async block(id: string) {
    const data = { reason: 'حظر بواسطة العميل من شاشة المحادثة' }
    return writeOrConfirm(
      async () => conversationIn(await this.api.post(ApiEndpoints.customerChatBlock(id), { data })),
      async () => {
        const now = await this.standing(id)
        return now.isBlocked && now
      },
    )
  }

  async unblock(id: string) {
    return conversationIn(await this.api.delete(ApiEndpoints.customerChatBlock(id)))
  }

  async updateStatus(id: string, status: 'OPEN' | 'CLOSED') {
    return writeOrConfirm(
      async () => conversationIn(await this.api.patch(ApiEndpoints.customerChatStatus(id), { data: { status } })),
      async () => {
        const now = await this.standing(id)
        return now.isOpen === (status === 'OPEN') && now
      },
    )
  }

  /** What says nothing would pass for an open conversation. */
  private async standing(id: string) {
    const now = await this.getConversation(id)
    if (!now.id) throw unreadable()
    return now
  }

  private async send(path: string, prefix: string, message: NewChatMessage) {
    const { conversationId: _inPath, text, attachments = [], stamp, ...rest } = message
    const data = {
      ...nothingLeft(rest),
      ...filled({ message: text, text }),
      ...(attachments.length > 0 && { attachments: attachments.map(attachmentBody) }),
      clientMessageId: prefix + stamp,
    }
    return conversationIn(await this.api.post(path, { data, idempotencyKey: stamp }))
  }
}

export const customerChatRepository = new CustomerChatRepository(apiClient)

function attachmentBody({ id, fileName, mimeType, sizeBytes, downloadUrl }: SecureUploadedFile) {
  const url = `/api/v1/files/uploaded-files/${encodeURIComponent(id)}/secure-view`
  return {
    ...{ fileId: id, file_id: id, fileName, file_name: fileName, mimeType, mime_type: mimeType },
    ...{ sizeBytes, size_bytes: sizeBytes, url, fileUrl: url, file_url: url, viewUrl: url },
    ...filled({ downloadUrl, download_url: downloadUrl }),
  }
}

function recordIn(reply: ApiResponse) {
  const data = dataOf(reply)
  return [data.conversation, data.chat, data.thread, data.item].find(isMap) ?? data
}

const conversationIn = (reply: ApiResponse) => CustomerConversation.fromMap(recordIn(reply))

function inboxIn(reply: ApiResponse) {
  const inbox = recordIn(reply)
  const rows = [reply.data, toMap(reply.data).data, inbox.conversations, inbox.items].find(Array.isArray)
  return CustomerChatInbox.fromMap({ ...inbox, conversations: rows ?? inbox.conversations })
}
