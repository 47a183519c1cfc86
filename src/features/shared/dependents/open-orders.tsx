import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { merchantOrdersQuery } from '@/data/merchant/orders/merchant-orders-queries'
import { numbersOf } from '@/data/merchant/orders/open-orders'
import { Dependents } from './dependents'

interface OpenOrdersProps {
  /** Picks those that are hit. */
  among: (orders: readonly MerchantOrderModel[]) => MerchantOrderModel[]
  /** What becomes of them, before their numbers. */
  title: string
  /** What can be done for their customers. */
  advice: string
}

/** In whatever takes away a branch, its hours or an account: who has ordered already counts on it. */
export const OpenOrders = ({ among, title, advice }: OpenOrdersProps) => (
  <Dependents query={merchantOrdersQuery()} page="/merchant/orders" what="الطلبات التي لم تكتمل">
    {all => {
      const hit = among(all)
      return hit.length ? `${title}: ${numbersOf(hit)}. ${advice}` : ''
    }}
  </Dependents>
)
