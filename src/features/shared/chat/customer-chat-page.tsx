import { useEffect } from 'react'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { conversationQuery, driverInboxQuery, openedConversationQuery } from '@/data/chat/chat-queries'
import type { ChatTopic } from '@/data/chat/chat-repository'
import { queryClient } from '@/data/query/query-client'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { usePageData } from '@/shell/page/use-page-data'
import { ChatInbox } from './chat-inbox'
import { Conversation } from './conversation'
import { backToInbox } from './parts/chat-header'
import { ConversationState } from './parts/conversation-state'

/**
 * The chat of customers and drivers. The address alone says which conversation is open, so no late answer can change
 * that; an address that names an order, a listing or a provider is replaced by that of its conversation.
 */
export function CustomerChatPage({ query, driverMode = false }: { query: URLSearchParams; driverMode?: boolean }) {
  const named = (...keys: string[]) => keys.map(key => query.get(key)?.trim()).find(Boolean) ?? ''
  const id = named('chatId', 'conversationId')
  const orderId = named('orderId', 'order_id')

  if (id) return <Conversation key={id} id={id} driverMode={driverMode} />
  if (driverMode) return orderId ? <DriverOrderChat orderId={orderId} /> : <ChatInbox driverMode />
  if (!orderId && !named('listingId', 'organizationId')) return <ChatInbox driverMode={false} />
  const topic = {
    orderId,
    listingId: named('listingId'),
    organizationId: named('organizationId'),
    listingTitle: named('listingTitle') || 'استفسار عن قطعة',
    providerName: named('providerName') || 'مزود',
    providerTypeLabel: named('providerTypeLabel') || 'مزود',
    serviceLabel: named('serviceLabel') || 'خدمة غير محددة',
  }
  return <OpeningChat topic={topic} />
}

function OpeningChat({ topic }: { topic: ChatTopic }) {
  const opened = usePageData(openedConversationQuery(topic))
  const chat = opened.data
  useEffect(() => {
    if (!chat) return
    queryClient.setQueryData(conversationQuery(chat.id).queryKey, chat)
    go(addressOf('/customer/chat', { chatId: chat.id }), { replace: true })
  }, [chat])

  return (
    <AppScaffold title="محادثة العميل" bleed bottomNavigation={false}>
      <ConversationState of={opened} errorTitle="تعذر فتح المحادثة" onBack={() => backToInbox('/customer/chat')}>
        {() => null}
      </ConversationState>
    </AppScaffold>
  )
}

/** A driver cannot begin a conversation: the inbox shows unless the order has one. */
function DriverOrderChat({ orderId }: { orderId: string }) {
  const inbox = usePageData(driverInboxQuery())
  const chatId = inbox.data?.conversations.find(chat => chat.orderId === orderId)?.id
  const isKnown = !!chatId || (!!inbox.data && !inbox.reloading && !inbox.error)
  useEffect(() => {
    if (isKnown) go(addressOf('/driver/chat', { chatId }), { replace: true })
  }, [isKnown, chatId])
  return <ChatInbox driverMode />
}
