import { expect, test } from 'vitest'
import { signedInAs, testMarket } from '@/data/sandbox.fixture'
import { CustomerRepository } from './customer-repository'
import { WalletLoyaltyRepository } from './wallet-loyalty-repository'

test.each(['loseReply', 'failAfterWrite'])('points are converted once after %s, and can be again', async mishap => {
  const { api, control } = await signedInAs('customer')
  const rewards = new CustomerRepository(api)
  await control({ [mishap]: { path: '/loyalty/redeem-to-wallet' } })
  expect(await api.once(() => rewards.redeemPoints({ points: 200 }))).toEqual({
    pointsBalance: 440,
    walletBalance: 27_000,
  })
  expect(await api.once(() => rewards.redeemPoints({ points: 200 }))).toEqual({
    pointsBalance: 240,
    walletBalance: 29_000,
  })
})

test('a conversion that never arrived is no success', async () => {
  const { api, control } = await signedInAs('customer')
  await control({ fail: { path: '/loyalty/redeem-to-wallet', status: 504, times: 5 } })
  await expect(api.once(() => new CustomerRepository(api).redeemPoints({ points: 200 }))).rejects.toThrow()
})

test("a top-up moves no money yet, and a friend's code links once", async () => {
  const market = testMarket()
  const own = new WalletLoyaltyRepository((await market.signIn('customer')).api)
  const friend = new WalletLoyaltyRepository((await market.signIn('secondCustomer')).api)
  await friend.topUpWallet({ amount: 12.5 })
  expect(await friend.myWallet()).toEqual({ balance: 0, currency: 'YER' })

  const { code, relationships } = await own.referralDashboard()
  await expect(own.applyReferralCode({ code })).rejects.toThrow('كودك الخاص')
  await friend.applyReferralCode({ code })
  await expect(friend.applyReferralCode({ code })).rejects.toThrow('من قبل')
  await own.topUpWallet({ amount: 1 })
  expect((await own.referralDashboard()).relationships).toEqual([{ status: 'PENDING', rewards: 0 }, ...relationships])
})

test('a new coupon or campaign whose reply is lost is known by all that was sent', async () => {
  const { api, control } = await signedInAs('admin', { now: () => new Date('2026-04-20') })
  const office = new WalletLoyaltyRepository(api)
  const period = { startsAt: '2026-05-01T08:00', endsAt: '2026-06-01T08:00' }
  await control({ loseReply: { path: '/loyalty/coupons' } })
  await office.createCoupon({
    ...{ code: 'SUMMER26', titleAr: 'خصم الصيف', discountType: 'PERCENTAGE', discountValue: 12.5, scope: 'ALL' },
    ...{ status: 'ACTIVE', stackable: false, description: 'للزيوت', minOrderAmount: 3000, usageLimit: 9, ...period },
  })
  const coupon = (await office.adminCoupons()).filter(one => one.code === 'SUMMER26')
  expect(coupon).toHaveLength(1)
  await control({ loseReply: { path: '/retention/campaigns' } })
  const couponId = coupon[0]?.id
  await office.createCampaign({ title: 'الصيف', messageTitle: 'عرض', messageBody: 'خصم', couponId, ...period })
  expect((await office.campaigns()).filter(one => one.title === 'الصيف')).toMatchObject([{ couponCode: 'SUMMER26' }])
})

test("a store's campaign is sent by the administration, once, though the reply is lost", async () => {
  const market = testMarket()
  const store = new WalletLoyaltyRepository((await market.signIn('merchantOwner')).api)
  const admin = await market.signIn('admin')
  const office = new WalletLoyaltyRepository(admin.api)
  await store.createCampaign({ title: ' عودة ', messageTitle: 'عرض الشتاء', messageBody: 'خصم', startsAt: ' ' })
  const [created] = await store.campaigns()
  expect(created).toMatchObject({ title: 'عودة', status: 'DRAFT', audienceType: 'ALL_CUSTOMERS', startsAt: '' })
  const id = created?.id ?? 0
  await expect(store.dispatchCampaign(id)).rejects.toMatchObject({ statusCode: 403 })
  await expect(store.adminCoupons()).rejects.toMatchObject({ statusCode: 403 })

  await market.control({ loseReply: { path: '/retention/campaigns/*' } })
  await admin.api.once(() => office.dispatchCampaign(id))
  const inbox = await (await market.signIn('customer')).call('GET', '/notifications/my')
  expect(JSON.stringify(inbox.data).split('عرض الشتاء')).toHaveLength(2)

  // A colleague whose list is older presses too, and not every server would refuse.
  admin.sent.length = 0
  await expect(admin.api.once(() => office.dispatchCampaign(id))).rejects.toThrow('مرسلة من قبل')
  expect(admin.sent.filter(({ method }) => method === 'POST')).toEqual([])
})
