import { QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { AuthState } from '@/data/auth/auth-state'
import { ProfileRepository } from '@/data/profile/profile-repository'
import { testMarket, type Who } from '@/data/sandbox.fixture'
import { AppNotificationsInboxController, inboxOf } from './inbox'
import { MerchantNotificationResult } from './merchant-notifications'
import { AppNotificationItem } from './notification-models'
import { notificationCountsQuery, notificationsInboxQuery } from './notification-queries'
import { AppNotificationRepository } from './notification-repository'

async function openInbox(who: Who) {
  const phone = testMarket().guest()
  const auth = new AuthState({ status: 'authenticated', user: await phone.signIn(who) })
  const [repository, queries] = [new AppNotificationRepository(phone.api), new QueryClient()]
  const query = notificationsInboxQuery(auth, { category: 'ALL', unreadOnly: false }, repository)
  const controller = new AppNotificationsInboxController(repository, queries)
  return {
    phone,
    controller,
    load: (pages = 1) => queries.fetchInfiniteQuery({ ...query, pages }),
    shown: () => inboxOf(auth, queries.getQueryData(query.queryKey)?.pages ?? [], controller.store.getState().changes),
    counts: () => queries.fetchQuery(notificationCountsQuery(auth, repository)),
    notify: (data: object, category = 'ORDER') =>
      phone.control({ notify: { phone: auth.user?.phone, category, data } }),
  }
}

test('an item is read from either spelling, with its data as a text', () => {
  const item = { id: 7, read_at: '2026-05-01T06:05:00Z', data: '{"category":"chat","priority":"high","type":"X"}' }
  expect(AppNotificationItem.fromMap(item)).toMatchObject({
    id: '7',
    isRead: true,
    category: 'CHAT',
    isUrgent: true,
    eventKey: 'X',
  })
  expect(AppNotificationItem.fromMap({ data: '{broken' })).toMatchObject({
    isRead: false,
    category: 'GENERAL',
    data: {},
  })
})

test('a refused archive takes back only itself', async () => {
  const { phone, controller, load, shown } = await openInbox('customer')
  await load()
  const before = shown()
  const [one, other] = before.items.filter(item => !item.isRead) as [AppNotificationItem, AppNotificationItem]
  await phone.control({ fail: { path: `/notifications/${one.id}`, method: 'DELETE', status: 403 } })

  const actions = Promise.allSettled([controller.archive(one.id), controller.markRead(other)])
  expect(shown()).toMatchObject({ unreadCount: before.unreadCount - 2, totalCount: before.totalCount - 1 })
  expect((await actions).map(({ status }) => status)).toEqual(['rejected', 'fulfilled'])
  expect(shown()).toMatchObject({ unreadCount: before.unreadCount - 1, totalCount: before.totalCount })
  expect(shown().items).toEqual(expect.arrayContaining([one, { ...other, isRead: true }]))
})

test('a conversation that was read takes its own notifications off the bell, and no others', async () => {
  const { phone, counts, notify } = await openInbox('customer')
  const repository = new AppNotificationRepository(phone.api)
  await repository.markConversationRead('401')
  const { notificationCount } = await counts()
  for (const conversation_id of [401, 401, 402]) await notify({ conversation_id }, 'CHAT')
  expect(await repository.markConversationRead('401')).toBe(true)
  phone.api.forgetReads()
  expect((await repository.unreadSummary('CUSTOMER')).unreadCount).toBe(notificationCount + 1)
  expect(await repository.markConversationRead('401')).toBe(false)
})

test('the bell counts all unread news, also those that one page does not hold', async () => {
  const { phone, counts, notify } = await openInbox('customer')
  for (const more of [1, 45]) {
    for (let n = 0; n < more; n += 1) await notify({})
    phone.api.forgetReads()
    const { unreadCount } = await new AppNotificationRepository(phone.api).unreadSummary('CUSTOMER')
    expect((await counts()).notificationCount).toBe(unreadCount)
  }
})

test("a merchant's inbox and bell pass over a whole page of branches' and other stores' news", async () => {
  const { load, shown, counts, notify } = await openInbox('merchantOwner')
  const before = await counts()
  await notify({ organizationId: 'org-12' })
  for (let n = 0; n < 30; n += 1) await notify({ branch_id: 111 })
  await load()
  expect(before.newOrderCount).toBeGreaterThan(0)
  expect(shown().items.length).toBeGreaterThan(0)
  expect(shown().items.filter(({ data }) => data.branch_id || data.organizationId)).toEqual([])
  expect(shown().totalCount).toBe(shown().items.length)
})

test("a merchant's new orders stay counted while newer messages pile up", async () => {
  const { phone, counts, notify } = await openInbox('merchantOwner')
  const before = await counts()
  for (let n = 0; n < 45; n += 1) await notify({}, 'CHAT')
  phone.api.forgetReads()
  expect(await counts()).toMatchObject({
    notificationCount: before.notificationCount + 45,
    newOrderCount: before.newOrderCount,
  })
})

test("a customer pages on, and never sees the administration's news", async () => {
  const { phone, load, shown, notify } = await openInbox('customer')
  await phone.control({ longLists: {} })
  await notify({ route: '/Admin/orders' })
  await load(3)
  expect(shown().items).toHaveLength(89)
})

test('saving one setting keeps what was saved elsewhere a moment ago', async () => {
  const market = testMarket()
  const [one, other] = [await market.signIn('customer'), await market.signIn('customer')]
  const profileOf = ({ api, local, secure }: typeof one) => new ProfileRepository(api, local, secure)
  await profileOf(one).getCustomerSettings()
  await profileOf(other).changeCustomerSettings({ showPhoneToMerchants: false })
  const saved = await profileOf(one).changeCustomerSettings({ promotions: true })
  expect(saved).toMatchObject({ promotions: true, showPhoneToMerchants: false })
})

test("the hub's feed puts the most pressing first", () => {
  const notifications = [
    { title: 'undated', is_read: true },
    { title: 'read', seen: 'yes', created_at: '2026-01-01' },
    { title: 'urgent', meta: { urgent: 1 }, created_at: '2026-04-28' },
    { title: 'order', module: 'order_return', created_at: '2026-05-01T09:50:00Z' },
  ]
  const body = { data: { result: { notifications, unread_count: '3.0', meta: { unreadCount: 4 } } } }
  const feed = MerchantNotificationResult.fromMap(body, new Date('2026-05-01T10:00:00Z'))
  expect([feed.unreadCount, ...feed.items.map(item => item.title)]).toEqual([4, 'order', 'urgent', 'read', 'undated'])
})
