/*
 * Gives shipment and delivery paths, split partly by role segment (admin, driver, merchant) and
 * partly by the shipment itself. Actions on a known shipment mostly hang off
 * /delivery/shipments/{id}, with no role in the path. The driver's location path is the exception
 * and keeps its role segment.
 */
import { type Id, path } from '@/core/routes/path'

export const adminLiveTracking = '/delivery/admin/live-tracking'
export const adminShipments = '/delivery/admin/shipments'
export const driverShipments = '/delivery/driver/shipments'
export const driverShipmentLocation = (shipmentId: Id) => path`/delivery/driver/shipments/${shipmentId}/location`
export const deliveryDrivers = '/delivery/drivers'
export const merchantDeliveryFeePolicy = '/delivery/merchant/fee-policy'
export const merchantShipments = '/delivery/merchant/shipments'
/**
 * Takes an order id, not a shipment id, unlike the other builders here; passing the wrong one
 * still compiles because both are `Id`.
 */
export const orderShipment = (orderId: Id) => path`/delivery/orders/${orderId}/shipments`
export const myShipments = '/delivery/shipments/my'
export const merchantShipmentDetail = (shipmentId: Id) => path`/delivery/shipments/${shipmentId}`
export const merchantShipmentAssign = (shipmentId: Id) => path`/delivery/shipments/${shipmentId}/assign`
export const shipmentDriverAccept = (shipmentId: Id) => path`/delivery/shipments/${shipmentId}/driver-accept`
export const shipmentLiveTracking = (shipmentId: Id) => path`/delivery/shipments/${shipmentId}/live-tracking`
export const merchantShipmentReschedule = (shipmentId: Id) => path`/delivery/shipments/${shipmentId}/reschedule`
export const shipmentStatus = (shipmentId: Id) => path`/delivery/shipments/${shipmentId}/status`
export const shippingCompanies = '/delivery/shipping-companies'
