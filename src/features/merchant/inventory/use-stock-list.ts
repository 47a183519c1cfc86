import { useMemo } from 'react'
import { useShallow } from 'zustand/react/shallow'
import { useAuth } from '@/data/auth/auth-controller'
import { choiceOfBranch } from '@/data/merchant/branches/branch-rules'
import { merchantInventoryQuery } from '@/data/merchant/inventory/inventory-queries'
import {
  branchOptions,
  inventoryPermissions,
  isInBranch,
  passesStockFilter,
  type StockFilter,
} from '@/data/merchant/inventory/stock-rules'
import { merchantListingsQuery } from '@/data/merchant/listings/listings-queries'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import { useFilters, useWorkplace } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope } from '@/shell/rights/use-rights'

export type StockList = ReturnType<typeof useStockList>

/** The store's stock as this person may see it, narrowed by the page's branch, status and search. */
export function useStockList() {
  const page = useSources(
    { listings: merchantListingsQuery(), inventory: merchantInventoryQuery(), store: merchantOrganizationQuery() },
    { needs: ['listings', 'inventory', 'store'] },
  )
  const { listings, inventory, store } = page.data ?? {}
  const permissions = useAuth(useShallow(inventoryPermissions))
  const hasBranch = useAuth(state => state.normalizedAllowedMerchantBranchIds.size > 0)
  const scope = useBranchScope(store?.branches)
  const filters = useFilters('merchant-inventory', { q: '', status: 'all' as StockFilter })
  // Apart from the filters, since clearing those must not lead to another branch.
  const place = useWorkplace('merchant-inventory-branch', { branch: '' })

  const scoped = useMemo(() => (listings ?? []).filter(one => scope.sees(...one.branchScopeIds)), [listings, scope])
  const lines = useMemo(() => new Map(inventory?.items.map(line => [line.listingId, line])), [inventory])
  const allBranches = useMemo(() => {
    const named = store?.branches.map(one => ({ ...one, branchName: choiceOfBranch(one) })) ?? []
    return branchOptions(named, scoped)
  }, [store, scoped])
  const branches = allBranches.filter(option => scope.sees(...option.ids))
  const branch =
    branches.find(option => option.value === place.values.branch) ??
    branches.find(option => option.isHeadOffice) ??
    branches.at(0)

  const { status, q } = filters.values
  const narrowed = useMemo(
    () =>
      scoped.filter(
        one =>
          one.isInventoryTracked &&
          (!branch || isInBranch(one, branch)) &&
          passesStockFilter(status, one, lines.get(one.id)),
      ),
    [scoped, branch, status, lines],
  )
  const found = useSearch(narrowed, q, one => [one.title, one.sku, one.partNumber, one.branchName, one.cityName])

  return {
    page,
    permissions,
    scope,
    isUnassigned: scope.isLimited && !hasBranch,
    filters,
    allBranches,
    branches,
    branch,
    chooseBranch: place.field('branch').onChange,
    lines,
    movements: inventory?.recentMovements,
    scoped,
    found,
  }
}
