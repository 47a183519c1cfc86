/*
 * Checks which menu entries each fixture person gets, which entry is marked for an address,
 * whether a plan holds a page, and which area's menu is shown. Menus are built by passing a
 * person's state through resolveShellArea and then visibleItems, so redirects, plan and area are
 * tested together. The first test compares those menus with the route table and redirectFor, so a
 * new page without an entry or a place in the linked list fails it.
 */
import { expect, test } from 'vitest'
import { organization, type Person, people, signedIn } from '@/data/auth/people.fixture'
import { type AppNavigationArea, AppNavigationConfig, type NavigationPlan } from './navigation-config'
import { redirectFor } from './redirect'
import { routes } from './routes'

/**
 * These can be taken off the object because they call each other through AppNavigationConfig and
 * not through this.
 */
const { isRouteInPlan, isRouteSelected, resolveShellArea, visibleItems } = AppNavigationConfig

/**
 * The subscription counts as usable here; a provider without one is tested with null instead. With
 * no ids every module is allowed, with ids only those.
 */
const planWith = (...ids: string[]): NavigationPlan => ({
  hasActiveUsableSubscription: true,
  moduleAllowed: id => !ids.length || ids.includes(id),
})

/**
 * /settings lies in no console, so resolveShellArea falls back to the person's home area, or to
 * admin or public.
 */
function menuOf(person: Person, plan: NavigationPlan | null = planWith()) {
  return visibleItems(people[person], resolveShellArea(people[person], '/settings'), plan)
}

/** Pages that other pages lead to, or that come by themselves. */
const linked = `
  /splash /entry /login /register /otp /email-link /auth/email-link-callback /unauthorized /setup-complete
  /settings/notifications /profile-basics /location-selection /vehicles/add /security/sessions
  /marketplace/categories /marketplace/search /marketplace/compare /marketplace/checkout-preview
  /marketplace/my-orders/disputes /marketplace/my-orders/returns /customer/tracking /customer/addresses
  /customer/identity-security /customer/privacy-policy /customer/account-deletion /customer/wallet
  /customer/support-tickets /customer/complaints /customer/workshop-booking /customer/workshop-appointments
  /customer/maintenance-orders /merchant/listings/create /merchant/branches/create /merchant/employees
  /merchant/roles-permissions /admin/operations /customer/notifications`.split(/\s+/)

const forMembers = ['/product-imports', '/organization/branches-employees']

test('the menu leads to every page that a person may open', () => {
  const missing = Object.entries(people).flatMap(([person, state]) => {
    if (state.status !== 'authenticated') return []
    const reached: string[] = [...menuOf(person as Person).map(item => item.route), ...linked]
    // Administrators may open these two, but have no organisation to work on there.
    if (!state.user?.organizations.length) reached.push(...forMembers)
    // Addresses that only lead on drop out by themselves, since redirectFor answers them with a
    // target and not with null.
    return routes
      .map(({ path }) => path)
      .filter(path => !path.includes(':') && !path.startsWith('/provider-onboarding/') && !reached.includes(path))
      .filter(path => redirectFor(state, path) === null)
      .map(path => `${person}: ${path}`)
  })
  expect(missing).toEqual([])
})

/**
 * A guest's list lacks shared.marketplace because guest.home already has the route /marketplace,
 * and visibleItems adds no second entry for a route.
 */
const shared = ['shared.marketplace', 'shared.help', 'shared.preferences']

test.each<[Person, NavigationPlan | null, string[]]>([
  ['nobody', null, ['guest.login', 'guest.register']],
  ['guest', null, ['guest.home', 'guest.categories', 'guest.search', 'guest.login', 'guest.register', 'shared.help']],
  ['driver', null, ['driver.deliveries', 'driver.order_chats', ...shared]],
  ['newProvider', null, ['provider.status', 'provider.documents', 'provider.subscription', ...shared]],
  ['bookingClerk', planWith(), ['workshop.hub', 'workshop.bookings', 'workshop.booking_slots', ...shared]],
  ['bookingClerk', null, ['workshop.hub', ...shared]],
  // Without a plan, what remains is the way to one.
  ['workshopOwner', null, ['workshop.hub', 'provider.subscription', ...shared]],
  ['storeOwner', null, ['merchant.hub', 'merchant.payment_accounts', 'merchant.settings', ...shared]],
  [
    'storeViewer',
    planWith('merchant.listings'),
    ['merchant.hub', 'merchant.listings', 'merchant.data_quality', ...shared],
  ],
])('the menu of %s with the plan %j', (person, plan, ids) => {
  expect(menuOf(person, plan).map(item => item.id)).toEqual(ids)
})

// The link to the other console is the first row of that console's item list, added after the
// area's own entries.
test('whoever has two consoles finds the other one', () => {
  const keeper = signedIn({
    roles: ['merchant_owner', 'warehouse'],
    organizations: [organization('MERCHANT'), organization('WAREHOUSE')],
  })
  const ids = (area: AppNavigationArea) => visibleItems(keeper, area, planWith()).map(item => item.id)
  expect(ids('merchant')).toContain('warehouse.hub')
  expect(ids('warehouse')).toContain('merchant.hub')
})

// An item also covers addresses below its own, but the match needs a slash after the item's route.
// /admin/operations is not below /admin/control-center and counts only through the parents map.
test.each([
  ['/workshop/bookings/5', '/workshop/bookings', true],
  ['/workshop/booking-slots', '/workshop/bookings', false],
  ['/marketplace', '/marketplace', true],
  ['/marketplace/cart', '/marketplace', false],
  ['/merchant/orders?branchId=7', '/merchant/orders', true],
  ['/admin/operations', '/admin/control-center', true],
])('at %s the item of %s is selected: %s', (location, route, selected) => {
  expect(isRouteSelected(location, route)).toBe(selected)
})

// The area decides which item stands for an address: /product-imports asks for
// merchant.bulk_import among the merchant items and for workshop.inventory among the workshop
// ones. /merchant/employees is judged as /merchant/team, and /merchant/payments passes with
// whatever plan because of withoutPlan.
test.each<[AppNavigationArea, string, string, boolean]>([
  ['merchant', '/merchant/listings/5/edit', 'merchant.listings', true],
  ['merchant', '/merchant/data-quality', 'merchant.listings', true],
  ['merchant', '/merchant/employees', 'merchant.listings', false],
  ['merchant', '/merchant/payments', 'merchant.listings', true],
  ['merchant', '/product-imports', 'merchant.bulk_import', true],
  ['workshop', '/product-imports', 'workshop.inventory', true],
  ['workshop', '/product-imports', 'merchant.bulk_import', false],
])('for the %s area %s is in a plan of %s: %s', (area, location, module, included) => {
  expect(isRouteInPlan(planWith(module), area, location)).toBe(included)
})

// The third column is the area that the page asks for. It is ignored for visitors and, outside
// provider onboarding, for administrators; a request for public gives way to the person's home
// area.
test.each<[Person, string, AppNavigationArea | null, AppNavigationArea]>([
  ['guest', '/marketplace', 'customer', 'public'],
  ['customer', '/marketplace', 'public', 'customer'],
  ['storeOwner', '/marketplace', 'public', 'merchant'],
  ['storeOwner', '/settings', null, 'merchant'],
  ['admin', '/support/tickets', 'support', 'admin'],
  ['newProvider', '/provider-onboarding/status', 'merchant', 'merchant'],
  ['refusedProvider', '/marketplace', null, 'workshop'],
])('%s at %s, which asks for the area %s, is in the area %s', (person, route, requested, area) => {
  expect(resolveShellArea(people[person], route, requested)).toBe(area)
})
