import { queryOptions } from '@tanstack/react-query'
import { locationsRepository } from './locations-repository'

// Places hardly ever change: a list that was loaded once serves until the app ends.
const gcTime = Number.POSITIVE_INFINITY

export const governoratesQuery = () =>
  queryOptions({ queryKey: ['locations', 'states'], queryFn: locationsRepository.fetchGovernorates, gcTime })

/** The cities of a governorate, or all of them. */
export const citiesQuery = (stateId?: number) =>
  queryOptions({
    queryKey: ['locations', 'cities', stateId],
    queryFn: () =>
      stateId === undefined ? locationsRepository.fetchCities() : locationsRepository.fetchCitiesByState(stateId),
    gcTime,
  })

export const districtsQuery = (cityId: number) =>
  queryOptions({
    queryKey: ['locations', 'districts', cityId],
    queryFn: () => locationsRepository.fetchDistricts(cityId),
    gcTime,
  })

export const areasQuery = (districtId: number) =>
  queryOptions({
    queryKey: ['locations', 'areas', districtId],
    queryFn: () => locationsRepository.fetchAreas(districtId),
    gcTime,
  })

export const deliveryServiceAreasQuery = () =>
  queryOptions({
    queryKey: ['locations', 'delivery-zones'],
    queryFn: () => locationsRepository.fetchDeliveryServiceAreas(),
  })
