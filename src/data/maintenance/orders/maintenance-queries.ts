import { queryOptions } from '@tanstack/react-query'
import { type OrderFilters, maintenanceOrdersRepository as repository } from './maintenance-repository'

export const customerMaintenanceOrdersQuery = (status: string) =>
  queryOptions({ queryKey: ['maintenance', 'mine', status], queryFn: () => repository.customerOrders(status) })

export const customerMaintenanceOrderQuery = (id: string) =>
  queryOptions({ queryKey: ['maintenance', 'own', id], queryFn: () => repository.customerOrder(id) })

export const vehicleMaintenanceHistoryQuery = (vehicleId: string) =>
  queryOptions({ queryKey: ['maintenance', 'history', vehicleId], queryFn: () => repository.vehicleHistory(vehicleId) })

export const workshopMaintenanceOrdersQuery = (filters: OrderFilters = {}) =>
  queryOptions({
    queryKey: ['workshop', 'maintenance-orders', filters],
    queryFn: () => repository.workshopOrders(filters),
  })

export const workshopOrdersWithQuery = (states: readonly string[], branchId?: string) =>
  queryOptions({
    queryKey: ['workshop', 'maintenance-orders', 'with', states, branchId],
    queryFn: () => repository.workshopOrdersWith(states, branchId),
  })

export const workshopMaintenanceOrderQuery = (id: string) =>
  queryOptions({ queryKey: ['workshop', 'maintenance-order', id], queryFn: () => repository.workshopOrder(id) })
