import { type ConsoleTable, page } from '../router/page'

export const providerPages: ConsoleTable<'provider'> = {
  '/organization/branches-employees': page(
    () => import('@/features/provider/organization/branch-employee-management-page'),
    file => <file.BranchEmployeeManagementPage />,
  ),
  '/warehouse/hub': page(
    () => import('@/features/provider/warehouse/warehouse-hub-page'),
    file => <file.WarehouseHubPage />,
  ),
}
