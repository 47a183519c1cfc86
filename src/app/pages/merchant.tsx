import { ApiEndpoints } from '@/core/http/api-endpoints'
import { type ConsoleTable, page } from '../router/page'
import { asks } from './ask-ahead'

export const merchantPages: ConsoleTable<'merchant'> = {
  '/merchant/hub': page(
    () => import('@/features/merchant/hub/merchant-hub-page'),
    file => <file.MerchantHubPage />,
  ),
  '/merchant/settings': page(
    () => import('@/features/merchant/store/settings/merchant-settings-page'),
    file => <file.MerchantSettingsPage />,
  ),
  '/merchant/policies': page(
    () => import('@/features/merchant/store/settings/merchant-policies-page'),
    file => <file.MerchantPoliciesPage />,
  ),
  '/merchant/store-profile': page(
    () => import('@/features/merchant/store/profile/merchant-store-profile-page'),
    file => <file.MerchantStoreProfilePage />,
  ),
  '/merchant/branches': page(
    () => import('@/features/merchant/branches/merchant-branches-page'),
    file => <file.MerchantBranchesPage />,
    asks(ApiEndpoints.organizationDetail),
  ),
  '/merchant/branches/create': page(
    () => import('@/features/merchant/branches/form/branch-form-pages'),
    file => <file.CreateMerchantBranchPage />,
  ),
  '/merchant/branches/:id/details': page(
    () => import('@/features/merchant/branches/merchant-branch-details-page'),
    (file, { id }) => <file.MerchantBranchDetailsPage id={id} />,
  ),
  '/merchant/branches/:id/edit': page(
    () => import('@/features/merchant/branches/form/branch-form-pages'),
    (file, { id }) => <file.MerchantBranchEditLoaderPage id={id} />,
  ),
  '/merchant/team': page(
    () => import('@/features/merchant/team/merchant-team-page'),
    file => <file.MerchantTeamPage />,
  ),
  '/merchant/employees': page(
    () => import('@/features/merchant/team/employees/merchant-employees-page'),
    file => <file.MerchantEmployeesPage />,
    asks(ApiEndpoints.organizationInvitations),
  ),
  '/merchant/roles-permissions': page(
    () => import('@/features/merchant/team/merchant-roles-permissions-page'),
    file => <file.MerchantRolesPermissionsPage />,
  ),
  '/merchant/audit-log': page(
    () => import('@/features/merchant/team/merchant-audit-log-page'),
    file => <file.MerchantAuditLogPage />,
  ),
  '/merchant/status': page(
    () => import('@/features/merchant/store/verification/merchant-status-page'),
    file => <file.MerchantStatusPage />,
  ),
  '/merchant/verification': page(
    () => import('@/features/merchant/store/verification/merchant-verification-page'),
    file => <file.MerchantVerificationPage />,
  ),
  '/merchant/listings': page(
    () => import('@/features/merchant/listings/list/merchant-listings-page'),
    file => <file.MerchantListingsPage />,
    asks(ApiEndpoints.merchantListings),
  ),
  '/merchant/listings/create': page(
    () => import('@/features/merchant/listings/create/create-listing-page'),
    (file, _params, query) => <file.CreateListingPage code={query.get('code')?.trim() ?? ''} />,
  ),
  '/merchant/listings/:id/details': page(
    () => import('@/features/merchant/listings/details/merchant-listing-details-page'),
    (file, { id }) => <file.MerchantListingDetailsPage id={id} />,
  ),
  '/merchant/listings/:id/edit': page(
    () => import('@/features/merchant/listings/edit/edit-listing-page'),
    (file, { id }) => <file.EditListingPage id={id} />,
  ),
  '/merchant/bulk-import': page(
    () => import('@/features/merchant/listings/imports/merchant-bulk-import-page'),
    file => <file.MerchantBulkImportPage />,
  ),
  '/merchant/inventory': page(
    () => import('@/features/merchant/inventory/merchant-inventory-page'),
    file => <file.MerchantInventoryPage />,
    asks(ApiEndpoints.merchantListings, ApiEndpoints.merchantInventory),
  ),
  '/merchant/compatibility-manager': page(
    () => import('@/features/merchant/listings/review/compatibility-manager-page'),
    file => <file.MerchantCompatibilityManagerPage />,
    asks(ApiEndpoints.merchantListings),
  ),
  '/merchant/data-quality': page(
    () => import('@/features/merchant/listings/review/data-quality-page'),
    file => <file.MerchantDataQualityPage />,
    asks(ApiEndpoints.merchantListings),
  ),
  '/merchant/categories-manager': page(
    () => import('@/features/merchant/listings/review/categories-manager-page'),
    file => <file.MerchantCategoriesManagerPage />,
    asks(ApiEndpoints.merchantListings),
  ),

  '/merchant/notification-settings': page(
    () => import('@/features/shared/notifications/notification-preferences-page'),
    file => <file.AppNotificationPreferencesPage title="إعدادات إشعارات التاجر" area="merchant" />,
  ),
  '/merchant/notifications': page(
    () => import('@/features/shared/notifications/unified-notifications-page'),
    file => <file.UnifiedNotificationsPage title="إشعارات التاجر" area="merchant" />,
  ),
  '/merchant/orders': page(
    () => import('@/features/merchant/orders/list/merchant-orders-page'),
    (file, _params, query) => (
      <file.MerchantOrdersPage branchId={query.get('branchId')} branchName={query.get('branchName')} />
    ),
    asks(ApiEndpoints.merchantOrders, ApiEndpoints.organizationDetail),
  ),
  '/merchant/orders/:id': page(
    () => import('@/features/merchant/orders/details/merchant-order-details-page'),
    (file, { id }) => <file.MerchantOrderDetailsPage key={id} id={id} />,
  ),
  '/merchant/reports': page(
    () => import('@/features/merchant/reports/merchant-reports-page'),
    file => <file.MerchantReportsPage />,
  ),
  '/merchant/finance': page(
    () => import('@/features/merchant/finance/overview/merchant-finance-overview-page'),
    file => <file.MerchantFinanceOverviewPage />,
    asks(ApiEndpoints.merchantOrders),
  ),
  '/merchant/invoices': page(
    () => import('@/features/merchant/finance/invoices/merchant-invoices-page'),
    file => <file.MerchantInvoicesPage />,
    asks(ApiEndpoints.merchantOrders),
  ),
  '/merchant/payments': page(
    () => import('@/features/merchant/finance/payments/merchant-payments-page'),
    file => <file.MerchantPaymentsPage />,
  ),
  '/merchant/promotions': page(
    () => import('@/features/merchant/promotions/merchant-promotions-page'),
    file => <file.MerchantPromotionsPage />,
    asks(ApiEndpoints.merchantCoupons),
  ),
  '/merchant/shipments': page(
    () => import('@/features/merchant/shipments/merchant-shipments-page'),
    file => <file.MerchantShipmentsPage />,
    asks(ApiEndpoints.merchantShipments),
  ),
  '/merchant/customer-chats': page(
    () => import('@/features/merchant/chats/merchant-customer-chats-page'),
    (file, _, query) => <file.MerchantCustomerChatsPage query={query} />,
  ),
  '/merchant/fulfillment': page(
    () => import('@/features/merchant/shipments/merchant-fulfillment-hub-page'),
    file => <file.MerchantFulfillmentHubPage />,
  ),
  '/merchant/returns': page(
    () => import('@/features/merchant/after-sales/merchant-returns-page'),
    file => <file.MerchantReturnsPage />,
    asks(ApiEndpoints.merchantReturns),
  ),
  '/merchant/disputes': page(
    () => import('@/features/merchant/after-sales/merchant-disputes-page'),
    file => <file.MerchantDisputesPage />,
    asks(ApiEndpoints.merchantDisputes),
  ),
  '/merchant/reviews': page(
    () => import('@/features/merchant/after-sales/merchant-reviews-page'),
    file => <file.MerchantReviewsPage />,
    asks(ApiEndpoints.merchantReviews),
  ),
  '/merchant/retention': page(
    () => import('@/features/merchant/retention/retention-campaigns-page'),
    file => <file.RetentionCampaignsPage />,
    asks(ApiEndpoints.retentionCampaignsManage),
  ),
}
