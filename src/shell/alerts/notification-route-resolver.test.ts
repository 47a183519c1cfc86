import { expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { AuthState } from '@/data/auth/auth-state'
import { AppNotificationEnvelope } from '@/data/notifications/push/notification-envelope'
import { testMarket, type Who } from '@/data/sandbox.fixture'
import { AppNotificationRouteResolver } from './notification-route-resolver'

const market = testMarket()
const known = new Map<Who, AuthState>()

test.each<[Who, JsonMap, string]>([
  ['merchantOwner', { route: '/notifications' }, '/merchant/notifications'],
  ['merchantOwner', { route: '/merchant/dashboard?tab=1' }, '/merchant/hub?tab=1'],
  ['driver', { route: '/driver/chat?orderId=7' }, '/driver/chat?orderId=7'],
  ['customer', { route: '//evil.example/orders' }, '/customer/notifications'],
  ['customer', { route: 'https://evil.example', category: 'wallet' }, '/customer/wallet'],
  ['customer', { route: '/no/such/page' }, '/customer/notifications'],
  ['customer', { route: '/admin/orders', category: 'ORDER', order_id: 'null', entityId: 55 }, '/orders/55'],
  ['customer', { category: 'ORDER', order_id: '../admin' }, '/orders/..%2Fadmin'],
  ['customer', { category: 'ORDER', order_id: '..' }, '/marketplace/my-orders'],
  ['merchantOwner', { category: 'ORDER', order_id: 55 }, '/merchant/orders/55'],
  ['merchantOwner', { category: 'ORDER' }, '/merchant/orders?branchId=ALL'],
  ['admin', { category: 'ORDER', order_id: 55 }, '/admin/orders/55'],
  ['customer', { type: 'order_chat' }, '/customer/chat'],
  ['customer', { type: 'SERVICE_ORDER_READY', entity_id: 3 }, '/customer/maintenance-orders'],
  ['customer', { category: 'DELIVERY', shipmentId: 'S-1', orderId: 9 }, '/customer/tracking?orderId=9'],
  ['customer', { category: 'DELIVERY', shipmentId: 'S-1' }, '/customer/tracking?shipmentId=S-1'],
  ['driver', { category: 'DELIVERY' }, '/driver/deliveries'],
  ['workshopOwner', { booking_id: 4 }, '/workshop/bookings/4'],
  ['workshopOwner', { category: 'WALLET' }, '/workshop/notifications'],
  ['merchantOwner', { category: 'APPROVAL' }, '/merchant/hub'],
  ['customer', { category: 'PAYMENT', order_id: 55 }, '/orders/55'],
  ['merchantViewer', { category: 'PAYMENT' }, '/customer/notifications'],
  ['merchantViewer', { category: 'PAYMENT', order_id: 55 }, '/merchant/orders/55'],
  [
    'merchantOwner',
    { category: 'APPROVAL', eventKey: 'LISTING_REJECTED', listing_id: 7 },
    '/merchant/listings/7/details',
  ],
  ['rejectedProvider', { category: 'APPROVAL' }, '/provider-onboarding/status'],
  ['workshopOwner', { category: 'SUBSCRIPTION' }, '/provider-onboarding/subscription'],
  ['finance', { category: 'PAYMENT', eventKey: 'REFUND_REQUESTED' }, '/finance/refunds'],
  ['admin', { category: 'ADMIN', eventKey: 'RETURN_ESCALATED', order_id: 55 }, '/admin/orders/55'],
  ['support', { category: 'SUPPORT', eventKey: 'SUPPORT_TICKET_UPDATED', ticket_id: 3 }, '/support/tickets/3'],
])('%s taps %j', async (who, data, address) => {
  const auth = known.get(who) ?? new AuthState({ status: 'authenticated', user: await market.guest().signIn(who) })
  known.set(who, auth)
  const envelope = AppNotificationEnvelope.decode(AppNotificationEnvelope.fromRemoteMessage({ data }).encode())
  expect(AppNotificationRouteResolver.resolve(envelope, auth)).toBe(address)
})
