import { beforeEach, expect, test, vi } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { AdminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import { type TestMarket, testMarket, type Who } from '@/data/sandbox.fixture'
import { SubscriptionsRepository } from './subscriptions-repository'

let market: TestMarket
beforeEach(() => {
  market = testMarket()
})

const clientOf = async (who: Who) => (await market.signIn(who)).api

test('an expired subscription is renewed: applied for, refused, applied for again, and approved', async () => {
  const workshop = new SubscriptionsRepository(await clientOf('adenWorkshopOwner'))
  const office = new AdminSubscriptionsRepository(await clientOf('admin'))
  const current = () => workshop.runningSubscription({ organizationId: '22' })
  expect(await current()).toMatchObject({ hasActiveUsableSubscription: false, subscriptionRequired: true })

  const [plan] = await workshop.plans('monthly', 'workshop')
  const [account] = await workshop.platformAccounts()
  if (!plan || !account) throw new Error('Nothing to buy')
  const apply = () =>
    workshop.applySubscription({
      planId: plan.id,
      billingPeriod: plan.billingPeriod,
      amount: plan.priceAmount,
      currency: plan.currency,
      paymentAccountId: account.id,
      proofFileName: 'سند.jpg',
      proofMimeType: 'image/jpeg',
      proofFileContentBase64: 'AAEC',
      proofReference: ' ',
      senderName: '',
      senderPhone: '',
    })
  const refused = await apply()
  expect(refused).toMatchObject({ isPending: true, initialSignup: false })
  await office.rejectSubscription(refused.id, 'السند غير واضح')
  expect((await current()).subscription).toMatchObject({ isPending: false, reviewNote: 'السند غير واضح' })

  await office.approveSubscription((await apply()).id, '')
  const now = await current()
  expect([now.hasActiveUsableSubscription, now.moduleAllowed('workshop.bookings')]).toEqual([true, true])
})

test('a subscription that runs is found in the history when the current one is of no use or cannot be read', async () => {
  const asked: string[] = []
  const replies: Record<string, unknown> = {
    '/merchant/subscription': { subscription: { status: 'EXPIRED' }, entitlements: { modules: ['merchant.team'] } },
    '/merchant/subscription/history': [{ status: 'REJECTED' }, { id: 8, status: 'APPROVED' }, { status: 'ACTIVE' }],
  }
  const api = new ApiClient(async ({ path, query }) => {
    asked.push(path + JSON.stringify(query))
    if (!replies[path]) throw new Error('no such page')
    return { status: 200, headers: new Headers(), data: { data: replies[path] } }
  })
  const repository = new SubscriptionsRepository(api)
  expect(await repository.runningSubscription({ organizationId: ' 7 ' })).toMatchObject({
    subscription: { id: '8' },
    subscriptionRequired: false,
    canUpgrade: true,
    entitlements: { modules: ['merchant.team'] },
  })
  expect(asked).toEqual([
    '/merchant/subscription{"organizationId":"7"}',
    '/organizations/7{}',
    '/merchant/subscription/history{"organizationId":"7"}',
  ])
  delete replies['/merchant/subscription']
  api.forgetReads()
  expect(await repository.runningSubscription()).toMatchObject({ hasActiveUsableSubscription: true })
  delete replies['/merchant/subscription/history']
  api.forgetReads()
  await expect(repository.runningSubscription()).rejects.toThrow()
})

test('an account for customers is added and saved again; an edit leaves a colleague’s change alone', async () => {
  const store = new SubscriptionsRepository(await clientOf('merchantOwner'))
  const { id, ...account } = await store.saveMerchantPaymentAccount({
    bankName: ' بنك الكريمي ',
    accountName: 'النور',
    accountNumber: ' 777 ',
    providerType: 'BANK',
    visibleToCustomer: true,
    isActive: true,
    isPrimary: false,
  })
  expect(account).toMatchObject({ bankName: 'بنك الكريمي', accountNumber: '777' })
  expect(await store.saveMerchantPaymentAccount({ ...account, id, accountNumber: '888' })).toMatchObject({ id })
  const saved = await store.saveMerchantPaymentAccount({ ...account, id, accountName: 'النور للقطع' }, ['accountName'])
  expect(saved).toMatchObject({ id, accountName: 'النور للقطع', accountNumber: '888' })
})

test('the office: plans are made and changed, and accounts are found wherever they stand', async () => {
  const api = await clientOf('admin')
  const office = new AdminSubscriptionsRepository(api)
  const form = {
    code: ' MINI ',
    nameAr: 'صغيرة',
    targetType: 'MERCHANT',
    billingPeriod: 'MONTHLY',
    priceAmount: 3000,
    durationDays: 30,
    status: 'ACTIVE',
    features: [],
    featureCodes: ['orders'],
    limits: { products: 10 },
  }
  const { id, code } = await office.saveAdminPlan({ ...form, id: ' ' })
  expect(code).toBe('MINI')
  await office.saveAdminPlan({ ...form, id, priceAmount: 3500 })
  expect((await office.adminPlans()).at(-1)).toMatchObject({
    id,
    priceAmount: 3500,
    currency: 'YER',
    features: ['استقبال الطلبات'],
  })

  const rows = await office.adminSubscriptions({ status: 'pending_review' })
  expect(rows.length).toBeGreaterThan(0)
  expect(rows.every(row => row.isPending)).toBe(true)
  expect(await office.adminOverview()).toMatchObject({ pendingSubscriptions: rows.length })

  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'info').mockImplementation(() => {})
  await api.post('/sandbox/control', { data: { fail: { path: '/admin/subscriptions/accounts', status: 500 } } })
  expect(await office.adminPlatformAccounts()).toHaveLength(2)
  await api.post('/sandbox/control', { data: { fail: { path: '*accounts', status: 503, times: 2 } } })
  await expect(office.adminPlatformAccounts()).rejects.toMatchObject({ statusCode: 503 })
})

test('a platform account whose reply was lost is found again, not added twice', async () => {
  const office = new AdminSubscriptionsRepository(await clientOf('admin'))
  const account = { bankName: 'بنك جديد', accountName: 'المنصة', accountNumber: '111', providerType: 'BANK' }
  await market.control({ failAfterWrite: { path: '/admin/subscriptions/accounts', status: 504 } })
  await office.savePlatformAccount(account)
  const saved = (await office.adminPlatformAccounts()).filter(one => one.bankName === account.bankName)
  expect(saved).toMatchObject([{ accountNumber: '111', isActive: true }])
})
