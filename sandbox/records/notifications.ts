import { seedNotifications } from '../seed/messages/notifications'
import { castId } from '../seed/people'
import { publish } from '../server/live'
import { addLongList, longListLength } from '../server/long-lists'
import { refuse } from '../server/reply'
import { fromNow, minutes, nextId, perWorld, type World } from '../server/world'

export type NotificationCategory =
  | 'ORDER'
  | 'DELIVERY'
  | 'PAYMENT'
  | 'WALLET'
  | 'CHAT'
  | 'REVIEW'
  | 'INVENTORY'
  | 'WORKSHOP'
  | 'APPROVAL'
  | 'SUBSCRIPTION'
  | 'SUPPORT'
  | 'SECURITY'
  | 'PROMOTION'
  | 'ADMIN'
  | 'SYSTEM'

/** The inbox of a person who has several: an owner of a store and a workshop, say. */
export type Audience = 'CUSTOMER' | 'MERCHANT' | 'WORKSHOP' | 'DRIVER' | 'ADMIN'

export interface NotificationEvent {
  category: NotificationCategory
  /** As in ORDER_SHIPPED. The app finds the page that a tap opens from this, the category and `data`. */
  eventKey: string
  title: string
  body: string
  /** order_id, shipment_id, booking_id, service_order_id, review_id, conversation_id, ticket_id. Never a branch id. */
  data?: Record<string, string | number>
  priority?: 'NORMAL' | 'HIGH'
  /** Without one it shows in every inbox of the person. */
  audience?: Audience
}

export interface Notification extends NotificationEvent {
  id: number
  publicId: string
  personId: string
  createdAt: string
  readAt: string | null
}

/** The oldest first. */
export const notifications = perWorld((world): Notification[] => seedNotifications(world))

type Recipient = string | { personId: string } | { id: string } | null | undefined

/**
 * Stores a notification for each of these people (ids, persons or members) and tells their open apps. Only the events of
 * chats have agreed names, so the app may make nothing of this one's.
 *
 *     notify(world, store.members, { category: 'ORDER', eventKey: 'ORDER_CREATED', title, body, data: { order_id } })
 */
export function notify(world: World, people: Recipient | readonly Recipient[], event: NotificationEvent) {
  const ids = [people].flat().map(one => (typeof one === 'object' && one ? idOf(one) : one))
  for (const personId of new Set(ids)) {
    if (!personId) continue
    const id = nextId(world)
    const publicId = `n-${id}`
    notifications(world).push({ ...event, id, publicId, personId, createdAt: world.now().toISOString(), readAt: null })
    const { category, eventKey, title, body, data } = event
    publish(world, { personId }, 'news', { publicId, category, eventKey, title, body, data })
  }
}

const idOf = (one: { personId: string } | { id: string }) => ('personId' in one ? one.personId : one.id)

/** A person's inbox, the newest first. */
export const inboxOf = (world: World, personId: string, audience?: string) =>
  notifications(world)
    .filter(one => one.personId === personId && (!audience || !one.audience || one.audience === audience))
    .reverse()

export const ownNotification = (world: World, personId: string, id: string) =>
  notifications(world).find(one => one.personId === personId && (one.publicId === id || String(one.id) === id)) ??
  refuse(404, 'NOTIFICATION_NOT_FOUND', 'الإشعار غير موجود')

export function markNotificationsRead(world: World, read: readonly Notification[]) {
  for (const one of read) one.readAt ??= world.now().toISOString()
}

export function removeNotification(world: World, notification: Notification) {
  notifications(world).splice(notifications(world).indexOf(notification), 1)
}

addLongList(world => {
  for (const name of ['customer', 'merchantOwner', 'workshopOwner', 'admin'] as const) {
    const samples = inboxOf(world, castId(name))
    const older = Array.from({ length: longListLength }, (_, n): Notification => {
      const id = nextId(world)
      const createdAt = fromNow(world, -minutes(60 * (300 + longListLength - n)))
      return { ...(samples[n % samples.length] as Notification), id, publicId: `n-${id}`, createdAt }
    })
    notifications(world).unshift(...older)
  }
})
