import { queryOptions } from '@tanstack/react-query'
import { customerFavoritesRepository } from './favorites-repository'

export const favoritesQuery = () =>
  queryOptions({
    queryKey: ['favorites'],
    queryFn: () => customerFavoritesRepository.getFavorites(),
    gcTime: Number.POSITIVE_INFINITY,
  })

export const listingFavoriteQuery = (id: string) =>
  queryOptions({
    queryKey: ['favorites', 'listing', id],
    queryFn: () => customerFavoritesRepository.isListingFavorite(id),
    gcTime: 120_000,
  })

export const providerFollowQuery = (id: string) =>
  queryOptions({
    queryKey: ['favorites', 'provider', id],
    queryFn: () => customerFavoritesRepository.isProviderFollowed(id),
    gcTime: 120_000,
  })
