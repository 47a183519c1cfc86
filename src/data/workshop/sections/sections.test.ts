import { expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { testMarket } from '@/data/sandbox.fixture'
import { WorkshopExtendedRepository } from './extended-repository'
import { FinanceRecord, financeFacts, moneyOf } from './finance-record'
import { WorkshopReport } from './report'
import { WorkshopChat, WorkshopNotification, WorkshopReview, WorkshopWarranty } from './section-records'
import { buildWorkshopReportExcel, invoiceFileName, workshopReportRows } from './workshop-reports-export'

async function workshopOf(person: 'workshopOwner' | 'bookingClerk' = 'workshopOwner') {
  return new WorkshopExtendedRepository((await testMarket().signIn(person)).api)
}

const half = { paid: 2000, balance: 3000.5 }

test.each([
  ['paid', undefined, '5000.5 YER', '0 YER'],
  ['ISSUED', half, '2000 YER', '3000.5 YER'],
  // As long as its maintenance order is not read, nobody knows what was paid.
  ['ISSUED', undefined, '', ''],
  ['CANCELLED', { ...half, balance: 0 }, '2000 YER', '0 YER'],
  ['REFUNDED', undefined, '0 YER', '0 YER'],
])('of an invoice that is %s, with %j in its order, "%s" is collected and "%s" is owed', (status, repair, ...sums) => {
  const record = FinanceRecord.fromMap({ status, grandTotal: 5000.5, serviceOrder: { id: 1 } })
  const facts = Object.fromEntries(financeFacts(record, repair))
  expect([facts.المحصل, facts.المتبقي, facts.الضريبة]).toEqual([...sums, ''])
})

test('an invoice without a maintenance order is owed as a whole until it is paid', () => {
  const facts = Object.fromEntries(financeFacts(FinanceRecord.fromMap({ status: 'ISSUED', grandTotal: 5000 })))
  expect(facts).toMatchObject({ المحصل: '0 YER', المتبقي: '5000 YER' })
})

test.each([
  ['4000.00', '4000 YER'],
  ['100', '100 YER'],
  ['12.50', '12.50 YER'],
  ['', ''],
])('an amount that is sent as "%s" reads "%s"', (grandTotal, shown) => {
  const record = FinanceRecord.fromMap({ grandTotal })
  expect(moneyOf(record, record.grandTotal)).toBe(shown)
})

test.each([
  [{ invoiceNumber: 'INV/2024/001', id: 4 }, 'workshop-invoice-INV-2024-001.pdf'],
  [{}, 'workshop-invoice-invoice.pdf'],
])('%j is saved as %s', (record, name) => expect(invoiceFileName(FinanceRecord.fromMap(record))).toBe(name))

test('the exported report holds the lists that the screen shows, escaped', () => {
  expect(workshopReportRows(WorkshopReport.fromMap({ byBranch: [] }))).toHaveLength(12)
  const report = WorkshopReport.fromMap({ byBranch: { data: [{ name: 'R&D <A/B>', count: '7' }, 'x'] } })
  expect(workshopReportRows(report).slice(12)).toEqual([
    [],
    ['أداء الفروع', 'الأوامر', 'القيمة'],
    ['R&D <A/B>', '7', ''],
  ])
  expect(new TextDecoder().decode(buildWorkshopReportExcel(report))).toContain('<td>R&amp;D &lt;A&#47;B&gt;</td>')
})

test('the exported report names the statuses of bookings', () => {
  const report = WorkshopReport.fromMap({ bookingStatus: [{ status: 'NO_SHOW', count: 2 }] })
  expect(workshopReportRows(report).at(-1)).toEqual(['لم يحضر العميل', 2, ''])
})

test('a hidden reply is passed over, and its file is not', () => {
  const interactions = [
    { interaction_type: 'reply', body: 'شكرًا' },
    { interactionType: 'REPLY', body: 'مخفي', isVisible: false, fileAsset: { publicId: 'f1' } },
  ]
  expect(WorkshopReview.fromMap({ interactions })).toMatchObject({ reply: 'شكرًا', files: [{ id: 'f1' }] })
})

test('a warranty without an end runs for its days', () => {
  const warranty = WorkshopWarranty.fromMap({
    warranty: { startsAt: '2025-01-01', days: '30' },
    rework: { status: 'open' },
  })
  expect(warranty).toMatchObject({ period: '2025-01-01 — 2025-01-31 (30 يوم)', isReworkOpen: true })
})

test.each([
  [{ dataJson: { booking_id: 'a/b', service_order_id: 5 } }, '/workshop/bookings/a%2Fb'],
  [{ data: { serviceOrderId: 5 } }, '/workshop/maintenance-orders/5'],
  [{ dataJson: { review_id: 1 } }, '/workshop/reviews'],
  [{ dataJson: { conversation_id: 409 } }, '/workshop/chats/409'],
  [{}, null],
])('the notification %j leads to %s', (sent, target) => expect(WorkshopNotification.fromMap(sent).target).toBe(target))

test("the customer's messages are not the workshop's", () => {
  const chat = WorkshopChat.fromMap({
    requester: { id: 7 },
    messages: { items: [{ authorUserId: '7' }, { authorUserId: 8 }, {}] },
  })
  expect(chat.messages.map(message => message.mine)).toEqual([false, true, false])
})

test('a reply without data is a failed read, not a workshop without invoices', async () => {
  const api = Object.assign(Object.create(ApiClient.prototype), { get: async () => ({ data: { data: null } }) })
  const workshop = new WorkshopExtendedRepository(api)
  await expect(workshop.finance()).rejects.toThrow('تعذرت قراءة البيانات')
  await expect(workshop.report()).rejects.toThrow('تعذرت قراءة البيانات')
})

test('finance and report agree, and follow their filters', async () => {
  const workshop = await workshopOf()
  const all = await workshop.finance()
  const { figures } = await workshop.report()
  expect(Object.fromEntries(all.summary).collected).toBe(figures.find(one => one.key === 'paidRevenue')?.value)
  expect((await workshop.finance({ q: ' inv-w508 ', status: 'ISSUED', branchId: '' })).items).toMatchObject([
    { orderId: 'MO-508' },
  ])
  expect((await workshop.finance({ to: '2020-01-01' })).items).toEqual([])
  await expect((await workshopOf('bookingClerk')).finance()).rejects.toMatchObject({ statusCode: 403 })
})

test('a cancelled repair owes nothing, and is no revenue', async () => {
  const { call } = await testMarket().signIn('workshopOwner')
  const order = '/workshop/maintenance-orders/508'
  const { statusVersion } = (await call('GET', order)).data
  const before = (await call('GET', '/workshop/finance')).data.summary
  await call('POST', `${order}/cancel`, { reason: 'سفر', statusVersion })
  const { summary, items } = (await call('GET', '/workshop/finance')).data
  const invoice = items.find((one: { id: number }) => one.id === 508)
  expect(financeFacts(FinanceRecord.fromMap(invoice))).toContainEqual(['المتبقي', '0 YER'])
  expect(summary).toMatchObject({ total: before.total, issued: before.issued - 1 })
  expect(before.outstanding - summary.outstanding).toBe(invoice.grandTotal)
})

test('a rework is opened and closed, a reply written and removed, a notification archived', async () => {
  const workshop = await workshopOf()
  const warranty = async () => (await workshop.warranties()).items.find(one => one.id === 'MO-511')
  await workshop.reopenWarranty('MO-511', 'عاد الصوت')
  expect(await warranty()).toMatchObject({ isReworkOpen: true, reworkReason: 'عاد الصوت' })
  await workshop.closeWarrantyRework('MO-511', 'تم الشد')
  expect(await warranty()).toMatchObject({ isReworkOpen: false, reworkResolution: 'تم الشد' })

  const review = async () => (await workshop.reviews()).items[0]
  const first = (await review()) ?? WorkshopReview.fromMap({})
  await workshop.replyToReview(first.id, 'أهلًا بك')
  expect((await review())?.reply).toBe('أهلًا بك')
  await workshop.deleteReviewReply(first.id)
  expect((await review())?.reply).toBeNull()

  const [newest] = (await workshop.notifications()).items
  await workshop.archiveNotification(newest?.id ?? '')
  await workshop.markAllNotificationsRead()
  expect((await workshop.notifications({ status: 'ARCHIVED' })).items).toMatchObject([{ id: newest?.id }])
  expect((await workshop.notifications({ status: 'UNREAD' })).items).toEqual([])
})

test('what a colleague has said meanwhile is not written over, nor taken for one’s own', async () => {
  const market = testMarket()
  const { api, call } = await market.signIn('workshopOwner')
  const own = new WorkshopExtendedRepository(api)
  /** None of the tries arrives before the colleague's. */
  async function overtaken(work: () => Promise<void>, path: string, method: string, body?: object) {
    await market.control({ fail: { path, method, status: 504 } })
    const waitOut = async () => {
      await call(method, path, body)
      return 'confirmed' as const
    }
    return api.once(work, { waitOut }).catch(error => error.message)
  }
  const [review = WorkshopReview.fromMap({})] = (await own.reviews()).items
  const replying = () => own.replyToReview(review.id, 'شكرًا', review.reply)
  const reply = `/workshop/reviews/${review.id}/reply`
  expect(await overtaken(replying, reply, 'POST', { body: 'أهلًا' })).toContain('«أهلًا»')

  const reopening = () => own.reopenWarranty('MO-511', 'عاد الصوت')
  const reopen = '/workshop/warranties/MO-511/reopen'
  expect(await overtaken(reopening, reopen, 'POST', { reason: 'تسريب' })).toContain('تسريب')

  const [chat = WorkshopChat.fromMap({})] = (await own.chats()).items
  const moving = () => own.updateChatStatus(chat.id, 'RESOLVED', chat.status)
  const status = `/workshop/chats/${chat.id}/status`
  expect(await overtaken(moving, status, 'PATCH', { status: 'CLOSED' })).toContain('«مغلقة»')
})
