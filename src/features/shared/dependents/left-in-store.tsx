import { openOrdersIn } from '@/data/merchant/orders/open-orders'
import { OpenOrders } from './open-orders'

/** Before a store's branch closes. */
export const LeftInStore = ({ branch }: { branch: Parameters<typeof openOrdersIn>[0] }) => (
  <OpenOrders
    among={openOrdersIn(branch)}
    title="طلبات فيه لم تكتمل"
    advice="أكملها، وأبلغ من سيأتي إلى الفرع لاستلام طلبه."
  />
)
