/*
 * Tells the people around an order what happened to it: its customer, the store's members, office
 * staff or the driver. The senders share one event shape built from a News tuple, and differ in
 * whom they pick and which audience they name. While the world is being seeded they send nothing,
 * so orders can be played forward without leaving notifications behind.
 */
import { people } from '../../seed/people'
import { findOrganization } from '../../seed/providers/organizations'
import type { World } from '../../server/world'
import { type NotificationCategory, notify } from '../notifications'
import { isSeeding } from '../trade'
import type { Order } from './order'

/**
 * An unknown branch id falls back to the organization's first branch; it throws only when there is
 * no organization or it has no branches.
 */
export function branchOf(world: World, { organizationId, branchId }: Pick<Order, 'organizationId' | 'branchId'>) {
  const organization = findOrganization(world, organizationId)
  const branch = organization?.branches.find(one => one.id === branchId) ?? organization?.branches[0]
  if (!organization || !branch) throw new Error(`No branch ${branchId}`)
  return { organization, branch }
}

export type News = [category: NotificationCategory, eventKey: string, title: string, note?: string]

/**
 * Extra data is spread last, so a key named order_id in it would replace the order's own.
 */
const eventOf = (order: Order, [category, eventKey, title, note]: News, data: Record<string, string | number>) => ({
  category,
  eventKey,
  title,
  body: note ? `الطلب ${order.number}: ${note}` : `الطلب ${order.number}`,
  data: { order_id: order.id, ...data },
})

export function tellCustomer(world: World, order: Order, news: News, data = {}) {
  if (!isSeeding(world)) notify(world, order.personId, { ...eventOf(order, news, data), audience: 'CUSTOMER' })
}

/** Tells the members who see the order's branch. */
export function tellStore(world: World, order: Order, news: News, data = {}) {
  if (isSeeding(world)) return
  const { members, type } = branchOf(world, order).organization
  // A member without a list of branches counts as seeing all of them, while an empty list matches
  // none.
  const concerned = members.filter(
    ({ status, branches }) =>
      status === 'ACTIVE' && (!branches || branches.some(one => one.branchId === order.branchId)),
  )
  notify(world, concerned, { ...eventOf(order, news, data), audience: type === 'WORKSHOP' ? 'WORKSHOP' : 'MERCHANT' })
}

export function tellOffice(world: World, role: 'finance' | 'admin_super', order: Order, news: News, data = {}) {
  if (isSeeding(world)) return
  const staff = people(world).filter(person => person.roles.includes(role))
  notify(world, staff, eventOf(order, news, data))
}

export function tellDriver(world: World, order: Order, news: News) {
  const { shipment } = order
  if (isSeeding(world) || !shipment) return
  const event = eventOf(order, news, { shipment_id: shipment.id })
  notify(world, shipment.driver?.personId, { ...event, audience: 'DRIVER' })
}
