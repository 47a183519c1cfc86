import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query'
import { within } from '@/core/time/within'
import type { AuthState } from '@/data/auth/auth-state'
import { type AppNotificationRepository, appNotificationRepository } from './notification-repository'
import {
  belongsToCurrentMerchant,
  countByCategory,
  isAddressedTo,
  isMerchantView,
  isShownTo,
  notificationAudience,
} from './notification-scope'

export interface InboxFilter {
  category: string
  unreadOnly: boolean
}

export const inboxKey = ['notifications', 'inbox']

/** So many pages in a row are asked for while every row on them is hidden from this person. */
const mostHiddenPages = 5

export const notificationsInboxQuery = (auth: AuthState, filter: InboxFilter, repository = appNotificationRepository) =>
  infiniteQueryOptions({
    queryKey: [...inboxKey, notificationAudience(auth), filter],
    initialPageParam: null as number | null,
    async queryFn({ pageParam }) {
      let cursor = pageParam
      for (let asked = 1; ; asked += 1) {
        const wanted = { audience: notificationAudience(auth), take: 30, cursor, ...filter }
        const page = await within(12_000, repository.list(wanted))
        const items = page.items.filter(item => isShownTo(auth, item))
        if (items.length || !page.nextCursor || asked === mostHiddenPages) return { ...page, items }
        cursor = page.nextCursor
      }
    },
    getNextPageParam: page => page.nextCursor,
    staleTime: 45_000,
    gcTime: 240_000,
  })

/** So many of the newest unread ones are looked at. */
const newest = 40

async function loadNotificationCounts(auth: AuthState, repository: AppNotificationRepository) {
  const audience = notificationAudience(auth)
  const { items, nextCursor } = await repository.list({ audience, take: newest, unreadOnly: true })
  const news = items.filter(item => !item.isRead)
  const unread = news.filter(item => (isMerchantView(auth) ? belongsToCurrentMerchant : isAddressedTo)(auth, item))
  const counted = isMerchantView(auth) ? unread : news
  // Every phone asks each minute, so the server counts only what this page does not hold. It does not know which of a
  // merchant's are their own: where others' stand among them, these are all that can be counted.
  const { unreadCount, byCategory } =
    nextCursor && counted.length === items.length
      ? await repository.unreadSummary(audience)
      : { unreadCount: counted.length, byCategory: countByCategory(counted) }
  const sum = (...codes: string[]) => codes.reduce((total, code) => total + (byCategory[code] ?? 0), 0)
  return {
    notificationCount: unreadCount,
    urgentCount: unread.filter(item => item.isUrgent).length,
    newOrderCount: sum('ORDER', 'ORDERS'),
    approvalCount: sum('APPROVAL', 'SUBSCRIPTION', 'ADMIN'),
  }
}

export const notificationCountsQuery = (auth: AuthState, repository = appNotificationRepository) =>
  queryOptions({
    queryKey: ['notifications', 'counts', auth.user?.id, notificationAudience(auth)],
    queryFn: () => within(9000, loadNotificationCounts(auth, repository)),
  })

export const appNotificationDevicesQuery = () =>
  queryOptions({ queryKey: ['push-devices'], queryFn: () => appNotificationRepository.devices() })
