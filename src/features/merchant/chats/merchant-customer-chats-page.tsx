import { normalizeDigits } from '@/core/phone/yemen-phone'
import { addressOf } from '@/core/routes/address'
import { choicesOf } from '@/core/texts/labels'
import { compactChatTime } from '@/data/chat/chat-rules'
import {
  ticketStatusLabel,
  ticketStatusLabels,
  ticketSummary,
} from '@/data/merchant/support-tickets/merchant-chat-labels'
import type { MerchantChatTicket } from '@/data/merchant/support-tickets/merchant-chat-models'
import { merchantChatsQuery } from '@/data/merchant/support-tickets/merchant-chats-queries'
import { categoryLabel, priorityLabel } from '@/data/support/support-labels'
import { ChatTile } from '@/features/shared/chat/parts/chat-tile'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { AppEmptyState } from '@/ui/feedback/states'
import { useSettled } from '@/ui/fields/use-settled'
import { AppActions, type RowActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { useNow } from '@/ui/use-now'
import ForumIcon from '~icons/material-symbols/forum-outline-rounded'
import UnreadIcon from '~icons/material-symbols/mark-chat-unread-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import { SummaryLine } from '../summary-line'
import { MerchantConversation } from './merchant-conversation'
import { useTicketActions } from './use-ticket-actions'

/** An open conversation has an address of its own, so it is still open when the phone's camera has closed the app. */
export function MerchantCustomerChatsPage({ query }: { query: URLSearchParams }) {
  const ticketId = query.get('chatId') || query.get('conversationId')
  return ticketId ? <MerchantConversation key={ticketId} ticketId={ticketId} /> : <MerchantInbox />
}

const statuses = [{ value: '', label: 'كل الحالات' }, ...choicesOf(ticketStatusLabels)]

function MerchantInbox() {
  const filters = useFilters('merchant-chats', { q: '', status: '' })
  const query = useSettled(normalizeDigits(filters.values.q), 400)
  const inbox = usePageData(merchantChatsQuery({ query, status: filters.values.status }), {
    on: anyEvent,
  })
  const { actionsOf } = useTicketActions()
  const now = useNow()

  return (
    <DashboardShell
      title="محادثات العملاء"
      subtitle="إدارة محادثات العملاء والردود والمرفقات المرتبطة بالطلبات والمنتجات."
      onRefresh={inbox.reload}
    >
      <div className="mb-2">
        <SummaryLine
          title="أرقام المحادثات"
          figures={[
            [inbox.data?.tickets.length ?? '—', 'المحادثات'],
            [inbox.data?.unreadCount ?? '—', 'غير مقروءة'],
            [inbox.data?.waitingCustomerCount ?? '—', 'بانتظار التاجر'],
            [inbox.data?.resolvedCount ?? '—', 'محلولة'],
          ]}
        />
      </div>
      <FilterBar filters={filters} hint="بحث برقم الطلب، العميل، الهاتف أو الرسالة" found={inbox.data?.tickets.length}>
        <FilterChips label="حالة المحادثة" choices={statuses} {...filters.field('status')} />
      </FilterBar>
      <PageState of={inbox} errorTitle="تعذر تحميل المحادثات">
        {({ tickets }) => (
          <AppList
            label="المحادثات"
            rows={tickets}
            keyOf={ticket => ticket.ticketId}
            card={ticket => <TicketCard ticket={ticket} actions={actionsOf(ticket)} now={now} />}
            empty={
              filters.active ? (
                <NothingFound />
              ) : (
                <AppEmptyState
                  icon={ForumIcon}
                  title="لا توجد محادثات"
                  message="ستظهر هنا محادثات العملاء المباشرة المرتبطة بمتجرك."
                />
              )
            }
          />
        )}
      </PageState>
    </DashboardShell>
  )
}

interface TicketCardProps {
  ticket: MerchantChatTicket
  actions: RowActions
  now: Date
}

function TicketCard({ ticket, actions, now }: TicketCardProps) {
  const { subject, unreadCount, productName, orderNumber, category } = ticket
  const href = addressOf('/merchant/customer-chats', { chatId: ticket.ticketId, from: 'inbox' })
  const copy = { label: 'نسخ البيانات', onPress: () => copyAndSay(ticketSummary(ticket), 'تم نسخ البيانات') }
  return (
    <ChatTile
      href={href}
      icon={unreadCount ? UnreadIcon : PersonIcon}
      tone={unreadCount ? 'primary' : 'neutral'}
      title={subject}
      subtitle={`${ticket.customerName} • ${ticketStatusLabel(ticket.status)}`}
      time={ticket.updatedAt && compactChatTime(ticket.updatedAt, now)}
      unread={unreadCount}
      preview={ticket.lastMessage}
      badges={[
        { label: priorityLabel(ticket.priority), tone: ticket.isUrgent ? 'error' : 'neutral' },
        productName !== subject && productName && { label: productName },
        orderNumber && { label: `طلب ${orderNumber}` },
        category && { label: categoryLabel(category) },
      ]}
      menu={<AppActions shown={0} actions={[{ label: 'فتح المحادثة', href }, ...actions, copy]} />}
    />
  )
}
