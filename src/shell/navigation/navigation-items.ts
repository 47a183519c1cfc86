/*
 * Holds the menu entries of each area as short rows, which the items helper turns into objects.
 * AppNavigationConfig joins these lists into menus, drops the entries whose route would redirect
 * the person, and then those that the provider's plan does not hold. Menus keep the order of the
 * rows, and the first row of the merchant, workshop, warehouse, driver and support lists is also
 * the link to that console from other areas. The ids carry meaning too, since plan checks and some
 * areas pick entries by the text of the id.
 */
import type { PlainPagePath } from './routes'

/**
 * An absent field counts as false, or for module as the item's own id. None of them opens a page:
 * redirectFor still decides whether the entry leads this person anywhere.
 */
interface Extra {
  /** Only in the full menu, not among the few entries of the bottom bar and the rail. */
  secondary?: boolean
  /** The part of a provider's plan that the page belongs to, where that is not the item's own id. */
  module?: string
  /** Shown to providers without a usable plan too. */
  withoutPlan?: boolean
}

/**
 * The optional fields lie flat beside the others, so a reader asks for item.module and not for
 * item.extra.module.
 */
interface Item<Icon> extends Readonly<Extra> {
  /**
   * The prefix decides whether a plan applies: only ids that begin with "merchant." or "workshop."
   * are checked against it. The settings area collects ids that end in ".settings", and the
   * finance area takes merchant ids containing finance, invoices or payment, so renaming an id can
   * move an entry between menus.
   */
  readonly id: string
  /** A key of the app's texts, or the text itself. */
  readonly label: string
  /** The name of an icon; the shell draws it. */
  readonly icon: Icon
  /**
   * Compared with addresses whose query and fragment are cut off, so a route carrying either would
   * not be marked as selected. Where several entries fit an address, the longest route wins.
   * Whether it leads somewhere is remembered per person and route, so items sharing a route share
   * that answer.
   */
  readonly route: PlainPagePath
}

/**
 * The order of the columns matters: id and label are both plain strings, so swapping them still
 * compiles.
 */
type Row<Icon> = [id: string, label: string, icon: Icon, route: PlainPagePath, extra?: Extra]

/**
 * Icon is inferred from the literals in the rows, which lets AppNavigationIconName be the exact
 * union of the names in use; typed as plain string, a missing icon could not be found by the
 * compiler. Spreading an absent extra adds no fields.
 */
const items = <Icon extends string>(...rows: Row<Icon>[]): readonly Item<Icon>[] =>
  rows.map(([id, label, icon, route, extra]) => ({ id, label, icon, route, ...extra }))

/**
 * Named like the field so that a row can say { secondary }. Such an entry still comes out of
 * visibleItems; the flag only marks it for whoever draws the short menus.
 */
const secondary = true
/**
 * Makes isInPlan accept the item before it looks at the plan, even when the plan is null.
 */
const withoutPlan = true

/**
 * While the status is still initial, redirectFor sends the marketplace pages to /login, so only
 * guest.login and guest.register remain. A guest gets all five.
 */
export const visitorItems = items(
  ['guest.home', 'nav.home', 'home', '/marketplace'],
  ['guest.categories', 'marketplace.categories', 'category', '/marketplace/categories'],
  ['guest.search', 'common.search', 'search', '/marketplace/search'],
  ['guest.login', 'auth.login', 'login', '/login'],
  ['guest.register', 'auth.create_account', 'person-add', '/register', { secondary }],
)

/**
 * No plan applies to these ids. /marketplace is marked only on an exact match, which leaves
 * /marketplace/cart to customer.cart. Elsewhere a longer word is not a page below:
 * /customer/support-tickets does not mark customer.support, as no slash follows the route.
 */
export const customerItems = items(
  ['customer.home', 'nav.home', 'home', '/marketplace'],
  ['customer.categories', 'marketplace.categories', 'category', '/marketplace/categories'],
  ['customer.orders', 'nav.orders', 'receipt-long', '/marketplace/my-orders'],
  ['customer.cart', 'nav.cart', 'shopping-cart', '/marketplace/cart'],
  ['customer.favorites', 'customer.favorites', 'favorite', '/marketplace/favorites'],
  ['customer.vehicles', 'vehicles.title', 'directions-car', '/customer/vehicles'],
  ['customer.parts', 'قطع سيارتي', 'build', '/customer/parts'],
  ['customer.maintenance', 'صيانة سيارتي', 'engineering', '/customer/maintenance'],
  ['customer.workshops_directory', 'دليل الورش', 'car-repair', '/customer/workshops'],
  ['customer.shipments', 'customer.shipments', 'local-shipping', '/customer/shipments'],
  ['customer.chat', 'customer.chat', 'forum', '/customer/chat'],
  ['customer.notifications', 'notifications.title', 'notifications', '/customer/notifications'],
  ['customer.after_sales', 'customer.after_sales', 'assignment-return', '/customer/after-sales'],
  ['customer.reviews', 'تقييماتي', 'reviews', '/customer/reviews'],
  ['customer.coupons', 'customer.coupons', 'sell', '/marketplace/coupons'],
  ['customer.rewards', 'customer.rewards', 'redeem', '/customer/rewards'],
  ['customer.support', 'support.title', 'support-agent', '/customer/support'],
  ['customer.profile', 'customer.profile', 'person', '/customer/profile'],
  ['customer.settings', 'settings.title', 'settings', '/customer/settings'],
  ['customer.provider', 'بدء تسجيل تاجر أو ورشة', 'storefront', '/provider-onboarding/type', { secondary }],
)

/** For providers whose console is not open yet. */
export const applicantItems = items(
  ['provider.status', 'provider.status', 'verified-user', '/provider-onboarding/status'],
  ['provider.documents', 'مستندات التوثيق', 'fact-check', '/provider-onboarding/documents'],
  ['provider.subscription', 'الاشتراك', 'workspace-premium', '/provider-onboarding/subscription', { secondary }],
)

/**
 * Without a usable plan only the three rows with withoutPlan can remain: hub, payment accounts and
 * settings. A module lets a page follow another entry's part of the plan, so merchant.retention
 * appears with merchant.promotions. The finance area borrows merchant.finance, merchant.invoices
 * and merchant.payment_accounts from here, and those stay subject to the plan there too.
 */
export const merchantItems = items(
  ['merchant.hub', 'merchant.dashboard', 'dashboard', '/merchant/hub', { withoutPlan }],
  ['merchant.orders', 'الطلبات', 'receipt-long', '/merchant/orders'],
  ['merchant.listings', 'marketplace.products', 'inventory-2', '/merchant/listings'],
  ['merchant.inventory', 'merchant.inventory', 'inventory', '/merchant/inventory'],
  ['merchant.reports', 'reports.title', 'analytics', '/merchant/reports'],
  ['merchant.customer_chats', 'merchant.customerChats', 'forum', '/merchant/customer-chats'],
  ['merchant.shipments', 'merchant.shipments', 'local-shipping', '/merchant/shipments'],
  ['merchant.fulfillment', 'عمليات التاجر', 'handyman', '/merchant/fulfillment', { module: 'merchant.shipments' }],
  ['merchant.returns', 'merchant.returns', 'assignment-return', '/merchant/returns'],
  ['merchant.disputes', 'merchant.disputes', 'gavel', '/merchant/disputes'],
  ['merchant.reviews', 'merchant.reviews', 'reviews', '/merchant/reviews'],
  ['merchant.categories', 'merchant.catalog', 'category', '/merchant/categories-manager'],
  ['merchant.compatibility', 'merchant.compatibility', 'car-repair', '/merchant/compatibility-manager'],
  ['merchant.data_quality', 'جودة بيانات المنتجات', 'rule', '/merchant/data-quality', { module: 'merchant.listings' }],
  ['merchant.bulk_import', 'merchant.bulkImport', 'upload-file', '/merchant/bulk-import'],
  [
    'merchant.product_imports',
    'استيراد المنتجات',
    'upload-file',
    '/product-imports',
    { module: 'merchant.bulk_import' },
  ],
  ['merchant.promotions', 'merchant.promotions', 'sell', '/merchant/promotions'],
  ['merchant.retention', 'حملات الاحتفاظ', 'campaign', '/merchant/retention', { module: 'merchant.promotions' }],
  ['merchant.branches', 'merchant.branches', 'store', '/merchant/branches'],
  ['merchant.team', 'merchant.team', 'group', '/merchant/team'],
  ['merchant.audit_log', 'سجل النشاط', 'history', '/merchant/audit-log', { secondary }],
  [
    'merchant.staff',
    'الفروع والموظفون',
    'group',
    '/organization/branches-employees',
    { module: 'merchant.team', secondary },
  ],
  ['merchant.finance', 'مالية المتجر', 'account-balance-wallet', '/merchant/finance'],
  ['merchant.invoices', 'merchant.invoices', 'receipt-long', '/merchant/invoices'],
  ['merchant.payment_accounts', 'الاشتراك وحسابات الدفع', 'workspace-premium', '/merchant/payments', { withoutPlan }],
  ['merchant.notifications', 'merchant.notifications', 'notifications', '/merchant/notifications'],
  ['merchant.store_profile', 'merchant.storeProfile', 'storefront', '/merchant/store-profile', { secondary }],
  ['merchant.policies', 'سياسات المتجر', 'policy', '/merchant/policies', { secondary }],
  ['merchant.verification', 'merchant.verification', 'verified-user', '/merchant/verification', { secondary }],
  [
    'merchant.account',
    'حالة حساب التاجر',
    'verified-user',
    '/merchant/status',
    { module: 'provider.status', secondary },
  ],
  ['merchant.settings', 'settings.title', 'settings', '/merchant/settings', { withoutPlan }],
  [
    'merchant.preferences',
    'إعدادات إشعارات التاجر',
    'tune',
    '/merchant/notification-settings',
    { module: 'merchant.notifications', secondary },
  ],
)

/**
 * Only the hub survives without a plan. The subscription page has no row here because visibleItems
 * adds it for the workshop's owner, and lifts it out of the secondary entries while no usable
 * subscription exists. The last two rows share their routes with merchant entries but name
 * workshop modules, so the same page can be in the plan in one area and not in the other.
 */
export const workshopItems = items(
  ['workshop.hub', 'workshop.dashboard', 'car-repair', '/workshop/dashboard', { withoutPlan }],
  ['workshop.services', 'workshops.services', 'build', '/workshop/services'],
  ['workshop.bookings', 'bookings.title', 'event-note', '/workshop/bookings'],
  ['workshop.booking_slots', 'مواعيد التوفر', 'schedule', '/workshop/booking-slots'],
  ['workshop.orders', 'أوامر الصيانة', 'assignment', '/workshop/maintenance-orders'],
  ['workshop.technicians', 'workshop.technicians', 'engineering', '/workshop/technicians'],
  ['workshop.branches', 'workshop.branches', 'store', '/workshop/branches', { secondary }],
  ['workshop.profile', 'ملف الورشة', 'storefront', '/workshop/profile'],
  ['workshop.team', 'workshop.team_permissions', 'admin-panel-settings', '/workshop/team-permissions'],
  ['workshop.finance', 'workshop.finance', 'account-balance-wallet', '/workshop/finance'],
  ['workshop.inventory', 'workshop.inventory', 'inventory', '/workshop/inventory'],
  ['workshop.chats', 'workshop.chats', 'forum', '/workshop/chats'],
  ['workshop.notifications', 'workshop.notifications', 'notifications', '/workshop/notifications', { secondary }],
  ['workshop.reviews', 'workshop.reviews', 'reviews', '/workshop/reviews'],
  ['workshop.warranties', 'workshop.warranties', 'verified-user', '/workshop/warranties'],
  ['workshop.reports', 'workshop.reports', 'analytics', '/workshop/reports'],
  [
    'workshop.product_imports',
    'استيراد المنتجات',
    'upload-file',
    '/product-imports',
    { module: 'workshop.inventory', secondary },
  ],
  [
    'workshop.staff',
    'الفروع والموظفون',
    'group',
    '/organization/branches-employees',
    { module: 'workshop.team', secondary },
  ],
)

/**
 * These ids fall outside the plan check, so the two pages shared with merchants and workshops need
 * no module here. While the warehouse console is closed to a person, the applicant entries come
 * before these.
 */
export const warehouseItems = items(
  ['warehouse.hub', 'warehouse.dashboard', 'warehouse', '/warehouse/hub'],
  ['warehouse.product_imports', 'استيراد المنتجات', 'upload-file', '/product-imports'],
  ['warehouse.staff', 'الفروع والموظفون', 'group', '/organization/branches-employees'],
)

/**
 * The first row doubles as the way to the driver console for people whose menu is that of another
 * area, so deliveries should stay on top.
 */
export const driverItems = items(
  ['driver.deliveries', 'driver.deliveries', 'local-shipping', '/driver/deliveries'],
  ['driver.order_chats', 'driver.order_chats', 'forum', '/driver/chat'],
)

/**
 * Also part of the admin menu: an administrator at /support/tickets is shown the admin area, and
 * the entry could not be marked there if that list lacked it.
 */
export const supportItems = items(
  ['support.operations', 'support.operations', 'support-agent', '/support/operations'],
  ['support.tickets', 'support.tickets', 'confirmation-number', '/support/tickets'],
  ['support.complaints', 'support.complaints', 'report', '/support/complaints'],
  ['support.reviews', 'support.reviews', 'reviews', '/support/reviews'],
)

/**
 * In the admin menu these follow the admin entries, but come first for someone without the
 * manage_system right.
 */
export const financeItems = items(
  ['finance.review', 'admin.finance', 'account-balance-wallet', '/finance/review'],
  ['finance.refunds', 'طلبات الاسترداد', 'undo', '/finance/refunds'],
  ['finance.settlements', 'التسويات', 'handshake', '/finance/settlements'],
  ['finance.accounting', 'admin.accounting', 'calculate', '/finance/accounting'],
)

/**
 * Being let into the admin area is not enough to see all of these: each page's own guard is asked
 * through redirectFor, and refused entries vanish. /admin/operations has no row, and marks
 * admin.control_center instead.
 */
export const adminItems = items(
  ['admin.control_center', 'مركز التحكم', 'dashboard', '/admin/control-center'],
  ['admin.verifications', 'admin.verifications', 'fact-check', '/admin/verifications'],
  ['admin.subscriptions', 'إدارة الاشتراكات', 'workspace-premium', '/admin/subscriptions'],
  ['admin.orders', 'admin.orders', 'inventory-2', '/admin/orders'],
  ['admin.stores', 'admin.stores', 'storefront', '/admin/stores'],
  ['admin.users', 'admin.users', 'group', '/admin/users'],
  ['admin.delivery', 'admin.delivery', 'local-shipping', '/admin/delivery'],
  ['admin.payments', 'admin.payments_bank_accounts', 'account-balance', '/admin/payments-bank-accounts'],
  ['admin.coupons', 'admin.coupons', 'sell', '/admin/coupons'],
  ['admin.reports', 'admin.management_reports', 'analytics', '/admin/management-reports'],
  ['admin.dashboard', 'مؤشرات المنصة', 'monitoring', '/admin/dashboard'],
  ['admin.notifications', 'إشعارات الإدارة', 'notifications', '/admin/notifications'],
  ['admin.locations', 'admin.locations', 'map', '/admin/locations'],
  ['admin.vehicle_catalog', 'كتالوج المركبات', 'directions-car', '/admin/vehicle-catalog'],
  ['admin.audit_logs', 'admin.audit', 'history', '/admin/audit-logs'],
  ['admin.translations', 'admin.i18n_catalog', 'translate', '/admin/translations'],
  ['admin.system_hardening', 'admin.system_hardening', 'security', '/admin/system-hardening'],
  ['admin.quality_release', 'admin.quality_release', 'rule', '/admin/quality-release'],
  ['admin.settings', 'admin.settings', 'settings', '/admin/settings'],
)

/** At the end of every menu. */
export const sharedItems = items(
  ['shared.marketplace', 'nav.marketplace', 'storefront', '/marketplace', { secondary }],
  ['shared.help', 'support.help_center', 'help', '/help-center', { secondary }],
  ['shared.preferences', 'تفضيلات التطبيق', 'tune', '/settings', { secondary }],
)
