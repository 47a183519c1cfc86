import { expect, test } from 'vitest'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { AdminSubscriptionsOverview } from './admin-subscriptions-overview'
import { loadSubscriptionRows } from './load-subscription-rows'
import {
  mergeSubscriptionSources,
  subscriptionsFromStores,
  subscriptionsFromUsers,
  twinOf,
  waitsForVerification,
  withRenewals,
} from './subscription-rows'

const row = (id: string, status: string) => MerchantSubscriptionModel.fromMap({ id, status })
const counters = (total: number, active: number) =>
  AdminSubscriptionsOverview.fromMap({ total, active, pending: total - active })

const server = (lists: Record<string, MerchantSubscriptionModel[]>, overview: AdminSubscriptionsOverview) => ({
  adminOverview: async () => overview,
  adminSubscriptions: async ({ status = 'ALL' } = {}) => lists[status] ?? Promise.reject(new Error('down')),
})

test.each([
  ['the counters cover the row', counters(2, 2), 'ACTIVE'],
  ['the counters know of a waiting one by now', counters(2, 1), 'PENDING_REVIEW'],
  ['there are more rows than were counted', counters(1, 1), 'PENDING_REVIEW'],
])('a waiting first subscription, when %s', async (_, fresh, status) => {
  const ALL = [row('1', 'ACTIVE'), row('2', 'PENDING_REVIEW')]
  const rows = await loadSubscriptionRows(server({ ALL }, fresh), { overview: counters(2, 2) })
  expect(rows.find(({ id }) => id === '2')).toMatchObject({ status, isActive: status === 'ACTIVE' })
})

test('a list that fails or is wrongly empty is gathered by status, and never wipes known rows', async () => {
  const known = [row('1', 'ACTIVE')]
  expect(await loadSubscriptionRows(server({ ACTIVE: known }, counters(1, 1)))).toEqual(known)
  expect(await loadSubscriptionRows(server({ ALL: [], ACTIVE: known }, counters(1, 1)))).toEqual(known)
  expect(await loadSubscriptionRows(server({ ALL: [] }, counters(1, 1)), { rows: known })).toEqual(known)
  expect(await loadSubscriptionRows(server({ ALL: [] }, counters(0, 0)), { rows: known })).toEqual([])
  await expect(loadSubscriptionRows(server({}, counters(1, 1)))).rejects.toThrow('down')
})

test.each([
  ['still waits to be approved', 'PENDING_REVIEW', 'REJECTED', true],
  ['was approved before it paid', 'APPROVED', 'REJECTED', false],
  ['was suspended after that', 'SUSPENDED', 'REJECTED', false],
  ['has had a plan, whatever the stores list says', '', 'EXPIRED', false],
])('the unmarked request of a provider who %s', (_, status, earlier, withVerification) => {
  const rows = [
    { id: 'new', organization_id: '7', status: 'PENDING_REVIEW', request_type: 'NEW' },
    { id: 'old', organization_id: '7', status: earlier },
    { id: 'other', organization_id: '8', status: 'ACTIVE' },
  ].map(MerchantSubscriptionModel.fromMap)
  expect(withRenewals(rows, [{ ids: ['org-7', '7'], status }]).some(waitsForVerification)).toBe(withVerification)
})

test('rows are rebuilt from stores and users, and the fuller of two is kept', () => {
  const stores = subscriptionsFromStores([{ id: 12, subscriptionStatus: 'ACTIVE' }, { subscription: { id: 's1' } }])
  const link = { id: '7', displayName: 'متجر النور', latestVerification: { subscription: { id: 's1' } } }
  expect(mergeSubscriptionSources(stores, subscriptionsFromUsers([{ organizationLinks: [link] }]))).toMatchObject([
    { id: 's1', organizationId: '7', organizationName: 'متجر النور' },
    { id: 'store-12', organizationName: 'منشأة', status: 'ACTIVE' },
  ])
})

test.each([
  ['TR-127043', {}, true],
  ['tr ١٢٧٠٤٣ ', {}, true],
  ['TR-127044', {}, false],
  [' - ', { proof_reference: '' }, false],
  ['null', { proof_reference: 'null' }, false],
  ['TR-127043', { status: 'REJECTED', payment_status: 'REJECTED' }, false],
  ['TR-127043', { status: 'REJECTED', payment_status: 'PENDING_REVIEW' }, true],
])('the transfer %j pays for a plan beside %j', (proof_reference, changes, isUsed) => {
  const [own, other] = [
    { id: 'own', proof_reference },
    { id: 'other', status: 'ACTIVE', proof_reference: 'TR-127043', ...changes },
  ].map(MerchantSubscriptionModel.fromMap)
  if (own && other) expect(twinOf(own, [own, other])).toBe(isUsed ? other : undefined)
})
