import { expect, test } from 'vitest'
import type { SentPosts } from '@/core/saving/press'
import { AdminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import { AdminVerificationsRepository } from '@/data/admin/verifications/admin-verifications-repository'
import { type TestClient, type TestMarket, testMarket, type Who } from '@/data/sandbox.fixture'
import { MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import { sendSubscription } from '@/data/subscriptions/subscription-application'
import { SubscriptionsRepository } from '@/data/subscriptions/subscriptions-repository'
import { proofProblem } from '@/data/subscriptions/transfer-proof'
import { cast } from '../../../sandbox/seed/people'
import { ProviderApplication, weekOf, withOpenDays } from './provider-application'
import { ProviderOnboardingController } from './provider-onboarding-controller'
import { ProviderOnboardingRepository } from './provider-onboarding-repository'
import { loadStanding, standingOf } from './provider-standing'

function on({ api, local }: TestClient) {
  const onboarding = new ProviderOnboardingController(new ProviderOnboardingRepository(api), local)
  const subscriptions = new SubscriptionsRepository(api)
  const standing = (id = '') => {
    api.forgetReads()
    return loadStanding({ onboarding, subscriptions, storage: local }, id)
  }
  return { onboarding, subscriptions, standing }
}

const mark = { stage: 'approval_pending', subscriptionSubmitted: 'true' }
const paper = { documentType: 'BANK_PROOF', fileName: 'bank.pdf', fileUrl: '/files/bank' }

async function founded(market: TestMarket, type: string) {
  const client = await market.signIn('customer')
  const app = on(client)
  await app.onboarding.setOrganizationType(type)
  await app.onboarding.load()
  await app.onboarding.createOrganization({ displayName: 'النور', legalName: 'النور', primaryPhone: '770000111' })
  return { ...app, client }
}

async function subscribe({ subscriptions }: ReturnType<typeof on>, type: string, proofReference = '') {
  const [plan] = await subscriptions.plans('MONTHLY', type)
  const [account] = await subscriptions.platformAccounts()
  return sendSubscription(subscriptions, await subscriptions.currentSubscription(), {
    planId: plan?.id ?? '',
    billingPeriod: 'MONTHLY',
    amount: plan?.priceAmount ?? 0,
    currency: 'YER',
    paymentAccountId: account?.id ?? 0,
    proofFileName: 'proof.png',
    proofMimeType: 'image/png',
    proofFileContentBase64: 'AAAA',
    proofReference,
    senderName: 'سالم',
    senderPhone: '770000111',
  })
}

const fates = [
  // The kind, what the administration does, and then: the code, the subscription, the provider's next step.
  ...['MERCHANT', 'WORKSHOP'].flatMap(type => [
    [type, '', 'SUBMITTED', 'pending', null],
    [type, 'require-documents', 'DOCUMENTS_REQUIRED', 'pending', 'documents'],
    [type, 'reject', 'REJECTED', 'missing', 'documents'],
    [type, 'approve', 'APPROVED', 'active', null],
    [type, 'approve suspend', 'SUSPENDED', 'active', null],
    [type, 'approve expire', 'APPROVED', 'missing', 'subscription'],
    [type, 'approve expire suspend', 'SUSPENDED', 'missing', null],
  ]),
  ['WAREHOUSE', '', 'SUBMITTED', 'notNeeded', null],
  ['WAREHOUSE', 'reject', 'REJECTED', 'notNeeded', 'documents'],
  ['WAREHOUSE', 'approve', 'APPROVED', 'notNeeded', null],
  ['WAREHOUSE', 'approve expire', 'APPROVED', 'notNeeded', null],
  ['WAREHOUSE', 'approve suspend', 'SUSPENDED', 'notNeeded', null],
] as [string, string, string, string, string | null][]

test.each(fates)('%s after "%s" is %s with a plan that is %s', async (type, events, code, subscription, nextStep) => {
  const market = testMarket()
  const provider = await founded(market, type)
  await provider.onboarding.submitVerification(null, [paper])
  if (type !== 'WAREHOUSE') await subscribe(provider, type)
  await provider.client.local.setProviderRegistrationDraft(mark)
  const { application } = await provider.onboarding.load()
  const admin = await market.signIn('admin')
  for (const event of events.split(' ').filter(Boolean)) {
    if (event === 'expire') await market.control({ endSubscription: { organizationId: application?.id } })
    else
      await admin.call('POST', `/admin/verifications/${application?.verificationRequestId}/${event}`, { notes: 'سبب' })
  }

  const isReady = code === 'APPROVED' && subscription !== 'missing'
  expect(await provider.standing()).toMatchObject({ code, subscription, nextStep, isReady })
  // The page must open no workspace whose door would send the person back.
  const user = await provider.client.auth.getCurrentUser()
  expect(user.organizations[0]?.isApproved).toBe(code === 'APPROVED')

  // What is offered can be done.
  if (nextStep === 'documents')
    await provider.onboarding.submitVerification(null, [{ ...paper, fileUrl: '/files/new' }])
  if (nextStep === 'subscription') await subscribe(provider, type)
  if (nextStep) expect(await provider.standing()).toMatchObject({ nextStep: null, isReady: false })
})

test('with a refused account its payment is kept and not made twice, unless the money never came', async () => {
  const market = testMarket()
  const { api } = await market.signIn('admin')
  const [reviews, plans] = [new AdminVerificationsRepository(api), new AdminSubscriptionsRepository(api)]
  const decision = { notes: 'سبب', channel: 'SMS' }
  const provider = await founded(market, 'WORKSHOP')
  const requestId = async () => (await provider.onboarding.load()).application?.verificationRequestId ?? ''
  await provider.onboarding.submitVerification(null, [paper])
  await subscribe(provider, 'WORKSHOP')

  await reviews.rejectVerification(await requestId(), decision)
  const kept = { subscription: 'missing', nextStep: 'documents', isPaymentKept: true, maySubscribe: false }
  expect(await provider.standing()).toMatchObject(kept)
  await expect(subscribe(provider, 'WORKSHOP')).rejects.toThrow('لا تحوّل المبلغ مرة أخرى')
  await provider.onboarding.submitVerification(null, [{ ...paper, fileUrl: '/files/new' }])
  expect(await provider.standing()).toMatchObject({ subscription: 'pending', nextStep: null })

  const { subscription } = await reviews.verificationDetail(await requestId())
  // The second try follows a decision on the account that failed.
  for (const _ of [1, 2]) await plans.rejectSubscription(subscription?.id ?? '', 'لم يصل المبلغ')
  await reviews.rejectVerification(await requestId(), decision)
  expect(await provider.standing()).toMatchObject({ ...kept, isPaymentKept: false, maySubscribe: true })
  await subscribe(provider, 'WORKSHOP')
  await provider.onboarding.submitVerification(null, [{ ...paper, fileUrl: '/files/newer' }])
  await reviews.approveVerification(await requestId(), decision)
  expect(await provider.standing()).toMatchObject({ code: 'APPROVED', subscription: 'active', isReady: true })
})

const approved = { status: 'APPROVED', request: 'APPROVED' }
test.each([
  [{ status: 'APPROVED', request: 'PENDING_REVIEW' }, { status: 'PENDING_REVIEW' }, null, 'PENDING_REVIEW', 'pending'],
  [approved, { status: 'PENDING_REVIEW', plan_name: 'برو' }, null, 'APPROVED', 'active'],
  [approved, { status: 'REJECTED', plan_name: 'برو' }, mark, 'APPROVED', 'missing'],
  [approved, { status: 'ACTIVE', ends_at: '2020-01-01' }, null, 'APPROVED', 'missing'],
  [{ status: 'SUSPENDED', request: 'APPROVED' }, {}, mark, 'SUSPENDED', 'missing'],
  [{ status: 'DRAFT', request: 'SUBMITTED' }, {}, mark, 'SUBMITTED', 'pending'],
  [{ status: 'DRAFT', request: 'SUBMITTED' }, {}, { ...mark, organizationId: '8' }, 'SUBMITTED', 'missing'],
  [{ status: 'DRAFT', request: 'SUBMITTED' }, {}, { ...mark, accountType: 'workshop' }, 'SUBMITTED', 'missing'],
])(
  'a server that keeps no row of the subscription: %j %j %j',
  ({ status, request }, linked, draft, code, subscription) => {
    const application = ProviderApplication.fromMap({
      id: 7,
      organization_type: 'MERCHANT',
      status,
      verification_requests: [{ request_status: request, subscription: linked }],
    })
    expect(standingOf(application, MerchantSubscriptionStatus.fromMap({}), draft)).toMatchObject({ code, subscription })
  },
)

test('the wizard goes on where it stopped, and a lost line takes nothing away', async () => {
  const { onboarding, standing, client } = await founded(testMarket(), 'WORKSHOP')
  const branch = { branchName: 'حدة', cityId: 0, districtId: null, addressLine1: 'الستين', phone: '770000111' }
  branch.cityId = (await client.call('GET', '/locations/cities')).data[0].id
  await onboarding.load()
  client.line.isBroken = true
  await expect(onboarding.createBranch(branch)).rejects.toThrow()
  expect(await client.local.getProviderOrganizationId()).not.toBe('')
  client.line.isBroken = false

  expect((await standing())?.nextStep).toBe('branch')
  await onboarding.createBranch(branch)
  expect(client.sent.at(-1)).toMatchObject({ supportsPickup: false, supportsInstallation: true, isHeadOffice: true })
  expect((await standing())?.nextStep).not.toBe('branch')
})

test('a request stands without the paper that could not be attached, which is sent to the same one', async () => {
  const { onboarding, client } = await founded(testMarket(), 'MERCHANT')
  const other = { ...paper, fileUrl: '/files/other' }
  await client.control({ fail: { path: '/verification-requests/*/documents', status: 422, body: { message: 'كبير' } } })
  const { isNew, left, reason } = await onboarding.submitVerification(null, [paper, other])
  expect({ isNew, left, reason }).toEqual({ isNew: true, left: [paper], reason: 'كبير' })
  await onboarding.submitVerification(null, left)
  const { application } = await onboarding.load()
  expect(application?.requestsCount).toBe(1)
  expect(application?.documents.map(one => one.fileUrl)).toEqual(['/files/other', '/files/bank'])
})

test('of two papers the second is not taken for the first when the phone closed the app between them', async () => {
  const { onboarding, standing, client } = await founded(testMarket(), 'MERCHANT')
  const other = { ...paper, documentType: 'COMMERCIAL_REGISTRATION' }
  await onboarding.submitVerification(null, [])
  expect((await standing())?.nextStep).toBe('documents')
  let goesOn: SentPosts | undefined
  const onSent = (posts: SentPosts) => {
    goesOn = posts
  }
  await client.api.once(() => onboarding.submitVerification(null, [paper]), { onSent })
  await client.api.once(() => onboarding.submitVerification(null, [paper, other]), { goesOn })
  const { application } = await onboarding.load()
  expect(application?.documents.map(one => one.documentType)).toEqual(['BANK_PROOF', 'COMMERCIAL_REGISTRATION'])
})

test('a step that is taken again sends what was changed, over what the store has set since', async () => {
  const { onboarding, client } = await founded(testMarket(), 'MERCHANT')
  const own = async () => (await onboarding.load()).application
  const cityId = (await client.call('GET', '/locations/cities')).data[0].id
  const branch = { branchName: 'حدة', cityId, districtId: null, addressLine1: 'الستين', phone: '770000111' }
  await onboarding.createBranch(branch)
  await onboarding.saveMerchantProfile({ businessCategoryCode: 'parts', minOrderAmount: 500 })
  await onboarding.saveBusinessHours(weekOf(await own()))
  const path = `/organizations/${(await own())?.id}`
  await client.call('POST', `${path}/merchant-profile`, { minOrderAmount: 900, returnPolicyText: 'أسبوع' })
  const [sunday, ...others] = weekOf(await own())
  await client.call('PUT', `${path}/business-hours`, { items: [{ ...sunday, openTime: '07:00' }, ...others] })
  client.api.forgetReads()

  await onboarding.saveMerchantProfile({ businessCategoryCode: 'tires' })
  await onboarding.saveBusinessHours(held => withOpenDays(held, { 5: true }))
  client.api.forgetReads()
  const now = await own()
  const profile = { businessCategoryCode: 'tires', minOrderAmount: 900, returnPolicyText: 'أسبوع' }
  expect(now?.merchantProfile).toMatchObject(profile)
  expect(weekOf(now)).toMatchObject([{ openTime: '07:00' }, {}, {}, {}, {}, { isClosed: false, openTime: '09:00' }, {}])
})

test.each<Who>(['workshopOwner', 'suspendedProvider'])('%s cannot replace the decision by a new request', async who => {
  const { onboarding } = on(await testMarket().signIn(who))
  await expect(onboarding.submitVerification(null, [paper])).rejects.toThrow('صدر قرار الإدارة')
})

test("another person's organisation in a link gives way to one's own, or to none", async () => {
  const market = testMarket()
  expect(await on(await market.signIn('rejectedProvider')).standing('11')).toMatchObject({ code: 'REJECTED' })
  expect(await on(await market.signIn('customer')).standing('11')).toBeNull()
})

test.each(['SUSPENDED', 'INACTIVE'])('a store of the office that never applied reads that it is %s', async status => {
  const market = testMarket()
  const [office, { standing }] = [await market.signIn('admin'), on(await market.signIn('customer'))]
  const owner = (await office.call('GET', '/admin/users')).data.find(
    (one: { phone: string }) => one.phone === cast.customer[0],
  )
  const site = { cityId: 1, districtId: 1, latitude: 15.3, longitude: 44.2 }
  const { data: store } = await office.call('POST', '/admin/stores', {
    ...{ organizationType: 'MERCHANT', displayName: 'قطع الدبعي', status: 'ACTIVE', ownerUserId: owner.id, ...site },
    branch: { branchName: 'حدة', ...site },
  })
  await office.call('PATCH', `/admin/stores/${store.id}/status`, { status })
  expect(await standing()).toMatchObject({ code: 'SUSPENDED' })
})

test('a payment whose answer was lost counts as sent', async () => {
  const client = await testMarket().signIn('adenWorkshopOwner')
  await client.control({ failAfterWrite: { path: '/subscriptions/apply', status: 504 } })
  expect((await client.api.once(() => subscribe(on(client), 'WORKSHOP'))).isPending).toBe(true)
})

test.each(['تحويل 77', ''])('a payment that never arrived is not taken for a partner’s with "%s"', async reference => {
  const market = testMarket()
  const [client, partner] = [await market.signIn('adenWorkshopOwner'), await market.signIn('adenWorkshopOwner')]
  await market.control({ fail: { path: '/subscriptions/apply', status: 504 } })
  const waitOut = async () => {
    await subscribe(on(partner), 'WORKSHOP', reference)
    return 'waited' as const
  }
  const paid = client.api.once(() => subscribe(on(client), 'WORKSHOP', 'تحويل 12'), { waitOut })
  await expect(paid).rejects.toThrow('طلب آخر أُرسل لمنشأتك')
})

test.each([
  ['a.PDF', 3_145_728, undefined],
  ['a.png', 3_145_729, 'حجم السند كبير، اختر ملف أقل من 3MB'],
  ['a.png', 0, 'تعذر قراءة الملف'],
  ['a.exe', 5, 'نوع الملف غير مدعوم'],
])('the proof %s of %i bytes', (name, size, problem) => {
  expect(proofProblem({ name, bytes: new Uint8Array(size) })).toBe(problem)
})

test('a proof that is sent after the approval opens nothing until somebody has looked at it', async () => {
  const market = testMarket()
  const [office, app] = [await market.signIn('admin'), on(await market.signIn('+967781000016'))]
  await office.call('POST', '/admin/subscriptions/sub-41/reject', {})
  await office.call('POST', '/admin/verifications/541/approve', {})
  await new Promise(later => setTimeout(later, 5))
  await subscribe(app, 'MERCHANT')
  expect(await app.standing()).toMatchObject({ code: 'APPROVED', subscription: 'pending', isReady: false })
})
