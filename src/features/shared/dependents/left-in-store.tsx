import { openOrdersIn } from '@/data/merchant/orders/open-orders'
import { OpenOrders } from './open-orders'

const byHand = (one: { needsDelivery: boolean }, other: { needsDelivery: boolean }) =>
  Number(one.needsDelivery) - Number(other.needsDelivery)

/** Before a store's branch closes. */
export const LeftInStore = ({ branch }: { branch: Parameters<typeof openOrdersIn>[0] }) => (
  <OpenOrders
    // Whoever comes to the door is named first.
    among={orders => openOrdersIn(branch)(orders).sort(byHand)}
    title="طلبات فيه لم تكتمل"
    advice="أكملها، وأبلغ من سيأتي إلى الفرع لاستلام طلبه."
  />
)
