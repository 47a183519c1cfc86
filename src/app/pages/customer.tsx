/*
 * Pairs each customer address with a loader for its page's file and a function that draws the page
 * from that file. The drawing function receives the loaded module first, then the params of the
 * path, then the query, and turns the last two into props. Since the imports sit inside the
 * loaders, evaluating this table fetches none of the page files. EntryPath and SharedPath are
 * imported as types only, so they vanish at build time and this import does not pull in the entry
 * table with the start pages it imports directly.
 */
import { type CustomerTable, page } from '../router/page'
import type { EntryPath } from './entry'
import type { SharedPath } from './shared'

/**
 * Some rows pass key={id}: when only the id changes, React then mounts a fresh page, so a
 * half-filled return or dispute form cannot carry over to another order. The booking row uses the
 * whole query as its key, so going from serviceId=2 to serviceId=3 starts the booking anew. Rows
 * without a key rely on their props alone, as far as this table goes. Query values are null when
 * not given, and ?? fills in only for null: /marketplace/compare gives searchText '', while its
 * listingId stays null. Keep the param names equal to those in the path, as with :vehicleId in the
 * maintenance history.
 */
export const customerPages: CustomerTable<EntryPath | SharedPath> = {
  '/customer/notifications': page(
    () => import('@/features/shared/notifications/unified-notifications-page'),
    file => <file.UnifiedNotificationsPage title="الإشعارات" />,
  ),
  '/security/sessions': page(
    () => import('@/features/customer/account-security/session-security-page'),
    file => <file.SessionSecurityPage />,
  ),
  '/marketplace/search': page(
    () => import('@/features/customer/search/marketplace-search-page'),
    (file, _, query) => (
      <file.MarketplaceSearchPage categoryId={query.get('categoryId')} categoryName={query.get('categoryName')} />
    ),
  ),
  '/marketplace/listing/:id': page(
    () => import('@/features/customer/listing/listing-detail-page'),
    (file, { id }) => <file.ListingDetailPage listingId={id} />,
  ),
  '/marketplace/categories': page(
    () => import('@/features/customer/home/categories-page'),
    file => <file.CategoriesPage />,
  ),
  '/marketplace/provider/:id': page(
    () => import('@/features/customer/providers/provider-profile-page'),
    (file, { id }, query) => (
      <file.MarketplaceProviderProfilePage
        providerId={id}
        providerName={query.get('providerName') ?? ''}
        providerTypeLabel={query.get('providerTypeLabel') ?? 'مزود'}
        serviceLabel={query.get('serviceLabel') ?? 'خدمة'}
        cityName={query.get('cityName')}
        listingTitle={query.get('listingTitle')}
        listingId={query.get('listingId')}
      />
    ),
  ),
  '/marketplace/provider/reviews/:id': page(
    () => import('@/features/customer/providers/provider-reviews-page'),
    (file, { id }, query) => (
      <file.ProviderReviewsPage providerId={id} providerType={query.get('providerType') ?? 'MERCHANT'} />
    ),
  ),
  '/marketplace/compare': page(
    () => import('@/features/customer/compare/compare-offers-page'),
    (file, _, query) => <file.CompareOffersPage searchText={query.get('q') ?? ''} listingId={query.get('listingId')} />,
  ),
  '/marketplace/favorites': page(
    () => import('@/features/customer/favorites/favorites-page'),
    file => <file.FavoritesPage />,
  ),
  '/marketplace/cart': page(
    () => import('@/features/customer/cart/cart-page'),
    file => <file.CartPage />,
  ),
  '/marketplace/checkout-preview': page(
    () => import('@/features/customer/checkout/checkout-preview-page'),
    file => <file.CheckoutPreviewPage />,
  ),
  '/marketplace/coupons': page(
    () => import('@/features/customer/cart/customer-coupons-page'),
    file => <file.CustomerCouponsPage />,
  ),
  '/orders/:id/payment': page(
    () => import('@/features/customer/payment/payment-selection-page'),
    (file, { id }) => <file.PaymentSelectionPage orderId={id} />,
  ),
  '/payments/:id/status': page(
    () => import('@/features/customer/payment/payment-status-page'),
    (file, { id }) => <file.PaymentStatusPage paymentId={id} />,
  ),
  '/marketplace/payment-result/:id': page(
    () => import('@/features/customer/payment/payment-result-page'),
    (file, { id }) => <file.PaymentResultPage orderId={id} />,
  ),
  '/marketplace/my-orders': page(
    () => import('@/features/customer/orders/my-orders-page'),
    file => <file.MyOrdersPage />,
  ),
  '/marketplace/my-orders/detail/:id': page(
    () => import('@/features/customer/orders/order-detail-page'),
    (file, { id }) => <file.OrderDetailPage orderId={id} />,
  ),
  '/marketplace/my-orders/cancel/:id': page(
    () => import('@/features/customer/orders/order-cancel-page'),
    (file, { id }) => <file.OrderCancelPage orderId={id} />,
  ),
  '/marketplace/my-orders/review/:id': page(
    () => import('@/features/customer/orders/customer-order-review-page'),
    (file, { id }) => <file.CustomerOrderReviewPage orderId={id} />,
  ),
  '/customer/tracking': page(
    () => import('@/features/customer/orders/customer-order-tracking-page'),
    (file, _, query) => <file.CustomerOrderTrackingPage orderId={query.get('orderId')} />,
  ),
  '/customer/support-tickets': page(
    () => import('@/features/shared/tickets/support-tickets-page'),
    file => <file.SupportTicketsPage />,
  ),
  '/customer/support-tickets/:id': page(
    () => import('@/features/shared/tickets/ticket-details-page'),
    (file, { id }) => <file.TicketDetailsPage ticketId={id} />,
  ),
  '/customer/complaints': page(
    () => import('@/features/shared/tickets/complaints-page'),
    file => <file.ComplaintsPage />,
  ),
  '/customer/reviews': page(
    () => import('@/features/shared/tickets/reviews-page'),
    file => <file.ReviewsPage />,
  ),
  '/customer/chat': page(
    () => import('@/features/shared/chat/customer-chat-page'),
    (file, _, query) => <file.CustomerChatPage query={query} />,
  ),
  '/help-center': page(
    () => import('@/features/customer/support/help-center-page'),
    file => <file.HelpCenterPage />,
  ),
  '/customer/support': page(
    () => import('@/features/customer/support/support-page'),
    file => <file.SupportPage />,
  ),
  '/profile-basics': page(
    () => import('@/features/customer/places/profile-basics-page'),
    file => <file.ProfileBasicsPage />,
  ),
  '/location-selection': page(
    () => import('@/features/customer/places/location-selection-page'),
    file => <file.LocationSelectionPage />,
  ),
  '/customer/addresses': page(
    () => import('@/features/customer/places/address-page'),
    file => <file.AddressPage />,
  ),
  '/vehicles/add': page(
    () => import('@/features/customer/vehicles/add-vehicle-page'),
    file => <file.AddVehiclePage vehicleId={null} />,
  ),
  '/vehicles/:id/edit': page(
    () => import('@/features/customer/vehicles/add-vehicle-page'),
    (file, { id }) => <file.AddVehiclePage vehicleId={id} />,
  ),
  '/customer/vehicles': page(
    () => import('@/features/customer/vehicles/vehicles-page'),
    file => <file.VehiclesPage />,
  ),
  '/customer/parts': page(
    () => import('@/features/customer/vehicles/customer-parts-page'),
    (file, _, query) => <file.CustomerPartsPage vehicleId={query.get('vehicleId') ?? 'سيارتي'} />,
  ),
  '/customer/shipments': page(
    () => import('@/features/shared/shipments/shipments-page'),
    file => <file.ShipmentsPage />,
  ),
  '/customer/after-sales': page(
    () => import('@/features/customer/after-sales/after-sales-center-page'),
    file => <file.CustomerAfterSalesCenterPage />,
  ),
  '/marketplace/my-orders/return/:id': page(
    () => import('@/features/customer/after-sales/returns/order-return-page'),
    (file, { id }) => <file.OrderReturnPage key={id} id={id} />,
  ),
  '/marketplace/my-orders/returns': page(
    () => import('@/features/customer/after-sales/returns/returns-page'),
    file => <file.CustomerReturnsPage />,
  ),
  '/marketplace/my-orders/returns/detail/:id': page(
    () => import('@/features/customer/after-sales/returns/return-detail-page'),
    (file, { id }) => <file.CustomerReturnDetailPage key={id} id={id} />,
  ),
  '/marketplace/my-orders/dispute/:id': page(
    () => import('@/features/customer/after-sales/disputes/order-dispute-page'),
    (file, { id }) => <file.OrderDisputePage key={id} id={id} />,
  ),
  '/marketplace/my-orders/disputes': page(
    () => import('@/features/customer/after-sales/disputes/disputes-page'),
    file => <file.CustomerDisputesPage />,
  ),
  '/marketplace/my-orders/disputes/detail/:id': page(
    () => import('@/features/customer/after-sales/disputes/dispute-detail-page'),
    (file, { id }) => <file.CustomerDisputeDetailPage key={id} id={id} />,
  ),
  '/customer/maintenance': page(
    () => import('@/features/customer/maintenance/customer-maintenance-page'),
    file => <file.CustomerMaintenancePage />,
  ),
  '/customer/workshops': page(
    () => import('@/features/customer/maintenance/directory/workshops-directory-page'),
    file => <file.WorkshopsDirectoryPage />,
  ),
  '/customer/workshops/:id': page(
    () => import('@/features/customer/maintenance/directory/workshop-directory-detail-page'),
    (file, { id }) => <file.WorkshopDirectoryDetailPage key={id} id={id} />,
  ),
  '/customer/workshop-booking': page(
    () => import('@/features/customer/maintenance/booking/customer-workshop-booking-page'),
    (file, _, query) => (
      <file.CustomerWorkshopBookingPage
        key={String(query)}
        organizationId={query.get('organizationId') ?? ''}
        serviceId={query.get('serviceId') ?? ''}
      />
    ),
  ),
  '/customer/workshop-appointments': page(
    () => import('@/features/customer/maintenance/appointments/customer-workshop-appointments-page'),
    file => <file.CustomerWorkshopAppointmentsPage />,
  ),
  '/customer/workshop-appointments/:id': page(
    () => import('@/features/customer/maintenance/appointments/customer-workshop-appointment-detail-page'),
    (file, { id }) => <file.CustomerWorkshopAppointmentDetailPage key={id} id={id} />,
  ),
  '/customer/maintenance-orders': page(
    () => import('@/features/customer/maintenance/orders/customer-maintenance-orders-page'),
    file => <file.CustomerMaintenanceOrdersPage />,
  ),
  '/customer/maintenance-orders/:id': page(
    () => import('@/features/customer/maintenance/orders/customer-maintenance-order-detail-page'),
    (file, { id }) => <file.CustomerMaintenanceOrderDetailPage key={id} id={id} />,
  ),
  '/customer/vehicles/:vehicleId/maintenance-history': page(
    () => import('@/features/customer/maintenance/orders/vehicle-maintenance-history-page'),
    (file, { vehicleId }) => <file.VehicleMaintenanceHistoryPage vehicleId={vehicleId} />,
  ),
  '/customer/profile': page(
    () => import('@/features/customer/profile/customer-profile-page'),
    file => <file.CustomerProfilePage />,
  ),
  '/customer/settings': page(
    () => import('@/features/customer/profile/settings/customer-settings-page'),
    file => <file.CustomerSettingsPage />,
  ),
  '/customer/identity-security': page(
    () => import('@/features/customer/profile/identity/identity-security-page'),
    file => <file.IdentitySecurityPage />,
  ),
  '/customer/account-deletion': page(
    () => import('@/features/customer/profile/deletion/account-deletion-page'),
    file => <file.AccountDeletionPage />,
  ),
  '/customer/privacy-policy': page(
    () => import('@/features/customer/profile/privacy-policy-page'),
    file => <file.PrivacyPolicyPage />,
  ),
  '/customer/rewards': page(
    () => import('@/features/customer/wallet/customer-rewards-page'),
    file => <file.CustomerRewardsPage />,
  ),
  '/customer/wallet': page(
    () => import('@/features/customer/wallet/wallet-page'),
    file => <file.WalletPage />,
  ),
}
