import { queryOptions } from '@tanstack/react-query'
import { within } from '@/core/time/within'
import { chatTimeLimit, keptChat } from '@/data/chat/chat-queries'
import { type MerchantChatFilters, merchantChatsRepository as repository } from './merchant-chats-repository'

export const merchantChatsQuery = ({ query = '', status = '' }: MerchantChatFilters = {}) =>
  queryOptions({
    queryKey: ['chats', 'merchant', 'inbox', query.trim(), status],
    queryFn: () => within(chatTimeLimit, repository.getMerchantSupportTickets({ query, status })),
    ...keptChat,
  })

export const merchantChatQuery = (ticketId: string) =>
  queryOptions({
    queryKey: ['chats', 'merchant', 'conversation', ticketId],
    queryFn: () => repository.getMerchantSupportTicketDetail(ticketId),
    ...keptChat,
  })
