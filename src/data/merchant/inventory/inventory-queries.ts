import { queryOptions } from '@tanstack/react-query'
import { merchantInventoryRepository } from './inventory-repository'

/** Totals, stock lines and the latest movements of one branch, or of the whole store. */
export const merchantInventoryQuery = (branchId = 'all') =>
  queryOptions({
    queryKey: ['merchant-inventory', branchId],
    queryFn: () => merchantInventoryRepository.getMerchantInventory({ branchId }),
  })
