import { describe, expect, test } from 'vitest'
import { testMarket } from '@/data/sandbox.fixture'
import { AdminSubscriptionsRepository } from '../subscriptions/admin-subscriptions-repository'
import { AdminUser } from './admin-user'
import { AdminUsersRepository } from './admin-users-repository'
import { filteredUsers, noUserFilters, searchIndexOf } from './user-filters'
import { chosenPlan, editedUserPayload, newUserPayload, plansFor, userFormOf } from './user-form'

test.each([
  [{ roles: ['merchant_staff'] }, { segment: 'merchantStaff' }],
  [{ roles: [], userRoles: [{ role: { code: 'workshop_staff' } }] }, { segment: 'workshops' }],
  [{ roles: ['driver'] }, { segment: 'all', listedUnder: 'customers' }],
  [{ organization: { organizationType: 'WAREHOUSE' } }, { segment: 'merchants', organizationName: 'جهة مرتبطة' }],
  [{ latestVerification: { status: 'submitted', planName: 'برو' } }, { subscriptionStatus: 'PENDING_REVIEW' }],
  [
    { latestVerification: { status: 'SUBMITTED', documents_count: '4' } },
    { subscriptionStatus: 'NONE', documentsCount: 4 },
  ],
  [{ organizationLinks: [{ payment_proof: { receipt_file_url: '/a' } }] }, { hasPaymentProof: true }],
])('the user %j', (raw, facts) => expect(AdminUser.fromMap(raw)).toMatchObject(facts))

describe('search', () => {
  const store = { displayName: 'متجر الأمانة', branches: [{ city: 'تعز' }] }
  const index = searchIndexOf(
    [
      { id: 'a', name: 'أحمد علي', phone: '+967771234567', email: 'a7@x.example', organizationLinks: [store] },
      { id: 'u-55', name: 'سالم 4040', phone: '+967733000001', roles: ['merchant'] },
    ].map(AdminUser.fromMap),
  )
  test.each([
    ['علي احمد', ['a']],
    ['الامانه تعز', ['a']],
    ['٠٧٧١ ٢٣٤ ٥٦٧', ['a']],
    ['00967733', ['u-55']],
    ['a7@x.example', ['a']],
    ['تاجر', ['u-55']],
    ['55', ['u-55']],
    ['4040', []],
  ])('%s', (q, ids) => expect(filteredUsers(index, { ...noUserFilters, q }, 'all').map(({ id }) => id)).toEqual(ids))
})

test('an edit sends what was changed, and empties what was emptied', () =>
  expect(editedUserPayload({ email: ' ', phone: '٧٧١ ' })).toEqual({ email: null, phone: '771' }))

test('a new account gets only what its kind shows: a plan and papers, a store to work in, or neither', async () => {
  const market = testMarket()
  const { api } = await market.signIn('admin')
  const repository = new AdminUsersRepository(api)
  const plans = await new AdminSubscriptionsRepository(api).adminPlans()
  const file = { name: 'A.PDF', type: '', bytes: Uint8Array.of(1) }
  const filled = {
    ...userFormOf(),
    organizationName: 'قطع النور',
    ...chosenPlan(plansFor('MERCHANT', plans)[0]),
    proof: file,
    documents: [file, file],
  }
  const create = (form: Partial<typeof filled>) => repository.createUser(newUserPayload({ ...filled, ...form }))
  await create({ kind: 'MERCHANT', roles: ['merchant'], phone: '٧٧٠٠٠٠٠٠١' })
  await create({ kind: 'WORKSHOP', roles: ['workshop'], phone: '770000002', ...chosenPlan() })
  await create({ kind: 'EMPLOYEE', roles: ['merchant_staff'], phone: '770000003', organizationId: '11' })
  await create({ kind: 'CUSTOMER', phone: '770000004', organizationId: '11' })
  await expect(create({ phone: '770000004' })).rejects.toMatchObject({ statusCode: 409 })

  const made = (await repository.users()).filter(user => user.phone.startsWith('+96777000000'))
  expect(made.sort((one, other) => one.phone.localeCompare(other.phone))).toMatchObject([
    { segment: 'merchants', documentsCount: 2, subscriptionStatus: 'PENDING_REVIEW', hasPaymentProof: true },
    { segment: 'workshops', verificationStatus: 'SUBMITTED', subscriptionStatus: 'NONE' },
    { segment: 'merchantStaff', organizations: [{ id: 'org-11' }] },
    { segment: 'customers', organizations: [] },
  ])
})

test('an account whose answer was lost is found by its number, and an older holder of it is not', async () => {
  const { api, control } = await testMarket().signIn('admin')
  const repository = new AdminUsersRepository(api)
  const create = (name: string) => repository.createUser(newUserPayload({ ...userFormOf(), name, phone: '770000001' }))
  await control({ failAfterWrite: { path: '/admin/users', method: 'POST', status: 504 } })
  await create('الدبعي')
  await control({ fail: { path: '/admin/users', method: 'POST', status: 504 } })
  await expect(create('المقطري')).rejects.toMatchObject({ statusCode: 504 })
  expect((await repository.users()).filter(user => user.phone === '+967770000001')).toMatchObject([{ name: 'الدبعي' }])
})
