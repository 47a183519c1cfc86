import type { QueryClient } from '@tanstack/react-query'
import { localStorageService } from '@/core/storage/local-storage-service'
import type { ListingSummary } from '../listing-summary'
import { isKnownCar, readMarketCar } from '../market-context'
import { fitsExactly } from './exact-fitment'
import { listingDetailQuery } from './listing-queries'

/**
 * The offers that are made for the customer's car. One that cannot be confirmed within four seconds is left out, unless
 * all are that slow; its details still arrive, and serve the next look at it.
 */
export async function findCompatibleListings(client: QueryClient, candidates: readonly ListingSummary[]) {
  const vehicle = await localStorageService.getSelectedVehicle()
  if (!vehicle || !isKnownCar(readMarketCar(vehicle))) return []
  let cause: unknown
  const reading = candidates.map(({ id }) =>
    client.fetchQuery({ ...listingDetailQuery(id), staleTime: 180_000 }).catch(error => {
      cause = error
      return null
    }),
  )
  const late = new Promise<null>(resolve => setTimeout(resolve, 4000, null))
  let details = await Promise.all(reading.map(one => Promise.race([one, late])))
  // Without any details it is unknown, not denied, that an offer fits.
  if (!details.some(Boolean)) details = await Promise.all(reading)
  if (details.length && !details.some(Boolean)) throw new Error('No offer could be looked at', { cause })
  return candidates.filter((_, index) => {
    const detail = details[index]
    return detail && fitsExactly(detail, vehicle)
  })
}
