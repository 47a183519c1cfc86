import { normalizeDigits } from '@/core/phone/yemen-phone'
import { addressOf } from '@/core/routes/address'
import type { ChatSender, CustomerConversation } from '@/data/chat/chat-models'
import { customerInboxQuery, driverInboxQuery } from '@/data/chat/chat-queries'
import { chatVisualState, compactChatTime, shortChatId, visibleDriverConversations } from '@/data/chat/chat-rules'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppChip, AppChipRow } from '@/ui/fields/toggles'
import { useSettled } from '@/ui/fields/use-settled'
import { AppList } from '@/ui/lists/app-list'
import { useNow } from '@/ui/use-now'
import LiveIcon from '~icons/material-symbols/bolt-rounded'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import WaitIcon from '~icons/material-symbols/schedule-send-outline-rounded'
import SearchOffIcon from '~icons/material-symbols/search-off-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import DoneIcon from '~icons/material-symbols/task-alt-rounded'
import ConfirmIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { ChatTile } from './parts/chat-tile'

const customerTexts = {
  title: 'محادثاتي',
  heading: 'محادثاتك مع المتاجر والدعم',
  subtitle: 'تابع المحادثات والردود من مكان واحد.',
  hint: 'ابحث في المحادثات',
  list: 'المحادثات',
  statuses: { ALL: 'الكل', OPEN: 'مفتوحة', PENDING: 'بانتظار رد', RESOLVED: 'محلولة', CLOSED: 'مغلقة' },
  empty: {
    title: 'لا توجد محادثات بعد',
    message: 'ابدأ محادثة من صفحة المنتج أو الطلب أو الدعم.',
    actionLabel: 'ابحث عن قطع',
    actionHref: '/marketplace/search',
  },
} as const

const driverTexts = {
  title: 'دردشات طلباتي',
  heading: undefined,
  subtitle: 'تواصل سريع مع العميل والمتجر لكل طلب مسند إليك.',
  hint: 'ابحث برقم الطلب أو المنتج أو آخر رسالة',
  list: 'محادثات الطلبات المسندة إليك',
  statuses: { ALL: 'الكل', ACTIVE: 'متاحة للرد', WAITING: 'تحتاج متابعة', READ_ONLY: 'للقراءة فقط', CLOSED: 'مكتملة' },
  empty: { title: 'لا توجد محادثات توصيل بعد', message: 'ستظهر هنا محادثات الطلبات المسندة إليك من المتاجر.' },
} as const

/** The server filters a customer's inbox; a driver's is filtered here. */
export function ChatInbox({ driverMode }: { driverMode: boolean }) {
  const texts = driverMode ? driverTexts : customerTexts
  const filters = useFilters(driverMode ? 'driver-chats' : 'customer-chats', {
    q: '',
    status: 'ALL',
    unreadOnly: false,
  })
  const { q, status, unreadOnly } = filters.values
  const query = useSettled(normalizeDigits(q), 400)
  const inbox = usePageData(driverMode ? driverInboxQuery() : customerInboxQuery({ query, status, unreadOnly }), {
    every: driverMode ? 20_000 : undefined,
    on: anyEvent,
  })
  const found = useSearch(inbox.data?.conversations, driverMode ? q : '', chat => [
    ...[chat.title, chat.providerName, chat.providerTypeLabel, chat.serviceLabel, chat.orderId, chat.driverName],
    ...[chat.status, chat.chatMode, chat.lastMessage?.text],
  ])
  // After midnight the times of the evening are yesterday's.
  const now = useNow()
  const shown = driverMode ? visibleDriverConversations(found, status, unreadOnly) : found

  return (
    <AppScaffold title={texts.title} area={driverMode ? 'driver' : undefined} onRefresh={inbox.reload}>
      <AppCommerceHero
        title={texts.heading}
        subtitle={texts.subtitle}
        trailing={driverMode && <AppCardStatus label="مباشر" icon={LiveIcon} tone="success" />}
        className="mb-3"
      >
        <AppHeroFigures
          figures={[
            [inbox.data?.total ?? '—', 'الكل'],
            [inbox.data?.openCount ?? '—', 'نشطة'],
            [inbox.data?.unreadCount ?? '—', 'غير مقروءة'],
            [inbox.data?.waitingReplyCount ?? '—', 'تحتاج متابعة'],
          ]}
        />
      </AppCommerceHero>
      <FilterBar filters={filters} hint={texts.hint}>
        <AppChipRow label="حالة المحادثة">
          {Object.entries(texts.statuses).map(([key, label]) => (
            <AppChip key={key} label={label} selected={key === status} onPress={() => filters.set({ status: key })} />
          ))}
          <AppChip
            label="غير مقروءة فقط"
            selected={unreadOnly}
            onPress={() => filters.set({ unreadOnly: !unreadOnly })}
          />
        </AppChipRow>
      </FilterBar>
      <PageState of={inbox} errorTitle="تعذر تحميل المحادثات" stale="تعذر تحديث المحادثات، تم إبقاء آخر بيانات محفوظة.">
        {({ conversations }) => (
          <>
            {conversations.length > 0 && (
              <p className="mb-2 flex justify-between text-sm text-muted">
                <span className="font-bold">{texts.list}</span>
                <span>{`${shown.length} من ${conversations.length}`}</span>
              </p>
            )}
            <AppList
              label={texts.list}
              rows={shown}
              keyOf={chat => chat.id}
              card={chat => <ConversationTile chat={chat} driverMode={driverMode} now={now} />}
              empty={
                filters.active ? (
                  <NoChatResults reset={filters.clear} />
                ) : (
                  <AppEmptyState icon={ChatIcon} {...texts.empty} />
                )
              }
            />
          </>
        )}
      </PageState>
    </AppScaffold>
  )
}

const NoChatResults = ({ reset }: { reset: () => void }) => (
  <AppEmptyState
    icon={SearchOffIcon}
    title="لا توجد محادثات مطابقة"
    message="غيّر كلمة البحث أو أزل الفلاتر لعرض جميع دردشات الطلبات."
    actionLabel="إظهار كل المحادثات"
    onAction={reset}
  />
)

const icons = {
  support: SupportIcon,
  done: DoneIcon,
  confirm: ConfirmIcon,
  lock: LockIcon,
  wait: WaitIcon,
  chat: ChatIcon,
}

const senders: Record<ChatSender, string> = {
  customer: 'العميل',
  provider: 'المتجر',
  driver: 'الموصل',
  support: 'الدعم',
  system: 'النظام',
}

interface ConversationTileProps {
  chat: CustomerConversation
  driverMode: boolean
  now: Date
}

function ConversationTile({ chat, driverMode, now }: ConversationTileProps) {
  const { label, tone, icon } = chatVisualState(chat)
  const last = chat.lastMessage
  const sender = last && (driverMode && last.sender === 'driver' ? 'أنت' : senders[last.sender])
  return (
    <ChatTile
      href={addressOf(driverMode ? '/driver/chat' : '/customer/chat', { chatId: chat.id, from: 'inbox' })}
      icon={icons[icon]}
      tone={tone}
      title={chat.title.trim() || 'طلب توصيل'}
      subtitle={chat.providerName.trim()}
      time={chat.updatedAt && compactChatTime(chat.updatedAt, now)}
      unread={chat.unreadCount}
      preview={last ? `${sender}: ${last.text.trim() || 'مرفق'}` : 'لا توجد رسائل بعد — افتح الدردشة لبدء التواصل.'}
      badges={[
        chat.orderId && { label: `#${shortChatId(chat.orderId)}`, icon: ReceiptIcon, tone: 'info' },
        { label, tone },
      ]}
    />
  )
}
