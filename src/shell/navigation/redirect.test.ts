/*
 * Follows redirects for the fixture people and checks the address where each of them ends up. One
 * test runs every person against every route and only asks that the way ends at a page they may
 * open; the table then pins down exact ends for chosen cases. The last two cover a sign-in under
 * way and how matchRoute reads parameters from an address.
 */
import { expect, test } from 'vitest'
import { type Person, people } from '@/data/auth/people.fixture'
import { pathOf } from './paths'
import { followRedirects, mayOpen, redirectFor } from './redirect'
import { matchRoute, routes } from './routes'

test('whoever goes wherever arrives, and never at a page whose guard refuses them', () => {
  // Failures are collected as text instead of asserted one by one, so a single run names every
  // person and route that goes astray.
  const lost = Object.entries(people).flatMap(([person, state]) =>
    routes.flatMap(({ path }) => {
      // Only the first parameter is filled in, as the pattern has no g flag.
      const end = followRedirects(state, path.replace(/:\w+/, '5'))
      // A null end means that more than five redirects followed one another, as in a circle. The
      // page's own guard is asked, not the door of its area.
      const arrived = end !== null && matchRoute(pathOf(end)) && mayOpen(state, pathOf(end))
      return arrived ? [] : [`${person}: ${path} -> ${end}`]
    }),
  )
  expect(lost).toEqual([])
})

test.each<[Person, string, string]>([
  // Visitors are asked to sign in and come back to where they were going.
  ['nobody', '/splash', '/splash'],
  ['nobody', '/marketplace', '/login'],
  ['guest', '/marketplace/listing/5', '/marketplace/listing/5'],
  ['guest', '/marketplace/cart', '/login?accountType=login&next=%2Fmarketplace%2Fcart'],
  ['failedSignIn', '/merchant/orders?branchId=7', '/login?next=%2Fmerchant%2Forders%3FbranchId%3D7'],
  ['failedSignIn', '/settings', '/settings'],
  ['failedSignIn', '/no/such/page', '/no/such/page'],

  // Addresses that only lead on.
  ['customer', '/', '/marketplace'],
  ['customer', '/orders/my', '/marketplace/my-orders'],
  ['customer', '/orders/a%2Fb', '/marketplace/my-orders/detail/a%2Fb'],
  ['support', '/support/center', '/support/operations'],
  ['admin', '/admin', '/admin/control-center'],

  // A signed-in person has no business on the sign-in pages, and keeps out of other people's areas.
  ['storeOwner', '/login?next=%2Fmerchant%2Forders', '/merchant/hub'],
  ['customer', '/register', '/marketplace'],
  ['newProvider', '/register?submitted=1', '/register?submitted=1'],
  ['storeOwner', '/customer/wallet', '/merchant/hub'],
  ['customer', '/merchant/hub', '/provider-onboarding/status'],
  ['admin', '/merchant/hub', '/admin/control-center'],
  ['driver', '/finance/review', '/driver/deliveries'],
  ['finance', '/finance/review', '/finance/review'],
  ['finance', '/admin/stores', '/admin/control-center'],

  // Providers and their employees.
  ['newProvider', '/merchant/hub', '/provider-onboarding/status'],
  ['newProvider', '/merchant/verification', '/merchant/verification'],
  ['newProvider', '/merchant/status', '/merchant/status'],
  ['refusedProvider', '/merchant/status', '/provider-onboarding/status'],
  ['storeViewer', '/merchant/verification', '/merchant/listings'],
  ['storeViewer', '/customer/notifications', '/customer/notifications'],
  ['driver', '/customer/notifications', '/customer/notifications'],
  ['refusedProvider', '/workshop/dashboard', '/provider-onboarding/status'],
  ['storeViewer', '/merchant/hub', '/merchant/hub'],
  ['storeViewer', '/merchant/listings/create', '/merchant/listings'],
  ['settingsClerk', '/merchant/reports', '/merchant/hub'],
  ['bookingClerk', '/workshop/finance', '/workshop/bookings'],
  ['warehouseKeeper', '/warehouse/hub', '/warehouse/hub'],
  ['warehouseKeeper', '/product-imports', '/product-imports'],

  ['removedEmployee', '/merchant/orders', '/unauthorized'],
  ['removedEmployee', '/splash', '/marketplace'],

  // Nowhere to go: the page that says so, and no circle.
  ['storeAndWorkshopOwner', '/merchant/hub', '/unauthorized'],
])('%s at %s ends at %s', (person, address, end) => {
  // Compares the last address, not the first redirect: storeOwner at /customer/wallet goes to
  // /unauthorized and from there to the landing page /merchant/hub.
  expect(followRedirects(people[person], address)).toBe(end)
})

// As a plain guest the same person would be sent from here to /login. Addresses that only lead on
// are answered before the status is looked at, so they still redirect.
test('nobody is moved while a sign-in is under way', () => {
  expect(redirectFor(people.guest.copyWith({ status: 'loading' }), '/merchant/hub')).toBeNull()
})

// Decoding %2525 once gives %25; a second pass would give a bare percent sign. A malformed escape
// or an empty parameter means no match instead of an error, and the fixed parts of a path are
// compared as written, so %70 does not count as p.
test.each([
  ['/marketplace/listing/%D9%81%2525', { id: 'ف%25' }],
  ['/marketplace/listing/%zz', null],
  ['/marketplace/listing/', null],
  ['/Marketplace', null],
  ['/market%70lace', null],
])('the address %s is read once and exactly', (address, params) => {
  expect(matchRoute(address)?.params ?? null).toEqual(params)
})
