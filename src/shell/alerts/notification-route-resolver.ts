import { firstRead, type JsonMap, toTrimmed } from '@/core/read/read'
import { type Address, addressOf, checkedAddress } from '@/core/routes/address'
import type { AuthState } from '@/data/auth/auth-state'
import { isMerchantView } from '@/data/notifications/notification-scope'
import { landingRouteFor } from '@/shell/navigation/landing-route'
import { allOrders, pathOf } from '@/shell/navigation/paths'
import { isOpenTo } from '@/shell/navigation/redirect'
import { matchRoute } from '@/shell/navigation/routes'
import { notificationsHome } from './alert-routes'

/** What a push envelope and a row of the inbox have alike. */
interface Routable {
  data: JsonMap
  category: string
  eventKey: string
  route: string
}

export const AppNotificationRouteResolver = {
  /** The page that a tap opens: the server's, else the one that the subject suggests, else the inbox. Always one that this person may open. */
  resolve(notification: Routable, auth: AuthState): Address {
    const subject = subjectOf(notification)
    const inWorkshop = auth.canOpenWorkshopConsole && !auth.canAccessCustomerArea && !auth.canAccessAdminConsole
    const isOpen = (address: Address | null) => {
      const path = pathOf(address ?? '')
      return Boolean(matchRoute(path)) && isOpenTo(auth, path)
    }
    const wanted = [
      serverRoute(notification.route, auth),
      inWorkshop ? workshopRoute(subject) : generalRoute(subject, auth),
      auth.user?.organizations.length ? accountRoute(subject) : null,
      // Staff who may not open the store's payments or shipments read on the order what became of it.
      subject.order && isMerchantView(auth) ? addressOf('/merchant/orders/:id', { id: subject.order }) : null,
    ]
    return wanted.find(isOpen) ?? notificationsHome(auth)
  },
}

function serverRoute(sent: string, auth: AuthState) {
  const route = sent.trim()
  const path = pathOf(route)
  const renamed = new Map([
    ['/cart', '/marketplace/cart'],
    ['/notifications', notificationsHome(auth)],
    ['/customer/dashboard', '/marketplace'],
    ['/merchant/dashboard', '/merchant/hub'],
  ])
  return checkedAddress((renamed.get(path) ?? path) + route.slice(path.length))
}

/** "null" is how some senders write a missing id, and dots alone are no segment of a path. */
const readId = (value: unknown) => (/^(null|\.*)$/.test(toTrimmed(value)) ? null : toTrimmed(value))

function subjectOf({ data, category, eventKey }: Routable) {
  const id = (...keys: string[]) => firstRead(data, keys, readId)
  const has = (...words: string[]) => words.some(word => eventKey.toUpperCase().includes(word))
  const is = (code: string) => category.trim().toUpperCase() === code
  return {
    has,
    is,
    /** The category is `code`, or the event names it or one of `words`. */
    about: (code: string, ...words: string[]) => is(code) || has(code, ...words),
    order: id('order_id', 'order_public_id'),
    entity: id('entity_id'),
    shipment: id('shipment_id', 'shipment_public_id'),
    booking: id('booking_id', 'appointment_id'),
    serviceOrder: id('service_order_id', 'maintenance_order_id'),
    ticket: id('ticket_id'),
    chat: id('conversation_id', 'chat_id'),
    listing: id('listing_id', 'listing_public_id'),
  }
}
type Subject = ReturnType<typeof subjectOf>

/** Providers without a console, or whose console has no page for it, still read what became of their account and plan. */
function accountRoute({ about }: Subject): Address | null {
  if (about('SUBSCRIPTION')) return '/provider-onboarding/subscription'
  return about('APPROVAL', 'VERIFICATION') ? '/provider-onboarding/status' : null
}

function workshopRoute({ has, about, booking, serviceOrder, chat }: Subject): Address | null {
  if (about('CHAT')) return chat ? addressOf('/workshop/chats/:id', { id: chat }) : '/workshop/chats'
  if (booking) return addressOf('/workshop/bookings/:id', { id: booking })
  if (has('WORKSHOP_BOOKING')) return '/workshop/bookings'
  if (serviceOrder) return addressOf('/workshop/maintenance-orders/:id', { id: serviceOrder })
  if (has('SERVICE_ORDER')) return '/workshop/maintenance-orders'
  if (about('PAYMENT')) return '/workshop/finance'
  if (about('REVIEW', 'RATING')) return '/workshop/reviews'
  return about('INVENTORY', 'LOW_STOCK') ? '/workshop/inventory' : null
}

function generalRoute(subject: Subject, auth: AuthState): Address | null {
  const { has, is, about, order, shipment, booking, serviceOrder, ticket, listing, chat: chatId } = subject
  const roles = {
    admin: auth.canAccessAdminConsole,
    merchant: isMerchantView(auth),
    driver: auth.canOpenDriverConsole,
    support: auth.isSupport,
    customer: auth.canAccessCustomerArea,
    others: !auth.canAccessCustomerArea,
  }
  type Role = keyof typeof roles
  /** The page of the first of these roles that the person has. */
  const byRole = (pages: Partial<Record<Role, Address>>) =>
    Object.entries(pages).find(([role]) => roles[role as Role])?.[1] ?? null

  if (about('CHAT')) {
    return byRole({
      merchant: addressOf('/merchant/customer-chats', { chatId }),
      driver: addressOf('/driver/chat', { chatId }),
      customer: addressOf('/customer/chat', { chatId }),
    })
  }
  // Before the orders of parts, since "SERVICE_ORDER" holds "ORDER".
  if (serviceOrder) return byRole({ customer: addressOf('/customer/maintenance-orders/:id', { id: serviceOrder }) })
  if (has('SERVICE_ORDER')) return byRole({ customer: '/customer/maintenance-orders' })
  // An order's own page says nothing of them to its store.
  if (has('RETURN') && !roles.admin) {
    return byRole({ merchant: '/merchant/returns', customer: '/marketplace/my-orders/returns' })
  }
  if (has('DISPUTE') && !roles.admin) {
    return byRole({ merchant: '/merchant/disputes', customer: '/marketplace/my-orders/disputes' })
  }
  // The office has no pages for returns and disputes; on their order it can act.
  if (about('ORDER', 'RETURN', 'DISPUTE')) {
    const id = order ?? subject.entity
    if (!id) return byRole({ admin: '/admin/orders', merchant: allOrders, customer: '/marketplace/my-orders' })
    return byRole({
      admin: addressOf('/admin/orders/:id', { id }),
      merchant: addressOf('/merchant/orders/:id', { id }),
      customer: addressOf('/orders/:id', { id }),
    })
  }
  if (about('DELIVERY', 'SHIPMENT')) {
    const tracked = order ? { orderId: order } : shipment && { shipmentId: shipment }
    const customer = tracked ? addressOf('/customer/tracking', tracked) : '/customer/shipments'
    return byRole({ driver: '/driver/deliveries', merchant: '/merchant/shipments', admin: '/admin/delivery', customer })
  }
  if (booking) return byRole({ customer: addressOf('/customer/workshop-appointments/:id', { id: booking }) })
  if (has('WORKSHOP_BOOKING')) return byRole({ customer: '/customer/workshop-appointments' })
  if (has('LISTING') && roles.merchant)
    return listing ? addressOf('/merchant/listings/:id/details', { id: listing }) : '/merchant/listings'
  if (has('MEMBER')) return byRole({ others: landingRouteFor(auth) })
  if (about('APPROVAL', 'VERIFICATION')) return byRole({ admin: '/admin/verifications', others: landingRouteFor(auth) })
  if (about('SUBSCRIPTION')) return byRole({ admin: '/admin/subscriptions', others: landingRouteFor(auth) })
  if (has('REFUND') && roles.merchant) return '/merchant/returns'
  if (has('REFUND') && isOpenTo(auth, '/finance/refunds')) return '/finance/refunds'
  if (about('PAYMENT')) {
    const customer = order ? addressOf('/orders/:id', { id: order }) : '/marketplace/my-orders'
    return byRole({ admin: '/finance/review', merchant: '/merchant/payments', customer })
  }
  if (about('WALLET')) return byRole({ merchant: '/merchant/payments', customer: '/customer/wallet' })
  if (about('REVIEW', 'RATING')) {
    return byRole({ merchant: '/merchant/reviews', support: '/support/reviews', customer: '/customer/reviews' })
  }
  if (about('INVENTORY', 'LOW_STOCK')) return byRole({ merchant: '/merchant/inventory' })
  if (about('SECURITY', 'DEVICE_TRUSTED')) return byRole({ customer: '/customer/identity-security' })
  if (has('CART')) return byRole({ customer: '/marketplace/cart' })
  if (has('COUPON')) return byRole({ customer: '/marketplace/coupons' })
  if (about('PROMOTION')) return byRole({ customer: '/marketplace' })
  if (has('TICKET') && ticket)
    return byRole({
      support: addressOf('/support/tickets/:id', { id: ticket }),
      customer: addressOf('/customer/support-tickets/:id', { id: ticket }),
    })
  if (has('TICKET')) return byRole({ support: '/support/tickets', customer: '/customer/support-tickets' })
  if (has('COMPLAINT')) return byRole({ support: '/support/complaints', customer: '/customer/complaints' })
  return is('SUPPORT') ? byRole({ support: '/support/operations', customer: '/customer/support' }) : null
}
