import { queryOptions } from '@tanstack/react-query'
import type { MarketplaceProviderProfile } from './provider-profile'
import { providerProfileRepository } from './provider-profile-repository'
import { reviewedKind } from './provider-reviews'
import { providerReviewsRepository } from './provider-reviews-repository'

/** The fallback names the provider, and fills in what the server leaves out. Show it until the answer has come. */
export const providerProfileQuery = (fallback: MarketplaceProviderProfile) =>
  queryOptions({
    queryKey: ['providers', fallback.id],
    queryFn: () => providerProfileRepository.getProviderProfile(fallback),
    gcTime: 300_000,
  })

export const providerNameQuery = (id: string) =>
  queryOptions({
    queryKey: ['providers', id, 'name'],
    queryFn: () => providerProfileRepository.getProviderName(id),
    gcTime: 300_000,
  })

/** `type` is a code or a label: a merchant unless it speaks of a workshop or a product. */
export const providerReviewsQuery = ({ id, type }: { id: string; type: string }) => {
  const kind = reviewedKind(type)
  return queryOptions({
    queryKey: ['reviews', kind, id.trim()],
    queryFn: () => providerReviewsRepository.load(id.trim(), kind),
    gcTime: 300_000,
  })
}
