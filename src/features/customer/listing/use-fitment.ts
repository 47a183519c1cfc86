import { queryOptions, useQuery } from '@tanstack/react-query'
import { resolveVehicleCompatibility } from '@/data/marketplace/listing/exact-fitment'
import { compatibilityFor, ListingCompatibilityResult } from '@/data/marketplace/listing/fitment'
import type { ListingDetail } from '@/data/marketplace/listing/listing-detail'
import { isOnServer } from '@/data/vehicles/vehicle-input'
import type { VehicleModel } from '@/data/vehicles/vehicle-models'
import { vehiclesRepository } from '@/data/vehicles/vehicles-repository'

const vehicleFitQuery = (listingId: string, vehicleId: string) =>
  queryOptions({
    queryKey: ['market', 'listing', listingId, 'fit', vehicleId],
    queryFn: async () =>
      ListingCompatibilityResult.fromBackend(
        await vehiclesRepository.checkStoredVehicleCompatibility(vehicleId, listingId),
      ),
    gcTime: 300_000,
  })

export interface Fitment {
  verdict: ListingCompatibilityResult
  /** The server could not be asked about this very car, so the verdict rests on what came with the offer. */
  checkFailed: boolean
}

/** Whether the offer fits the customer's car, from all that has arrived so far. */
export function useFitment(
  listingId: string,
  detail: ListingDetail | undefined,
  vehicle: VehicleModel | null,
): Fitment | undefined {
  const vehicleId = isOnServer(vehicle?.id) ? vehicle.id : ''
  const { data: checked, isError } = useQuery({
    ...vehicleFitQuery(listingId, vehicleId),
    enabled: Boolean(vehicleId),
  })
  if (!detail) return
  const base = checked ?? compatibilityFor(detail, vehicle)
  return { verdict: resolveVehicleCompatibility(base, detail, vehicle), checkFailed: isError && !checked }
}
