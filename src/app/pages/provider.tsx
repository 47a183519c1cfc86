import { ApiEndpoints } from '@/core/http/api-endpoints'
import { type ConsoleTable, page } from '../router/page'
import { asks } from './ask-ahead'

export const providerPages: ConsoleTable<'provider'> = {
  '/provider-onboarding/type': page(
    () => import('@/features/provider/onboarding/provider-type-page'),
    file => <file.ProviderTypePage />,
  ),
  '/provider-onboarding/organization': page(
    () => import('@/features/provider/onboarding/provider-organization-page'),
    file => <file.ProviderOrganizationPage />,
  ),
  '/provider-onboarding/branch': page(
    () => import('@/features/provider/onboarding/provider-branch-page'),
    file => <file.ProviderBranchPage />,
  ),
  '/provider-onboarding/profile': page(
    () => import('@/features/provider/onboarding/provider-profile-page'),
    file => <file.ProviderProfilePage />,
  ),
  '/provider-onboarding/bank-account': page(
    () => import('@/features/provider/onboarding/provider-bank-account-page'),
    file => <file.ProviderBankAccountPage />,
  ),
  '/provider-onboarding/business-hours': page(
    () => import('@/features/provider/onboarding/provider-business-hours-page'),
    file => <file.ProviderBusinessHoursPage />,
  ),
  '/provider-onboarding/documents': page(
    () => import('@/features/provider/onboarding/provider-documents-page'),
    file => <file.ProviderDocumentsPage />,
  ),
  '/provider-onboarding/subscription': page(
    () => import('@/features/provider/subscription/provider-subscription-page'),
    (file, _, query) => (
      <file.ProviderSubscriptionPage
        organizationId={query.get('organizationId') ?? ''}
        targetType={query.get('targetType') ?? ''}
      />
    ),
  ),
  '/provider-onboarding/status': page(
    () => import('@/features/provider/status/provider-status-page'),
    (file, _, query) => <file.ProviderStatusPage organizationId={query.get('organizationId') ?? ''} />,
  ),
  '/organization/branches-employees': page(
    () => import('@/features/provider/organization/branch-employee-management-page'),
    file => <file.BranchEmployeeManagementPage />,
    asks(ApiEndpoints.myOrganizations),
  ),
  '/product-imports': page(
    () => import('@/features/provider/imports/product-imports-page'),
    file => <file.ProductImportsPage />,
    asks(ApiEndpoints.productImportJobs),
  ),
  '/warehouse/hub': page(
    () => import('@/features/provider/warehouse/warehouse-hub-page'),
    file => <file.WarehouseHubPage />,
  ),
}
