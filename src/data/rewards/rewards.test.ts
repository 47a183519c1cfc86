import { expect, test } from 'vitest'
import { signedInAs, testMarket } from '@/data/sandbox.fixture'
import { CustomerRepository } from './customer-repository'
import { WalletLoyaltyRepository } from './wallet-loyalty-repository'

test.each(['loseReply', 'failAfterWrite'])('points are converted once after %s, and can be again', async mishap => {
  const { api, control } = await signedInAs('customer')
  const rewards = new CustomerRepository(api)
  await control({ [mishap]: { path: '/loyalty/redeem-to-wallet' } })
  expect(await api.once(() => rewards.redeemPoints(200))).toEqual({ pointsBalance: 440, walletBalance: 27_000 })
  expect(await api.once(() => rewards.redeemPoints(200))).toEqual({ pointsBalance: 240, walletBalance: 29_000 })
})

test('a conversion that never arrived is no success', async () => {
  const { api, control } = await signedInAs('customer')
  await control({ fail: { path: '/loyalty/redeem-to-wallet', status: 504, times: 5 } })
  await expect(api.once(() => new CustomerRepository(api).redeemPoints(200))).rejects.toThrow()
})

test("a top-up moves no money yet, and a friend's code links once", async () => {
  const market = testMarket()
  const own = new WalletLoyaltyRepository((await market.signIn('customer')).api)
  const friend = new WalletLoyaltyRepository((await market.signIn('secondCustomer')).api)
  await friend.topUpWallet(12.5)
  expect(await friend.myWallet()).toEqual({ balance: 0, currency: 'YER' })

  const { code, relationships } = await own.referralDashboard()
  await expect(own.applyReferralCode(code)).rejects.toThrow('كودك الخاص')
  await friend.applyReferralCode(` ${code} `)
  await expect(friend.applyReferralCode(code)).rejects.toThrow('من قبل')
  await own.topUpWallet(1)
  expect((await own.referralDashboard()).relationships).toEqual([{ status: 'PENDING', rewards: 0 }, ...relationships])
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
})
