import type { AuthState } from '../auth-state'
import { roleKey } from './user-rights'

/** What a page asks of a person: one of the roles, one of the permissions, an approved organisation of one kind. */
export interface Guard {
  roles?: readonly string[]
  anyPermissions?: readonly string[]
  allPermissions?: readonly string[]
  organizationTypes?: readonly string[]
}

const filled = (texts: readonly string[] = []) => texts.map(text => text.trim()).filter(Boolean)

export const AccessPolicy = {
  /** Every group that the guard fills must be met; one member of a group is enough. */
  hasAccess(state: AuthState, guard: Guard): boolean {
    if (state.status !== 'authenticated') return false
    if (state.isSuperAdmin) return true

    const roles = filled(guard.roles).map(roleKey)
    const anyPermissions = filled(guard.anyPermissions)
    const allPermissions = filled(guard.allPermissions)
    const types = filled(guard.organizationTypes).map(type => type.toUpperCase())
    const forOwners = roles.includes('merchant-owner')
    const forStores = types.includes('MERCHANT')

    const hasRole =
      !roles.length ||
      state.hasAnyRole(roles) ||
      (roles.includes('customer') && state.canAccessCustomerArea) ||
      (forOwners && forStores && state.isMerchantOwner) ||
      // An employee comes in by a permission, or where employees are named.
      (state.isMerchantEmployee && (roles.includes('merchant-employee') || (forOwners && anyPermissions.length > 0))) ||
      (types.includes('WAREHOUSE') && state.hasApprovedWarehouseOrganization)

    // Owners need no list of permissions in their own house.
    const ownsStore = forOwners && (!types.length || forStores) && state.isMerchantOwner
    const ownsWorkshop = types.includes('WORKSHOP') && state.isWorkshopOwner && state.hasApprovedWorkshopOrganization

    return (
      hasRole &&
      (!anyPermissions.length || ownsStore || ownsWorkshop || state.canAny(anyPermissions)) &&
      (ownsWorkshop || state.canAll(allPermissions)) &&
      (!types.length ||
        types.some(type => state.hasApprovedOrganization(type)) ||
        (forStores && state.canOpenMerchantConsole))
    )
  },
}
