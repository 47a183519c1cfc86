import { ApiEndpoints } from '@/core/http/api-endpoints'
import { type ConsoleTable, page } from '../router/page'
import { asks } from './ask-ahead'

export const workshopPages: ConsoleTable<'workshop'> = {
  '/workshop/dashboard': page(
    () => import('@/features/workshop/dashboard/workshop-dashboard-page'),
    file => <file.WorkshopDashboardPage />,
  ),
  '/workshop/services': page(
    () => import('@/features/workshop/services/workshop-services-page'),
    file => <file.WorkshopServicesPage />,
    asks(`${ApiEndpoints.workshopServices}?status=ACTIVE`),
  ),
  '/workshop/technicians': page(
    () => import('@/features/workshop/technicians/workshop-technicians-page'),
    file => <file.WorkshopTechniciansPage />,
    asks(`${ApiEndpoints.workshopTechnicians}?status=ACTIVE`),
  ),
  '/workshop/technicians/:id/schedule': page(
    () => import('@/features/workshop/technicians/workshop-technician-schedule-page'),
    (file, { id }) => <file.WorkshopTechnicianSchedulePage key={id} technicianId={id} />,
  ),
  '/workshop/booking-slots': page(
    () => import('@/features/workshop/slots/workshop-booking-slots-page'),
    file => <file.WorkshopBookingSlotsPage />,
    asks(ApiEndpoints.workshopBranches),
  ),
  '/workshop/team-permissions': page(
    () => import('@/features/workshop/team/workshop-team-permissions-management-page'),
    file => <file.WorkshopTeamPermissionsManagementPage />,
  ),
  '/workshop/branches': page(
    () => import('@/features/workshop/branches/workshop-branches-page'),
    file => <file.WorkshopBranchesPage />,
    asks(`${ApiEndpoints.workshopBranches}?includeInactive=true`),
  ),
  '/workshop/profile': page(
    () => import('@/features/workshop/profile/workshop-profile-management-page'),
    file => <file.WorkshopProfileManagementPage />,
  ),
  '/workshop/bookings': page(
    () => import('@/features/workshop/bookings/workshop-appointments-management-page'),
    file => <file.WorkshopAppointmentsManagementPage />,
    asks(ApiEndpoints.workshopBranches),
  ),
  '/workshop/bookings/:id': page(
    () => import('@/features/workshop/bookings/workshop-appointment-detail-page'),
    (file, { id }) => <file.WorkshopAppointmentDetailPage key={id} id={id} />,
  ),
  '/workshop/maintenance-orders': page(
    () => import('@/features/workshop/maintenance/workshop-maintenance-orders-page'),
    (file, _, query) => <file.WorkshopMaintenanceOrdersPage bookingId={query.get('bookingId') ?? ''} />,
    asks(),
  ),
  '/workshop/maintenance-orders/:id': page(
    () => import('@/features/workshop/maintenance/workshop-maintenance-order-detail-page'),
    (file, { id }) => <file.WorkshopMaintenanceOrderDetailPage key={id} id={id} />,
  ),
  '/workshop/finance': page(
    () => import('@/features/workshop/finance/workshop-finance-page'),
    file => <file.WorkshopFinancePage />,
  ),
  '/workshop/reports': page(
    () => import('@/features/workshop/finance/workshop-reports-page'),
    file => <file.WorkshopReportsPage />,
  ),
  '/workshop/inventory': page(
    () => import('@/features/workshop/inventory/workshop-inventory-page'),
    file => <file.WorkshopInventoryPage />,
    asks(ApiEndpoints.workshopBranches),
  ),
  '/workshop/notifications': page(
    () => import('@/features/workshop/sections/workshop-notifications-page'),
    file => <file.WorkshopNotificationsPage />,
    asks(ApiEndpoints.workshopNotifications),
  ),
  '/workshop/reviews': page(
    () => import('@/features/workshop/sections/workshop-reviews-page'),
    file => <file.WorkshopReviewsPage />,
    asks(ApiEndpoints.workshopReviews),
  ),
  '/workshop/warranties': page(
    () => import('@/features/workshop/sections/workshop-warranties-page'),
    file => <file.WorkshopWarrantiesPage />,
    asks(ApiEndpoints.workshopWarranties),
  ),
  '/workshop/chats': page(
    () => import('@/features/workshop/chat/workshop-chats-page'),
    file => <file.WorkshopChatsPage />,
    asks(ApiEndpoints.workshopChats),
  ),
  '/workshop/chats/:id': page(
    () => import('@/features/workshop/chat/workshop-chat-detail-page'),
    (file, { id }) => <file.WorkshopChatDetailPage key={id} chatId={id} />,
  ),
}
