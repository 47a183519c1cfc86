import { useCallback, useMemo } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { type BranchIds, branchScope, may } from '@/data/auth/rights/member-scope'
import { pathOf } from '@/shell/navigation/paths'
import { isOpenTo } from '@/shell/navigation/redirect'

/**
 * Whether the person holds one of the rights; owners and administrators do. Who does not sees no button.
 *
 *     const mayManage = useMay('merchant.orders.manage')
 */
export const useMay = (...rights: string[]) => useAuth(state => may(state, ...rights))

/**
 * For hiding links that would be refused.
 *
 *     const opens = useOpens()
 *     shortcuts.filter(shortcut => opens(shortcut.to))
 */
export function useOpens() {
  const state = useAuth(state => state)
  return useCallback((address: string) => isOpenTo(state, pathOf(address)), [state])
}

/**
 * The person's part of the organisation's branches.
 *
 *     const scope = useBranchScope(store.branches)
 *     orders.filter(order => scope.sees(order.branchId))
 *     mayManage && scope.manages(order.branchId) && <AppButton … />
 */
export function useBranchScope<Branch extends BranchIds>(branches: readonly Branch[] | undefined) {
  const state = useAuth(state => state)
  return useMemo(() => branchScope(state, branches ?? []), [state, branches])
}
