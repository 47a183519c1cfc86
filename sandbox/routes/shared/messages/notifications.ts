import type { Context, Hono } from 'hono'
import {
  inboxOf,
  markNotificationsRead,
  type Notification,
  notify,
  ownNotification,
  removeNotification,
} from '../../../records/notifications'
import { castId } from '../../../seed/people'
import { inStore } from '../../../server/access'
import { numberIn, readBody, refuse, reply } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import { nextId, perWorld, type World } from '../../../server/world'

interface PushDevice {
  publicId: string
  personId: string
  token: string
  platform: unknown
  deviceName: unknown
  appVersion: unknown
  isActive: boolean
}

/** By token. */
const pushDevices = perWorld(() => {
  const oldPhone: PushDevice = {
    publicId: 'push-1',
    personId: castId('customer'),
    token: 'token-of-the-customers-old-phone',
    platform: 'ANDROID',
    deviceName: 'هاتف المحل',
    appVersion: '0.9.4',
    isActive: true,
  }
  return new Map([[oldPhone.token, oldPhone]])
})

const notificationView = (one: Notification) => ({
  publicId: one.publicId,
  userId: one.personId,
  title: one.title,
  body: one.body,
  category: one.category,
  priority: one.priority ?? 'NORMAL',
  status: one.readAt ? 'READ' : 'UNREAD',
  eventKey: one.eventKey,
  createdAt: one.createdAt,
  readAt: one.readAt,
  data: { ...one.data, notification_id: one.publicId },
})

const unreadOf = (all: readonly Notification[]) => all.filter(one => !one.readAt)

function countByCategory(all: readonly Notification[]) {
  const counts: Record<string, number> = {}
  for (const { category } of all) counts[category] = (counts[category] ?? 0) + 1
  return counts
}

export function notificationRoutes(app: Hono, world: World) {
  // The devices first: "/notifications/:id" would take their paths too.
  deviceRoutes(app, world)

  const inbox = (c: Context) => inboxOf(world, signedIn(world, c).person.id, c.req.query('audience'))
  const inCategory = (c: Context) => {
    const category = c.req.query('category')
    return inbox(c).filter(one => !category || one.category === category)
  }
  const own = (c: Context) => ownNotification(world, signedIn(world, c).person.id, c.req.param('id') ?? '')

  app.get('/notifications/my', c => {
    const all = inbox(c)
    const wanted = c.req.query('unreadOnly') === 'true' ? unreadOf(inCategory(c)) : inCategory(c)
    // The cursor is the id of the last row sent, so rows that come or go meanwhile shift nothing.
    const cursor = numberIn(c, 'cursor')
    const last = all.findIndex(one => one.id === cursor)
    const sent = new Set(all.slice(0, last + 1))
    const rest = wanted.filter(one => !sent.has(one) && (!cursor || last >= 0 || one.id < cursor))
    const items = rest.slice(0, numberIn(c, 'take') ?? 30)
    return c.json({
      data: {
        items: items.map(notificationView),
        unread_count: unreadOf(all).length,
        total_count: all.length,
        type_counts: countByCategory(all),
      },
      meta: { next_cursor: rest.length > items.length ? items.at(-1)?.id : null },
    })
  })

  app.get('/notifications/unread-count', c => {
    const unread = unreadOf(inbox(c))
    return reply(c, { unread_count: unread.length, by_category: countByCategory(unread) })
  })

  app.patch('/notifications/read-all', c => {
    markNotificationsRead(world, inCategory(c))
    return reply(c, {})
  })

  app.patch('/notifications/:id/read', c => {
    markNotificationsRead(world, [own(c)])
    return reply(c, {})
  })

  app.delete('/notifications/:id', c => {
    removeNotification(world, own(c))
    return reply(c, {})
  })

  app.post('/notifications/test', async c => {
    const { person } = signedIn(world, c)
    const { title, body } = await readBody(c, { title: 'العنوان مطلوب', body: 'النص مطلوب' })
    notify(world, person, { category: 'SYSTEM', eventKey: 'NOTIFICATION_TEST', title, body })
    return reply(c, {}, 201)
  })

  app.get('/merchant/notifications', c => {
    const all = inboxOf(world, inStore(world, c).person.id, 'MERCHANT')
    const items = all.slice(0, 50).map(one => ({
      category: one.category,
      type: one.eventKey,
      title: one.title,
      message: one.body,
      created_at: one.createdAt,
      is_read: Boolean(one.readAt),
      is_urgent: one.priority === 'HIGH',
    }))
    return reply(c, { items, unread_count: unreadOf(all).length })
  })
}

function deviceRoutes(app: Hono, world: World) {
  const ownDevices = (c: Context) => {
    const { person } = signedIn(world, c)
    return [...pushDevices(world).values()].filter(device => device.personId === person.id)
  }

  app.get('/notifications/devices', c =>
    reply(c, { items: ownDevices(c).map(({ token, personId, ...device }) => device) }),
  )

  app.post('/notifications/devices', async c => {
    const { person } = signedIn(world, c)
    const { token, platform, deviceName, appVersion } = await readBody(c, { token: 'رمز الجهاز مطلوب' })
    const publicId = pushDevices(world).get(token)?.publicId ?? `push-${nextId(world)}`
    const device = { publicId, personId: person.id, token, platform, deviceName, appVersion, isActive: true }
    pushDevices(world).set(token, device)
    return reply(c, device, 201)
  })

  app.delete('/notifications/devices/current', async c => {
    const { person } = signedIn(world, c)
    const { token } = await readBody(c, { token: 'رمز الجهاز مطلوب' })
    if (pushDevices(world).get(token)?.personId === person.id) pushDevices(world).delete(token)
    return reply(c, {})
  })

  app.delete('/notifications/devices/all', c => {
    for (const device of ownDevices(c)) device.isActive = false
    return reply(c, {})
  })

  app.delete('/notifications/devices/:id', c => {
    const device =
      ownDevices(c).find(one => one.publicId === c.req.param('id')) ??
      refuse(404, 'DEVICE_NOT_FOUND', 'الجهاز غير موجود')
    device.isActive = false
    return reply(c, {})
  })
}
