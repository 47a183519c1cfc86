import { describe, expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { VerificationRequest } from '../verifications/verification-request'
import { AdminStore, missingText } from './admin-store'
import { filteredStores, noStoreFilters, storesSummary } from './store-filters'
import { storeRows, switchedStatus } from './store-row'

const rowsOf = (stores: JsonMap[], subscriptions: JsonMap[] = [], requests: JsonMap[] = []) =>
  storeRows(
    stores.map(AdminStore.fromMap),
    subscriptions.map(MerchantSubscriptionModel.fromMap),
    requests.map(VerificationRequest.fromMap),
  )

test.each([
  [{}, { title: 'متجر بدون اسم', type: 'MERCHANT', status: 'ACTIVE', subscription: { status: 'NONE', exists: false } }],
  [{ verification_status: 'pending_review' }, { status: 'PENDING_REVIEW' }],
  [
    { city: { name_ar: 'عدن' }, state: { name: 'عدن' } },
    { city: 'عدن', governorate: 'عدن' },
  ],
  [
    { subscription: { status: 'ACTIVE' }, activeSubscription: { status: 'EXPIRED' } },
    { subscription: { status: 'ACTIVE' } },
  ],
  [{ subscription: { status: 'NONE' }, subscriptionStatus: 'EXPIRED' }, { subscription: { status: 'EXPIRED' } }],
  [{ subscription: { proof_reference: 'T-9' } }, { subscription: { hasPaymentProof: true, proofName: 'T-9' } }],
])('the store %j', (raw, facts) => expect(rowsOf([raw])[0]).toMatchObject(facts))

test('a store that was never approved has no switch', () => {
  const rows = rowsOf(['APPROVED', 'INACTIVE', 'PENDING_REVIEW', 'REJECTED'].map(status => ({ status })))
  expect(rows.map(switchedStatus)).toEqual(['SUSPENDED', 'ACTIVE', null, null])
})

test('an answer without the store does not say that it lacks everything', () => {
  expect(missingText(AdminStore.fromMap({}))).toBe('')
  expect(missingText(AdminStore.fromMap({ id: '7', displayName: 'النور' }))).toContain('الفرع الأول')
  expect(missingText(AdminStore.fromMap({ id: '7', type: 'WAREHOUSE', branches: [{ id: 1 }] }))).toBe('')
})

test.each([
  ['APPROVED', 'ACTIVE', ''],
  ['APPROVED', 'PENDING_REVIEW', ''],
  ['SUSPENDED', 'CANCELLED', 'ما زال «النور» يحتاج إلى: الاشتراك.'],
  ['REJECTED', 'ACTIVE', 'ما زال «النور» يحتاج إلى: طلب اعتماد يرسله مالكه من حسابه.'],
])('a store that is switched on, approval %s and plan %s', (approval, plan, missing) => {
  const facts = { latestVerification: { status: approval }, latestSubscription: { status: plan } }
  expect(missingText(AdminStore.fromMap({ id: '7', name: 'النور', branches: [{ id: 1 }], ...facts }))).toBe(missing)
})

describe('the live subscription', () => {
  const store = { id: '7', displayName: 'النور', organizationType: 'MERCHANT', primaryPhone: '+967777123456' }
  const plan = (planName: string, more: JsonMap) => ({ plan_name: planName, status: 'ACTIVE', ...more })
  const request = (more: JsonMap) => ({ id: '7', subscription: plan('أ', {}), ...more })

  test.each([
    ['by identifier', [plan('أ', { organization_id: '7' })], [], 'أ'],
    ['by name alone', [plan('أ', { organization_name: 'النـور' })], [], 'أ'],
    ['not a namesake’s', [plan('أ', { organization_id: '8', organization_name: 'النور' })], [], 'غير محددة'],
    ['by phone', [], [request({ phone: '+967 777123456', organization_type: 'MERCHANT' })], 'أ'],
    [
      'not the owner’s workshop’s',
      [],
      [request({ phone: '+967777123456', organization_type: 'WORKSHOP' })],
      'غير محددة',
    ],
    ['not by the request’s own number', [], [request({ organization_id: '8' })], 'غير محددة'],
    [
      'active before newer, then the newest',
      [
        plan('أ', { organization_id: '7', created_at: '2026-01-01' }),
        plan('ب', { organization_id: '7', created_at: '2026-02-01' }),
        plan('ج', { organization_id: '7', created_at: '2026-03-01', status: 'PENDING_REVIEW' }),
      ],
      [],
      'ب',
    ],
  ])('%s', (_name, subscriptions, requests, planName) =>
    expect(rowsOf([store], subscriptions, requests)[0]?.subscription.planName).toBe(planName),
  )
})

describe('search and filters', () => {
  const rows = rowsOf([
    {
      id: 'a',
      displayName: 'متجر أحمد',
      owner: { phone: '+967777123456' },
      cityName: 'عدن',
      branches: [{ city: 'صنعاء' }],
    },
    { id: 'b', displayName: 'ورشة 777123456', type: 'WORKSHOP', branches: [{ name: 'حدة', phone: '0733000111' }] },
    { id: 'org-58', displayName: 'سبأ', status: 'SUSPENDED', owner: { displayName: 'إبراهيم' } },
  ])

  test.each([
    [{ q: '٧٧٧-١٢٣-٤٥٦' }, ['a']],
    [{ q: '00967733000111' }, ['b']],
    [{ q: 'احمد صنعاء' }, ['a']],
    [{ q: 'ابراهيم معطل' }, ['org-58']],
    [{ q: '58' }, ['org-58']],
    [{ city: 'صنعاء' }, ['a']],
    [{ branch: 'فرع' }, ['a']],
    [{ type: 'MERCHANT', status: 'ACTIVE' }, ['a']],
  ])('%j', (filters, ids) =>
    expect(filteredStores(rows, { ...noStoreFilters, ...filters }).map(row => row.id)).toEqual(ids),
  )

  test('the summary', () =>
    expect(storesSummary(rows)).toMatchObject({ total: 3, active: 2, disabled: 1, cities: ['صنعاء', 'عدن'] }))
})
