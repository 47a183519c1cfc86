import { formatDate } from '@/core/time/time'
import { statusPill, ticketAuthor } from '@/data/support/support-labels'
import { ticketDetailsQuery, ticketKeys } from '@/data/support/support-queries'
import { supportRepository } from '@/data/support/support-repository'
import { Composer } from '@/shell/chat/composer'
import { MessageList } from '@/shell/chat/message-list'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { SectionTitle } from '@/ui/layout/section-title'
import { ConversationState } from '../chat/parts/conversation-state'

export function TicketDetailsPage({ ticketId, manageMode = false }: { ticketId: string; manageMode?: boolean }) {
  const details = usePageData(ticketDetailsQuery(ticketId), { on: anyEvent })
  return (
    <AppScaffold title="تفاصيل التذكرة" bleed bottomNavigation={false} onRefresh={details.reload}>
      <ConversationState of={details}>
        {({ subject, ticketNumber, status, messages }) => (
          <>
            <div className="border-b border-line bg-surface px-4 py-2">
              <SectionTitle
                title={subject}
                subtitle={ticketNumber}
                trailing={status && <AppCardStatus {...statusPill(status)} />}
              />
            </div>
            <MessageList
              messages={messages.map(({ messageType, body, createdAt }, index) => ({
                id: String(index),
                mine: ticketAuthor(messageType).side === (manageMode ? 'desk' : 'asker'),
                sender: ticketAuthor(messageType).label,
                text: body,
                time: createdAt && formatDate(createdAt, 'yyyy/MM/dd HH:mm'),
              }))}
            />
            <Composer
              draftKey={`ticket-${ticketId}`}
              hint="رسالة جديدة"
              send={(text, _files, stamp) => supportRepository.addTicketMessage(ticketId, text, stamp)}
              stale={ticketKeys}
            />
          </>
        )}
      </ConversationState>
    </AppScaffold>
  )
}
