import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { branchesOfOrder, mentionsBranch } from '@/data/merchant/orders/order-branch'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import { organizationOf } from '@/shell/frame/use-plan'
import { useBranchScope } from '@/shell/rights/use-rights'

async function loadListings() {
  const { merchantListingsRepository } = await import('@/data/merchant/listings/merchant-listings-repository')
  return merchantListingsRepository.getMyListings()
}

/** The store's branches, the person's part of them, and where each order belongs. Orders are shown without them too. */
export function useOrderBranches(orders: readonly MerchantOrderModel[] | undefined) {
  const storeId = useAuth(state => organizationOf(state, 'merchant'))
  const store = useQuery({ ...merchantOrganizationQuery(storeId), gcTime: 300_000 })
  const scope = useBranchScope(store.data?.branches)
  // The listings and their code are a long download, and needed only for an order that does not name its branch itself.
  const enabled = orders?.some(order => !mentionsBranch(order)) ?? false
  const listings = useQuery({ queryKey: ['merchant-listings', 'for-orders'], queryFn: loadListings, enabled }).data
  const branchesOf = useMemo(() => {
    const listingsById = new Map(listings?.map(listing => [listing.id, listing]))
    const known = new Map(orders?.map(order => [order.id, branchesOfOrder(order, listingsById)]))
    return (order: MerchantOrderModel) => known.get(order.id) ?? []
  }, [orders, listings])
  return { scope, branchesOf, isPending: store.isPending }
}
