import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminLocationsRepository } from './admin-locations-repository'
import type { PlaceLevel } from './admin-place'

/** One of the five lists of places, disabled rows included. Only a write to a place makes it stale. */
export const adminPlacesQuery = (level: PlaceLevel) =>
  queryOptions({
    queryKey: ['locations', 'admin', level],
    queryFn: () => adminLocationsRepository[level === 'zones' ? 'deliveryZones' : level](),
    ...freshFor(600),
  })
