import type { AuthState } from '../auth-state'
import { isMerchantPermission } from './permissions'
import { normalizeBranchId } from './user-rights'

const isStoreRight = (right: string) =>
  isMerchantPermission(right) || /^delivery\.|^manage_(bank_accounts|retention)$/.test(right)

/** Whether the person holds one of the rights. Owners hold all those of their own store or workshop. */
export function may(state: AuthState, ...rights: string[]) {
  return (
    state.canAny(rights) ||
    (state.isMerchantOwner && rights.some(isStoreRight)) ||
    (state.isWorkshopOwner && rights.some(right => right.startsWith('workshop.')))
  )
}

export interface BranchIds {
  id: string
  publicId: string | null
}

type BranchId = string | number | null | undefined

/**
 * Which branches a store's employee sees and manages; everybody else has all that the server lists. A branch has two
 * identifiers, and a person's access or a record may carry either, so both are looked up in `all`.
 */
export function branchScope<Branch extends BranchIds>(state: AuthState, all: readonly Branch[]) {
  const isLimited = state.isMerchantEmployee && !state.isMerchantOwner && !state.isSuperAdmin

  function withBothIds(ids: readonly string[] = []) {
    const known = new Set(ids)
    for (const { id, publicId } of all) {
      const own = [id, publicId].map(normalizeBranchId)
      if (own.some(one => known.has(one))) for (const one of own.filter(Boolean)) known.add(one)
    }
    return known
  }

  const seen = withBothIds(state.user?.allowedBranchIds)
  const managed = withBothIds(state.user?.managedBranchIds)
  const within = (known: Set<string>, ids: BranchId[]) => !isLimited || ids.some(id => known.has(normalizeBranchId(id)))
  const branches = all.filter(branch => within(seen, [branch.id]))

  return {
    /** The person is held to the branches that were assigned to them. */
    isLimited,
    branches,
    first: branches.at(0) ?? null,
    /** Takes whichever identifiers of its branch a record has; one that names no branch is not an employee's. */
    sees: (...ids: BranchId[]) => within(seen, ids),
    manages: (...ids: BranchId[]) => within(managed, ids),
  }
}
