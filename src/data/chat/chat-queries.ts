import { queryOptions } from '@tanstack/react-query'
import { within } from '@/core/time/within'
import { type ChatInboxFilters, type ChatTopic, customerChatRepository as repository } from './chat-repository'

/** What a message or a read mark makes stale. The keys of every kind of chat begin so. */
export const chatKeys = [['chats']] as const

/** What a read mark makes stale: the lists and the counts, but not the conversation that has just been read. */
export const chatListKeys = [
  ['chats', 'unread-count'],
  ...['customer', 'driver', 'merchant', 'workshop'].map(side => ['chats', side, 'inbox']),
]

/** The live events that concern conversations. */
export const chatEvents = ['chat.', 'conversation.', 'customer.chat.', 'merchant.chat.', 'driver.chat.', 'delivery.']

/** What was seen is the first picture at the next visit, and is read anew at once. */
export const keptChat = { gcTime: 300_000, refetchOnMount: 'always' } as const

export const chatTimeLimit = 12_000

export const customerInboxQuery = ({ query = '', status = 'ALL', unreadOnly = false }: ChatInboxFilters = {}) =>
  queryOptions({
    queryKey: ['chats', 'customer', 'inbox', query.trim(), status, String(unreadOnly)],
    queryFn: () => within(chatTimeLimit, repository.conversations({ query, status, unreadOnly })),
    ...keptChat,
  })

export const driverInboxQuery = () =>
  queryOptions({
    queryKey: ['chats', 'driver', 'inbox'],
    queryFn: () => within(chatTimeLimit, repository.driverConversations()),
    ...keptChat,
  })

export const conversationQuery = (id: string, driverMode = false) =>
  queryOptions({
    queryKey: ['chats', driverMode ? 'driver' : 'customer', 'conversation', id],
    queryFn: () =>
      within(chatTimeLimit, driverMode ? repository.getDriverConversation(id) : repository.getConversation(id)),
    ...keptChat,
  })

/** Not under "chats": a message elsewhere is no reason to open it again. */
export const openedConversationQuery = (topic: ChatTopic) =>
  queryOptions({
    queryKey: ['chat-topic', topic],
    async queryFn() {
      const conversation = await within(chatTimeLimit, repository.openConversation(topic))
      if (!conversation.id) throw new Error('تعذر فتح المحادثة')
      return conversation
    },
    gcTime: 0,
  })
