import { describe, expect, test } from 'vitest'
import { AuthState } from './auth-state'
import { organization, type Person, people, signedIn } from './people.fixture'
import { AccessPolicy, type Guard } from './rights/access-policy'

describe('permissions', () => {
  const holds = (key: string) => signedIn({ permissions: [key] }).effectivePermissions

  test('whoever may look may look under every name, and change under none', () => {
    expect([...holds('view_products')]).toEqual(['view_products', 'merchant.products.view', 'products.view'])
    expect(holds('view_inventory')).not.toContain('manage_inventory')
    expect(holds('employees.view')).not.toContain('merchant.employees.manage')
    expect(people.storeViewer.canAny(['merchant.products.manage', 'manage_products', 'products.manage'])).toBe(false)
  })

  test('whoever may change holds both rows of the right', () => {
    const keys = holds('manage_orders')
    for (const key of ['merchant.orders.view', 'merchant.orders.manage', 'view_orders']) expect(keys).toContain(key)
  })

  test('keys are compared without blanks and case, and an empty list asks nothing', () => {
    const state = signedIn({ permissions: ['merchant.orders.view'] })
    expect(state.hasPermission(' Merchant.Orders.View')).toBe(true)
    expect([state.canAny([' ']), state.canAll([' ']), people.admin.canAny([])]).toEqual([false, true, true])
  })
})

type Answer = { [Key in keyof AuthState]: AuthState[Key] extends boolean ? Key : never }[keyof AuthState]

test.each<[string, AuthState, Partial<Record<Answer, boolean>>]>([
  [
    'a store and a workshop in one account',
    people.storeAndWorkshopOwner,
    { hasBusinessTypeConflict: true, isMerchant: false, isWorkshop: false, canOpenMerchantConsole: false },
  ],
  [
    'a store under review',
    people.newProvider,
    { isMerchantOwner: true, hasPendingProviderOrganization: true, canOpenMerchantConsole: false },
  ],
  ['an owner without a store', signedIn({ roles: ['merchant_owner'] }), { isMerchantOwner: false, isCustomer: false }],
  [
    'a workshop employee without a workshop',
    signedIn({ roles: ['workshop_employee'] }),
    { isWorkshop: false, canAccessCustomerArea: true },
  ],
  [
    'a driver who also buys',
    signedIn({ roles: ['driver', 'customer'] }),
    { isDriver: true, canOpenDriverConsole: false, canAccessCustomerArea: true },
  ],
  [
    'an owner who also buys',
    signedIn({ roles: ['merchant_owner', 'customer'], organizations: [organization('MERCHANT')] }),
    { isCustomer: true, canAccessCustomerArea: false },
  ],
  [
    'an administrator while a request runs',
    people.admin.copyWith({ status: 'loading' }),
    { isSuperAdmin: true, canAccessAdminConsole: true, isCustomer: false, canOpenProviderOnboarding: false },
  ],
])('%s', (_, state, answers) => {
  expect(state).toMatchObject(answers)
})

test('branches of an employee', () => {
  const state = signedIn({ organizations: [organization('MERCHANT')], branchIds: [9, 12] })
  expect(['12.0', ' 012 ', '13', ''].map(id => state.canAccessMerchantBranch(id))).toEqual([true, true, false, false])
  expect(state.canManageMerchantBranch('12')).toBe(false)
  expect(state.primaryAssignedMerchantBranchId).toBe('12')
  expect(people.storeOwner.canManageMerchantBranch('13')).toBe(true)
})

test('what the pages say about an application', () => {
  expect(signedIn({ roles: ['merchant_owner'] }).pendingProviderOrganizationType).toBe('MERCHANT')
  expect(people.newProvider.organizationStatus('merchant')).toBe('PENDING_REVIEW')
  expect([people.customer, people.admin].map(state => state.organizationStatus('MERCHANT'))).toEqual([
    'NOT_REGISTERED',
    'APPROVED',
  ])
})

test('a new step forgets the last error and keeps the person', () => {
  const failed = people.customer.copyWith({ status: 'error', phone: '+967770123456', errorMessage: 'خطأ' })
  const next = failed.copyWith({ status: 'loading' })
  expect(next).toEqual(new AuthState({ status: 'loading', phone: '+967770123456', user: people.customer.user }))
})

test.each<[Person, Guard, boolean]>([
  ['customer', {}, true],
  ['guest', {}, false],
  ['customer', { roles: [' Customer '] }, true],
  ['storeOwner', { roles: ['customer'] }, false],
  ['storeOwner', { roles: ['merchant_owner'], anyPermissions: ['merchant.orders.view'] }, true],
  ['storeViewer', { roles: ['merchant_owner'], anyPermissions: ['merchant.orders.view'] }, true],
  ['storeViewer', { roles: ['merchant_owner'], anyPermissions: ['merchant.finance.view'] }, false],
  ['storeViewer', { roles: ['merchant_owner'] }, false],
  ['storeViewer', { roles: ['merchant_owner', 'merchant_employee'] }, true],
  ['newProvider', { roles: ['merchant_owner'], organizationTypes: ['MERCHANT'] }, false],
  ['workshopOwner', { organizationTypes: [' workshop '], allPermissions: ['anything'] }, true],
  ['bookingClerk', { organizationTypes: ['WORKSHOP'], anyPermissions: ['workshop.finance.view'] }, false],
  ['warehouseKeeper', { roles: ['admin_super'], organizationTypes: ['WAREHOUSE'] }, true],
  ['warehouseKeeper', { roles: ['admin_super'] }, false],
  ['admin', { roles: ['customer'], allPermissions: ['anything'], organizationTypes: ['MERCHANT'] }, true],
])('%s before the guard %j: %s', (person, guard, opens) => {
  expect(AccessPolicy.hasAccess(people[person], guard)).toBe(opens)
})

test('no guard opens before the sign-in is complete', () => {
  expect(AccessPolicy.hasAccess(people.admin.copyWith({ status: 'otpSent' }), {})).toBe(false)
})
