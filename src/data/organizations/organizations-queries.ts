import { queryOptions } from '@tanstack/react-query'
import { organizationManagementRepository as repository } from './organizations-repository'

export const myOrganizationsQuery = () =>
  queryOptions({ queryKey: ['organizations', 'mine'], queryFn: () => repository.myOrganizations() })

export const organizationQuery = (id: string) =>
  queryOptions({ queryKey: ['organizations', id, 'profile'], queryFn: () => repository.organization(id) })

export const branchesQuery = (id: string) =>
  queryOptions({ queryKey: ['organizations', id, 'branches'], queryFn: () => repository.branches(id) })

export const employeesQuery = (id: string) =>
  queryOptions({ queryKey: ['organizations', id, 'employees'], queryFn: () => repository.employees(id) })

export const employeeActivityQuery = (id: string, employeeId: string) =>
  queryOptions({
    queryKey: ['organizations', id, 'employees', employeeId, 'activity'],
    queryFn: () => repository.employeeActivity(id, employeeId),
  })

export const availablePermissionsQuery = (id: string) =>
  queryOptions({ queryKey: ['organizations', id, 'permissions'], queryFn: () => repository.availablePermissions(id) })

export const storeLocationQuery = () =>
  queryOptions({
    queryKey: ['organizations', 'store', 'location'],
    queryFn: () => repository.getMerchantStoreLocation(),
  })
