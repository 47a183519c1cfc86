/*
 * Gives the paths for both sides of workshop service: customers under /customer, and the
 * workshop's own staff work under /workshop. The two sides meet on the same kinds of record, so a
 * maintenance order has a customer path and a workshop path and the caller's side decides which to
 * use. Two builders take the action itself as a path segment, so their final word comes from the
 * caller and not from this list.
 */
import { type Id, path } from '@/core/routes/path'

export const customerMaintenanceOrders = '/customer/maintenance-orders'
/**
 * Keyed by vehicle, not by order; the vehicle-history segment keeps it apart from the order
 * builder below, which puts its id straight after maintenance-orders.
 */
export const customerVehicleMaintenanceHistory = (vehicleId: Id) =>
  path`/customer/maintenance-orders/vehicle-history/${vehicleId}`
export const customerMaintenanceOrder = (orderId: Id) => path`/customer/maintenance-orders/${orderId}`
/**
 * The order comes first and the estimate second: order 9 with estimate 2 spells
 * /customer/maintenance-orders/9/estimates/2/respond. Accepting or declining is not visible in the
 * path.
 */
export const customerMaintenanceEstimateResponse = (orderId: Id, estimateId: Id) =>
  path`/customer/maintenance-orders/${orderId}/estimates/${estimateId}/respond`
export const customerMaintenanceRating = (orderId: Id) => path`/customer/maintenance-orders/${orderId}/rating`
export const customerWorkshopAppointments = '/customer/workshop-appointments'
export const customerWorkshopAppointmentAvailability = '/customer/workshop-appointments/availability'
export const customerWorkshopAppointmentCatalog = '/customer/workshop-appointments/catalog'
export const customerWorkshopAppointmentOptions = '/customer/workshop-appointments/options'
/**
 * Availability, catalog and options hold this same position in the constants above, so an
 * appointment id must differ from those words.
 */
export const customerWorkshopAppointment = (appointmentId: Id) => path`/customer/workshop-appointments/${appointmentId}`
export const customerWorkshopAppointmentCancel = (appointmentId: Id) =>
  path`/customer/workshop-appointments/${appointmentId}/cancel`
/**
 * Answers a proposed new time, so it needs the proposal's id after the appointment's; cancelling
 * needs the appointment alone.
 */
export const customerWorkshopAppointmentRescheduleResponse = (appointmentId: Id, proposalId: Id) =>
  path`/customer/workshop-appointments/${appointmentId}/reschedule-proposals/${proposalId}/respond`
export const workshopAppointments = '/workshop/appointments'
export const workshopAppointment = (appointmentId: Id) => path`/workshop/appointments/${appointmentId}`
/**
 * The action becomes the last segment as given: confirm on appointment 6 would spell
 * /workshop/appointments/6/confirm. The type does not restrict it to a list of actions, so a
 * misspelt one still compiles and simply addresses another path.
 */
export const workshopAppointmentAction = (appointmentId: Id, action: Id) =>
  path`/workshop/appointments/${appointmentId}/${action}`
export const workshopBookingSlots = '/workshop/booking-slots'
export const workshopBookingSlotManagement = (slotId: Id) => path`/workshop/booking-slots/${slotId}`
export const workshopBranches = '/workshop/branches'
export const workshopBranchHours = (branchId: Id) => path`/workshop/branches/${branchId}/hours`
export const workshopBranchSettings = (branchId: Id) => path`/workshop/branches/${branchId}/settings`
export const workshopBranchStatus = (branchId: Id) => path`/workshop/branches/${branchId}/status`
export const workshopDashboard = '/workshop/dashboard'
export const workshopFinance = '/workshop/finance'
export const workshopInventory = '/workshop/inventory'
export const workshopInventoryCatalog = '/workshop/inventory/catalog'
export const workshopInventoryItems = '/workshop/inventory/items'
/**
 * Places the id directly after inventory, not after items, so the words catalog and items are not
 * usable as item ids.
 */
export const workshopInventoryItem = (itemId: Id) => path`/workshop/inventory/${itemId}`
export const workshopInventoryMovements = (itemId: Id) => path`/workshop/inventory/${itemId}/movements`
export const workshopInventoryReorderLevel = (itemId: Id) => path`/workshop/inventory/${itemId}/reorder-level`
/**
 * Carries only the item being moved; the destination and quantity are not in the path.
 */
export const workshopInventoryTransfer = (itemId: Id) => path`/workshop/inventory/${itemId}/transfer`
export const workshopMaintenanceOrders = '/workshop/maintenance-orders'
/**
 * Starts from a booking id, whereas the order builders below need an order that already exists.
 */
export const workshopMaintenanceFromBooking = (bookingId: Id) =>
  path`/workshop/maintenance-orders/from-booking/${bookingId}`
export const workshopMaintenanceOrder = (orderId: Id) => path`/workshop/maintenance-orders/${orderId}`
export const workshopMaintenanceEstimateSend = (orderId: Id, estimateId: Id) =>
  path`/workshop/maintenance-orders/${orderId}/estimates/${estimateId}/send`
/**
 * Same pattern as the appointment action, with the order id before the action. The estimate
 * builder above stays separate because it needs a second id between the two.
 */
export const workshopMaintenanceAction = (orderId: Id, action: Id) =>
  path`/workshop/maintenance-orders/${orderId}/${action}`
export const workshopNotifications = '/workshop/notifications'
export const workshopNotificationsReadAll = '/workshop/notifications/read-all'
export const workshopNotification = (notificationId: Id) => path`/workshop/notifications/${notificationId}`
export const workshopNotificationRead = (notificationId: Id) => path`/workshop/notifications/${notificationId}/read`
export const workshopReports = '/workshop/reports'
export const workshopReviews = '/workshop/reviews'
export const workshopReviewReply = (reviewId: Id) => path`/workshop/reviews/${reviewId}/reply`
export const workshopServiceCatalog = '/workshop/service-catalog'
export const workshopServices = '/workshop/services'
export const workshopService = (serviceId: Id) => path`/workshop/services/${serviceId}`
/**
 * A separate ending on the service path, so bringing a service back is addressed apart from other
 * calls on it.
 */
export const workshopServiceRestore = (serviceId: Id) => path`/workshop/services/${serviceId}/restore`
export const workshopTechnicians = '/workshop/technicians'
/**
 * Fills the segment where `workshopTechnician` puts an id, and lists people by no technician id
 * because it addresses the group as a whole.
 */
export const workshopEligibleMembers = '/workshop/technicians/eligible-members'
export const workshopTechnician = (technicianId: Id) => path`/workshop/technicians/${technicianId}`
export const workshopTechnicianLeaves = (technicianId: Id) => path`/workshop/technicians/${technicianId}/leaves`
/**
 * Needs the technician as well as the leave, in that order; technician 3 and leave 11 spell
 * /workshop/technicians/3/leaves/11.
 */
export const workshopTechnicianLeave = (technicianId: Id, leaveId: Id) =>
  path`/workshop/technicians/${technicianId}/leaves/${leaveId}`
export const workshopTechnicianSchedule = (technicianId: Id) => path`/workshop/technicians/${technicianId}/schedule`
export const workshopWarranties = '/workshop/warranties'
/**
 * Takes the warranty's id, as does reopening below; no maintenance order id is needed for either.
 */
export const workshopWarrantyCloseRework = (warrantyId: Id) => path`/workshop/warranties/${warrantyId}/close-rework`
export const workshopWarrantyReopen = (warrantyId: Id) => path`/workshop/warranties/${warrantyId}/reopen`
