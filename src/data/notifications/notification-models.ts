import {
  first,
  firstCode,
  firstDate,
  firstText,
  firstTruth,
  type JsonMap,
  toMap,
  toMaps,
  wholePart,
} from '@/core/read/read'
import { toJsonMap } from '@/core/read/records'
import { isUrgentPriority } from './push/notification-envelope'

const count = (value: unknown) => wholePart(value) ?? 0
const countsByCode = (value: unknown): Record<string, number> =>
  Object.fromEntries(Object.entries(toMap(value)).map(([code, one]) => [code.toUpperCase(), count(one)]))

function readItem(sent: JsonMap) {
  const data = toJsonMap(sent.data)
  const map = { ...sent, data }
  const priority = firstCode(map, 'priority', 'data.priority') || 'NORMAL'
  return {
    id: firstText(map, 'publicId', 'id'),
    /** Empty when it is not addressed to one person. */
    userId: firstText(map, 'userId'),
    title: firstText(map, 'title'),
    body: firstText(map, 'body'),
    category: firstCode(map, 'category', 'data.category') || 'GENERAL',
    priority,
    eventKey: firstText(map, 'eventKey', 'data.event_key', 'data.type'),
    createdAt: firstDate(map, 'createdAt'),
    isRead: firstCode(map, 'status') === 'READ' || firstDate(map, 'readAt') !== null,
    isUrgent: isUrgentPriority(priority),
    route: firstText(data, 'route'),
    data,
  }
}
export type AppNotificationItem = ReturnType<typeof readItem>
export const AppNotificationItem = { fromMap: readItem }

function readPage(body: JsonMap) {
  const data = toMap(body.data)
  return {
    items: toMaps(Array.isArray(data.items) ? data.items : body.data).map(readItem),
    unreadCount: count(first(data, 'unread_count')),
    totalCount: count(first(data, 'total_count')),
    typeCounts: countsByCode(first(data, 'type_counts')),
    nextCursor: count(first(body, 'meta.next_cursor')) || null,
  }
}
export type AppNotificationPage = ReturnType<typeof readPage>
export const AppNotificationPage = { fromMap: readPage }

function readSummary(data: JsonMap) {
  return { unreadCount: count(first(data, 'unread_count')), byCategory: countsByCode(first(data, 'by_category')) }
}
export type AppNotificationUnreadSummary = ReturnType<typeof readSummary>
export const AppNotificationUnreadSummary = { fromMap: readSummary }

function readDevice(map: JsonMap) {
  return {
    id: firstText(map, 'publicId', 'id'),
    platform: firstText(map, 'platform') || 'UNKNOWN',
    deviceName: firstText(map, 'deviceName') || 'جهاز غير معروف',
    appVersion: firstText(map, 'appVersion'),
    isActive: firstTruth(map, 'isActive') ?? true,
  }
}
export type AppNotificationDevice = ReturnType<typeof readDevice>
export const AppNotificationDevice = { fromMap: readDevice }
