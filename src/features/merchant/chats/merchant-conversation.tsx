import { useState } from 'react'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { formatDate } from '@/core/time/time'
import { chatKeys } from '@/data/chat/chat-queries'
import { merchantChatPolicy, ticketStatusLabel } from '@/data/merchant/support-tickets/merchant-chat-labels'
import type { MerchantChatMessage, MerchantChatTicket } from '@/data/merchant/support-tickets/merchant-chat-models'
import { merchantChatQuery } from '@/data/merchant/support-tickets/merchant-chats-queries'
import { chatNotFound, merchantChatsRepository } from '@/data/merchant/support-tickets/merchant-chats-repository'
import { backToInbox, ChatHeader, ChatPolicyBanner } from '@/features/shared/chat/parts/chat-header'
import { ConversationState } from '@/features/shared/chat/parts/conversation-state'
import { useOpenConversation } from '@/features/shared/chat/parts/use-open-conversation'
import { Composer } from '@/shell/chat/composer'
import type { ShownMessage } from '@/shell/chat/message-bubble'
import { MessageList } from '@/shell/chat/message-list'
import { fileUrlOf } from '@/shell/files/file-card'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { useSearch } from '@/shell/lists/use-search'
import { usePageData } from '@/shell/page/use-page-data'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppSearchField } from '@/ui/fields/app-search-field'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import SearchOffIcon from '~icons/material-symbols/search-off-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import { useTicketActions } from './use-ticket-actions'

const back = () => backToInbox('/merchant/customer-chats')

/** The server wants a text with every message, so a message of files alone has this one. */
const onlyAttachment = 'مرفق'

export function MerchantConversation({ ticketId }: { ticketId: string }) {
  const page = usePageData(merchantChatQuery(ticketId), { every: 30_000 })
  useOpenConversation(page, { id: ticketId, count: page.data?.messages.filter(one => !one.isMine).length ?? 0 })
  return (
    <DashboardShell title="محادثات العملاء" bleed bottomNavigation={false} onRefresh={page.reload}>
      <ConversationState
        of={page}
        errorTitle={page.error?.message === chatNotFound ? 'المحادثة غير متاحة' : 'تعذر فتح المحادثة'}
        onBack={back}
      >
        {ticket => <ConversationDetails ticketId={ticketId} ticket={ticket} />}
      </ConversationState>
    </DashboardShell>
  )
}

function ConversationDetails({ ticketId, ticket }: { ticketId: string; ticket: MerchantChatTicket }) {
  const { mayManage, actionsOf } = useTicketActions()
  const [search, setSearch] = useState<string | null>(null)
  const found = new Set(
    useSearch(ticket.messages, search ?? '', one => [one.message, one.senderName, one.attachmentName]),
  )
  const policy = merchantChatPolicy(ticket)
  const about = [ticket.orderNumber && `طلب ${ticket.orderNumber}`, ticket.productName]

  const reply = (text: string, [file]: readonly SecureUploadedFile[], stamp: string) =>
    merchantChatsRepository.addMerchantTicketMessage(
      ticketId,
      {
        message: text || onlyAttachment,
        attachmentUrl: file && fileUrlOf({ id: file.id }),
        attachmentName: file?.fileName,
        attachmentMimeType: file?.mimeType,
      },
      stamp,
    )

  return (
    <>
      <ChatHeader
        icon={PersonIcon}
        title={ticket.customerName}
        lines={[about.filter(Boolean).join(' • '), ticketStatusLabel(ticket.status)].filter(Boolean)}
        onBack={back}
        menu={actionsOf(ticket, { inProgress: ticket.canSend })}
      >
        <AppIconButton
          small
          icon={search === null ? SearchIcon : SearchOffIcon}
          label={search === null ? 'بحث داخل المحادثة' : 'إغلاق البحث'}
          onPress={() => setSearch(search === null ? '' : null)}
        />
      </ChatHeader>
      {search !== null && (
        <div className="bg-surface p-2">
          <AppSearchField
            compact
            autoFocus
            hint="ابحث في الرسائل أو اسم المرسل أو المرفق"
            value={search}
            onChange={setSearch}
          />
        </div>
      )}
      <ChatPolicyBanner {...policy} />
      <MessageList
        messages={ticket.messages.map((one, index) => ({ ...shownMessage(one, index), hidden: !found.has(one) }))}
        empty={search?.trim() ? 'لا توجد رسائل مطابقة للبحث' : 'لا توجد رسائل بعد — ابدأ الرد من الأسفل'}
      />
      <Composer
        draftKey={`merchant-chat-${ticketId}`}
        send={reply}
        failed="تعذر إرسال الرد: "
        stale={chatKeys}
        locked={policy.locked || (!mayManage && 'للقراءة فقط')}
        attach={{
          purpose: 'MERCHANT_CHAT_ATTACHMENT',
          resourceType: 'MERCHANT_DIRECT_CHAT',
          resourceId: ticketId,
          max: 1,
        }}
      />
    </>
  )
}

function shownMessage(message: MerchantChatMessage, index: number): ShownMessage {
  const { attachmentUrl: url, attachmentName: fileName, attachmentMimeType: mimeType } = message
  return {
    id: message.id || `#${index}`,
    mine: message.isMine,
    sender: message.isMine ? null : message.senderName,
    text: url && message.message === onlyAttachment ? null : message.message,
    time: message.createdAt && formatDate(message.createdAt, 'yyyy/MM/dd HH:mm'),
    read: message.isRead,
    files: url ? [{ url, fileName, mimeType }, ...message.furtherAttachments] : [],
  }
}
