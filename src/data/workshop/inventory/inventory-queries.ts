import { queryOptions } from '@tanstack/react-query'
import { workshopInventoryRepository as repository } from './inventory-repository'

export const workshopInventoryQuery = (branchId: string, q: string) =>
  queryOptions({ queryKey: ['workshop', 'inventory', branchId, q], queryFn: () => repository.inventory(branchId, q) })

export const stockItemQuery = (id: string) =>
  queryOptions({ queryKey: ['workshop', 'stock-item', id], queryFn: () => repository.inventoryItem(id) })
