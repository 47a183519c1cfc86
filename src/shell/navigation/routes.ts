import type { Guard } from '@/data/auth/rights/access-policy'

const merchant = (...anyPermissions: string[]): Guard => ({
  roles: ['merchant_owner', 'admin_super'],
  organizationTypes: ['MERCHANT'],
  anyPermissions,
})
const workshop = (...anyPermissions: string[]): Guard => ({ organizationTypes: ['WORKSHOP'], anyPermissions })
const holders = (...anyPermissions: string[]): Guard => ({ anyPermissions })
const office = (...anyPermissions: string[]) => holders(...anyPermissions, 'manage_system')

const signedIn: Guard = {}
const customer: Guard = { roles: ['customer'] }
const driver: Guard = { roles: ['driver', 'merchant_driver', 'workshop_driver', 'delivery_driver'] }
const storeOwner = merchant()
const storeMember: Guard = { ...storeOwner, roles: ['merchant_owner', 'merchant_employee', 'admin_super'] }
/** The owner of a store, approved or not. */
const storeApplicant: Guard = { roles: ['merchant_owner', 'store_owner'] }
const products = merchant('merchant.products.view', 'merchant.products.manage')
const productChanges = merchant('merchant.products.manage')
const storeOrders = merchant('merchant.orders.view', 'merchant.orders.manage')
const branches = merchant('merchant.branches.view', 'merchant.branches.manage')
const branchChanges = merchant('merchant.branches.manage')
const team = merchant('merchant.employees.manage', 'merchant.team.view')
const delivery = merchant('delivery.shipments.manage', 'delivery.drivers.manage')
const storeFinance = merchant('merchant.finance.view', 'merchant.finance.manage', 'manage_bank_accounts')
const provider = ['MERCHANT', 'WORKSHOP', 'WAREHOUSE']

/**
 * Every address of the app. A page is "public" (guests may open it), "open" (it has no guard of its own; its area may
 * have a door), or guarded. An address that only leads on names its target.
 */
const table = {
  '/splash': 'public',
  '/entry': 'public',
  '/login': 'public',
  '/register': 'public',
  '/otp': 'public',
  '/email-link': 'public',
  '/auth/email-link-callback': 'public',
  '/unauthorized': 'public',
  '/setup-complete': customer,
  '/settings': 'open',
  '/settings/notifications': signedIn,
  '/security/sessions': customer,

  '/marketplace': 'public',
  '/marketplace/search': 'public',
  '/marketplace/listing/:id': 'public',
  '/marketplace/categories': 'public',
  '/marketplace/provider/:id': 'public',
  '/marketplace/provider/reviews/:id': 'public',
  '/marketplace/compare': customer,
  '/marketplace/favorites': customer,
  '/marketplace/cart': customer,
  '/marketplace/checkout-preview': customer,
  '/marketplace/coupons': customer,
  '/marketplace/payment-result/:id': customer,
  '/help-center': 'public',

  '/marketplace/my-orders': customer,
  '/orders/:id/payment': customer,
  '/payments/:id/status': customer,
  '/marketplace/my-orders/detail/:id': customer,
  '/marketplace/my-orders/return/:id': customer,
  '/marketplace/my-orders/cancel/:id': customer,
  '/marketplace/my-orders/review/:id': customer,
  '/marketplace/my-orders/dispute/:id': customer,
  '/marketplace/my-orders/disputes': customer,
  '/marketplace/my-orders/disputes/detail/:id': customer,
  '/customer/after-sales': customer,
  '/marketplace/my-orders/returns': customer,
  '/marketplace/my-orders/returns/detail/:id': customer,
  '/customer/tracking': customer,
  '/customer/shipments': customer,

  '/profile-basics': customer,
  '/location-selection': customer,
  '/customer/profile': customer,
  '/customer/settings': customer,
  '/customer/identity-security': customer,
  '/customer/privacy-policy': customer,
  '/customer/account-deletion': customer,
  '/customer/addresses': customer,
  '/customer/rewards': customer,
  '/customer/wallet': customer,
  '/customer/notifications': signedIn,
  '/customer/support': customer,
  '/customer/support-tickets': customer,
  '/customer/support-tickets/:id': customer,
  '/customer/complaints': customer,
  '/customer/reviews': customer,
  '/customer/chat': customer,
  '/vehicles/add': customer,
  '/vehicles/:id/edit': customer,
  '/customer/vehicles': customer,
  '/customer/vehicles/:vehicleId/maintenance-history': customer,
  '/customer/parts': customer,
  '/customer/maintenance': customer,
  '/customer/workshop-booking': customer,
  '/customer/workshop-appointments': customer,
  '/customer/workshop-appointments/:id': customer,
  '/customer/maintenance-orders': customer,
  '/customer/maintenance-orders/:id': customer,
  '/customer/workshops': customer,
  '/customer/workshops/:id': customer,

  '/provider-onboarding/type': 'open',
  '/provider-onboarding/organization': 'open',
  '/provider-onboarding/branch': 'open',
  '/provider-onboarding/profile': 'open',
  '/provider-onboarding/bank-account': 'open',
  '/provider-onboarding/business-hours': 'open',
  '/provider-onboarding/documents': 'open',
  '/provider-onboarding/subscription': 'open',
  '/provider-onboarding/status': 'open',

  '/merchant/hub': storeMember,
  '/merchant/listings': products,
  '/merchant/listings/create': productChanges,
  '/merchant/listings/:id/details': products,
  '/merchant/listings/:id/edit': productChanges,
  '/merchant/inventory': merchant('merchant.inventory.view', 'merchant.inventory.manage'),
  '/merchant/branches': branches,
  '/merchant/branches/create': branchChanges,
  '/merchant/branches/:id/details': branches,
  '/merchant/branches/:id/edit': branchChanges,
  '/merchant/team': team,
  '/merchant/employees': team,
  '/merchant/roles-permissions': merchant('merchant.employees.manage'),
  '/merchant/audit-log': storeOwner,
  '/merchant/categories-manager': products,
  '/merchant/compatibility-manager': products,
  '/merchant/data-quality': products,
  '/merchant/bulk-import': products,
  '/merchant/orders': storeOrders,
  '/merchant/orders/:id': storeOrders,
  '/merchant/returns': storeOrders,
  '/merchant/disputes': storeOrders,
  '/merchant/reviews': merchant('merchant.products.view', 'merchant.orders.view', 'merchant.orders.manage'),
  '/merchant/customer-chats': storeOrders,
  '/merchant/fulfillment': delivery,
  '/merchant/payments': storeOwner,
  '/merchant/shipments': delivery,
  '/merchant/finance': storeFinance,
  '/merchant/invoices': storeFinance,
  '/merchant/reports': merchant('merchant.reports.view', 'view_reports'),
  '/merchant/promotions': storeOwner,
  '/merchant/notifications': storeOwner,
  '/merchant/notification-settings': storeOwner,
  '/merchant/settings': storeOwner,
  '/merchant/status': storeApplicant,
  '/merchant/store-profile': storeOwner,
  '/merchant/policies': storeOwner,
  '/merchant/verification': storeApplicant,
  '/merchant/retention': holders('manage_retention'),

  '/product-imports': { roles: ['merchant_owner', 'workshop_owner', 'admin_super'], organizationTypes: provider },
  '/organization/branches-employees': {
    organizationTypes: provider,
    anyPermissions: ['merchant.employees.manage', 'workshop.employees.manage', 'warehouse.employees.manage'],
  },
  '/warehouse/hub': { roles: ['admin_super'], organizationTypes: ['WAREHOUSE'] },

  '/workshop/dashboard': workshop(
    'workshop.services.manage',
    'workshop.bookings.manage',
    'workshop.service_orders.manage',
  ),
  '/workshop/services': workshop('workshop.services.manage'),
  '/workshop/technicians': workshop('workshop.technicians.manage'),
  '/workshop/technicians/:id/schedule': workshop('workshop.technicians.manage'),
  '/workshop/bookings': workshop('workshop.bookings.manage'),
  '/workshop/booking-slots': workshop('workshop.bookings.manage'),
  '/workshop/bookings/:id': workshop('workshop.bookings.manage'),
  '/workshop/maintenance-orders': workshop('workshop.service_orders.manage'),
  '/workshop/maintenance-orders/:id': workshop('workshop.service_orders.manage'),
  '/workshop/branches': workshop('workshop.branches.manage'),
  '/workshop/profile': workshop('workshop.profile.manage'),
  '/workshop/team-permissions': workshop('workshop.employees.manage'),
  '/workshop/inventory': workshop('workshop.inventory.manage'),
  '/workshop/finance': workshop('workshop.finance.view'),
  '/workshop/chats': workshop('workshop.chats.manage'),
  '/workshop/chats/:id': workshop('workshop.chats.manage'),
  '/workshop/notifications': workshop('workshop.notifications.manage'),
  '/workshop/reviews': workshop('workshop.reviews.manage'),
  '/workshop/warranties': workshop('workshop.warranties.manage'),
  '/workshop/reports': workshop('workshop.reports.view'),

  '/driver/deliveries': driver,
  '/driver/chat': driver,
  '/admin/delivery': holders('delivery.shipments.manage'),

  '/support/operations': office(
    'support.tickets.manage',
    'support.content.manage',
    'support.whatsapp.manage',
    'manage_support',
    'manage_complaints',
    'manage_reviews',
  ),
  '/support/tickets': office('support.tickets.manage', 'manage_support'),
  '/support/tickets/:id': office('support.tickets.manage', 'manage_support'),
  '/support/complaints': office('manage_complaints', 'manage_support'),
  '/support/reviews': office('manage_reviews', 'manage_support'),
  '/finance/review': office('finance.payments.review', 'manage_finance'),
  '/finance/refunds': office('manage_finance'),
  '/finance/settlements': office('manage_finance'),
  '/finance/accounting': office('manage_finance'),

  '/admin/control-center': office('view_admin_panel'),
  '/admin/operations': office('view_admin_panel'),
  '/admin/dashboard': office('view_admin_panel'),
  '/admin/notifications': office('view_admin_panel'),
  '/admin/subscriptions': office('view_admin_panel'),
  '/admin/management-reports': office('view_reports'),
  '/admin/stores': office(),
  '/admin/users': office('manage_users'),
  '/admin/verifications': office('review_verifications'),
  '/admin/locations': office('manage_location'),
  '/admin/vehicle-catalog': office(),
  '/admin/orders': office('admin.orders.view'),
  '/admin/orders/:id': office('admin.orders.view'),
  '/admin/audit-logs': office('view_audit_logs'),
  '/admin/settings': office('manage_settings'),
  '/admin/translations': office('manage_settings'),
  '/admin/system-hardening': office('manage_settings'),
  '/admin/quality-release': office('release.manage'),
  '/admin/payments-bank-accounts': office('finance.payments.review', 'manage_finance'),
  '/admin/coupons': office('coupons.manage'),

  '/admin': '/admin/control-center',
  '/support': '/support/operations',
  '/locations/addresses': '/customer/addresses',
  '/vehicles': '/customer/vehicles',
  '/orders/my': '/marketplace/my-orders',
  '/orders/:id': '/marketplace/my-orders/detail/:id',
  '/customer/center': '/marketplace',
  '/customer/referrals': '/customer/rewards',
  '/workshop': '/workshop/dashboard',
  '/workshop/status': '/provider-onboarding/status',
  '/support/center': '/support/operations',
} satisfies Record<`/${string}`, Guard | 'public' | 'open' | `/${string}`>

type Table = typeof table

declare module '@/core/routes/address' {
  interface KnownPaths extends Table {}
}

export type RoutePath = keyof Table
/** The addresses that show a page. */
export type PagePath = { [Path in RoutePath]: Table[Path] extends `/${string}` ? never : Path }[RoutePath]

/** The pages whose address has no parameter, and so can be gone to as it is written. */
export type PlainPagePath = Exclude<PagePath, `${string}:${string}`>

export type PageRoute = { readonly path: PagePath; readonly guard: Guard | 'public' | 'open' }
export type Route = PageRoute | { readonly path: RoutePath; readonly target: string }

export const routes = Object.entries(table).map(([path, entry]) =>
  typeof entry === 'string' && entry.startsWith('/') ? { path, target: entry } : { path, guard: entry },
) as Route[]

const patterns = routes.map(route => ({ route, segments: route.path.split('/') }))

/** The first route whose every segment fits exactly; a parameter takes one segment that is not empty. */
export function matchRoute(pathname: string): { route: Route; params: Record<string, string> } | null {
  const asked = pathname.split('/')
  const fits = (segment: string, index: number) => (segment[0] === ':' ? asked[index] !== '' : segment === asked[index])
  const found = patterns.find(
    ({ segments }) => segments[1] === asked[1] && segments.length === asked.length && segments.every(fits),
  )
  if (!found) return null
  const params: Record<string, string> = {}
  try {
    found.segments.forEach((segment, index) => {
      if (segment[0] === ':') params[segment.slice(1)] = decodeURIComponent(asked[index] ?? '')
    })
  } catch {
    return null
  }
  return { route: found.route, params }
}

/** What the page at an address asks of a person, or the page that the address leads to. */
export function guardOf(path: string): PageRoute['guard'] | undefined {
  const route = matchRoute(path)?.route
  return route && 'target' in route ? guardOf(route.target) : route?.guard
}
