import { queryOptions } from '@tanstack/react-query'
import { authController } from '@/data/auth/auth-controller'
import { queryClient } from '@/data/query/query-client'
import type { VehicleModel } from './vehicle-models'
import { selectedVehicleKey, vehiclesRepository } from './vehicles-repository'

// A customer's cars and the catalogue of all cars change seldom: what was loaded once serves until the app ends.
const gcTime = Number.POSITIVE_INFINITY

export const vehiclesQuery = () =>
  queryOptions({ queryKey: ['vehicles', 'mine'], queryFn: () => vehiclesRepository.getVehicles(), gcTime })

/** The chosen car, which every page of the market goes by; null when there is none. */
export const selectedVehicleQuery = () =>
  queryOptions({ queryKey: selectedVehicleKey, queryFn: loadSelectedVehicle, gcTime })

async function loadSelectedVehicle(): Promise<VehicleModel | null> {
  const stored = await vehiclesRepository.getSelectedVehicle()
  if (!authController.state.canAccessCustomerArea) return stored
  // A new phone has none yet, and on an old one the car may since have been changed elsewhere.
  const list = queryClient.ensureQueryData(vehiclesQuery())
  if (!stored) await list
  else list.catch(() => {})
  return stored ?? vehiclesRepository.getSelectedVehicle()
}

export const vehicleQuery = (id: string) =>
  queryOptions({ queryKey: ['vehicles', 'one', id], queryFn: () => vehiclesRepository.getVehicle(id) })

export const odometerHistoryQuery = (id: string) =>
  queryOptions({ queryKey: ['vehicles', 'odometer', id], queryFn: () => vehiclesRepository.getOdometerHistory(id) })

export const makesQuery = () =>
  queryOptions({ queryKey: ['vehicle-catalogue', 'makes'], queryFn: () => vehiclesRepository.getMakes(), gcTime })

export const modelsQuery = (makeId: number) =>
  queryOptions({
    queryKey: ['vehicle-catalogue', 'models', makeId],
    queryFn: () => vehiclesRepository.getModels(makeId),
    gcTime,
  })

export const modelYearsQuery = (modelId: number) =>
  queryOptions({
    queryKey: ['vehicle-catalogue', 'years', modelId],
    queryFn: () => vehiclesRepository.getModelYears(modelId),
    gcTime,
  })

export const variantsQuery = (modelId: number, year: number) =>
  queryOptions({
    queryKey: ['vehicle-catalogue', 'variants', modelId, year],
    queryFn: () => vehiclesRepository.getVariantsForYear(modelId, year),
    gcTime,
  })
