import { expect, test } from 'vitest'
import { secureStorageService } from '@/core/storage/secure-storage-service'
import { ProfileRepository } from '@/data/profile/profile-repository'
import type { Call } from '@/data/sandbox.fixture'
import { isRefusal } from './checkout-errors'
import {
  addSecondStore,
  buyer,
  data,
  flow,
  idle,
  merchant,
  observer,
  opened,
  openPage,
  payInAdvance,
  placed,
  queries,
  receipt,
  said,
  sentTo,
  shown,
  state,
  withFreshBuyer,
} from './checkout-page.fixture'
import { changeSincePaid, replacedAccount } from './checkout-state'
import { handoverOf } from './fulfillment'
import { orderNews } from './order-news'

withFreshBuyer()

test('what is shown is what is ordered: one store delivers, the other waits, with a coupon', async () => {
  await addSecondStore()
  await openPage()
  expect(state()).toMatchObject({ addressId: data().address?.id, timing: 'ON_RECEIPT', paymentCode: 'CASH_ON_PICKUP' })
  expect(data()).toMatchObject({ sender: { name: 'أحمد سالم المقطري', identifier: '+967771000001' } })

  flow.write({ coupon: ' welcome10 ', note: 'اتصل قبل الوصول' })
  await flow.refresh()
  await flow.chooseMode(merchant('12'), 'delivery')
  await flow.chooseBranch(merchant('11'), '112')
  expect(data().preview).toMatchObject({ coupon: { code: 'WELCOME10' } })
  expect([merchant('11'), merchant('12')]).toMatchObject([
    { selectedBranchId: '112', fulfillmentMethod: 'PICKUP', deliveryFee: 0 },
    { fulfillmentMethod: 'DELIVERY' },
  ])
  expect([state().paymentCode, handoverOf(state().fulfillments)]).toEqual(['CASH_ON_DELIVERY', 'both'])

  flow.acceptTerms(true)
  await Promise.all([flow.place(), flow.place()])
  expect(placed()).toMatchObject([
    {
      checkoutToken: data().preview.checkoutToken,
      fulfillmentMethod: 'DELIVERY',
      paymentMethod: 'CASH_ON_DELIVERY',
      couponCode: 'welcome10',
      customerAddressId: data().address?.id,
      providerSelections: [
        { organizationId: 11, branchId: 112, fulfillmentMethod: 'PICKUP' },
        { organizationId: 12, fulfillmentMethod: 'DELIVERY' },
      ],
    },
  ])
  expect(String(placed()[0]?.customerNote).split('\n')).toEqual([
    expect.stringMatching(/^العنوان: المنزل - /),
    expect.stringMatching(/^ملاحظات العنوان: /),
    'طريقة التحصيل عند الاستلام: نقدًا للموصل وقت التوصيل.',
    'اتصل قبل الوصول',
  ])
  expect(said).toEqual([orderNews.placedSeveral[0]])
  expect(opened).toEqual([expect.stringMatching(/^\/marketplace\/payment-result\/\d+$/)])
  expect(state()).toMatchObject({ stage: 'ordered', note: '', fulfillments: {} })
})

test('of choices in quick succession the last one is priced', async () => {
  await addSecondStore()
  await openPage()
  const choices = [flow.chooseMode(merchant('11'), 'delivery'), flow.chooseMode(merchant('12'), 'delivery')]
  choices.push(flow.chooseMode(merchant('11'), 'pickup'))
  await Promise.all(choices)
  await idle()
  expect([merchant('11').fulfillmentMethod, merchant('12').fulfillmentMethod]).toEqual(['PICKUP', 'DELIVERY'])
  expect(state().fulfillments).toMatchObject({ 11: { mode: 'pickup' }, 12: { mode: 'delivery' } })
})

test('a refused coupon is explained and left out; one that is not in the price yet is priced first', async () => {
  await openPage()
  flow.write({ coupon: 'RAMADAN' })
  await flow.refresh()
  expect(data()).toMatchObject({ couponNotice: 'انتهت صلاحية الكوبون. تم عرض الطلب بدون الخصم.', couponCode: null })
  expect(state().coupon).toBe('')

  flow.acceptTerms(true)
  flow.write({ coupon: 'NOOR7' })
  await flow.place()
  expect(placed()).toEqual([])
  expect(data().preview.coupon).toMatchObject({ code: 'NOOR7' })

  await buyer.control({ fail: { path: '/orders', status: 400, body: { message: 'وصلت إلى حد استخدام هذا الكوبون' } } })
  await flow.place()
  expect(state().problem).toBe('وصلت إلى حد استخدام هذا الكوبون. تم عرض الطلب بدون الخصم.')
  await flow.place()
  expect(opened).toHaveLength(1)
})

test('a coupon is asked for when the customer says so, not while it is being typed', async () => {
  await openPage()
  flow.write({ coupon: 'NOOR7' })
  await flow.refresh()
  flow.write({ coupon: 'WELC' })
  await flow.reload()
  await flow.chooseBranch(merchant('11'), '112')
  expect(sentTo('/checkout/preview').at(-1)).toMatchObject({ couponCode: 'NOOR7' })
  expect([state().coupon, data().couponNotice, flow.isCurrent(state())]).toEqual(['WELC', '', false])

  flow.write({ coupon: '' })
  await flow.refresh()
  expect(data().preview.coupon).toBeNull()
  flow.open('NOOR7')
  await flow.reload()
  expect(data().preview.coupon).toMatchObject({ code: 'NOOR7' })
})

test('a poll neither fills a field that was emptied nor takes away why a coupon is missing', async () => {
  await openPage()
  flow.write({ coupon: 'RAMADAN' })
  await flow.refresh()
  flow.write({ senderName: '' })
  await flow.reload()
  expect([state().senderName, data().couponNotice]).toEqual(['', 'انتهت صلاحية الكوبون. تم عرض الطلب بدون الخصم.'])
  await flow.refresh()
  expect(state().senderName).toBeNull()
})

test('a chosen address that was deleted is not replaced by another without a word', async () => {
  const profile = new ProfileRepository(buyer.api, buyer.local, secureStorageService)
  const [home] = await profile.getCustomerAddresses()
  const save = (label: string) =>
    buyer.api.post('/locations/addresses', { data: { ...home, addressLine2: '', label, isDefault: false } })
  await save('العمل')
  await openPage()
  await flow.chooseMode(merchant('11'), 'delivery')
  const work = data().addresses.find(one => one.label === 'العمل')
  await flow.chooseAddress(work?.id ?? '')
  expect([data().address?.label, state().problem]).toEqual(['العمل', ''])
  await profile.deleteCustomerAddress(work?.id ?? '')
  await flow.reload()
  expect(state().problem).toContain('والتوصيل الآن إلى «المنزل»')
})

test('what nobody has chosen follows the account and the cart from look to look; what was chosen stays', async () => {
  const profile = new ProfileRepository(buyer.api, buyer.local, secureStorageService)
  await openPage()
  const [home, work, parents] = data().addresses.map(one => one.id)
  const lookAgain = async () => {
    queries.clear()
    flow.open('')
    await queries.fetchQuery(flow.query())
    return state().addressId
  }
  const branch = () => state().fulfillments[11]?.branchId
  expect(await lookAgain()).toBe(home)
  await profile.setDefaultCustomerAddress(work ?? '', home)
  // Not under their eyes.
  await flow.reload()
  expect(state().addressId).toBe(home)
  expect(await lookAgain()).toBe(work)
  await flow.chooseAddress(parents ?? '')
  expect([await lookAgain(), branch()]).toEqual([parents, '111'])

  // Another cart of the same store: its parts lie at another branch.
  await flow.chooseMode(merchant('11'), 'delivery')
  await buyer.cart.clearCart()
  await buyer.cart.addItem('102', 1)
  await lookAgain()
  expect(state().fulfillments).toMatchObject({ 11: { branchId: '112', mode: 'delivery' } })
  await flow.chooseBranch(merchant('11'), '111')
  await lookAgain()
  expect(branch()).toBe('111')
})

test('accounts that come after the price are laid into it, and what was chosen waits for them', async () => {
  const unread = (times: number) =>
    buyer.control({ fail: { path: '/checkout/merchant-payment-accounts', status: 500, times } })
  const offered = () => {
    const { accountsUnread, paymentOptions } = data().preview
    return { accountsUnread, accounts: paymentOptions.length - 1 }
  }
  await openPage()
  payInAdvance()
  flow.payTo('MERCHANT_ACCOUNT_812')
  const chosen = { timing: 'PREPAID', paymentCode: 'MERCHANT_ACCOUNT_812', receipt }

  // A poll takes no account away that was there.
  await unread(1)
  await flow.reload()
  expect(offered()).toEqual({ accountsUnread: true, accounts: 2 })

  // After a reload there is none yet.
  const kept = state()
  await unread(2)
  await openPage()
  flow.store.setState(kept)
  await flow.reload()
  expect(offered()).toEqual({ accountsUnread: true, accounts: 0 })
  expect(state()).toMatchObject(chosen)
  await flow.place()
  expect([state().problem, shown, placed()]).toEqual([expect.stringContaining('لم تصل حسابات المتجر'), ['payment'], []])

  const { checkoutToken } = data().preview
  await queries.fetchQuery(flow.accountsQuery(data().preview))
  expect(offered()).toEqual({ accountsUnread: false, accounts: 2 })
  expect(data().preview.checkoutToken).toBe(checkoutToken)
  expect(state()).toMatchObject({ ...chosen, problem: '' })
  await flow.place()
  expect(placed()).toMatchObject([{ paymentOptionCode: 'MERCHANT_ACCOUNT_812' }])
})

test('accounts that come after a refusal leave it in sight, or money would be sent for nothing', async () => {
  await buyer.control({ fail: { path: '/checkout/merchant-payment-accounts', status: 500 } })
  await openPage()
  await buyer.control({ fail: { path: '/checkout/preview', status: 409 } })
  await flow.reload()
  await queries.fetchQuery(flow.accountsQuery(data().preview))
  expect([data().preview.accountsUnread, isRefusal(observer.getCurrentResult().error)]).toEqual([false, true])
})

test('whoever pays in cash waits for no account', async () => {
  await buyer.control({ fail: { path: '/checkout/merchant-payment-accounts', status: 503, times: 9 } })
  await openPage()
  flow.acceptTerms(true)
  await flow.place()
  expect(placed()).toMatchObject([{ paymentMethod: 'CASH_ON_PICKUP' }])
})

test('a branch that closes is not replaced by another without a word', async () => {
  await openPage()
  await flow.chooseBranch(merchant('11'), '112')
  await flow.chooseMode(merchant('11'), 'pickup')
  flow.acceptTerms(true)
  const store = await buyer.market.signIn('merchantOwner')
  await store.call('PATCH', '/organizations/11/branches/112/closure', { temporarilyClosed: true })
  await flow.place()
  expect(opened).toEqual([])
  expect(state()).toMatchObject({ fulfillments: { 11: { branchId: '111' } } })
  expect(state().problem).toContain('وطلبك الآن من «الفرع الرئيسي»')
})

test('a delivery that its store withdraws does not become a pickup without a word', async () => {
  await openPage()
  await flow.chooseMode(merchant('11'), 'delivery')
  const store = await buyer.market.signIn('merchantOwner')
  await store.call('PATCH', '/merchant/listings/101', { supportsDelivery: false })
  await flow.reload()
  expect(state().fulfillments).toMatchObject({ 11: { mode: 'pickup' } })
  expect(state().problem).toContain('للاستلام من «الفرع الرئيسي»')
})

test('a delivery waits for its address, and only the one that is saved for it is taken', async () => {
  const profile = new ProfileRepository(buyer.api, buyer.local, secureStorageService)
  const all = await profile.getCustomerAddresses()
  for (const { id } of all) await profile.deleteCustomerAddress(id)
  await openPage()
  await flow.chooseMode(merchant('11'), 'delivery')
  expect(opened).toEqual(['map'])
  expect(merchant('11').fulfillmentMethod).toBe('PICKUP')
  expect(state().fulfillments).toMatchObject({ 11: { mode: 'delivery' } })
  await flow.place()
  expect(state().problem).toBe('اختر عنوان توصيل واضح قبل تأكيد الطلب')
  expect(shown).toEqual(['address'])

  const save = (label: string, own: object) =>
    buyer.api.post('/locations/addresses', { data: { ...all[0], addressLine2: '', label, isDefault: false, ...own } })
  await save('بلا دبوس', { latitude: null, longitude: null })
  await flow.refresh()
  await flow.place()
  expect(state().problem).toContain('غير محدد على الخريطة')
  await save('العمل', {})
  await flow.refresh()
  // Saved for somebody else, or on another phone, it takes no order.
  expect(data().address?.label).toBe('بلا دبوس')
  const saved = data().addresses.find(one => one.label === 'العمل')
  flow.open('', saved?.id)
  await flow.refresh()
  expect(data().address?.label).toBe('العمل')
  expect(merchant('11').fulfillmentMethod).toBe('DELIVERY')
})

test('a delivery that cannot reach its address waits for another, and is not left at the branch', async () => {
  await openPage()
  const [home = '', work = ''] = data().addresses.map(one => one.id)
  await flow.chooseMode(merchant('11'), 'delivery')
  const refusal = { status: 400, body: { message: 'التوصيل غير متاح إلى هذا العنوان' } }
  await buyer.control({ fail: { path: '/checkout/preview', ...refusal } })
  await flow.chooseAddress(work)
  expect(state().problem).toContain('اختر عنوانًا آخر أو الاستلام من الفرع')
  flow.acceptTerms(true)
  await flow.place()
  expect([shown, placed()]).toEqual([['address'], []])
  await flow.chooseAddress(home)
  expect([merchant('11').fulfillmentMethod, state().problem]).toEqual(['DELIVERY', ''])
})

test('addresses that cannot be read are not taken for none', async () => {
  await buyer.control({ fail: { path: '/locations/addresses/my', status: 500, times: 2 } })
  await openPage()
  await flow.chooseMode(merchant('11'), 'delivery')
  expect([data().addressesFailed, opened]).toEqual([true, []])
  await flow.place()
  expect(state().problem).toContain('تعذر تحميل عناوينك')
  await flow.refresh()
  expect([data().addressesFailed, merchant('11').fulfillmentMethod]).toEqual([false, 'DELIVERY'])
})

test('where nobody delivers the order is shown for pickup, with the reason', async () => {
  await addSecondStore()
  await openPage()
  const refusal = {
    fail: { path: '/checkout/preview', status: 400, body: { message: 'BRANCH_DELIVERY_NOT_SUPPORTED' } },
  }
  await buyer.control(refusal)
  await flow.chooseMode(merchant('11'), 'delivery')
  expect(data().deliveryNotice).toContain('لا يدعم التوصيل')
  expect(state().fulfillments).toMatchObject({ 11: { mode: 'pickup' }, 12: { mode: 'pickup' } })
  expect(merchant('11').fulfillmentMethod).toBe('PICKUP')
})

test('a price that changed is seen and accepted before it is paid', async () => {
  await openPage()
  flow.acceptTerms(true)
  await buyer.control({ listing: { id: 101, price: 21000 }, expireQuotes: {} })
  await flow.place()
  expect(opened).toEqual([])
  expect(data().preview.changes).toMatchObject([{ type: 'PRICE_CHANGED' }])
  await flow.place()
  expect(state().problem).toBe('راجع تغييرات السعر أو المخزون ووافق عليها')

  flow.acceptChanges(true)
  await buyer.control({ listing: { id: 101, price: 22000 } })
  await flow.refresh()
  await flow.place()
  expect(shown).toEqual(['changes', 'changes'])
  flow.acceptChanges(true)
  await flow.place()
  expect(placed().at(-1)).toMatchObject({ acceptedCheckoutChanges: true })
  expect(opened).toHaveLength(1)
})

test('a failed quote keeps the last one on screen, and nothing is ordered by it', async () => {
  await openPage()
  flow.acceptTerms(true)
  await buyer.control({ fail: { path: '/checkout/preview', status: 503 } })
  await flow.chooseMode(merchant('11'), 'delivery')
  expect(observer.getCurrentResult().error?.message).toContain('الخدمة غير متاحة')
  expect(merchant('11').fulfillmentMethod).toBe('PICKUP')
  await flow.place()
  expect(placed()).toEqual([])
  expect(merchant('11').fulfillmentMethod).toBe('DELIVERY')
})

test.each<[string, () => unknown, string]>([
  ['no consent', () => flow.acceptTerms(false), 'يجب الموافقة'],
  ['no number', () => flow.write({ reference: ' ' }), 'أدخل رقم عملية التحويل'],
  ['no name', () => flow.write({ senderName: '' }), 'أدخل اسم العميل'],
  ['no account', () => flow.write({ senderIdentifier: ' ' }), 'أدخل رقم الهاتف أو الحساب'],
  ['no receipt', () => flow.attach(null), 'أرفق صورة سند الدفع'],
  ['an account that is gone', () => flow.payTo('MERCHANT_ACCOUNT_0'), 'اختر طريقة دفع متاحة'],
])('with %s nothing is sent', async (_what, spoil, text) => {
  await openPage()
  payInAdvance()
  spoil()
  await flow.place()
  expect(state().problem).toContain(text)
  expect(placed()).toEqual([] satisfies Call[])
})

test('whoever thinks of cash and comes back finds the account that they have seen, and none that was replaced', async () => {
  await openPage()
  flow.payAt('PREPAID')
  flow.payTo('MERCHANT_ACCOUNT_812')
  flow.seeAccount()
  flow.payAt('ON_RECEIPT')
  flow.payAt('PREPAID')
  expect([state().paymentCode, replacedAccount(data(), state())]).toEqual(['MERCHANT_ACCOUNT_812', ''])
  // Whoever names the transfer and then the account to which it went knows best.
  flow.write({ reference: 'TX-9' })
  flow.payTo('MERCHANT_ACCOUNT_811')
  expect(replacedAccount(data(), state())).toBe('')
})

test('a sum that changed since the transfer is asked for, and what was paid is declared', async () => {
  await openPage()
  payInAdvance()
  const paid = data().preview.total
  await flow.chooseMode(merchant('11'), 'delivery')
  const { total } = data().preview
  expect(changeSincePaid(data(), state())).toBe(total - paid)
  await flow.place()
  expect([state().problem, shown, placed()]).toEqual([expect.stringContaining('تغيّر المبلغ'), ['proof'], []])

  // A receipt for the whole, and then less to pay.
  flow.attach({ ...receipt })
  await flow.chooseMode(merchant('11'), 'pickup')
  expect(changeSincePaid(data(), state())).toBe(paid - total)
  await flow.place()
  expect(buyer.sent.find(one => one.path.endsWith('/payment/proof'))).toMatchObject({ declaredAmount: total })
})

test('a transfer to one store pays for nothing at another', async () => {
  await openPage()
  payInAdvance()
  flow.seeAccount()
  await addSecondStore()
  await flow.reload()
  expect(state().receipt).toEqual(receipt)
  await buyer.cart.clearCart()
  await addSecondStore()
  await flow.reload()
  expect(state()).toMatchObject({ reference: '', receipt: null, paidAmount: null })
  expect(state().problem).toContain('كان لمتجر آخر')
})

test('two stores cannot share one transfer, and a receipt must be one', async () => {
  await addSecondStore()
  await openPage()
  payInAdvance()
  await flow.place()
  expect(state().problem).toContain('لطلب متجر واحد')
  for (const unfit of [
    { ...receipt, name: 'list.docx' },
    { ...receipt, bytes: new Uint8Array(10_485_761) },
    { ...receipt, bytes: new Uint8Array() },
  ])
    flow.attach(unfit)
  expect(state().receipt).toEqual(receipt)
})
