import { first, firstCode, firstRead, firstText, isMap, type JsonMap, toMap, toText, toTrimmed } from '@/core/read/read'
import { distinct, firstFlag, textAmong } from '@/core/read/records'
import { keys, normalizeBranchId, roleKey } from '@/data/auth/rights/user-rights'
import { aliasesOf, normalizePermission, presentKeysOf } from './permission-policy'

const permissionLists = keys('permissions permissionCodes permissionKeys directPermissions assignedPermissions')
const branchLists = keys(
  'branch_access branches allowedBranches assignedBranches branchIds allowedBranchIds assignedBranchIds',
)
const branchIdKeys = keys('branch_id organization_branch_id branchPublicId publicId id')
const nameKeys = keys('display_name name fullName username')

/** The first value that is there and no blank text; an empty list is an answer. */
const valueIn = (maps: JsonMap[], names: string[]) =>
  maps
    .map(map => firstRead(map, names, value => (typeof value === 'string' && !value.trim() ? null : (value ?? null))))
    .find(value => value !== null)

function permissionsIn(value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap(permissionsIn)
  if (!isMap(value)) return [normalizePermission(toText(value))]
  return permissionsIn([
    ...permissionLists.map(key => value[key]),
    firstText(value, 'code', 'key', 'permissionCode', 'name'),
  ])
}

const roleTextIn = (map: JsonMap) =>
  firstText(map, 'member_role', 'roleKey', 'roleName') ||
  (isMap(map.role) ? firstText(map.role, 'code', 'key', 'roleKey', 'name', 'role') : toTrimmed(map.role))

const managerKey = /^merchant\.((branches|orders|inventory|products|employees)\.manage|branches\.view)$/
const driverKey = /^delivery\.shipments\.(assigned|status\.update)$/

/** A role that the server names holds; a plain employee is named after what they may change. */
function resolveRole(text: string, permissions: string[]) {
  const key = roleKey(text)
  if (/^(merchant-)?owner$/.test(key)) return 'owner'
  if (/^(branch-manager|manager-branch)$|مدير فرع/.test(key)) return 'branch_manager'
  if (/^((merchant|workshop|delivery)-)?driver$|موصل/.test(key)) return 'driver'
  if (!/^(staff|(merchant-)?employee)?$/.test(key)) return text
  const managing = permissions.filter(one => managerKey.test(one))
  const driving = permissions.filter(one => driverKey.test(one))
  if (managing.some(isManagement) && managing.length >= driving.length) return 'branch_manager'
  return driving.length ? 'driver' : 'staff'
}

const isManagement = (key: string) => /^manage_|\.manage(\.|$)/.test(key)

export type MerchantMemberBranchAccessModel = ReturnType<typeof readGrant>

function readGrant(grant: JsonMap, managesByDefault: boolean) {
  const sources = [grant, toMap(first(grant, 'branch', 'organizationBranch'))]
  const states = (flag: string) => keys(flag).some(key => key in grant)
  const isOn = (flag: string) => firstFlag(grant, flag)
  const level = firstCode(grant, 'accessLevel', 'permission')
  const canManage = level === 'MANAGE' || (level || states('can_manage') ? isOn('can_manage') : managesByDefault)
  return {
    branchId: normalizeBranchId(textAmong(sources, ...branchIdKeys)),
    branchName: textAmong(sources, 'branch_name', 'name', 'nameAr') || 'فرع',
    canView: canManage || !states('can_view') || isOn('can_view'),
    canManage,
  }
}

export const MerchantMemberBranchAccessModel = { fromMap: readGrant }

function branchAccessIn(value: unknown, managesByDefault: boolean) {
  const grants = new Map<string, MerchantMemberBranchAccessModel>()
  for (const entry of [value].flat(9)) {
    const grant = readGrant(isMap(entry) ? entry : { id: entry }, managesByDefault)
    if (!grant.branchId || !grant.canView) continue
    const kept = grants.get(grant.branchId) ?? grant
    grants.set(grant.branchId, {
      ...kept,
      branchName: kept.branchName === 'فرع' ? grant.branchName : kept.branchName,
      canManage: kept.canManage || grant.canManage,
    })
  }
  return [...grants.values()]
}

export type MerchantTeamMemberModel = ReturnType<typeof readMember>

function readMember(member: JsonMap) {
  const [user, employee] = [toMap(member.user), toMap(member.employee)]
  const membership = toMap(first(member, 'membership', 'merchantMembership', 'organizationMember'))
  const person = [member, user, employee]

  const grantedPermissions = distinct(
    permissionsIn(valueIn([member, toMap(member.role), membership, employee], permissionLists)),
  ).sort()
  const included = distinct(grantedPermissions.flatMap(key => [key, ...presentKeysOf(key)]))
  const serverRole = [member, membership, employee].map(roleTextIn).find(Boolean) ?? ''
  const role = resolveRole(serverRole, included)
  const status = textAmong([member, membership], 'status', 'memberStatus').toUpperCase() || 'ACTIVE'
  const phone = textAmong(person, 'phone', 'phone_normalized') || null
  const email = textAmong(person, 'email') || null

  return {
    /** Of the membership; "0" when the server names none. */
    id: firstText(member, 'id', 'publicId', 'member_id', 'organizationMemberId') || '0',
    userId: firstText(member, 'user_id', 'user.id', 'user.publicId', 'employee.userId'),
    displayName: textAmong(person, ...nameKeys) || firstText(member, 'phone', 'phone_normalized', 'email') || 'مستخدم',
    phone,
    email,
    status,
    /** For labels and filters. It may be inferred from the rights, so it is never sent back. */
    role,
    serverRole,
    /** With all their other names, for the search alone. What is edited or counted is `grantedPermissions`. */
    permissions: distinct(grantedPermissions.flatMap(key => [key, ...aliasesOf(key)])).sort(),
    grantedPermissions,
    branchAccess: branchAccessIn(valueIn([member, membership, employee], branchLists), included.some(isManagement)),

    roleLabelCode: role,
    /** The role as the server has it, in our spelling. */
    statedRole: resolveRole(serverRole, []),
    contactLabel: [phone, email].filter(Boolean).join(' • ') || 'لا توجد بيانات تواصل',
    isOwner: role === 'owner',
    isActive: status === 'ACTIVE',
    isSuspended: status === 'SUSPENDED' || status === 'DISABLED',
    isRemoved: status === 'REMOVED',
  }
}

export const MerchantTeamMemberModel = { fromMap: readMember }
