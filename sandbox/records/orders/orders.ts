import { refuse } from '../../server/reply'
import type { World } from '../../server/world'
import type { Shipment } from '../delivery/shipment'
import { isCalled, newestFirst, tradeBooks } from '../trade'
import type { Order } from './order'
import { catchUp } from './self-walking'

/** Every order there is, the newest first: the customer's, the merchant's and the driver's alike. */
export function orders(world: World): readonly Order[] {
  const all = tradeBooks(world).orders
  for (const order of all) catchUp(world, order)
  return all
}

export type ShippedOrder = Order & { shipment: Shipment }

// What hangs on the orders, each list the newest first. A shipment is handled as the order that it carries.
export const shippedOrders = (world: World) => orders(world).filter((one): one is ShippedOrder => one.shipment !== null)
export const proofs = (world: World) => newestFirst(orders(world).flatMap(one => one.proofs))
export const refunds = (world: World) => newestFirst(orders(world).flatMap(one => one.refunds))
export const returns = (world: World) => newestFirst(orders(world).flatMap(one => one.returns))
export const disputes = (world: World) => newestFirst(orders(world).flatMap(one => one.disputes))

/**
 * The record with this id or public id, or a 404. Narrow the list to what the caller may see first:
 *
 *     const request = findIn(returns(world).filter(one => one.order.personId === person.id), c.req.param('id'))
 */
export const findIn = <T extends { id: number; publicId: string }>(records: readonly T[], id: unknown) =>
  records.find(isCalled(id)) ?? refuse(404, 'NOT_FOUND', 'السجل المطلوب غير موجود')

export const findShipped = (among: readonly ShippedOrder[], shipmentId: unknown) =>
  among.find(order => isCalled(shipmentId)(order.shipment)) ?? refuse(404, 'SHIPMENT_NOT_FOUND', 'الشحنة غير موجودة')
