/*
 * Pins down how raw records become the platform's figures and how loosely worded states are read.
 * The first test feeds lists without an overview, so the counts and revenue must come from the
 * rows themselves. The later ones cover the kind of a provider, waiting verifications and active
 * organisations, where several fields of one record may disagree.
 */
import { expect, test } from 'vitest'
import { AdminStore } from '@/data/admin/stores/admin-store'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { controlFigures, organizationIsActive, verificationIsPending } from './control-figures'

test('what has not answered is unknown, and the list stands in for the counters', () => {
  expect(Object.values(controlFigures({})).filter(figure => figure !== undefined)).toEqual([])

  // One `now` serves both the rows and the call, so the ten-day limit is met to the millisecond.
  const now = new Date()
  const inDays = (days: number) => new Date(now.getTime() + days * 86_400_000).toISOString()
  const subscriptions = [
    { status: 'ACTIVE', amount: 15000, starts_at: inDays(0), ends_at: inDays(10) },
    { status: 'ACTIVE', amount: 700, ends_at: inDays(11) },
    { status: 'EXPIRED', revenue_posted: true, revenue_amount: 500, created_at: inDays(-400) },
    { status: 'REJECTED', amount: 900, created_at: inDays(0) },
    { status: 'PENDING_REVIEW', amount: 900, created_at: inDays(0), organization_id: 'new', initial_signup: true },
    { status: 'PENDING_REVIEW', amount: 900, created_at: inDays(0), organization_id: 'known', initial_signup: true },
  ].map(MerchantSubscriptionModel.fromMap)
  // Only the renewal is decided on the page that the figure leads to.
  const organizations = [AdminStore.fromMap({ id: 'known', status: 'APPROVED' })]
  // The end exactly ten days off counts as expiring, the one at eleven does not. The row of 700
  // has no date and enters neither sum: 15000 for the month, 15000 + 500 in total. needsAttention
  // is 1 pending + 1 expiring, as the unanswered verifications are left out.
  expect(controlFigures({ subscriptions, organizations }, now)).toMatchObject({
    activeSubscriptions: 2,
    pendingSubscriptions: 1,
    expiringSubscriptionsCount: 1,
    needsAttention: 2,
    monthlyRevenue: 15000,
    totalRevenue: 15500,
    usersTotal: undefined,
  })
})

test('a name decides the kind only where no type is given', () => {
  const organizations = [{ type: 'MERCHANT', name: 'مركز الصيانة لقطع الغيار' }, { name: 'ورشة النور' }]
  expect(controlFigures({ organizations: organizations.map(AdminStore.fromMap) })).toMatchObject({
    storesCount: 1,
    workshopsCount: 1,
  })
})

// A request status outranks the other fields; without one, a decided word such as "approved"
// outweighs a pending one.
test.each([
  [{ request_status: 'SUBMITTED', status: 'APPROVED' }, true],
  [{ request_status: 'DOCUMENTS_REQUIRED', status: 'PENDING_REVIEW' }, false],
  [{ status: 'approved', reviewStatus: 'pending_review' }, false],
  [{ latestVerification: { state: 'قيد المراجعة' } }, true],
  [{}, false],
])('verification %j waits: %s', (raw, waits) => expect(verificationIsPending(raw)).toBe(waits))

// A suspended status is final even beside an approved verification, while a record with no state
// at all passes as active.
test.each([
  [{}, true],
  [{ status: 'APPROVED' }, true],
  [{ status: 'SUSPENDED', verificationStatus: 'APPROVED' }, false],
  [{ status: 'غير نشط' }, false],
  [{ status: 'PENDING_REVIEW', subscriptionStatus: 'INACTIVE' }, false],
])('organisation %j is active: %s', (raw, active) => expect(organizationIsActive(raw)).toBe(active))
