import { queryOptions } from '@tanstack/react-query'
import {
  workshopOperationsRepository as repository,
  type ServiceFilters,
  type SlotFilters,
  type TechnicianFilters,
} from './operations-repository'

export const workshopDashboardQuery = (branchId: string, period: string) =>
  queryOptions({
    queryKey: ['workshop', 'dashboard', branchId, period],
    queryFn: () => repository.dashboard(branchId, period),
  })

export const workshopBranchesQuery = ({ includeInactive = false } = {}) =>
  queryOptions({
    queryKey: ['workshop', 'branches', includeInactive],
    queryFn: () => repository.branches({ includeInactive }),
  })

export const workshopServicesQuery = (filters: ServiceFilters = {}) =>
  queryOptions({ queryKey: ['workshop', 'services', filters], queryFn: () => repository.services(filters) })

export const serviceCatalogQuery = () =>
  queryOptions({ queryKey: ['workshop', 'service-catalog'], queryFn: () => repository.serviceCatalog() })

export const specialtiesQuery = () =>
  queryOptions({ queryKey: ['workshop', 'specialties'], queryFn: () => repository.specialties() })

export const techniciansQuery = (filters: TechnicianFilters = {}) =>
  queryOptions({ queryKey: ['workshop', 'technicians', filters], queryFn: () => repository.technicians(filters) })

export const eligibleMembersQuery = () =>
  queryOptions({ queryKey: ['workshop', 'eligible-members'], queryFn: () => repository.eligibleMembers() })

export const technicianLeavesQuery = (id: string) =>
  queryOptions({ queryKey: ['workshop', 'leaves', id], queryFn: () => repository.technicianLeaves(id) })

export const technicianScheduleQuery = (id: string) =>
  queryOptions({ queryKey: ['workshop', 'schedule', id], queryFn: () => repository.technicianSchedule(id) })

export const bookingSlotsQuery = (filters: SlotFilters) =>
  queryOptions({ queryKey: ['workshop', 'slots', filters], queryFn: () => repository.bookingSlots(filters) })
