import { expect, test } from 'vitest'
import { MerchantChatResponse } from '../merchant/support-tickets/merchant-chat-models'
import { MerchantChatsRepository } from '../merchant/support-tickets/merchant-chats-repository'
import { testMarket } from '../sandbox.fixture'
import { CustomerChatInbox, CustomerChatMessage, CustomerConversation } from './chat-models'
import { CustomerChatRepository } from './chat-repository'
import { chatPolicy, chatVisualState, compactChatTime, visibleDriverConversations } from './chat-rules'

const chat = CustomerConversation.fromMap

test.each([
  [{}, 'متاحة للرد', ''],
  [{ status: 'closed', chat_mode: 'DISPUTE_READ_ONLY', can_send: false }, 'بلاغ عدم استلام', 'مركز المساعدة'],
  [{ chat_mode: 'CONFIRMATION_ONLY', can_send: true, canSend: false }, 'بانتظار تأكيد العميل', 'تأكيد الاستلام'],
  [{ status: 'WAITING_MERCHANT', available_actions: ['close'] }, 'للقراءة فقط', 'للقراءة فقط'],
  [{ is_blocked: true, block_reason: 'حظر' }, 'للقراءة فقط', 'حظر'],
])('conversation %j is "%s"', (map, label, locked) => {
  expect(chatVisualState(chat(map)).label).toBe(label)
  expect(chatPolicy(chat(map), false).locked).toMatch(locked || /^$/)
})

test.each([
  ['CUSTOMER_SUPPORT', 'customer'],
  ['me', 'customer'],
  ['support_agent', 'support'],
  ['', 'provider'],
])('sender "%s"', (sender_type, sender) => expect(CustomerChatMessage.fromMap({ sender_type }).sender).toBe(sender))

test('counts that are left out are counted, and messages that are no list fail the read', () => {
  const rows = [{ unread_count: 2, status: 'waiting_customer' }, { status: 'CLOSED' }]
  expect(CustomerChatInbox.fromMap({ conversations: rows, total: 0 })).toMatchObject({
    total: 2,
    openCount: 1,
    unreadCount: 2,
    waitingReplyCount: 1,
  })
  expect(MerchantChatResponse.fromMap({ tickets: rows })).toMatchObject({
    unreadCount: 2,
    waitingCustomerCount: 1,
    resolvedCount: 1,
  })
  expect(() => chat({ messages: 'none' })).toThrow()
})

test('a driver sees the unread first, then what takes a reply, then the latest', () => {
  const all = [
    { id: 'undated' },
    { id: 'locked', can_send: false, updated_at: '2026-03-09' },
    { id: 'latest', updated_at: '2026-03-05' },
    { id: 'unread', can_send: false, unread_count: 1, delivery_confirmation: { status: 'AUTO_CONFIRMED' } },
  ].map(chat)
  const shown = (status: string) => visibleDriverConversations(all, status, false).map(one => one.id)
  expect(shown('ALL')).toEqual(['unread', 'latest', 'undated', 'locked'])
  expect(shown('CLOSED')).toEqual(['unread'])
})

test.each([
  ['2026-03-07T09:05', '09:05'],
  ['2026-03-06T23:59', 'أمس'],
  ['2026-03-05T10:00', '5/3'],
])('%s shows as %s', (time, shown) => expect(compactChatTime(new Date(time), new Date('2026-03-07T12:00'))).toBe(shown))

test('a reply that says nothing does not pass for an open conversation', async () => {
  const market = testMarket()
  const customer = new CustomerChatRepository((await market.signIn('customer')).api)
  const { id } = await customer.openConversation({ listingId: 'order-7091' })
  await customer.updateStatus(id, 'CLOSED')
  await market.control({ fail: { path: '/me/chats/*/status', status: 504 } })
  await market.control({ fail: { path: `/me/chats/${id}`, method: 'GET', status: 200, body: { data: {} }, times: 9 } })
  await expect(customer.updateStatus(id, 'OPEN')).rejects.toMatchObject({ statusCode: 504 })
})

test('customer, store and driver share an order’s conversation; a block silences it', async () => {
  const market = testMarket()
  const customer = new CustomerChatRepository((await market.signIn('customer')).api)
  const driver = new CustomerChatRepository((await market.signIn('driver')).api)
  const store = new MerchantChatsRepository((await market.signIn('+967733000003')).api)

  const { id } = await customer.openConversation({ listingId: 'order-7091' })
  await driver.addDriverMessage({ conversationId: id, text: 'وصلت', stamp: '1' })
  expect((await store.getMerchantSupportTicketDetail(id)).messages.at(-1)).toMatchObject({
    message: 'وصلت',
    isMine: false,
  })
  const unread = async () => (await customer.conversations({ unreadOnly: true })).conversations.map(one => one.id)
  expect(await unread()).toContain(id)
  await customer.markRead(id)
  expect(await unread()).not.toContain(id)

  await market.control({ failAfterWrite: { path: '/me/chats/*/block', status: 504 } })
  expect(await customer.block(id)).toMatchObject({ isBlocked: true })
  await expect(store.addMerchantTicketMessage(id, { message: 'مرحبا' })).rejects.toMatchObject({ statusCode: 409 })
  await expect(driver.getDriverConversation('404')).rejects.toMatchObject({ statusCode: 404 })
})
