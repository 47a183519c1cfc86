import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/data/query/query-client'
import { freshFor } from '../admin-requests'
import { adminVehicleCatalogRepository } from './admin-vehicle-catalog-repository'
import type { AdminVehicleCatalogNode, CatalogLevel } from './catalog-node'

export const adminVehicleCatalogQuery = () =>
  queryOptions({
    queryKey: ['vehicle-catalogue', 'admin'],
    queryFn: () => adminVehicleCatalogRepository.getCatalog(),
    ...freshFor(60),
  })

/** Shows an accepted change at once; the whole catalogue takes a while to come again on a weak line. */
export function showChangedNode(level: CatalogLevel, id: number, changes: Partial<AdminVehicleCatalogNode>) {
  queryClient.setQueryData(
    adminVehicleCatalogQuery().queryKey,
    all => all && { ...all, [level]: all[level].map(node => (node.id === id ? { ...node, ...changes } : node)) },
  )
}
