import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { dataOf } from '@/core/http/reply'
import { isMap, toMap } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasTaken } from '@/data/edits'
import { MerchantMarketRepository } from '../merchant-market-repository'
import { ticketStatusLabel } from './merchant-chat-labels'
import { MerchantChatResponse, MerchantChatTicket } from './merchant-chat-models'

export interface MerchantChatFilters {
  query?: string
  status?: string
}

interface MerchantReply {
  message: string
  attachmentUrl?: string
  attachmentName?: string
  attachmentMimeType?: string
}

export const chatNotFound = 'لم نجد هذه المحادثة.'

/** The store's conversations with its customers, which the server keeps as support tickets. */
export class MerchantChatsRepository extends MerchantMarketRepository {
  async getMerchantSupportTickets({ query, status }: MerchantChatFilters = {}) {
    const options = { queryParameters: filled({ status, q: query }), forceRefresh: true }
    const reply = await this.api.get(ApiEndpoints.merchantSupportTickets, options)
    return MerchantChatResponse.fromMap(isMap(reply.data) ? dataOf(reply) : { tickets: reply.data })
  }

  async getMerchantSupportTicketDetail(ticketId: string) {
    const reply = await this.api.get(ApiEndpoints.merchantSupportTicketDetail(ticketId), { forceRefresh: true })
    const { data } = toMap(reply.data)
    if (!isMap(data)) throw new Error(chatNotFound)
    return MerchantChatTicket.fromMap(data)
  }

  async markMerchantTicketRead(ticketId: string) {
    await this.api.patch(ApiEndpoints.merchantSupportTicketRead(ticketId))
  }

  async addMerchantTicketMessage(ticketId: string, { message, ...attachment }: MerchantReply, idempotencyKey?: string) {
    const data = { message: message.trim(), ...filled(attachment) }
    await this.api.post(ApiEndpoints.merchantSupportTicketMessages(ticketId), { data, idempotencyKey })
  }

  /** `before` is the status that the person saw. */
  async updateMerchantTicketStatus(ticketId: string, status: string, note?: string, before?: string) {
    const data = { status, ...filled({ note }) }
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantSupportTicketStatus(ticketId), { data }),
      async () => {
        const now = (await this.getMerchantSupportTicketDetail(ticketId)).status
        const sentence = `تغيّرت حالة المحادثة أثناء الحفظ إلى «${ticketStatusLabel(now)}».`
        return hasTaken({ status: now }, { status }, { status: before ?? now }, sentence)
      },
    )
  }
}

export const merchantChatsRepository = new MerchantChatsRepository(apiClient)
