import { hashKey, QueryObserver, queryOptions } from '@tanstack/react-query'
import { shallow } from 'zustand/vanilla/shallow'
import { realtimeClient } from '@/core/realtime/realtime-client'
import { within } from '@/core/time/within'
import type { AuthState } from '@/data/auth/auth-state'
import { customerChatRepository } from '@/data/chat/chat-repository'
import { merchantChatsRepository } from '@/data/merchant/support-tickets/merchant-chats-repository'
import { inboxKey, notificationCountsQuery } from '@/data/notifications/notification-queries'
import { every } from '@/data/query/every'
import { aboutAMinute, queryClient } from '@/data/query/query-client'
import { appLifecycle } from '@/platform/lifecycle'
import { chatsHome } from '@/shell/alerts/alert-routes'
import { noAlerts, useFrameBadges } from '@/shell/frame/frame-badges'
import { reloadOnEvents } from '@/shell/page/live-reload'
import { anyEvent, reloadQuery } from '@/shell/page/reloading'

/** Events come in bursts; one refresh follows the last of them. */
const burst = 260

/** Only conversations that the person may open are counted. */
async function loadChatUnreadCount(auth: AuthState) {
  switch (chatsHome(auth)) {
    case '/merchant/customer-chats':
      return (await merchantChatsRepository.getMerchantSupportTickets()).unreadCount
    case '/driver/chat':
      return (await customerChatRepository.driverConversations()).unreadCount
    case '/customer/chat':
      return (await customerChatRepository.conversations({ unreadOnly: true })).unreadCount
    default:
      return 0
  }
}

const chatUnreadCountQuery = (auth: AuthState) =>
  queryOptions({
    queryKey: ['chats', 'unread-count', auth.user?.id],
    queryFn: () => within(8000, loadChatUnreadCount(auth)),
  })

/**
 * Keeps the counts of the bell and the menus for one person. They are queries, so every write reloads them like a page's
 * data, and a failed load keeps the last count.
 */
export class AppAlertCenterController {
  private readonly notifications
  private readonly chats
  private readonly stops: (() => void)[]
  private soon: ReturnType<typeof setTimeout> | undefined

  constructor(private auth: AuthState) {
    this.notifications = new QueryObserver(queryClient, notificationCountsQuery(auth))
    this.chats = new QueryObserver(queryClient, chatUnreadCountQuery(auth))
    this.follow()
    this.stops = [
      this.notifications.subscribe(() => this.show()),
      this.chats.subscribe(() => this.show()),
      reloadOnEvents(anyEvent, () => this.somethingArrived()),
      appLifecycle.onResume(() => this.somethingArrived()),
      realtimeClient.states.subscribe(() => this.follow()),
    ]
    this.show()
  }

  /** An open inbox reloads by itself; one that is only kept in memory must not pass for fresh. */
  private somethingArrived() {
    clearTimeout(this.soon)
    this.soon = setTimeout(() => {
      void this.refresh()
      void queryClient.invalidateQueries({ queryKey: inboxKey, refetchType: 'none' })
    }, burst)
  }

  /** The person's roles or organisations have changed, or the live channel. Without that nobody tells of news. */
  follow(auth = this.auth) {
    this.auth = auth
    const refetchInterval = every(realtimeClient.state === 'connected' ? aboutAMinute : aboutAMinute / 3)
    this.notifications.setOptions({ ...notificationCountsQuery(auth), refetchInterval })
    this.chats.setOptions({ ...chatUnreadCountQuery(auth), refetchInterval })
  }

  async refresh() {
    const keys = [this.notifications, this.chats].map(({ options }) => hashKey(options.queryKey))
    await Promise.all(keys.map(key => reloadQuery(queryClient, key)))
  }

  dispose() {
    clearTimeout(this.soon)
    for (const stop of this.stops) stop()
    useFrameBadges.setState(noAlerts)
  }

  private show() {
    const chatUnreadCount = this.chats.getCurrentResult().data ?? 0
    const counts = { ...noAlerts, ...this.notifications.getCurrentResult().data, chatUnreadCount }
    if (!shallow(counts, useFrameBadges.getState())) useFrameBadges.setState(counts)
  }
}
