import { formatDate } from '@/core/time/time'
import { chatKeys } from '@/data/chat/chat-queries'
import { workshopExtendedRepository as repository } from '@/data/workshop/sections/extended-repository'
import { sectionLabel } from '@/data/workshop/sections/labels'
import type { WorkshopChat } from '@/data/workshop/sections/section-records'
import { workshopChatQuery } from '@/data/workshop/sections/sections-queries'
import { hiddenWhenLow } from '@/features/shared/chat/parts/chat-header'
import { ConversationState } from '@/features/shared/chat/parts/conversation-state'
import { useOpenConversation } from '@/features/shared/chat/parts/use-open-conversation'
import { Composer } from '@/shell/chat/composer'
import { MessageList } from '@/shell/chat/message-list'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { choose } from '@/ui/dialogs/choose'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import ToolIcon from '~icons/material-symbols/build-outline-rounded'
import ExpandIcon from '~icons/material-symbols/expand-more-rounded'
import { useAttachmentDownload } from '../sections/use-attachment-download'
import { useOrderLink } from '../sections/use-order-link'

export function WorkshopChatDetailPage({ chatId }: { chatId: string }) {
  const page = usePageData(workshopChatQuery(chatId), { every: 20_000 })
  const download = useAttachmentDownload('تعذر تنزيل المرفق: ')
  const fromOthers = page.data?.messages.filter(message => !message.mine)
  useOpenConversation(page, {
    id: page.data?.number,
    count: fromOthers?.length ?? 0,
    markRead: () => repository.markChatRead(chatId),
  })

  return (
    <DashboardShell title="المحادثة" bleed bottomNavigation={false} onRefresh={page.reload}>
      <ConversationState of={page} errorTitle="تعذر تحميل المحادثة">
        {chat => (
          <>
            <ChatFacts chatId={chatId} chat={chat} />
            <MessageList
              messages={chat.messages.map(({ createdAt, ...message }) => ({
                ...message,
                time: createdAt && formatDate(createdAt, 'yyyy-MM-dd HH:mm'),
              }))}
              onOpenFile={download}
            />
            <Composer
              draftKey={`workshop-chat-${chatId}`}
              hint="اكتب رسالة"
              stale={chatKeys}
              send={(text, files, stamp) =>
                repository.sendChatMessage(
                  chatId,
                  text,
                  files.map(file => file.id),
                  stamp,
                )
              }
              attach={{
                purpose: 'CHAT_ATTACHMENT',
                resourceType: 'WORKSHOP_CONVERSATION',
                resourceId: chatId,
                max: 4,
                label: 'إرفاق صورة أو PDF',
              }}
            />
          </>
        )}
      </ConversationState>
    </DashboardShell>
  )
}

const statusSteps = [
  { value: 'OPEN', label: 'فتح' },
  { value: 'IN_PROGRESS', label: 'قيد المتابعة' },
  { value: 'WAITING_CUSTOMER', label: 'بانتظار العميل' },
  { value: 'RESOLVED', label: 'تم الحل' },
  { value: 'CLOSED', label: 'إغلاق' },
]

function ChatFacts({ chatId, chat }: { chatId: string; chat: WorkshopChat }) {
  const order = useOrderLink()(chat.orderId)
  const setStatus = useAction((status: string) => repository.updateChatStatus(chatId, status, chat.status), {
    stale: chatKeys,
  })

  async function chooseStatus() {
    const status = await choose({ title: 'حالة المحادثة', options: statusSteps, selected: chat.status })
    if (status) await setStatus.run(status)
  }

  const facts = [`العميل: ${chat.customer || '—'}`, chat.branch && `الفرع: ${chat.branch}`]
  return (
    <div className="flex shrink-0 flex-wrap items-center gap-2 border-b border-line bg-surface px-4 py-2">
      <div className="min-w-0 flex-[1_1_18rem]">
        <h2 className="leading-snug font-bold">{isolate(chat.subject || 'محادثة مرتبطة بخدمة الورشة')}</h2>
        <p className={`text-xs text-muted ${hiddenWhenLow}`}>
          <Joined parts={facts.filter(Boolean)} />
          {chat.vehicle && (
            <>
              {' • '}
              <span className="inline-block max-w-full">
                السيارة: <bdi>{chat.vehicle}</bdi>
              </span>
            </>
          )}
        </p>
      </div>
      <div className={`flex flex-wrap gap-2 ${hiddenWhenLow}`}>
        <AppButton
          small
          tone="soft"
          icon={ExpandIcon}
          label={`الحالة: ${sectionLabel(chat.status)}`}
          busy={setStatus.busy}
          onPress={chooseStatus}
        />
        {order && <AppButton small outlined icon={ToolIcon} label="فتح أمر الصيانة" href={order} />}
      </div>
    </div>
  )
}
