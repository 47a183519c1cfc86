import { type Address, addressOf } from './address'
import type { Id } from './path'

/** The addresses that carry an identifier, for callers that know a page by its name. Pages use `addressOf`. */
export const RouteNames = {
  orderDetails: (id: Id) => addressOf('/orders/:id', { id }),
  merchantOrderDetails: (id: Id) => addressOf('/merchant/orders/:id', { id }),
  adminOrderDetails: (id: Id) => addressOf('/admin/orders/:id', { id }),
  paymentStatus: (id: Id) => addressOf('/payments/:id/status', { id }),
  customerMaintenanceOrderDetail: (id: Id) => addressOf('/customer/maintenance-orders/:id', { id }),
  customerWorkshopAppointmentDetail: (id: Id) => addressOf('/customer/workshop-appointments/:id', { id }),
  customerSupportTicketDetails: (id: Id) => addressOf('/customer/support-tickets/:id', { id }),
  customerVehicleMaintenanceHistory: (id: Id) =>
    addressOf('/customer/vehicles/:vehicleId/maintenance-history', { vehicleId: id }),
  editVehicle: (id: Id) => addressOf('/vehicles/:id/edit', { id }),
  workshopDirectoryDetail: (id: Id) => addressOf('/customer/workshops/:id', { id }),
  editMerchantListing: (id: Id) => addressOf('/merchant/listings/:id/edit', { id }),
  merchantListingDetails: (id: Id) => addressOf('/merchant/listings/:id/details', { id }),
  merchantBranchDetails: (id: Id) => addressOf('/merchant/branches/:id/details', { id }),
  editMerchantBranch: (id: Id) => addressOf('/merchant/branches/:id/edit', { id }),
  workshopMaintenanceOrderDetail: (id: Id) => addressOf('/workshop/maintenance-orders/:id', { id }),
  workshopAppointmentDetail: (id: Id) => addressOf('/workshop/bookings/:id', { id }),
  workshopChatDetail: (id: Id) => addressOf('/workshop/chats/:id', { id }),
  workshopTechnicianSchedule: (id: Id) => addressOf('/workshop/technicians/:id/schedule', { id }),
  supportTicketDetails: (id: Id) => addressOf('/support/tickets/:id', { id }),

  merchantOrdersForBranch(branchId: string, branchName: string): Address {
    const name = branchName.trim()
    return `/merchant/orders?${new URLSearchParams({ branchId, ...(name && { branchName: name }) })}`
  },
}
