import { type Id, path } from './path'

/** The app's own locations that carry an identifier. */
export const RouteNames = {
  orderDetails: (id: Id) => path`/orders/${id}`,
  merchantOrderDetails: (id: Id) => path`/merchant/orders/${id}`,
  adminOrderDetails: (id: Id) => path`/admin/orders/${id}`,
  paymentStatus: (id: Id) => path`/payments/${id}/status`,
  customerMaintenanceOrderDetail: (id: Id) => path`/customer/maintenance-orders/${id}`,
  customerWorkshopAppointmentDetail: (id: Id) => path`/customer/workshop-appointments/${id}`,
  customerSupportTicketDetails: (id: Id) => path`/customer/support-tickets/${id}`,
  customerVehicleMaintenanceHistory: (id: Id) => path`/customer/vehicles/${id}/maintenance-history`,
  editVehicle: (id: Id) => path`/vehicles/${id}/edit`,
  workshopDirectoryDetail: (id: Id) => path`/customer/workshops/${id}`,
  editMerchantListing: (id: Id) => path`/merchant/listings/${id}/edit`,
  merchantListingDetails: (id: Id) => path`/merchant/listings/${id}/details`,
  merchantBranchDetails: (id: Id) => path`/merchant/branches/${id}/details`,
  editMerchantBranch: (id: Id) => path`/merchant/branches/${id}/edit`,
  workshopMaintenanceOrderDetail: (id: Id) => path`/workshop/maintenance-orders/${id}`,
  workshopAppointmentDetail: (id: Id) => path`/workshop/bookings/${id}`,
  workshopChatDetail: (id: Id) => path`/workshop/chats/${id}`,
  workshopTechnicianSchedule: (id: Id) => path`/workshop/technicians/${id}/schedule`,
  supportTicketDetails: (id: Id) => path`/support/tickets/${id}`,

  merchantOrdersForBranch(branchId: string, branchName: string) {
    const name = branchName.trim()
    return `/merchant/orders?${new URLSearchParams({ branchId, ...(name && { branchName: name }) })}`
  },
}
