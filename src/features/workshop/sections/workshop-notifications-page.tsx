import { go } from '@/core/routes/go'
import { formatDay } from '@/core/time/dates'
import { runWrite } from '@/data/query/run-write'
import { workshopExtendedRepository as repository } from '@/data/workshop/sections/extended-repository'
import { sectionLabel } from '@/data/workshop/sections/labels'
import type { WorkshopNotification } from '@/data/workshop/sections/section-records'
import { workshopNotificationsQuery } from '@/data/workshop/sections/sections-queries'
import { useFilters } from '@/shell/lists/use-filters'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import DoneAllIcon from '~icons/material-symbols/done-all-rounded'
import BellIcon from '~icons/material-symbols/notifications-active-outline-rounded'
import { FilterRow, StatusFilter } from './section-filters'
import { SectionPage } from './section-page'

const stale = [['notifications']]

const columns: Columns<WorkshopNotification> = [
  { title: 'الإشعار', cell: one => one.title, note: one => one.text },
  { title: 'التاريخ', cell: one => formatDay(one.createdAt) },
  {
    title: 'الحالة',
    cell: ({ status }) =>
      status && <AppCardStatus label={sectionLabel(status)} tone={status === 'UNREAD' ? 'primary' : 'neutral'} />,
    onCard: 'corner',
  },
]

export function WorkshopNotificationsPage() {
  const filters = useFilters('workshop-notifications', { status: '' })
  const page = usePageData(workshopNotificationsQuery(filters.values), { on: anyEvent })
  const opens = useOpens()
  const read = useAction((id: string) => repository.markNotificationRead(id), { stale })
  const archive = useAction((id: string) => repository.archiveNotification(id), { stale })
  const readAll = useAction(() => repository.markAllNotificationsRead(), { stale })

  function open({ id, status, target }: WorkshopNotification) {
    // The page that it leads to neither waits for the mark nor depends on it.
    if (status === 'UNREAD') runWrite(() => repository.markNotificationRead(id), { stale }).catch(() => {})
    if (target && opens(target)) go(target)
  }

  return (
    <SectionPage
      title="إشعارات الورشة"
      subtitle="إشعارات الورشة الحالية ضمن الفروع المسموحة فقط"
      icon={BellIcon}
      of={page}
      filters={
        <FilterRow filters={filters}>
          <StatusFilter codes={['UNREAD', 'READ', 'ARCHIVED']} {...filters.field('status')} />
          <AppButton
            small
            outlined
            icon={DoneAllIcon}
            label="تعليم الكل كمقروء"
            busy={readAll.busy}
            onPress={() => readAll.run()}
            className="flex-none!"
          />
        </FilterRow>
      }
    >
      {(notifications, empty) => (
        <AppList
          label="الإشعارات"
          rows={notifications}
          keyOf={one => one.id}
          columns={columns}
          onOpen={open}
          empty={empty}
          actions={({ id, status }) => [
            status === 'UNREAD' && { label: 'مقروء', onPress: () => read.run(id), busy: read.busyWith(id) },
            status !== 'ARCHIVED' && { label: 'أرشفة', onPress: () => archive.run(id), busy: archive.busyWith(id) },
          ]}
        />
      )}
    </SectionPage>
  )
}
