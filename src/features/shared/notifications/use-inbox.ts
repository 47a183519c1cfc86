import { useInfiniteQuery } from '@tanstack/react-query'
import { useEffect, useMemo, useRef } from 'react'
import { useStore } from 'zustand'
import type { AuthState } from '@/data/auth/auth-state'
import { appNotificationsInbox, type Inbox, inboxOf } from '@/data/notifications/inbox'
import { type InboxFilter, notificationsInboxQuery } from '@/data/notifications/notification-queries'
import { useFrameBadges } from '@/shell/frame/frame-badges'
import { anyEvent, useReloading } from '@/shell/page/reloading'
import type { PageData } from '@/shell/page/use-page-data'

export function useInbox(auth: AuthState, filter: InboxFilter) {
  const options = notificationsInboxQuery(auth, filter)
  const query = useInfiniteQuery({ ...options, refetchOnWindowFocus: 'always' })
  const reload = useReloading([options.queryKey], anyEvent)
  const changes = useStore(appNotificationsInbox.store, state => state.changes)
  const data = useMemo(() => query.data && inboxOf(auth, query.data.pages, changes), [auth, query.data, changes])

  // Without the live channel it is the bell's poll that learns of news.
  const onBell = useFrameBadges(alerts => alerts.notificationCount)
  const seen = useRef(onBell)
  useEffect(() => {
    if (onBell > seen.current && onBell > (data?.unreadCount ?? onBell) && !query.isFetching) void reload()
    seen.current = onBell
  })

  const page: PageData<Inbox> = {
    data,
    error: query.isFetchNextPageError ? null : query.error,
    loading: query.isLoading,
    reloading: query.isFetching && !query.isFetchingNextPage,
    reload,
  }
  const more = query.hasNextPage && {
    key: String(query.data?.pages.at(-1)?.nextCursor),
    /** After a failure only the person asks again. */
    mayLoad: !query.isFetching && !query.isFetchNextPageError,
    failed: query.isFetchNextPageError && !query.isFetching,
    load: query.fetchNextPage,
  }
  return { page, more }
}

export type FurtherPage = Exclude<ReturnType<typeof useInbox>['more'], false>
