import { expect, test } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { signedInAs } from '@/data/sandbox.fixture'
import { ListingReads } from '../listings/listing-reads'
import { StoreAuditEntry } from './audit-entry'
import { MerchantPermissionPolicy as Policy } from './permission-policy'
import { MerchantTeamMemberModel } from './team-member'
import { MerchantTeamRepository } from './team-repository'
import { changedAspects, type MemberValues, resolveOwnerMember, valuesOfMember, withChanges } from './team-rules'

const offer = (...codes: string[]) => codes.map(code => ({ code, label: '', module: 'en' }))
const known = Policy.normalizeOptions([])
const memberOf = MerchantTeamMemberModel.fromMap

test('an offer is put into Arabic and ordered by module', () => {
  expect(known).toHaveLength(21)
  const invented = { code: 'x', label: 'س', module: 'أخرى' }
  expect(Policy.normalizeOptions([invented, ...offer('odd', 'merchant.orders.view', 'publish_products')])).toEqual([
    { code: 'publish_products', label: 'نشر المنتجات', module: 'المنتجات' },
    { code: 'merchant.orders.view', label: 'عرض الطلبات', module: 'الطلبات' },
    { code: 'odd', label: 'odd', module: 'عام' },
    invented,
  ])
})

test.each([
  [[' merchant.orders.manage ', '', 'merchant.orders.manage'], [], ['merchant.orders.manage']],
  [['merchant.orders.manage', 'odd'], ['manage_orders'], ['manage_orders']],
  [['merchant.orders.view'], ['manage_orders'], []],
  [['delivery.shipments.assigned'], ['delivery.shipments.status.update'], []],
])('%j among %j is sent as %j', (selected, offered, sent) =>
  expect(Policy.onlyAvailable(selected, offer(...offered))).toEqual(sent),
)

test.each([
  [['merchant.team.view'], known, ['merchant.team.view']],
  [['manage_orders'], known, ['merchant.orders.view', 'merchant.orders.manage']],
  [['products.create'], known, []],
  [['view_orders'], offer('view_orders', 'manage_orders'), ['view_orders']],
  [
    ['merchant.orders.manage', 'merchant.products.import'],
    offer('manage_orders', 'manage_products'),
    ['manage_orders'],
  ],
])('who holds %j has no more than that ticked', (held, offered, ticked) =>
  expect(Policy.heldAmong(held, offered)).toEqual(ticked),
)

test.each([
  [{}, { id: '0', displayName: 'مستخدم', status: 'ACTIVE', role: 'staff', contactLabel: 'لا توجد بيانات تواصل' }],
  [
    { permissions: [], role: { code: 'Merchant_Owner', permissions: ['a'] } },
    { isOwner: true, permissions: [] },
  ],
  [
    { permissions: ['merchant.orders.view', 'merchant.branches.view'], branchIds: [7, '7', '7.0'] },
    { role: 'staff', branchAccess: [{ branchId: '7', canManage: false }] },
  ],
  [
    {
      membership: {
        permissions: [{ code: 'MANAGE-ORDERS' }],
        status: 'disabled',
        branches: [{ id: 1 }, { id: 2, accessLevel: 'view' }],
      },
    },
    {
      role: 'branch_manager',
      statedRole: 'staff',
      isSuspended: true,
      branchAccess: [{ canManage: true }, { canManage: false }],
    },
  ],
  [
    { role: 'accountant', permissions: ['manage_orders'], user: { id: 4, name: 'علي' } },
    { role: 'accountant', userId: '4', displayName: 'علي' },
  ],
  [
    {
      branches: [
        { id: 1, can_view: false },
        { id: 2, name: ' ' },
        { branch: { id: 2, name: 'حدة' }, canManage: 'yes' },
      ],
    },
    { branchAccess: [{ branchId: '2', branchName: 'حدة', canManage: true }] },
  ],
])('a member is read from %j', (row, member) => expect(memberOf(row)).toMatchObject(member))

test('an owner whom the server does not list hides nobody but themselves', () => {
  const store = { id: '11', primaryPhone: '1', contactEmail: 'a@b.c' }
  const members = [
    { id: '5', userId: '9', phone: '1', email: 'a@b.c' },
    { id: '6', userId: '5' },
  ].map(memberOf)
  expect(resolveOwnerMember(members, store, null)).toMatchObject({
    owner: { displayName: 'مالك المتجر' },
    employees: members,
  })
  expect(resolveOwnerMember(members, store, { id: '5', displayName: 'سالم', phone: '2' })).toMatchObject({
    owner: { displayName: 'سالم' },
    employees: [{ id: '5' }],
  })
})

test('a manager whose rights were all taken away gets none back from his role', () =>
  expect(valuesOfMember(memberOf({ role: 'branch_manager', permissions: [] }), known, []).permissions).toEqual([]))

test('a reply without a list is a failed read, not a store without employees or products', async () => {
  const { api } = await signedInAs('merchantOwner')
  const get = api.get.bind(api)
  api.get = async (path, options) => ({
    ...(await get(path, options)),
    ...(/(employees|merchant\/listings)$/.test(path) && { data: { data: null } }),
  })
  await expect(new MerchantTeamRepository(api).getMerchantTeam()).rejects.toThrow('تعذرت قراءة البيانات')
  await expect(new ListingReads(api).getMyListings()).rejects.toThrow('تعذرت قراءة البيانات')
})

test('saving an employee changes only what was changed', async () => {
  const { api, call } = await signedInAs('merchantOwner')
  const team = new MerchantTeamRepository(api)
  const row = async () =>
    (await call('GET', '/organizations/11/employees')).data.find((one: { all_branches: boolean }) => one.all_branches)
  async function save(change: (values: MemberValues) => Partial<MemberValues>) {
    const member = memberOf(await row())
    const before = valuesOfMember(member, known, [])
    const after = { ...before, ...change(before) }
    await team.saveMember(member.id, new Set(changedAspects(before, after)), async () => ({ member, wanted: after }))
  }

  const keeper = await row()
  await save(() => ({ status: 'SUSPENDED' }))
  expect(await row()).toEqual({ ...keeper, status: 'SUSPENDED' })

  await save(({ permissions }) => ({ permissions: permissions.filter(key => key.endsWith('.view')) }))
  expect(await row()).toEqual({
    ...keeper,
    status: 'SUSPENDED',
    permissions: ['merchant.inventory.view', 'merchant.products.view'],
  })
})

test('rights and branches are sent as they are given, without a blank role', async () => {
  const { api, sent } = await signedInAs('merchantOwner')
  const team = new MerchantTeamRepository(api)
  const member = (await team.getMerchantTeam()).find(one => one.serverRole !== 'OWNER')
  const items = [{ branchId: '112', canView: true, canManage: false }]
  sent.length = 0
  await team.updateMemberPermissions(member?.id ?? '', ['merchant.products.view', 'merchant.inventory.view'], ' ')
  await team.updateMemberBranchAccess(member?.id ?? '', items)
  expect(sent.filter(({ method }) => method === 'PUT').map(({ method, path, key, ...body }) => body)).toEqual([
    { permissions: ['merchant.products.view', 'merchant.inventory.view'] },
    { items },
  ])
})

test('an edit keeps what a colleague changed meanwhile, and takes back what a first try has saved', () => {
  const values = (permissions: string, branches: Record<string, boolean>, status = 'ACTIVE'): MemberValues => ({
    status,
    role: 'staff',
    permissions: permissions.split(' '),
    branches: Object.entries(branches).map(([branchId, canManage]) => ({ branchId, canManage })),
  })
  const opened = values('orders stock', { a: false, b: true })
  const typed = values('orders team', { a: true, b: true })
  const byColleague = values('orders stock reports', { a: false, c: true }, 'SUSPENDED')
  expect(withChanges(byColleague, [opened], typed)).toEqual(
    values('orders reports team', { c: true, a: true }, 'SUSPENDED'),
  )
  expect(withChanges(opened, [opened, typed], typed)).toMatchObject({ permissions: ['orders', 'team'] })
  expect(withChanges(typed, [opened, typed], opened)).toEqual(values('orders stock', { b: true, a: false }))
})

test('an invitation is repeated without its role only when the role was refused, and the log tells of it', async () => {
  const { api, sent } = await signedInAs('merchantOwner')
  const team = new MerchantTeamRepository(api)
  const employee = {
    displayName: ' هشام ',
    phone: '770555123',
    email: ' ',
    memberRole: 'driver',
    permissions: ['odd'],
    branchIds: [],
  }
  const roles = () => sent.filter(call => call.method === 'POST').map(call => call.memberRole)

  await expect(team.addEmployee(employee)).rejects.toThrow('not allowed')
  expect(roles()).toEqual(['driver'])

  const post = api.post.bind(api)
  api.post = async () => {
    api.post = post
    throw new ApiException('property memberRole should not exist', { statusCode: 400 })
  }
  await team.addEmployee({ ...employee, permissions: [] })
  expect(roles()).toEqual(['driver', undefined])
  expect(sent.at(-1)).toMatchObject({ displayName: 'هشام', allBranches: true })
  expect(sent.at(-1)).not.toHaveProperty('email')
  expect((await team.getAuditLogs())[0]).toMatchObject({ action: 'إضافة موظف' })
})

test.each([
  ['UPDATE_EMPLOYEE_BRANCH_ACCESS', 'تعديل فروع موظف'],
  ['RECORD_PAYMENT_MAINTENANCE_ORDER', 'تسجيل دفعة على أمر صيانة'],
  ['CREATE_BOOKING_SLOT', 'إضافة موعد متاح'],
  ['UPDATE_ORDER_ODD', 'UPDATE_ORDER_ODD'],
  [null, 'عملية'],
])('the action %s reads %s', (action, label) => expect(StoreAuditEntry.fromMap({ action }, 0).action).toBe(label))
