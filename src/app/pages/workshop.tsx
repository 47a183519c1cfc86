import { type ConsoleTable, page } from '../router/page'

export const workshopPages: ConsoleTable<'workshop'> = {
  '/workshop/dashboard': page(
    () => import('@/features/workshop/dashboard/workshop-dashboard-page'),
    file => <file.WorkshopDashboardPage />,
  ),
  '/workshop/services': page(
    () => import('@/features/workshop/services/workshop-services-page'),
    file => <file.WorkshopServicesPage />,
  ),
  '/workshop/technicians': page(
    () => import('@/features/workshop/technicians/workshop-technicians-page'),
    file => <file.WorkshopTechniciansPage />,
  ),
  '/workshop/technicians/:id/schedule': page(
    () => import('@/features/workshop/technicians/workshop-technician-schedule-page'),
    (file, { id }) => <file.WorkshopTechnicianSchedulePage key={id} technicianId={id} />,
  ),
  '/workshop/booking-slots': page(
    () => import('@/features/workshop/slots/workshop-booking-slots-page'),
    file => <file.WorkshopBookingSlotsPage />,
  ),
  '/workshop/team-permissions': page(
    () => import('@/features/workshop/team/workshop-team-permissions-management-page'),
    file => <file.WorkshopTeamPermissionsManagementPage />,
  ),
  '/workshop/branches': page(
    () => import('@/features/workshop/branches/workshop-branches-page'),
    file => <file.WorkshopBranchesPage />,
  ),
  '/workshop/profile': page(
    () => import('@/features/workshop/profile/workshop-profile-management-page'),
    file => <file.WorkshopProfileManagementPage />,
  ),
}
