/*
 * Plays the after-sales dealings of a store against a sandbox market, with its customer and
 * finance signed in beside it where a case needs them. The first tests feed plain maps to the
 * readers; the others go through the repositories and check what a fresh read then shows. The
 * market's control method moves an order on or makes a chosen request fail, before or after its
 * write. Much of the file turns on such lost answers: a step that was taken must not be sent
 * twice, and one that was not must not override somebody else's. Steps within a test build on each
 * other, so their order matters.
 */
import { expect, test } from 'vitest'
import { SecureFileRepository } from '@/core/files/secure-files'
import { sumOf } from '@/core/format/amounts'
import { rowsOf } from '@/core/http/reply'
import { AfterSalesRepository } from '@/data/after-sales/after-sales-repository'
import { CustomerDisputeModel } from '@/data/after-sales/dispute-models'
import { OrdersRepository } from '@/data/orders/orders-repository'
import { testMarket } from '@/data/sandbox.fixture'
import { MerchantAfterSalesRepository } from './merchant-after-sales-repository'
import { isSaidSound, MerchantReturnsResponse, refundRefusal } from './merchant-cases'
import { averageRating } from './merchant-reviews'

/**
 * A number for an id and a reason of mere spaces: the reader has to give the id as text and take
 * the blank reason for a missing one.
 */
const rows = [{ id: 5, reason: '  ' }]

// The three shapes take different ways through the reader. A list under `data` is no map, so the
// outer map is searched and its `data` key found; a map under `data` is opened first, and its
// `returns` are found inside.
test.each([{ data: rows }, { items: rows }, { data: { returns: rows } }])('returns are found in %j', reply =>
  expect(MerchantReturnsResponse.fromMap(reply).items).toMatchObject([
    { id: '5', status: 'PENDING', customerName: 'عميل', reason: 'لا يوجد سبب مسجل' },
  ]),
)

// In the second row 17 / 4 is 4.25, which rounds up to 4.3. A null rating lowers nothing, so 5 and
// null give 5.0 and not 2.5, and a list without any rating gives 0.0 instead of a division by
// zero.
test.each([
  [[5, 4, 4.5], '4.5'],
  [[5, 4, 4, 4], '4.3'],
  [[5, null], '5.0'],
  [[null], '0.0'],
])('the ratings %j average %s', (ratings, average) =>
  expect(averageRating(ratings.map(rating => ({ rating })))).toBe(average),
)

// The lower-case code must count like the upper-case one. The last reason says in Arabic that
// nothing is broken: a search for the word "broken" would misjudge it, so only the chosen codes
// may decide.
test.each([
  [{ reason_code: 'damaged_item', condition_code: 'ORIGINAL' }, false],
  [{ reason_code: 'NOT_NEEDED', condition_code: 'DAMAGED_ON_ARRIVAL' }, false],
  [{ reason: 'لا يوجد بها كسر', condition_code: 'OPENED' }, true],
])('a return told as %j is taken for sound: %s', (told, isSound) => {
  // Were no return read, the expectation would get undefined, which is neither true nor false, and
  // the test would fail.
  const [request] = MerchantReturnsResponse.fromMap({ items: [told] }).items
  expect(request && isSaidSound(request)).toBe(isSound)
})

// The note says in both runs that the part is broken. Only `restock` differs, so a change in stock
// can come from nothing else.
test.each([true, false])('what came back goes on sale by the word of the store alone: %s', async restock => {
  const { api, call } = await testMarket().signIn('merchantOwner')
  const store = new MerchantAfterSalesRepository(api)
  const [pending] = (await store.getMerchantReturns({ status: 'PENDING' })).items
  if (!pending) throw new Error('No return waits')
  // Adds up all listings of the store, so the test need not know which listing the returned parts
  // belong to.
  const inStock = async () =>
    sumOf((await call('GET', '/merchant/listings')).data, (one: { availableQuantity: number }) => one.availableQuantity)
  // Counted before the approval, so stock that moved on approval instead of on receipt would show
  // in the difference too.
  const before = await inStock()
  await store.decideMerchantReturn(pending, 'APPROVED', '')
  await store.receiveMerchantReturn(pending, { restock, note: 'خربانة ولا تشتغل' })
  expect((await inStock()) - before).toBe(restock ? sumOf(pending.items, item => item.quantity) : 0)
})

test('a refund whose answer was lost is read back, and a second one is refused', async () => {
  const market = testMarket()
  const store = new MerchantAfterSalesRepository((await market.signIn('+967733000003')).api)
  const { summary, items } = await store.getMerchantReturns({ status: 'RECEIVED' })
  const [received] = items
  if (!received) throw new Error('No return was received')
  const { id, orderNumber, amount } = received

  // The refund request is written, and only then does its answer fail with 504. The call below can
  // succeed only if the repository finds out that the step was taken.
  await market.control({ failAfterWrite: { path: `/merchant/returns/${id}/refund`, status: 504 } })
  await store.refundMerchantReturn(received, ' ')
  // The return already waits for finance by now, so a second request has to end in an error, not
  // in a second refund.
  await expect(store.refundMerchantReturn(received, 'مرة أخرى')).rejects.toMatchObject({ statusCode: 400 })

  // The spaces around the order number must not keep the search from finding it.
  const after = await store.getMerchantReturns({ q: ` ${orderNumber} ` })
  expect(after.items).toMatchObject([{ id, status: 'REFUND_PENDING' }])
  // Nothing is given back before finance has paid.
  expect(after.summary.refundedAmount).toBe(summary.refundedAmount)

  const finance = (await market.signIn('finance')).api
  const refund = rowsOf(await finance.get('/finance/refunds')).find(one => one.orderNumber === orderNumber)
  // Finance approves before it marks the money as refunded; each step is awaited so that the
  // second finds the first done.
  for (const step of ['approve', 'mark-refunded']) await finance.post(`/finance/refunds/${refund?.id}/${step}`, {})
  const paid = await store.getMerchantReturns({ q: orderNumber, status: 'PAID' })
  expect(paid.items).toMatchObject([{ id }])
  expect(paid.summary.refundedAmount).toBe(summary.refundedAmount + amount)
})

test('a decision about a dispute whose answer was lost is read back, and not sent to the ended dispute again', async () => {
  const market = testMarket()
  const store = new MerchantAfterSalesRepository((await market.signIn('merchantOwner')).api)
  const [dispute] = (await store.getMerchantDisputes({ status: 'OPEN' })).items
  if (!dispute) throw new Error('No dispute is open')
  await market.control({ failAfterWrite: { path: `/merchant/disputes/${dispute.id}/resolve`, status: 504 } })
  // The note ends in a space. `hasTakenStep` compares notes exactly, so a history that keeps the
  // note trimmed matches only a trimmed one.
  await store.resolveMerchantDispute(dispute, 'MERCHANT_REJECTED', 'القطعة مطابقة ')
  // The opposite decision, so that a success could not be mistaken for the first one being read
  // back again.
  await expect(store.resolveMerchantDispute(dispute, 'MERCHANT_ACCEPTED', 'نستبدلها')).rejects.toMatchObject({
    statusCode: 400,
  })
})

test('an order that never came is asked for no more once its claim, refused at first, is granted', async () => {
  const market = testMarket()
  const [buyer, owner] = [await market.signIn('customer'), await market.signIn('merchantOwner')]
  const [orders, claims] = [new OrdersRepository(buyer.api), new AfterSalesRepository(buyer.api)]
  const store = new MerchantAfterSalesRepository(owner.api)
  await market.control({ order: { id: 7093, to: 'DELIVERED' } })
  // Kept reads are dropped first; otherwise the answer could date from before the store's
  // decision.
  const asked = async () => {
    buyer.api.forgetReads()
    return (await orders.getOrderDetail('7093')).deliveryConfirmation.requiresCustomerAction
  }
  // Denying the delivery is what opens the claim that the store finds below under the order's
  // number.
  await orders.respondDeliveryConfirmation('7093', { confirmed: false, reason: 'لم يصل', note: '' })
  const { orderNumber } = await orders.getOrderDetail('7093')
  const claim = async () => {
    const [dispute] = (await store.getMerchantDisputes({ q: orderNumber })).items
    return dispute ?? expect.fail('No claim')
  }
  // A refused claim leaves the question open: the customer is still asked, and has to reopen the
  // dispute before the store can decide it anew.
  const first = await claim()
  await store.resolveMerchantDispute(first, 'MERCHANT_REJECTED', 'سلمناه')
  expect(await asked()).toBe(true)
  await claims.reopenDispute(first.id, 'لم يسلمه أحد')
  // Read before the decision on purpose: its `refundable` is the forecast, compared at the end
  // with the `refundAmount` read after it.
  const before = await claim()
  await store.resolveMerchantDispute(before, 'MERCHANT_ACCEPTED', 'ضاع في الطريق')
  expect(await asked()).toBe(false)
  // The store had read beforehand what it would give back.
  expect(before).toMatchObject({ neverCame: true, refundable: (await claim()).refundAmount })
})

test('a store may open every file that its customer was asked for', async () => {
  const market = testMarket()
  const [buyer, owner] = [await market.signIn('customer'), await market.signIn('merchantOwner')]
  const [orders, claims] = [new OrdersRepository(buyer.api), new AfterSalesRepository(buyer.api)]
  const store = new MerchantAfterSalesRepository(owner.api)
  await market.control({ order: { id: 7093, to: 'COMPLETED' } })
  // Four base64 characters carry 24 bits, so each file is 3 bytes long, the length expected of the
  // downloads below.
  const photo = async (name: string) =>
    (await buyer.call('POST', '/files', { fileName: name, fileContentBase64: 'AAAA' })).data.id as string
  // `Promise.all` keeps the order of the names, whichever upload ends first, so each id lands in
  // its own variable.
  const [part, crack, detail, shelf] = await Promise.all(['part', 'crack', 'detail', 'shelf'].map(photo))
  const returned = {
    requestType: 'RETURN',
    reason: 'القطعة تالفة',
    refundMethod: 'WALLET',
    returnMethod: '',
    items: null,
  }
  await buyer.call('POST', '/orders/7093/return-request', { ...returned, attachments: [part] })
  const claim = { reasonCode: 'DAMAGED_ITEM', description: 'شرخ', attachments: [crack ?? ''] }
  const { publicId } = CustomerDisputeModel.fromMap(await claims.requestDispute('7093', claim))
  await claims.addDisputeMessage(publicId, 'هذه صورته', [detail ?? ''])
  const stars = { merchantRating: 2, productRating: 2, deliveryRating: 5, serviceRating: 5 }
  await orders.submitOrderReview('7093', { ...stars, attachments: [shelf ?? ''] })

  const { orderNumber } = await orders.getOrderDetail('7093')
  const [request] = (await store.getMerchantReturns({ q: orderNumber })).items
  const [dispute] = (await store.getMerchantDisputes({ q: orderNumber })).items
  // One file for each place where a customer can attach one: the return, the dispute, its latest
  // message and the review. The order is that of the ids expected below.
  const shown = [request, dispute, dispute?.messages.at(-1), (await store.getMerchantReviews()).merchant[0]]
  expect(shown.map(one => one?.attachments)).toEqual([[part], [crack], [detail], [shelf]])
  // Downloaded as the store's owner, while the customer uploaded them: seeing an id in a case is
  // not enough, the file must open too.
  const files = new SecureFileRepository(owner.api)
  for (const id of [part, crack, detail, shelf])
    expect(await files.download({ path: `/files/uploaded-files/${id}/view` })).toMatchObject({ bytes: { length: 3 } })
})

test('a step that never arrived does not undo what a colleague has decided meanwhile', async () => {
  const market = testMarket()
  const { api, call } = await market.signIn('merchantOwner')
  const store = new MerchantAfterSalesRepository(api)
  const [dispute] = (await store.getMerchantDisputes({ status: 'OPEN' })).items
  const [request, other] = (await store.getMerchantReturns({ status: 'PENDING' })).items
  const [review] = (await store.getMerchantReviews()).merchant
  if (!dispute || !request || !other || !review) throw new Error('The sandbox lacks one')
  // Gives back a function, so nothing is sent until `api.once` runs it.
  const reject = (one: typeof request) => () => store.decideMerchantReturn(one, 'REJECTED', 'مستعملة')
  // In the second case the colleague rejects as well, but with another note. The status alone
  // would pass for the person's own step; the differing note shows that it was not, so the change
  // is still reported.
  const cases: [path: string, byColleague: object, own: () => Promise<unknown>, said: string][] = [
    [
      `/merchant/returns/${request.id}/decision`,
      { decision: 'APPROVED' },
      reject(request),
      'غيّر شخص آخر حالة المرتجع إلى «مقبول».',
    ],
    [
      `/merchant/returns/${other.id}/decision`,
      { decision: 'REJECTED', note: 'بلا كرتون' },
      reject(other),
      'غيّر شخص آخر حالة المرتجع إلى «مرفوض».',
    ],
    [
      `/merchant/disputes/${dispute.id}/resolve`,
      { resolution: 'MERCHANT_ACCEPTED', note: 'نستبدلها' },
      () => store.updateMerchantDisputeStatus(dispute.id, '', dispute.status),
      'غيّر شخص آخر حالة النزاع إلى «تم الحل».',
    ],
    [
      `/merchant/reviews/MERCHANT/${review.id}/replies`,
      { replyText: 'نعتذر لك' },
      () => store.replyToMerchantReview(review, 'شكرًا'),
      'غيّر شخص آخر هذه البيانات أثناء الحفظ',
    ],
  ]
  for (const [path, byColleague, own, said] of cases) {
    await market.control({ fail: { path: path.replace(/[a-z]+$/, '*'), status: 504 } })
    // Runs between the failed step and the look at what became of it, which is when the colleague
    // gets in.
    const waitOut = async () => {
      await call('replyText' in byColleague ? 'POST' : 'PATCH', path, byColleague)
      return 'confirmed' as const
    }
    await expect(api.once(own, { waitOut })).rejects.toThrow(said)
  }
})

test('a step that was taken is not sent again, though somebody has turned it round before its answer was looked for', async () => {
  const market = testMarket()
  const [buyer, owner] = [await market.signIn('customer'), await market.signIn('merchantOwner')]
  const finance = await market.signIn('finance')
  const store = new MerchantAfterSalesRepository(owner.api)
  await market.control({ order: { id: 7093, to: 'COMPLETED' } })
  await buyer.call('POST', '/orders/7093/return-request', { reason: 'القطعة تالفة' })
  await buyer.call('POST', '/orders/7093/dispute-request', { reasonCode: 'DAMAGED_ITEM', description: 'شرخ' })
  const [request] = (await store.getMerchantReturns({ q: 'BR-7093' })).items
  const [dispute] = (await store.getMerchantDisputes({ q: 'BR-7093' })).items
  const [received] = (await store.getMerchantReturns({ status: 'RECEIVED' })).items
  if (!request || !dispute || !received) throw new Error('The sandbox lacks one')
  // Looks the refund up only when called, since it does not exist until the store has asked for
  // it.
  const refuseRefund = async () => {
    const refunds: { id: number; orderNumber: string }[] = (await finance.call('GET', '/finance/refunds')).data
    const refund = refunds.find(one => one.orderNumber === received.orderNumber)
    return finance.call('POST', `/finance/refunds/${refund?.id}/reject`, { note: 'بلا فاتورة' })
  }
  const cases: [list: string, own: () => Promise<unknown>, turnRound: () => Promise<{ status: number }>][] = [
    [
      '/merchant/returns',
      () => store.decideMerchantReturn(request, 'REJECTED', 'مستعملة'),
      () => buyer.call('POST', `/me/returns/${request.id}/escalate`, { reason: 'لم أستعملها' }),
    ],
    ['/merchant/returns', () => store.refundMerchantReturn(received, ''), refuseRefund],
    [
      '/merchant/disputes',
      () => store.resolveMerchantDispute(dispute, 'MERCHANT_REJECTED', 'مطابقة'),
      () => buyer.call('POST', `/me/disputes/${dispute.id}/reopen`, { reason: 'انظر الصورة' }),
    ],
  ]
  for (const [list, own, turnRound] of cases) {
    // The step is written but its answer is lost, and the first look at the list fails too. That
    // leaves a gap in which the other side can turn the step round.
    await market.control({ failAfterWrite: { path: `${list}/*`, status: 504 } })
    await market.control({ fail: { path: list, method: 'GET', status: 504 } })
    const waitOut = async () => {
      // Had the turn failed, the step would simply still stand and the test would prove nothing.
      expect((await turnRound()).status).toBeLessThan(300)
      return 'waited' as const
    }
    await owner.api.once(own, { waitOut })
  }
  // Three cases, three PATCH requests: a step sent again would make a fourth.
  expect(owner.sent.filter(({ method }) => method === 'PATCH')).toHaveLength(cases.length)

  owner.api.forgetReads()
  const refused = (await store.getMerchantReturns()).items.find(one => one.id === received.id)
  // Before, finance had not been asked, so there is no refusal. Afterwards the return is RECEIVED
  // again with REFUND_PENDING in its history, and the latest entry's note is the reason.
  expect([received, refused].map(one => one && refundRefusal(one))).toEqual([null, 'بلا فاتورة'])
})

test('who may only look decides nothing', async () => {
  const viewer = new MerchantAfterSalesRepository((await testMarket().signIn('+967771000004')).api)
  const [returns, disputes, reviews] = [
    await viewer.getMerchantReturns(),
    await viewer.getMerchantDisputes(),
    await viewer.getMerchantReviews(),
  ]
  const refused = { statusCode: 403 }
  const [request] = returns.items
  // Without a return `rejects` would be given no promise and fail, so an empty list cannot pass
  // for a refusal.
  await expect(request && viewer.refundMerchantReturn(request, '')).rejects.toMatchObject(refused)
  await expect(viewer.addMerchantDisputeMessage(disputes.items[0]?.id ?? '', 'رد')).rejects.toMatchObject(refused)
  const [review] = reviews.merchant
  await expect(review && viewer.replyToMerchantReview(review, 'رد')).rejects.toMatchObject(refused)
})
