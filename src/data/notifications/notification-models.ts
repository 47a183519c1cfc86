import { first, firstDate, firstTruth, givenText, type JsonMap, toMap, toMaps, wholePart } from '@/core/read/read'
import { toJsonMap } from '@/core/read/records'
import { isUrgentPriority } from './push/notification-envelope'

const text = (map: JsonMap, ...keys: string[]) => givenText(map, ...keys).trim()
const count = (value: unknown) => wholePart(value) ?? 0
const countsByCode = (value: unknown): Record<string, number> =>
  Object.fromEntries(Object.entries(toMap(value)).map(([code, one]) => [code.toUpperCase(), count(one)]))

function readItem(sent: JsonMap) {
  const data = toJsonMap(sent.data)
  const map = { ...sent, data }
  const priority = text(map, 'priority', 'data.priority').toUpperCase() || 'NORMAL'
  return {
    id: text(map, 'publicId', 'id'),
    /** Empty when it is not addressed to one person. */
    userId: text(map, 'userId'),
    title: text(map, 'title'),
    body: text(map, 'body'),
    category: text(map, 'category', 'data.category').toUpperCase() || 'GENERAL',
    priority,
    eventKey: text(map, 'eventKey', 'data.event_key', 'data.type'),
    createdAt: firstDate(map, 'createdAt'),
    isRead: text(map, 'status').toUpperCase() === 'READ' || firstDate(map, 'readAt') !== null,
    isUrgent: isUrgentPriority(priority),
    route: text(data, 'route'),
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
    id: text(map, 'publicId', 'id'),
    platform: text(map, 'platform') || 'UNKNOWN',
    deviceName: text(map, 'deviceName') || 'جهاز غير معروف',
    appVersion: text(map, 'appVersion'),
    isActive: firstTruth(map, 'isActive') ?? true,
  }
}
export type AppNotificationDevice = ReturnType<typeof readDevice>
export const AppNotificationDevice = { fromMap: readDevice }
