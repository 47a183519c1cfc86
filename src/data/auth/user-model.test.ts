import { expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { organization } from './people.fixture'
import { UserModel, UserOrganizationModel } from './user-model'

const read = (map: JsonMap) => UserModel.fromJson({ id: 7, ...map })

test.each<[string, JsonMap, string[], string[]]>([
  ['a role is a permission key too', { role: 'merchant_owner' }, ['merchant-owner'], ['merchant_owner']],
  [
    'a role told as a map names no role',
    { role: { key: 'branch_manager', permissions: ['inventory.view'] } },
    [],
    ['branch_manager', 'inventory.view'],
  ],
  [
    'permissions told as maps',
    { permissions: [{ code: ' Merchant.Orders.View ' }, 7] },
    [],
    ['7', 'merchant.orders.view'],
  ],
  [
    'a membership within a membership',
    { session: { employee: { memberRole: 'Seller', assigned_permissions: ['reports.view'] } } },
    ['seller'],
    ['reports.view'],
  ],
  [
    'the roles that an organisation has to give are not the person’s',
    { organizations: [{ roles: ['merchant_owner'], member: { role: 'cashier' } }] },
    ['cashier'],
    ['cashier'],
  ],
  [
    'rights in a store make an employee',
    { permissions: ['view_orders'], organizations: [organization('MERCHANT')] },
    ['merchant-employee'],
    ['view_orders'],
  ],
])('%s', (_, map, roles, permissions) => {
  expect(read(map)).toMatchObject({ roles, permissions })
})

test('a role brings the rights that its name stands for', () => {
  const user = read({ roles: ['MERCHANT_OWNER', ' Branch_Manager '] })
  expect(user.roles).toEqual(['branch-manager', 'merchant-owner'])
  expect(user.permissions).toHaveLength(25)
  expect(read({ roles: ['محاسب'] }).permissions).toEqual(['reports.view', 'view_reports'])
})

test.each<[JsonMap, string[]]>([
  [{ permissions: ['merchant.orders.view'] }, ['merchant.orders.view']],
  [{ employee: { permissions: ['merchant.orders.view'] } }, ['merchant.orders.view']],
  [{ employee: { permissions: [] } }, []],
])('where the server lists rights, the name of a role adds none: %j', (told, permissions) => {
  const user = read({ roles: ['branch_manager'], ...told })
  expect(user.permissions).toEqual(permissions)
  expect(UserModel.fromJson(JSON.parse(JSON.stringify(user.toJson())))).toEqual(user)
})

test.each<[JsonMap, string[], string[], string[]]>([
  [{ branchId: 7, canView: false, canManage: false, branch: { id: 8 } }, [], [], []],
  [{ branchId: 7, canView: false, canManage: true }, ['7'], ['7'], ['7']],
  [{ branch_id: '7.0', accessLevel: 'view' }, ['7'], ['7'], []],
  [{ branchId: 7, branchNumericId: 12, accessLevel: 'MANAGE' }, ['12', '7'], ['12', '7'], ['12', '7']],
  [{ branchId: 7, accessLevel: 'NONE', branch: { id: 7 } }, [], [], []],
  [{ branch: { publicId: 'br-1.5' }, canView: true }, ['br-1.5'], ['br-1.5'], []],
])('access to branches: %j', (access, allowedBranchIds, viewedBranchIds, managedBranchIds) => {
  expect(read({ branch_access: [access] })).toMatchObject({ allowedBranchIds, viewedBranchIds, managedBranchIds })
})

test('one branch has one id, however it is written', () => {
  expect(read({ branchIds: [3, '3', ' 3.0 ', '003', ''] }).allowedBranchIds).toEqual(['3'])
})

test('an account of a provider without an organisation gets one that waits for review', () => {
  const [made] = read({ account_type: 'merchant', businessName: 'النور' }).organizations
  expect(made).toMatchObject({ organizationType: 'MERCHANT', displayName: 'النور', isApproved: false, isPending: true })
  expect(read({ account_type: 'merchant', organizations: [organization('WORKSHOP')] }).organizations).toHaveLength(1)
})

test.each<[JsonMap, boolean, boolean]>([
  [organization('MERCHANT', 'APPROVED', ''), false, false],
  [organization('merchant', 'approved'), true, false],
  [organization('MERCHANT', 'APPROVED', 'UNDER_REVIEW'), false, true],
  [organization('WAREHOUSE', 'APPROVED', ''), true, false],
  [{ type: 'WAREHOUSE', status: 'DRAFT', isVerified: true }, true, true],
  [{ type: 'WAREHOUSE', isVerified: 'true' }, false, false],
  [
    { status: 'APPROVED', organization: { type: 'WORKSHOP', status: 'DRAFT', latestVerificationStatus: 'APPROVED' } },
    true,
    false,
  ],
])('organisation %j', (map, isApproved, isPending) => {
  expect(UserOrganizationModel.fromJson(map)).toMatchObject({ isApproved, isPending })
})

test('the copy kept on the device tells the same person', () => {
  const user = read({
    phone: '+967770123456',
    displayName: 'سالم',
    permissions: ['merchant.orders.view'],
    organizations: [organization('MERCHANT')],
    branch_access: [{ branchId: 'b-1', canManage: true }, { branchId: 'b-2' }],
    locale: 'EN',
  })
  expect(user).toMatchObject({ id: '7', locale: 'ar', dashboardRoute: '/customer/dashboard' })
  expect(UserModel.fromJson(JSON.parse(JSON.stringify(user.toJson())))).toEqual(user)
})
