import type { MerchantShipment } from './merchant-shipment'

/** The order's shipment: an open one before one that is over. */
export function findMerchantShipmentForOrder(
  shipments: readonly MerchantShipment[],
  order: { id: string; orderNumber: string },
) {
  const own = shipments.filter(
    ({ orderId, orderNumber }) =>
      (orderId && orderId === order.id.trim()) || (orderNumber && orderNumber === order.orderNumber.trim()),
  )
  return own.find(shipment => !shipment.isFinal) ?? own.at(0)
}
