import { useEffect, useState } from 'react'
import { go } from '@/core/routes/go'
import { watchPage } from '@/core/routes/watch-page'
import { useAuth } from '@/data/auth/auth-controller'
import { appNotificationsInbox } from '@/data/notifications/inbox'
import type { AppNotificationItem } from '@/data/notifications/notification-models'
import { afterWrite } from '@/data/query/query-client'
import { failureMessage } from '@/data/query/run-write'
import { AppNotificationRouteResolver } from '@/shell/alerts/notification-route-resolver'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { PageState } from '@/shell/page/page-state'
import { waitQuietly } from '@/shell/saving/waiting'
import { AppButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import { Spinner } from '@/ui/feedback/spinner'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppChip } from '@/ui/fields/toggles'
import { NearScreen } from '@/ui/layout/near-screen'
import { AppList } from '@/ui/lists/app-list'
import AllReadIcon from '~icons/material-symbols/done-all-rounded'
import ReadIcon from '~icons/material-symbols/mark-email-read-outline-rounded'
import UnreadIcon from '~icons/material-symbols/mark-email-unread-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import SyncIcon from '~icons/material-symbols/sync-rounded'
import { categoryChoices } from './notification-categories'
import { NotificationTile } from './notification-tile'
import { type FurtherPage, useInbox } from './use-inbox'

const loadFailed = 'تعذر تحديث الإشعارات الآن. يمكنك المحاولة مجددًا.'
const showError = (error: unknown) => showSnack(failureMessage(error), { tone: 'danger' })

export function UnifiedNotificationsPage({ title, area }: { title: string; area?: AppNavigationArea }) {
  const auth = useAuth(state => state)
  const filters = useFilters('notifications', { category: 'ALL', unreadOnly: false })
  const { category, unreadOnly } = filters.values
  const { page, more } = useInbox(auth, filters.values)
  const inbox = page.data

  const [isStillHere] = useState(watchPage)
  function open(item: AppNotificationItem) {
    // The list stays on screen until the next page has loaded, and so takes the second tap of two.
    if (!isStillHere()) return
    // The page opens at once, and never with what was kept of it before this news.
    if (!item.isRead) afterWrite()
    appNotificationsInbox.markRead(item, waitQuietly).catch(() => {})
    const target = AppNotificationRouteResolver.resolve(item, auth)
    if (target !== location.pathname) go(target)
  }
  const markAllRead = () => appNotificationsInbox.markAllRead(auth, category, waitQuietly).catch(showError)

  const empty = unreadOnly ? (
    <AppEmptyState
      icon={ReadIcon}
      title="لا توجد إشعارات غير مقروءة"
      message="رائع، تمت مراجعة جميع التنبيهات الحالية."
    />
  ) : (
    <AppEmptyState
      icon={BellIcon}
      title="لا توجد إشعارات بعد"
      message="ستظهر هنا تحديثات الطلبات والرسائل والاعتمادات."
    />
  )
  return (
    <AppScaffold title={title} area={area} onRefresh={page.reload} refreshLabel="تحديث">
      <div className="mb-3 grid grid-cols-1 gap-2">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <dl className="flex flex-[1_1_20rem] flex-wrap gap-x-6">
            <Metric label="غير مقروء" value={inbox?.unreadCount} highlighted={Boolean(inbox?.unreadCount)} />
            <Metric label="إجمالي الإشعارات" value={inbox?.totalCount} />
          </dl>
          <AppChip
            icon={UnreadIcon}
            label="غير المقروء فقط"
            selected={unreadOnly}
            onPress={() => filters.set({ unreadOnly: !unreadOnly })}
          />
          <AppButton
            small
            outlined
            icon={AllReadIcon}
            label="تحديد الكل كمقروء"
            disabled={!inbox?.unreadCount}
            onPress={markAllRead}
          />
        </div>
        <FilterChips
          label="نوع الإشعار"
          choices={categoryChoices(inbox?.categoryCounts)}
          {...filters.field('category')}
        />
      </div>
      <PageState
        of={page}
        fallback={loadFailed}
        loading={
          <AppEmptyState icon={SyncIcon} title="جارٍ مزامنة الإشعارات" message="ستظهر الإشعارات هنا بعد لحظات." />
        }
      >
        {({ items }) => (
          <>
            <AppList
              label="قائمة الإشعارات"
              rows={items}
              keyOf={item => item.id}
              cardHeight={116}
              empty={empty}
              card={item => (
                <NotificationTile
                  item={item}
                  onOpen={() => open(item)}
                  onArchive={() => appNotificationsInbox.archive(item.id, waitQuietly).catch(showError)}
                />
              )}
            />
            {more && (
              <NearScreen key={more.key} className="min-h-20">
                <ListEnd more={more} isAutomatic={items.length > 0} />
              </NearScreen>
            )}
          </>
        )}
      </PageState>
    </AppScaffold>
  )
}

function Metric({ label, value, highlighted }: { label: string; value?: number; highlighted?: boolean }) {
  return (
    <div className="flex items-baseline gap-2">
      <dt className="text-sm text-muted">{label}</dt>
      <dd className={highlighted ? 'text-lg font-bold text-danger' : 'text-lg font-bold'}>{value ?? '–'}</dd>
    </div>
  )
}

/** Fetches the next page when the person comes near. Under an empty list, which is always near, it waits for a press. */
function ListEnd({ more: { mayLoad, failed, load }, isAutomatic }: { more: FurtherPage; isAutomatic: boolean }) {
  useEffect(() => {
    if (mayLoad && isAutomatic) void load()
  }, [mayLoad, isAutomatic, load])

  return (
    <div className="grid min-h-20 place-items-center gap-2 py-4 text-sm text-muted">
      {failed && <p role="alert">{loadFailed}</p>}
      {failed || (mayLoad && !isAutomatic) ? (
        <AppButton small outlined label={failed ? 'إعادة المحاولة' : 'عرض المزيد'} onPress={() => load()} />
      ) : (
        <Spinner className="size-7 text-primary" />
      )}
    </div>
  )
}
