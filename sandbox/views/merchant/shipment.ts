/*
 * Gives the merchant's reading of a shipped order and of a driver. Both find their branch through
 * branchOf. The recipient's name and phone come from the delivery address and fall back to the
 * customer's own where that leaves them empty.
 */
import { type Driver, deliveryMethods } from '../../records/delivery/drivers'
import type { ShippedOrder } from '../../records/orders/orders'
import { branchOf } from '../../records/orders/parties'
import { placeTexts } from '../../seed/places'
import type { World } from '../../server/world'
import { merchantWords } from '../trade/trade-words'
import { addressTextOf } from './order'

/**
 * Two translations of status meet here: the shipment's own goes through merchantWords, while its
 * events are passed on as stored except READY_FOR_PICKUP, told as ASSIGNED. A change to one does
 * not reach the other.
 */
export function merchantShipmentView(world: World, order: ShippedOrder) {
  const { shipment, address } = order
  // A driver wins over a company. With neither, this is the empty company value and no code.
  const method = shipment.driver ? 'DRIVER' : shipment.company && 'SHIPPING_COMPANY'
  return {
    publicId: shipment.publicId,
    status: merchantWords.shipment(shipment),
    order_id: order.id,
    order_number: order.number,
    customer_name: address?.recipientName || order.customer.name,
    customer_phone: address?.phone || order.customer.phone,
    customer_address: addressTextOf(order),
    city_name: address?.city,
    branch_name: branchOf(world, order).branch.name,
    delivery_method: deliveryMethods.find(one => one.code === method)?.title,
    driver_name: shipment.driver?.name,
    company_name: shipment.company?.nameAr,
    tracking_number: shipment.trackingNumber,
    scheduled_delivery_at: shipment.scheduledAt || null,
    delivery_fee: shipment.deliveryFee,
    currency: 'YER',
    tracking: shipment.events.map(({ status, note, at }) => ({
      status: status === 'READY_FOR_PICKUP' ? 'ASSIGNED' : status,
      note,
      created_at: at,
    })),
  }
}

export function merchantDriverView(world: World, driver: Driver) {
  const { branch } = branchOf(world, driver)
  const { city, governorate } = placeTexts(world, branch)
  const { id, phone, vehicleType, vehiclePlate, status, isAvailable } = driver
  return {
    ...{ id, phone, vehicleType, vehiclePlate, status, isAvailable },
    fullName: driver.name,
    branchId: branch.id,
    branchName: branch.name,
    city: { nameAr: city, state: { nameAr: governorate } },
  }
}
