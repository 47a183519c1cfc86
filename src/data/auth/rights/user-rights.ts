import { first, firstText, isMap, type JsonMap, spellings, toMap, toText } from '@/core/read/read'
import { permissionKey } from './permissions'

/** Servers write branchId or branch_id; every name is looked up both ways, first as it stands here. */
export const keys = (names: string) => names.split(' ').flatMap(spellings)

const codeKeys = keys('code key permissionCode')
const nameKeys = ['code', 'key', 'name', ...keys('role roleKey permissionCode')]
const memberRoleKeys = keys('role roleKey roleName memberRole')
const roleKeys = ['roles', ...memberRoleKeys]
const grantedKeys = [...keys('permissions permissionKeys permissionCodes'), 'role']
const permissionKeys = [...grantedKeys, ...keys('directPermissions assignedPermissions')]
const listKeys = permissionKeys.filter(key => key !== 'role')
const membershipKeys = keys('merchantMembership employee organizationMember')
const personKeys = ['user', 'profile', 'session', ...membershipKeys]
const innerBranchKeys = keys('branches allowedBranches assignedBranches branchAccess')
const branchKeys = [...keys('branchIds allowedBranchIds assignedBranchIds'), ...innerBranchKeys]
const branchIdKeys = keys('branchId organizationBranchId branchPublicId publicId')

/** Roles whose name, in whatever wording, stands for rights where the server lists none. */
const rightsOfRoles: [name: RegExp, rights: string][] = [
  [
    /product|[إا]دارة المنتجات|موظف مبيعات/,
    'products.view products.create products.edit products.archive products.status.update merchant.products.manage ' +
      'manage_products',
  ],
  [
    /inventory|مخزون|مخازن/,
    'inventory.view inventory.adjust inventory.transfer inventory.stocktake inventory.movements.view ' +
      'merchant.inventory.view merchant.inventory.manage manage_inventory',
  ],
  [/orders|طلبات/, 'orders.view orders.update_status merchant.orders.manage view_orders update_orders'],
  [
    /branch-manager|مدير فرع/,
    'branches.view branches.manage merchant.branches.view merchant.branches.manage products.view products.manage ' +
      'merchant.products.view merchant.products.manage merchant.products.images.manage inventory.view ' +
      'inventory.manage inventory.adjust merchant.inventory.view merchant.inventory.manage merchant.inventory.adjust ' +
      'orders.view orders.update_status merchant.orders.view merchant.orders.manage merchant.team.view ' +
      'merchant.employees.manage delivery.shipments.manage delivery.drivers.manage delivery.shipments.assigned ' +
      'delivery.shipments.status.update',
  ],
  [/reports|تقارير|محاسب/, 'reports.view view_reports'],
]

export const roleKey = (role: string) => role.trim().toLowerCase().replaceAll('_', '-')

/** One text for one branch, however its number was written: 12, "012" and "12.0". */
export const normalizeBranchId = (value: unknown) =>
  toText(value)
    .trim()
    .replace(/^0*(\d+)(\.0*)?$/, '$1')

const entriesOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [value])

function namesIn(value: unknown) {
  if (!Array.isArray(value) && typeof value !== 'string') return []
  const names = entriesOf(value).map(entry => toText(isMap(entry) ? first(entry, ...nameKeys) : entry).trim())
  return names.filter(Boolean)
}

/** Gathers what a person may do from wherever a reply tells it: the person, memberships, organisations, roles. */
export function rightsIn(person: JsonMap, organizations: readonly JsonMap[]) {
  const roles = new Set<string>()
  const permissions = new Set<string>()
  const allowedBranches = new Set<string>()
  const viewedBranches = new Set<string>()
  const managedBranches = new Set<string>()
  // The device's own copy of a person holds what their role brought when it was written.
  let areRightsListed = 'viewed_branch_ids' in person

  function addPermissions(value: unknown) {
    for (const name of namesIn(value)) permissions.add(permissionKey(name))
    if (isMap(value)) for (const key of [...permissionKeys, ...codeKeys]) addPermissions(value[key])
  }

  function addBranch(value: unknown, viewed = true, managed = false) {
    const id = normalizeBranchId(value)
    if (!id) return
    allowedBranches.add(id)
    if (viewed || managed) viewedBranches.add(id)
    if (managed) managedBranches.add(id)
  }

  function addBranches(value: unknown) {
    for (const entry of entriesOf(value)) {
      if (isMap(entry)) addBranchAccess(entry)
      else addBranch(entry)
    }
  }

  function addBranchAccess(access: JsonMap) {
    const view = first(access, ...keys('canView'))
    const manage = first(access, ...keys('canManage'))
    const level = firstText(access, ...keys('accessLevel permission')).toUpperCase()
    if (view !== true && manage !== true && (view === false || level === 'NONE')) return

    const managed = manage === true || level === 'MANAGE'
    const viewed = view === true || level === 'VIEW' || (!level && view === undefined && manage === undefined)
    const { branch } = access
    const id = firstText(access, ...branchIdKeys) || firstText(toMap(branch), ...branchIdKeys, 'id')
    if (id) addBranch(id, viewed, managed)
    else if (!isMap(branch)) addBranch(access.id)
    addBranch(first(access, ...keys('branchNumericId')), viewed, managed)
    for (const key of ['branch', ...keys('allowedBranch assignedBranch'), ...innerBranchKeys]) addBranches(access[key])
  }

  function add(map: JsonMap, itsRoleKeys: string[], itsPermissionKeys: string[]) {
    areRightsListed ||= listKeys.some(key => namesIn(map[key]).length > 0)
    for (const key of itsRoleKeys) for (const name of namesIn(map[key])) roles.add(roleKey(name))
    for (const key of itsPermissionKeys) addPermissions(map[key])
    for (const key of branchKeys) addBranches(map[key])
  }

  function addMembers(value: unknown, key = 'membership') {
    // A membership's empty list says that there are no rights; a person's may mean that they stand elsewhere.
    const isMembership = !['user', 'profile', 'session', 'role'].includes(key)
    for (const member of entriesOf(value).filter(isMap)) {
      areRightsListed ||= isMembership && listKeys.some(name => Array.isArray(member[name]))
      add(member, roleKeys, permissionKeys)
      for (const name of [...personKeys, 'role', 'membership']) if (isMap(member[name])) addMembers(member[name], name)
    }
  }

  add(person, roleKeys, permissionKeys)
  // These two lists are written by `UserModel.toJson`, for the copy on the device.
  for (const id of entriesOf(person.viewed_branch_ids)) addBranch(id)
  for (const id of entriesOf(person.managed_branch_ids)) addBranch(id, true, true)
  for (const key of personKeys) addMembers(person[key], key)
  for (const organization of organizations) {
    // The "roles" of an organisation are those it has to give, not those of this person.
    add(organization, memberRoleKeys, grantedKeys)
    for (const key of ['member', 'membership', ...membershipKeys]) addMembers(organization[key])
  }
  for (const key of keys('memberships organizationMemberships merchantMemberships')) addMembers(person[key])

  const roleNames = areRightsListed ? '' : [...roles].join(' ')
  for (const [name, rights] of rightsOfRoles) {
    if (name.test(roleNames)) for (const right of rights.split(' ')) permissions.add(right)
  }
  return { roles, permissions, allowedBranches, viewedBranches, managedBranches }
}
