import { queryOptions } from '@tanstack/react-query'
import { authController } from '@/data/auth/auth-controller'
import { branchScope } from '@/data/auth/rights/member-scope'
import { queryClient } from '@/data/query/query-client'
import { withStatus } from './merchant-listing'
import { merchantListingsRepository as repository } from './merchant-listings-repository'

const gcTime = Number.POSITIVE_INFINITY

/** All of the store's listings that the server shows this person, the newest first. */
export const merchantListingsQuery = () =>
  queryOptions({
    queryKey: ['merchant-listings', 'all'],
    queryFn: () => repository.getMyListings(),
    staleTime: 60_000,
    gcTime,
  })

const scope = () => branchScope(authController.state, [])

async function readListing(id: string, need: 'sees' | 'manages', refusal: string) {
  const listing = await repository.getMerchantListingDetails(id)
  if (!scope()[need](...listing.branchScopeIds)) throw new Error(refusal)
  return listing
}

export const listingDetailsQuery = (id: string) =>
  queryOptions({
    queryKey: ['merchant-listings', 'details', id],
    queryFn: () => readListing(id, 'sees', 'ليس لديك صلاحية عرض منتجات هذا الفرع'),
  })

/** Nothing is kept between visits, so the form never starts from an old copy. */
export const editListingQuery = (id: string) =>
  queryOptions({
    queryKey: ['merchant-listings', 'edit', id],
    queryFn: () => readListing(id, 'manages', 'ليس لديك صلاحية تعديل منتجات هذا الفرع'),
    gcTime: 0,
  })

export const listingCompatibilitiesQuery = (id: string) =>
  queryOptions({
    queryKey: ['merchant-listings', 'compatibilities', id],
    queryFn: () => repository.getMerchantListingCompatibilities(id),
    gcTime: 0,
  })

/** The branches whose listings this person sees. */
export const listingBranchesQuery = () =>
  queryOptions({
    queryKey: ['merchant-listings', 'branches'],
    queryFn: () =>
      repository.getMerchantProductBranches(authController.state.normalizedAllowedMerchantBranchIds, {
        includeAllBranches: !scope().isLimited,
      }),
    staleTime: 300_000,
    gcTime,
  })

export const listingCategoriesQuery = () =>
  queryOptions({ queryKey: ['catalog', 'categories'], queryFn: () => repository.getCategories(), gcTime })

export const partBrandsQuery = () =>
  queryOptions({ queryKey: ['catalog', 'part-brands'], queryFn: () => repository.getPartBrands(), gcTime })

/** Shows a status that the server has accepted at once, before the long list has loaded anew. */
export function applyCachedStatus(ids: readonly string[], status: string) {
  const changed = new Set(ids)
  queryClient.setQueryData(merchantListingsQuery().queryKey, listings =>
    listings?.map(listing => (changed.has(listing.id) ? withStatus(listing, status) : listing)),
  )
}
