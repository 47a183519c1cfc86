import type { InfiniteData, QueryClient } from '@tanstack/react-query'
import { createStore } from 'zustand/vanilla'
import type { WaitOut } from '@/core/saving/until-answered'
import { authController } from '@/data/auth/auth-controller'
import type { AuthState } from '@/data/auth/auth-state'
import { queryClient } from '@/data/query/query-client'
import { runWrite } from '@/data/query/run-write'
import type { AppNotificationItem, AppNotificationPage } from './notification-models'
import { inboxKey } from './notification-queries'
import { type AppNotificationRepository, appNotificationRepository } from './notification-repository'
import { countByCategory, isMerchantView, notificationAudience } from './notification-scope'

/** What an action does to the loaded pages. Done twice, it changes nothing more. */
type InboxChange = (pages: AppNotificationPage[]) => AppNotificationPage[]

function changing(isMeant: (item: AppNotificationItem) => boolean, to: 'read' | 'archived'): InboxChange {
  return pages => {
    const meant = uniqueItems(pages).filter(isMeant)
    const unread = meant.filter(item => !item.isRead).length
    return pages.map(page => ({
      ...page,
      items:
        to === 'archived'
          ? page.items.filter(item => !isMeant(item))
          : page.items.map(item => (isMeant(item) ? { ...item, isRead: true } : item)),
      unreadCount: Math.max(0, page.unreadCount - unread),
      totalCount: Math.max(0, page.totalCount - (to === 'archived' ? meant.length : 0)),
    }))
  }
}

const uniqueItems = (pages: AppNotificationPage[]) => [
  ...new Map(pages.flatMap(page => page.items).map(item => [item.id, item])).values(),
]

/** The loaded pages as one list with its counts, as they stand after the changes that are still on their way. */
export function inboxOf(auth: AuthState, loaded: AppNotificationPage[], changes: readonly InboxChange[] = []) {
  const pages = changes.reduce((now, change) => change(now), loaded)
  const items = uniqueItems(pages)
  if (isMerchantView(auth)) {
    const unreadCount = items.filter(item => !item.isRead).length
    return { items, unreadCount, totalCount: items.length, categoryCounts: countByCategory(items) }
  }
  const { unreadCount = 0, totalCount = 0, typeCounts = {} } = pages[0] ?? {}
  return { items, unreadCount, totalCount, categoryCounts: typeCounts }
}
export type Inbox = ReturnType<typeof inboxOf>

/**
 * Reading and archiving show at once. Until the server has answered they only lie over the loaded pages, so a refusal
 * takes back this one change and nothing that happened meanwhile. Failures are thrown.
 */
export class AppNotificationsInboxController {
  readonly store = createStore<{ changes: readonly InboxChange[] }>(() => ({ changes: [] }))

  constructor(
    private readonly repository: AppNotificationRepository,
    private readonly queries: QueryClient,
  ) {}

  async markRead({ id, isRead }: Pick<AppNotificationItem, 'id' | 'isRead'>, waitOut?: WaitOut) {
    if (isRead || !id) return
    const change = changing(item => item.id === id, 'read')
    await this.send(change, () => this.repository.markRead(id), waitOut)
  }

  markAllRead(auth: AuthState, category: string, waitOut?: WaitOut) {
    const read = changing(item => category === 'ALL' || item.category === category, 'read')
    const change: InboxChange =
      category === 'ALL' ? pages => read(pages).map(page => ({ ...page, unreadCount: 0 })) : read
    const scope = { audience: notificationAudience(auth), category }
    return this.send(change, () => this.repository.markAllRead(scope), waitOut)
  }

  archive(id: string, waitOut?: WaitOut) {
    const change = changing(item => item.id === id, 'archived')
    return this.send(change, () => this.repository.archive(id), waitOut)
  }

  private async send(change: InboxChange, write: () => Promise<void>, waitOut?: WaitOut) {
    const isPending = () => this.store.getState().changes.includes(change)
    const keep = () =>
      this.queries.setQueriesData<InfiniteData<AppNotificationPage>>(
        { queryKey: inboxKey },
        loaded => loaded && { ...loaded, pages: change(loaded.pages) },
      )
    this.store.setState(({ changes }) => ({ changes: [...changes, change] }))
    try {
      await runWrite(write, { waitOut, stale: [['notifications']], onDone: () => isPending() && keep() })
    } finally {
      this.store.setState(({ changes }) => ({ changes: changes.filter(one => one !== change) }))
    }
  }
}

export const appNotificationsInbox = new AppNotificationsInboxController(appNotificationRepository, queryClient)

authController.onPersonChange(() => appNotificationsInbox.store.setState({ changes: [] }))
