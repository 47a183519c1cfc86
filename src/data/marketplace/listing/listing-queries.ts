import { queryOptions } from '@tanstack/react-query'
import { listingsRepository } from './listings-repository'

export const listingDetailQuery = (id: string) =>
  queryOptions({
    queryKey: ['market', 'listing', id],
    queryFn: () => listingsRepository.getListingDetail(id),
    gcTime: 300_000,
  })
