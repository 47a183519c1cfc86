import { useMemo, useRef } from 'react'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { formatDate } from '@/core/time/time'
import type { CustomerConversation } from '@/data/chat/chat-models'
import { chatKeys, conversationQuery } from '@/data/chat/chat-queries'
import { customerChatRepository as repository } from '@/data/chat/chat-repository'
import { chatPolicy } from '@/data/chat/chat-rules'
import { queryClient } from '@/data/query/query-client'
import { changeChatDraft, useChatDraft } from '@/shell/chat/chat-drafts'
import { Composer } from '@/shell/chat/composer'
import { MessageList } from '@/shell/chat/message-list'
import { sendMessage } from '@/shell/chat/outbox'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { usePageData } from '@/shell/page/use-page-data'
import { AppChip, AppChipRow } from '@/ui/fields/toggles'
import BoltIcon from '~icons/material-symbols/bolt-rounded'
import { ConversationHeader } from './conversation-header'
import { DeliveryAnswerButtons } from './delivery-answer-buttons'
import { backToInbox, ChatPolicyBanner, hiddenWhenLow } from './parts/chat-header'
import { ConversationState } from './parts/conversation-state'
import { useOpenConversation } from './parts/use-open-conversation'

export function Conversation({ id, driverMode }: { id: string; driverMode: boolean }) {
  const page = usePageData(conversationQuery(id, driverMode), { every: driverMode ? 20_000 : undefined })
  const fromOthers = page.data?.messages.filter(message => message.sender !== (driverMode ? 'driver' : 'customer'))
  useOpenConversation(page, {
    id: page.data?.id,
    count: fromOthers?.length ?? 0,
    markRead: () => (driverMode ? repository.markDriverRead(id) : repository.markRead(id)),
  })
  const back = () => backToInbox(driverMode ? '/driver/chat' : '/customer/chat')

  const messages = useMemo(
    () =>
      (page.data?.messages ?? []).map((message, index) => ({
        id: message.id || `#${index}`,
        mine: message.sender === (driverMode ? 'driver' : 'customer'),
        sender: message.senderName,
        text: message.text,
        time: formatDate(message.createdAt, 'yyyy/MM/dd HH:mm'),
        read: message.read,
        files: message.attachments.map(({ url, fileName, mimeType }) => ({ url, fileName, mimeType })),
      })),
    [page.data?.messages, driverMode],
  )

  return (
    <AppScaffold
      title={driverMode ? 'دردشة الطلب' : 'محادثة العميل'}
      area={driverMode ? 'driver' : undefined}
      bleed
      bottomNavigation={false}
      onRefresh={page.reload}
    >
      <ConversationState of={page} errorTitle="تعذر فتح المحادثة" onBack={back}>
        {chat => (
          <>
            <ConversationHeader chat={chat} driverMode={driverMode} onBack={back} />
            <ChatPolicyBanner {...chatPolicy(chat, driverMode)} />
            <MessageList messages={messages} />
            {!driverMode && <DeliveryQuestion chat={chat} />}
            <Writing id={id} chat={chat} driverMode={driverMode} />
          </>
        )}
      </ConversationState>
    </AppScaffold>
  )
}

function DeliveryQuestion({ chat: { orderId, deliveryConfirmation } }: { chat: CustomerConversation }) {
  if (!orderId || !deliveryConfirmation?.requiresCustomerAction) return null
  const { isDisputed, disputeReason } = deliveryConfirmation
  return (
    <div className="grid shrink-0 justify-center gap-2 border-t border-line bg-surface p-3 text-center">
      <p className="font-bold">{isDisputed ? 'هل وصل الطلب إليك بعد فتح البلاغ؟' : 'هل تم توصيل المنتج وتسليمه لك؟'}</p>
      {disputeReason.trim() && <p className="text-sm text-muted">{`سبب البلاغ: ${disputeReason}`}</p>}
      <DeliveryAnswerButtons orderId={orderId} isDisputed={isDisputed} />
    </div>
  )
}

const driverQuestions = [
  'أنا في طريقي إليك',
  'وصلت إلى الموقع المحدد',
  'تعذر الوصول، يرجى توضيح الموقع',
  'سأتواصل معك هاتفيًا',
]
const customerQuestions = [
  'هل هذه القطعة متوافقة مع سيارتي؟',
  'هل السعر يشمل التوصيل؟',
  'متى يمكن توفير القطعة؟',
  'هل التركيب متاح لهذه القطعة؟',
]

/** Two taps that come this close together are meant as one. */
const doubleTap = 700

function Writing({ id, chat, driverMode }: { id: string; chat: CustomerConversation; driverMode: boolean }) {
  const draftKey = `${driverMode ? 'driver' : 'customer'}-chat-${id}`
  const { files } = useChatDraft(draftKey)

  async function send(text: string, attachments: readonly SecureUploadedFile[], stamp: string) {
    const message = { conversationId: id, text, attachments, stamp }
    const answer = await (driverMode ? repository.addDriverMessage(message) : repository.addMessage(message))
    // The answer holds the new message, which spares the wait for the reload.
    if (answer.id === chat.id && answer.messages.length)
      queryClient.setQueryData(conversationQuery(id, driverMode).queryKey, shown => shown && answer)
  }

  const lastTap = useRef({ question: '', at: 0 })

  /** Takes the waiting files along, and leaves the typed text alone. */
  function ask(question: string) {
    const before = lastTap.current
    lastTap.current = { question, at: performance.now() }
    if (question === before.question && lastTap.current.at - before.at < doubleTap) return
    void sendMessage(draftKey, { text: question, files })
    changeChatDraft(draftKey, () => ({ files: [] }))
  }

  return (
    <>
      {chat.canReply && (
        <div className={`shrink-0 overflow-hidden px-4 pb-1 ${hiddenWhenLow}`}>
          <AppChipRow label="رسائل سريعة">
            {(driverMode ? driverQuestions : customerQuestions).map(question => (
              <AppChip key={question} icon={BoltIcon} label={question} onPress={() => ask(question)} />
            ))}
          </AppChipRow>
        </div>
      )}
      <Composer
        draftKey={draftKey}
        send={send}
        stale={chatKeys}
        locked={chatPolicy(chat, driverMode).locked}
        attach={{
          purpose: 'CHAT_ATTACHMENT',
          resourceType: 'CUSTOMER_CHAT_DRAFT',
          resourceId: chat.id,
          max: 4,
          tooMany: 'يمكن إرفاق أربعة ملفات كحد أقصى',
          failed: 'تعذر رفع المرفق بأمان: ',
        }}
      />
    </>
  )
}
