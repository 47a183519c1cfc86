import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { rowsOf } from '@/core/http/reply'
import { first, firstWhole, isMap, type JsonMap, toDate, toMap, toTrimmed } from '@/core/read/read'
import { serverNow } from '@/core/time/server-now'
import { MerchantMarketRepository } from '@/data/merchant/merchant-market-repository'

/** A notification may keep its members one level down. */
function findValue(map: JsonMap, ...keys: string[]): unknown {
  const inner = first(map, 'meta', 'metadata', 'data')
  return first(map, ...keys) ?? (isMap(inner) ? findValue(inner, ...keys) : undefined)
}

function findUnreadCount(map: JsonMap): number | null {
  const inner = [map.meta, map.summary].find(isMap)
  const count = firstWhole(map, 'unread_count', 'unread', 'unread_total', 'unread_notifications')
  return count ?? (inner ? findUnreadCount(inner) : null)
}

const categories = Object.entries({
  orders: /order|طلب/,
  chats: /chat|message|محاد/,
  inventory: /stock|inventory|مخزون/,
  finance: /finance|payment|wallet|مال/,
  returns_disputes: /return|dispute|مرتجع|نزاع/,
  admin: /admin|verification|إدارة|توثيق|^$/,
})

function readNotification(map: JsonMap) {
  const text = (...keys: string[]) => toTrimmed(findValue(map, ...keys))
  const flag = (...keys: string[]) => ['true', '1', 'yes', 'read'].includes(text(...keys).toLowerCase())
  const code = text('category', 'module', 'section', 'group', 'channel').toLowerCase()
  return {
    category: categories.find(([, words]) => words.test(code))?.[0] ?? code,
    type: text('type', 'event', 'event_type', 'kind', 'notification_type').toUpperCase(),
    title: text('title', 'subject', 'heading', 'name'),
    message: text('message', 'body', 'content', 'description', 'text'),
    createdAt: toDate(findValue(map, 'created_at', 'date', 'timestamp', 'time', 'updated_at')),
    isRead: flag('is_read', 'read', 'seen', 'is_seen') || text('read_at', 'seen_at') !== '',
    isUrgent: flag('is_urgent', 'urgent', 'important', 'is_important', 'critical'),
  }
}
export type MerchantNotificationModel = ReturnType<typeof readNotification>
export const MerchantNotificationModel = { fromMap: readNotification }

const categoryScores = new Map(Object.entries({ orders: 58, finance: 50, inventory: 42, chats: 38 }))

/** How pressing a notification is, by its kind, whether it was read, and its age. */
export function priorityScore(one: MerchantNotificationModel, now: Date) {
  const words = [one.category, one.type, one.title, one.message].join(' ')
  const isPressing = one.isUrgent || /critical|failed|dispute|عاجل|فشل|نزاع/i.test(words)
  const minutes = one.createdAt ? (now.getTime() - one.createdAt.getTime()) / 60_000 : Number.POSITIVE_INFINITY
  const recency = minutes < 15 ? 18 : minutes < 120 ? 12 : minutes < 24 * 60 ? 6 : 0
  return (isPressing ? 70 : (categoryScores.get(one.category) ?? 0)) + (one.isRead ? 0 : 25) + recency
}

function readResult(body: JsonMap, now = serverNow()) {
  const outer = isMap(body.data) ? body.data : body
  const inner = outer.result ?? outer.payload
  const payload = isMap(inner) ? inner : outer
  const rowsIn = (data: JsonMap) => rowsOf({ data }, 'items', 'notifications', 'records', 'rows', 'results', 'list')
  const rows = rowsIn(payload)
  const items = (rows.length ? rows : rowsIn(body))
    .map(readNotification)
    .sort((a, b) => priorityScore(b, now) - priorityScore(a, now) || Number(b.createdAt) - Number(a.createdAt))
  return { items, unreadCount: findUnreadCount(payload) ?? items.filter(item => !item.isRead).length }
}
export type MerchantNotificationResult = ReturnType<typeof readResult>
export const MerchantNotificationResult = { fromMap: readResult }

export class MerchantNotificationsRepository extends MerchantMarketRepository {
  /** The hub's feed, the most pressing first. */
  async getMerchantNotifications() {
    const { data } = await this.api.get(ApiEndpoints.merchantNotifications)
    if (!isMap(data) && !Array.isArray(data)) throw new Error('تعذر تحميل الإشعارات')
    return readResult(Array.isArray(data) ? { items: data } : toMap(data))
  }
}

export const merchantNotificationsRepository = new MerchantNotificationsRepository(apiClient)

export const merchantNotificationsQuery = () =>
  queryOptions({
    queryKey: ['notifications', 'merchant-feed'],
    queryFn: () => merchantNotificationsRepository.getMerchantNotifications(),
  })
