import type { QueryClient } from '@tanstack/react-query'
import { localStorageService } from '@/core/storage/local-storage-service'
import type { ListingSummary } from '../listing-summary'
import { isKnownCar, readMarketCar } from '../market-context'
import { fitsExactly } from './exact-fitment'
import { listingDetailQuery } from './listing-queries'

/**
 * The offers that are made for the customer's car. One that cannot be confirmed within four seconds is left out; its
 * details still arrive, and serve the next look at it.
 */
export async function findCompatibleListings(client: QueryClient, candidates: readonly ListingSummary[]) {
  const vehicle = await localStorageService.getSelectedVehicle()
  if (!vehicle || !isKnownCar(readMarketCar(vehicle))) return []
  const verdicts = await Promise.all(
    candidates.map(async ({ id }) => {
      const detail = client.fetchQuery({ ...listingDetailQuery(id), staleTime: 180_000 }).catch(() => null)
      const known = await Promise.race([detail, new Promise<null>(resolve => setTimeout(resolve, 4000, null))])
      return known !== null && fitsExactly(known, vehicle)
    }),
  )
  return candidates.filter((_, index) => verdicts[index])
}
