import { queryOptions } from '@tanstack/react-query'
import { showEdit } from '@/data/query/show-edit'
import { freshFor } from '../admin-requests'
import { adminLocationsRepository } from './admin-locations-repository'
import type { AdminPlace, PlaceLevel } from './admin-place'

/** One of the five lists of places, disabled rows included. Only a write to a place makes it stale. */
export const adminPlacesQuery = (level: PlaceLevel) =>
  queryOptions({
    queryKey: ['locations', 'admin', level],
    queryFn: () => adminLocationsRepository[level === 'zones' ? 'deliveryZones' : level](),
    ...freshFor(600),
  })

export const showSavedPlace = (level: PlaceLevel, saved: AdminPlace) =>
  showEdit(adminPlacesQuery(level), saved.id, saved)
