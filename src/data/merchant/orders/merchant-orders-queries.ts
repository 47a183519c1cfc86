import { queryOptions } from '@tanstack/react-query'
import { within } from '@/core/time/within'
import { merchantOrdersRepository as repository } from './merchant-orders-repository'

/** Kept while the merchant looks into an order, so that the list is there at once on the way back, and read anew. */
export const merchantOrdersQuery = () =>
  queryOptions({
    queryKey: ['merchant', 'orders'],
    queryFn: () => repository.getMerchantOrders(),
    gcTime: 300_000,
    refetchOnMount: 'always',
  })

export const merchantOrderDetailQuery = (id: string) =>
  queryOptions({ queryKey: ['merchant', 'orders', id], queryFn: () => repository.getMerchantOrderDetail(id) })

/** The list may come without proofs. These orders are read in full, three at a time; one that fails is left out. */
export const orderProofsQuery = (ids: readonly string[]) =>
  queryOptions({
    queryKey: ['merchant', 'order-proofs', ids],
    async queryFn({ signal }) {
      const details = []
      for (let from = 0; from < ids.length && !signal.aborted; from += 3) {
        const batch = ids.slice(from, from + 3).map(id => within(5000, repository.getMerchantOrderDetail(id)))
        for (const read of await Promise.allSettled(batch)) if (read.status === 'fulfilled') details.push(read.value)
      }
      return details
    },
  })
