import { ApiEndpoints } from '@/core/http/api-endpoints'
import { type ConsoleTable, page } from '../router/page'
import { asks } from './ask-ahead'

export const officePages: ConsoleTable<'office'> = {
  '/finance/review': page(
    () => import('@/features/office/finance/review/finance-review-page'),
    file => <file.FinanceReviewPage />,
    asks(ApiEndpoints.financePaymentProofs),
  ),
  '/finance/refunds': page(
    () => import('@/features/office/finance/books/payout-pages'),
    file => <file.FinanceRefundsPage />,
    asks(ApiEndpoints.financeRefunds),
  ),
  '/finance/settlements': page(
    () => import('@/features/office/finance/books/payout-pages'),
    file => <file.FinanceSettlementsPage />,
    asks(ApiEndpoints.financeSettlements),
  ),
  '/finance/accounting': page(
    () => import('@/features/office/finance/books/finance-accounting-page'),
    file => <file.FinanceAccountingPage />,
    asks(ApiEndpoints.financeMerchantBalances),
  ),
  '/admin/payments-bank-accounts': page(
    () => import('@/features/office/admin/payments/admin-payments-bank-accounts-page'),
    file => <file.AdminPaymentsBankAccountsPage />,
  ),
  '/admin/control-center': page(
    () => import('@/features/office/admin/control-center/admin-control-center-page'),
    file => <file.AdminControlCenterPage />,
  ),
  '/admin/operations': page(
    () => import('@/features/office/admin/control-center/admin-control-center-page'),
    file => <file.AdminControlCenterPage />,
  ),
  '/admin/dashboard': page(
    () => import('@/features/office/admin/control-center/admin-dashboard-page'),
    file => <file.AdminDashboardPage />,
  ),
  '/admin/management-reports': page(
    () => import('@/features/office/admin/reports/admin-management-reports-page'),
    file => <file.AdminManagementReportsPage />,
  ),
  '/admin/subscriptions': page(
    () => import('@/features/office/admin/subscriptions/admin-subscriptions-page'),
    file => <file.AdminSubscriptionsPage />,
    asks(ApiEndpoints.adminSubscriptions),
  ),
  '/admin/verifications': page(
    () => import('@/features/office/admin/verifications/admin-verifications-page'),
    file => <file.AdminVerificationsPage />,
    asks(ApiEndpoints.adminVerifications),
  ),
  '/admin/users': page(
    () => import('@/features/office/admin/users/admin-users-page'),
    file => <file.AdminUsersPage />,
    asks(`${ApiEndpoints.adminUsers}?take=300`),
  ),
  '/admin/stores': page(
    () => import('@/features/office/admin/stores/admin-stores-page'),
    file => <file.AdminStoresPage />,
    asks(ApiEndpoints.adminStores),
  ),
  '/admin/orders': page(
    () => import('@/features/office/admin/orders/admin-orders-page'),
    file => <file.AdminOrdersPage />,
    asks(ApiEndpoints.adminOrders),
  ),
  '/admin/orders/:id': page(
    () => import('@/features/office/admin/orders/admin-order-details-page'),
    (file, { id }) => <file.AdminOrderDetailsPage id={id} />,
  ),
  '/admin/audit-logs': page(
    () => import('@/features/office/admin/audit/admin-audit-logs-page'),
    file => <file.AdminAuditLogsPage />,
    asks(`${ApiEndpoints.adminAuditLogs}?take=200`),
  ),
  '/admin/translations': page(
    () => import('@/features/office/admin/translations/admin-translations-page'),
    file => <file.AdminTranslationsPage />,
    asks(ApiEndpoints.adminI18nCatalog),
  ),
  '/admin/quality-release': page(
    () => import('@/features/office/admin/release/admin-quality-release-page'),
    file => <file.AdminQualityReleasePage />,
  ),
  '/admin/settings': page(
    () => import('@/features/office/admin/settings/admin-settings-page'),
    file => <file.AdminSettingsPage />,
  ),
  '/admin/system-hardening': page(
    () => import('@/features/office/admin/hardening/admin-system-hardening-page'),
    file => <file.AdminSystemHardeningPage />,
  ),
  '/admin/notifications': page(
    () => import('@/features/shared/notifications/unified-notifications-page'),
    file => <file.UnifiedNotificationsPage title="إشعارات الإدارة" area="admin" />,
  ),
  '/support/operations': page(
    () => import('@/features/office/support/support-operations-hub-page'),
    file => <file.SupportOperationsHubPage />,
  ),
  '/support/tickets': page(
    () => import('@/features/shared/tickets/support-tickets-page'),
    file => <file.SupportTicketsPage manageMode />,
    asks(ApiEndpoints.supportTicketsManage),
  ),
  '/support/tickets/:id': page(
    () => import('@/features/shared/tickets/ticket-details-page'),
    (file, { id }) => <file.TicketDetailsPage ticketId={id} manageMode />,
  ),
  '/support/complaints': page(
    () => import('@/features/shared/tickets/complaints-page'),
    file => <file.ComplaintsPage manageMode />,
    asks(ApiEndpoints.complaintsManage),
  ),
  '/support/reviews': page(
    () => import('@/features/shared/tickets/reviews-page'),
    file => <file.ReviewsPage manageMode />,
    asks(ApiEndpoints.adminReviews),
  ),
  '/admin/delivery': page(
    () => import('@/features/shared/shipments/shipments-page'),
    file => <file.ShipmentsPage adminMode />,
    asks(ApiEndpoints.adminShipments),
  ),
  '/admin/locations': page(
    () => import('@/features/office/admin/locations/admin-locations-page'),
    file => <file.AdminLocationsPage />,
    asks(ApiEndpoints.adminLocationStates),
  ),
  '/admin/vehicle-catalog': page(
    () => import('@/features/office/admin/vehicle-catalog/admin-vehicle-catalog-page'),
    file => <file.AdminVehicleCatalogPage />,
    asks(ApiEndpoints.adminVehicleCatalog),
  ),
  '/admin/coupons': page(
    () => import('@/features/office/admin/coupons/admin-coupons-page'),
    file => <file.AdminCouponsPage />,
    asks(ApiEndpoints.couponsManage),
  ),
}
