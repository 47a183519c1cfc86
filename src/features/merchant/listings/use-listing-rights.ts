import { useMemo } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import { useBranchScope, useMay } from '@/shell/rights/use-rights'

/** What the person may do with the store's listings. */
export function useListingRights() {
  const mayManage = useMay('merchant.products.manage')
  const scope = useBranchScope(undefined)
  const hasBranch = useAuth(state => state.normalizedManagedMerchantBranchIds.size > 0)
  return useMemo(
    () => ({
      isLimited: scope.isLimited,
      mayCreate: mayManage && (!scope.isLimited || hasBranch),
      sees: (listing: MerchantListingModel) => scope.sees(...listing.branchScopeIds),
      manages: (listing: MerchantListingModel) => mayManage && scope.manages(...listing.branchScopeIds),
    }),
    [mayManage, scope, hasBranch],
  )
}
