/*
 * Checks how after-sales maps are read and how requests survive lost answers. The first tests feed
 * hand-written maps to the models and form helpers and need no server. The later ones each start a
 * `testMarket`, sign in, and use `market.control` to move an order or to plan a failure before the
 * call that is to meet it. `failAfterWrite` loses the answer to a write that was done, whereas
 * `fail` makes the request itself fail. Within such a test the order of steps matters, as each
 * builds on the state left by the one before.
 */
import { expect, test } from 'vitest'
import { AfterSalesRepository } from '@/data/after-sales/after-sales-repository'
import { testMarket } from '@/data/sandbox.fixture'
import { lacksAccount } from './case-labels'
import {
  blankReturnForm,
  returnObstacle,
  returnRequestOf,
  selectedAmount,
  selectedDiscount,
  sendDisputeRequest,
  sendReturnRequest,
} from './case-requests'
import { CustomerDisputeModel } from './dispute-models'
import { CustomerReturnOptionsModel, CustomerReturnRequestModel } from './return-models'

// Codes are read in either case and from both the customer's and the store's set. An unknown code
// is shown as it came, and only an empty one gets the fallback words. A store's refusal does not
// close the return.
test.each([
  ['merchant_approved', 'وافق التاجر', false],
  ['PENDING', 'قيد المراجعة', false],
  ['PAID', 'تم الاسترداد', true],
  ['refunded', 'تم الاسترداد', true],
  ['MERCHANT_REJECTED', 'رفض التاجر', false],
  ['on_hold', 'on_hold', false],
  ['', 'غير محدد', false],
])('a return that is %j', (status, statusLabel, isClosed) =>
  expect(CustomerReturnRequestModel.fromMap({ status })).toMatchObject({ statusLabel, isClosed }),
)

test('a return that the administration granted against its store says who agreed', () =>
  expect(
    CustomerReturnRequestModel.fromMap({ status: 'MERCHANT_APPROVED', adminDecision: 'APPROVED' }).statusLabel,
  ).toBe('وافقت الإدارة'))

// Without `canReopen` the status decides, so a resolved dispute can be reopened; a null that is
// present counts as no. Snake case, 'yes' and 1 are understood too. Of the attachments, blank ones
// drop out and a file without an id goes by its address.
test.each([
  [{}, { status: 'OPEN', subject: 'نزاع عميل', canReply: true, canReopen: false }],
  [{ status: 'resolved' }, { canReply: false, canReopen: true }],
  [{ status: 'CLOSED', canReopen: null }, { canReopen: false }],
  [
    { id: 4, sla: { breached: 1 }, can_reopen: 'yes' },
    { publicId: '4', slaBreached: true, canReopen: true },
  ],
  [
    { attachments: [{ fileId: 7 }, 'abc', { url: '' }, '  ', { id: null, fileUrl: 'x' }] },
    { attachments: ['7', 'abc', 'x'] },
  ],
])('the dispute %j', (map, expected) => expect(CustomerDisputeModel.fromMap(map)).toMatchObject(expected))

const items = [
  { id: 42, listingId: 'lst-1', quantity: 2, unitPrice: 1500 },
  { id: 43, quantity: 1, maxReturnQuantity: 0, unitPrice: 900 },
  { id: 44, quantity: 1, returnable: 'no', unitPrice: 700 },
]

test('an old draft is held to what can be returned now', () => {
  const options = CustomerReturnOptionsModel.fromMap({ canReturn: 1, items })
  const form = { ...blankReturnForm, reason: 'تالفة', quantities: { 42: 5, 43: 1, 44: 1 } }
  expect(selectedAmount(options, form)).toBe(3000)
  // The id goes out as a number again, while 'lst-1' is no whole number and stays a text.
  expect(returnRequestOf(options, form, []).items).toEqual([
    { orderItemId: 42, listingId: 'lst-1', quantity: 2, unitPrice: 1500, reason: 'تالفة' },
  ])
  // The discount is shared over the whole order, including lines that cannot be returned: 3000 +
  // 900 + 700 = 4600, and 460 × 3000 / 4600 = 300.
  expect(selectedDiscount({ ...options, discount: 460 }, form)).toBe(300)
  expect(returnObstacle(options, form)).toContain('يجب الموافقة')
  // The policy is not accepted here either, but the missing part is reported first.
  expect(returnObstacle(options, { ...form, quantities: { 43: 1 } })).toContain('اختر قطعة')
})

// The blank form chooses WALLET. An empty list stands for the usual three methods, so WALLET
// holds; where only BANK_TRANSFER is offered, that replaces it.
test.each([
  [[], 'WALLET'],
  [['BANK_TRANSFER'], 'BANK_TRANSFER'],
])('of the refund methods %j the one that is shown is sent', (refundMethods, sent) => {
  const options = CustomerReturnOptionsModel.fromMap({ refundMethods })
  expect(returnRequestOf(options, blankReturnForm, []).refundMethod).toBe(sent)
})

// An account needs five digits, of any script and with spaces or hyphens between them, and two
// letters in a row. The third note has no digits and the last has no name.
test.each([
  ['الكريمي ٣٠٠ ١٢٣ ٤٥٦ أحمد ناجي', false],
  ['300-123-456 أحمد', false],
  ['اتصل بي مساءً', true],
  ['300123456', true],
])('the note "%s" names no account to transfer to: %s', (note, lacks) => expect(lacksAccount(note)).toBe(lacks))

test('a return and a dispute whose answers were lost are found, and are nobody else’s to read', async () => {
  const market = testMarket()
  const repository = new AfterSalesRepository((await market.signIn('customer')).api)
  await market.control({ order: { id: 7093, to: 'COMPLETED' } })
  const options = CustomerReturnOptionsModel.fromMap(await repository.getReturnOptions('7093'))
  const form = { ...blankReturnForm, reason: 'القطعة تالفة', quantities: { [options.items[0]?.id ?? '']: 1 } }

  const byBank = returnRequestOf(options, { ...form, refundMethod: 'BANK_TRANSFER' }, [])
  // The contact note is still blank, and a bank transfer is refused with 422. This runs before the
  // lost answer is planned, so the refusal is the server's own.
  await expect(repository.requestReturn('7093', byBank)).rejects.toMatchObject({ statusCode: 422 })
  await market.control({ failAfterWrite: { path: '/orders/7093/return-request', status: 504 } })
  const made = await sendReturnRequest('7093', options, form, [], repository)
  expect(made).toMatchObject({ status: 'PENDING_MERCHANT', amount: selectedAmount(options, form) })

  await market.control({ failAfterWrite: { path: '/orders/7093/dispute-request', status: 504 } })
  const dispute = await sendDisputeRequest('7093', { reasonCode: 'OTHER', description: 'وصلت متأخرة جدًا' }, repository)
  expect(dispute.description).toBe('وصلت متأخرة جدًا')

  // Another customer gets 404 for both cases, for reading as for closing.
  const stranger = await market.signIn('secondCustomer')
  expect((await stranger.call('GET', `/me/returns/${made.publicId}`)).status).toBe(404)
  expect((await stranger.call('POST', `/me/disputes/${dispute.publicId}/close`, {})).status).toBe(404)
})

test('a return that the store refused before its lost answer was looked for has still been sent', async () => {
  const market = testMarket()
  const { api } = await market.signIn('customer')
  const store = await market.signIn('merchantOwner')
  const repository = new AfterSalesRepository(api)
  await market.control({ order: { id: 7093, to: 'COMPLETED' } })
  const options = CustomerReturnOptionsModel.fromMap(await repository.getReturnOptions('7093'))
  const form = { ...blankReturnForm, reason: 'القطعة تالفة', quantities: { [options.items[0]?.id ?? '']: 1 } }
  await market.control({ failAfterWrite: { path: '/orders/7093/return-request', status: 504 } })
  // From the sending on, the line is dead for a look.
  let isDead = false
  // Does nothing until something has been posted, and then plans the failed look just once.
  const onSent = (posts: object) => {
    if (isDead || !Object.keys(posts).length) return
    isDead = true
    void market.control({ fail: { path: '/me/returns', method: 'GET', status: 504 } })
  }
  // Uses the wait for the store's refusal, so the look that follows finds the return already
  // rejected. It must still be recognised as the one sent.
  const waitOut = async () => {
    const [made] = await repository.getMyReturns()
    const refused = await store.call('PATCH', `/merchant/returns/${made?.id}/decision`, {
      decision: 'REJECTED',
      note: 'مستعملة',
    })
    expect(refused.status).toBe(200)
    // `as const` keeps the literal type; otherwise the function would promise just any string.
    return 'waited' as const
  }
  const sent = api.once(() => sendReturnRequest('7093', options, form, [], repository), { waitOut, onSent })
  await expect(sent).resolves.toMatchObject({ status: 'MERCHANT_REJECTED' })
})

test('a dispute is escalated, closed and opened again, though no answer arrives', async () => {
  const market = testMarket()
  const repository = new AfterSalesRepository((await market.signIn('customer')).api)
  for (const step of ['escalate', 'close', 'reopen'])
    await market.control({ failAfterWrite: { path: `/me/disputes/*/${step}`, status: 504 } })
  // Starts from a dispute that can still be escalated, since the steps below depend on it.
  const id =
    (await repository.getMyDisputes()).map(CustomerDisputeModel.fromMap).find(one => one.canEscalate)?.publicId ?? ''
  expect(await repository.escalateDispute(id, 'لم نتفق على حل', ['f-1'])).toMatchObject({
    status: 'ESCALATED',
    canEscalate: false,
    attachments: ['f-1'],
  })
  expect(await repository.closeDispute(id)).toMatchObject({ status: 'CLOSED', canReopen: true })
  await expect(repository.addDisputeMessage(id, 'مرحبا')).rejects.toMatchObject({ statusCode: 409 })
  // The dispute is closed by now, so the look after this failure finds it ended and its message
  // replaces the 504.
  await market.control({ fail: { path: '/me/disputes/*/escalate', status: 504 } })
  await expect(repository.escalateDispute(id, 'لم نتفق على حل')).rejects.toThrow('انتهى هذا النزاع، وحالته الآن «مغلق»')
  await market.control({ fail: { path: '/me/disputes/*/reopen', status: 504 } })
  // The look succeeds but brings a record without a status. That must not pass for a reopened
  // dispute, so the write's 504 comes through.
  await market.control({ fail: { path: `/me/disputes/${id}`, method: 'GET', status: 200, body: { data: {} } } })
  await expect(repository.reopenDispute(id, 'عادت المشكلة')).rejects.toMatchObject({ statusCode: 504 })
  // The planned failures are used up, so the same call now goes through.
  expect(await repository.reopenDispute(id, 'عادت المشكلة')).toMatchObject({ status: 'WAITING_MERCHANT' })
})
