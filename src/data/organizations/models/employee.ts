import { firstCode, firstDate, firstMaps, firstText, firstTruth, type JsonMap, toTrimmed } from '@/core/read/read'

export type EmployeeModel = ReturnType<typeof readEmployee>

function readEmployee(employee: JsonMap) {
  const status = firstCode(employee, 'status')
  const role = firstText(employee, 'role', 'member_role')
  const { permissions } = employee
  return {
    id: firstText(employee, 'id'),
    userId: firstText(employee, 'user_id'),
    displayName: firstText(employee, 'display_name'),
    phone: firstText(employee, 'phone'),
    email: firstText(employee, 'email'),
    role,
    status,
    /** As they were granted, without their other names. */
    permissions: Array.isArray(permissions) ? permissions.map(toTrimmed).filter(Boolean) : [],
    allBranches: firstTruth(employee, 'all_branches') ?? false,
    branches: firstMaps(employee, 'branches', 'branch_access').map(branch => ({
      id: firstText(branch, 'branch_id', 'id'),
      name: firstText(branch, 'branch_name', 'name'),
    })),

    title: firstText(employee, 'display_name', 'phone') || '-',
    isOwner: /owner$/i.test(role),
    isSuspended: status === 'SUSPENDED',
  }
}

export const EmployeeModel = { fromMap: readEmployee }

export type EmployeeActivityModel = ReturnType<typeof readActivity>

function readActivity(entry: JsonMap) {
  return {
    action: firstText(entry, 'action'),
    entityType: firstText(entry, 'entity_type'),
    createdAt: firstDate(entry, 'created_at'),
  }
}

export const EmployeeActivityModel = { fromMap: readActivity }

/** A right that the organisation may grant, with whatever the server calls it. */
export type OfferedPermissionModel = ReturnType<typeof readPermission>

function readPermission(permission: JsonMap) {
  return {
    code: firstText(permission, 'code'),
    name: firstText(permission, 'name'),
    module: firstText(permission, 'module', 'module_code'),
  }
}

export const OfferedPermissionModel = { fromMap: readPermission }
