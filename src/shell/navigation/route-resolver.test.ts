import { expect, test } from 'vitest'
import { type Person, people, signedIn } from '@/data/auth/people.fixture'
import { AppRouteResolver } from './route-resolver'

const { isGuestAccessiblePath, isRouteAllowedForAuth, landingRouteFor, resolvePostAuthRoute } = AppRouteResolver

test.each<[Person, string]>([
  ['storeAndWorkshopOwner', '/unauthorized'],
  ['finance', '/admin/control-center'],
  ['support', '/support/operations'],
  ['driver', '/driver/deliveries'],
  ['newProvider', '/provider-onboarding/status'],
  ['workshopOwner', '/workshop/dashboard'],
  ['bookingClerk', '/workshop/bookings'],
  ['storeOwner', '/merchant/hub'],
  ['branchManager', '/merchant/inventory'],
  ['storeViewer', '/merchant/listings'],
  ['settingsClerk', '/merchant/hub'],
  ['warehouseKeeper', '/warehouse/hub'],
  ['customer', '/marketplace'],
])('%s is at home at %s', (person, home) => {
  expect(landingRouteFor(people[person])).toBe(home)
})

test.each<[Person, string, string]>([
  ['customer', ' /marketplace/cart?coupon=5 ', '/marketplace/cart?coupon=5'],
  ['storeOwner', '/marketplace/listing/5', '/marketplace/listing/5'],
  ['driver', '/driver/chat?orderId=7', '/driver/chat?orderId=7'],
  ['customer', '/orders/55', '/orders/55'],
  ['driver', '/orders/55', '/driver/deliveries'],
  ['customer', '/merchant/hub', '/marketplace'],
  ['customer', '/otp?phone=1', '/marketplace'],
  ['customer', '/no/such/page', '/marketplace'],
  ['customer', 'https://evil.example/marketplace', '/marketplace'],
  ['customer', '//evil.example/marketplace', '/marketplace'],
  ['customer', '/\\evil.example/marketplace', '/marketplace'],
  ['customer', '/\t/evil.example/marketplace', '/marketplace'],
  ['nobody', '/marketplace/cart', '/login'],
])('%s who wanted %j comes to %s', (person, nextRoute, route) => {
  expect(resolvePostAuthRoute(people[person], { nextRoute })).toBe(route)
})

test.each([
  [['customer'], '/customer/dashboard', '/marketplace'],
  [['customer'], '/customer/rewards', '/customer/rewards'],
  [['customer'], '/admin/users', '/marketplace'],
  [['driver'], '/customer/dashboard', '/driver/deliveries'],
  [['driver'], '/driver/chat', '/driver/chat'],
])('%s whom the server would start at %s starts at %s', (roles, dashboard_route, route) => {
  expect(resolvePostAuthRoute(signedIn({ roles, dashboard_route }))).toBe(route)
})

test('the merchant dashboard of the server is the hub', () => {
  const user = { ...people.storeOwner.user?.toJson(), dashboard_route: '/merchant/dashboard' }
  expect(resolvePostAuthRoute(signedIn(user))).toBe('/merchant/hub')
})

test.each([
  ['/', true],
  ['/marketplace/search?q=فلتر', true],
  ['/marketplace/provider/reviews/5', true],
  ['/marketplace/cart', false],
  ['//evil.example/marketplace', false],
])('a guest may open %s: %s', (location, open) => {
  expect(isGuestAccessiblePath(location)).toBe(open)
  expect(isRouteAllowedForAuth(people.guest, location)).toBe(open)
})
