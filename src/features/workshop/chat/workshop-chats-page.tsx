import { addressOf } from '@/core/routes/address'
import { formatDay } from '@/core/time/dates'
import { sectionLabel } from '@/data/workshop/sections/labels'
import type { WorkshopChat } from '@/data/workshop/sections/section-records'
import { workshopChatsQuery } from '@/data/workshop/sections/sections-queries'
import { ChatTile } from '@/features/shared/chat/parts/chat-tile'
import { useFilters } from '@/shell/lists/use-filters'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppList } from '@/ui/lists/app-list'
import ForumIcon from '~icons/material-symbols/forum-outline-rounded'
import { BranchFilter, FilterRow, StatusFilter } from '../sections/section-filters'
import { SectionPage } from '../sections/section-page'

const statuses = ['OPEN', 'IN_PROGRESS', 'WAITING_CUSTOMER', 'RESOLVED', 'CLOSED']

const tileOf = (chat: WorkshopChat) => (
  <ChatTile
    href={addressOf('/workshop/chats/:id', { id: chat.id })}
    icon={ForumIcon}
    tone={chat.unreadCount ? 'primary' : 'neutral'}
    title={chat.subject || 'محادثة خدمة'}
    time={formatDay(chat.updatedAt)}
    unread={chat.unreadCount}
    preview={chat.customer}
    badges={[
      chat.status && { label: sectionLabel(chat.status), tone: chat.status === 'OPEN' ? 'primary' : 'neutral' },
      chat.orderNumber && { label: `أمر: ${chat.orderNumber}` },
    ]}
  />
)

export function WorkshopChatsPage() {
  const filters = useFilters('workshop-chats', { status: '', branchId: '' })
  const page = usePageData(workshopChatsQuery(filters.values), { on: anyEvent })
  return (
    <SectionPage
      title="محادثات الورشة"
      subtitle="المحادثات المرتبطة بالعملاء وأوامر الصيانة"
      icon={ForumIcon}
      of={page}
      filters={
        <FilterRow filters={filters}>
          <StatusFilter codes={statuses} {...filters.field('status')} />
          <BranchFilter {...filters.field('branchId')} />
        </FilterRow>
      }
    >
      {(chats, empty) => <AppList label="المحادثات" rows={chats} keyOf={chat => chat.id} card={tileOf} empty={empty} />}
    </SectionPage>
  )
}
