/*
 * Serves the delivery pages of a store: its shipments, their assignment, status and new dates, its
 * drivers and its fee policy. A request first passes forStore where the path is shared with other
 * callers, then inStore with the rights it needs. Orders are narrowed to those the access may see
 * before one is looked up by id, and the change itself is left to the records functions. Nothing
 * is kept between requests here; the state lives in world.
 */
import type { Context, Hono, MiddlewareHandler } from 'hono'
import { addDriver, deliveryMethods, driversOf, shippingCompanies } from '../../records/delivery/drivers'
import { feePolicyOf, setFeePolicy } from '../../records/delivery/fee-policy'
import {
  assignShipment,
  createShipment,
  isReadyToShip,
  moveShipment,
  rescheduleShipment,
} from '../../records/delivery/shipments'
import { findIn, findShipped, type ShippedOrder, shippedOrders } from '../../records/orders/orders'
import { isCalled } from '../../records/trade'
import { membershipsOf } from '../../seed/providers/organizations'
import { type Access, inStore } from '../../server/access'
import { readBody, reply } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import type { World } from '../../server/world'
import { merchantDriverView, merchantShipmentView } from '../../views/merchant/shipment'
import { asMerchant, ordersSeenBy } from './orders'

const shipping = 'delivery.shipments.manage'
const hiring = 'delivery.drivers.manage'

/** The filter's words that stand for other stored statuses. */
const filterStatuses: Record<string, string[]> = {
  CREATED: ['PENDING'],
  ASSIGNED: ['READY_FOR_PICKUP'],
  OUT_FOR_DELIVERY: ['IN_TRANSIT', 'OUT_FOR_DELIVERY'],
}
/**
 * Turns the filter's word into a list of stored statuses. OUT_FOR_DELIVERY matches both IN_TRANSIT
 * and OUT_FOR_DELIVERY, while a word without an entry, such as DELIVERED, matches only itself. The
 * flat() lets a plain string and an array go through the same includes.
 */
const hasStatus = (status: string) => (order: ShippedOrder) =>
  [filterStatuses[status] ?? status].flat().includes(order.shipment.status)

export function merchantShipmentRoutes(app: Hono, world: World) {
  // The type guard matters to the rest: past this filter the shipment is known to be present, so
  // hasStatus and the handlers read it without checking again.
  const shipped = (access: Access) => ordersSeenBy(world, access).filter((one): one is ShippedOrder => !!one.shipment)
  // Drivers belong to the whole organization, so they are cut down to the branches this access
  // sees.
  const ownDrivers = (access: Access) =>
    driversOf(world, access.organization.id).filter(one => access.sees(one.branchId))

  /** Drivers, customers and the office call the same paths; their calls go on to their own routes. */
  const forStore =
    (handle: (c: Context) => Response | Promise<Response>): MiddlewareHandler =>
    async (c, next) => {
      const { person } = signedIn(world, c)
      // The first merchant organization among the memberships counts as the store. This only picks
      // the route; the handler still checks rights itself through inStore.
      const store = membershipsOf(world, person.id).find(one => one.organization.type === 'MERCHANT')?.organization
      const id = c.req.param('id')
      // The search covers the shipped orders of the whole market, because the caller may be a
      // driver or a customer and not the store that sold the order.
      const order = id ? shippedOrders(world).find(one => isCalled(id)(one.shipment)) : undefined
      // Someone who has a store can also be the driver of one of its shipments. For that shipment
      // they count as the driver, so the call goes on to the next route.
      const isStoresOwn = order?.organizationId === store?.id && order?.shipment.driver?.personId !== person.id
      // A path without :id, such as the drivers list or /delivery/orders/:order/shipments, goes to
      // the store whenever the caller has one. With an id, an unknown shipment or another store's
      // shipment falls through to next().
      return store && (!id || isStoresOwn) ? handle(c) : next()
    }

  // The common start of the routes that change a shipment. It runs before the body is read and
  // searches only the orders this access sees, then asks for the manage right on the order's
  // branch, since seeing an order is not enough to change it.
  function managed(c: Context) {
    const access = inStore(world, c, shipping)
    const order = findShipped(shipped(access), c.req.param('id'))
    access.branch(order.branchId, 'manage')
    return { access, order }
  }

  app.get('/delivery/merchant/shipments', c => {
    const access = inStore(world, c, shipping, hiring, 'merchant.orders.view')
    const { status, q = '', deliveryMethod } = c.req.query()
    const all = shipped(access)
    // Counts over all visible shipments, before status, method or search text apply, so the
    // summary stays the same while the list below it is narrowed.
    const count = (status: string) => all.filter(hasStatus(status)).length
    // The label is split off because it is sent as the description. When it is empty, a sentence
    // built from ratePerMeter takes its place.
    const { label, ...policy } = feePolicyOf(world, access.organization.id)
    return reply(c, {
      summary: {
        total: all.length,
        outForDelivery: count('OUT_FOR_DELIVERY'),
        delivered: count('DELIVERED'),
        failed: count('FAILED'),
      },
      shipments: (status ? all.filter(hasStatus(status)) : all)
        .filter(order => !deliveryMethod || order.fulfillmentMethod === deliveryMethod)
        .map(order => merchantShipmentView(world, order))
        .filter(one =>
          [one.order_number, one.customer_name, one.customer_phone, one.driver_name, one.tracking_number]
            .join(' ')
            .toLowerCase()
            .includes(q.toLowerCase()),
        ),
      ordersReadyForShipment: ordersSeenBy(world, access)
        .filter(isReadyToShip)
        .map(order => ({ id: order.id, title: order.number, subtitle: order.customer.name })),
      drivers: ownDrivers(access)
        .filter(one => one.status === 'ACTIVE')
        .map(({ id, name, vehicleType, phone }) => ({ id, title: name, subtitle: vehicleType, phone })),
      shippingCompanies: shippingCompanies.map(({ id, nameAr, phone }) => ({ id, title: nameAr, phone })),
      deliveryMethods,
      feePolicy: {
        ...policy,
        currency: 'YER',
        description: label || `رسوم التوصيل = المسافة بالمتر × ${policy.ratePerMeter} ريال`,
      },
    })
  })

  app.post(
    '/delivery/orders/:order/shipments',
    forStore(async c => {
      const access = inStore(world, c, shipping)
      // The order has no shipment to be found by yet, so it is looked up among all orders this
      // access sees and not through shipped.
      const order = findIn(ordersSeenBy(world, access), c.req.param('order'))
      access.branch(order.branchId, 'manage')
      const { publicId } = createShipment(world, order, await readBody(c), asMerchant(access))
      return reply(c, { publicId }, 201)
    }),
  )

  app.get(
    '/delivery/shipments/:id',
    forStore(c => {
      const order = findShipped(shipped(inStore(world, c, shipping, hiring)), c.req.param('id'))
      return reply(c, merchantShipmentView(world, order))
    }),
  )

  app.patch(
    '/delivery/shipments/:id/assign',
    forStore(async c => {
      const { access, order } = managed(c)
      assignShipment(world, order, await readBody(c), asMerchant(access))
      return reply(c, {})
    }),
  )

  app.patch(
    '/delivery/shipments/:id/status',
    forStore(async c => {
      const { access, order } = managed(c)
      const sent = await readBody(c, { status: 'اختر حالة الشحنة' })
      moveShipment(world, order, sent.status, asMerchant(access, sent.note))
      return reply(c, {})
    }),
  )

  app.patch(
    '/delivery/shipments/:id/reschedule',
    forStore(async c => {
      const { access, order } = managed(c)
      const sent = await readBody(c, { scheduledAt: 'أدخل موعد التسليم' })
      rescheduleShipment(world, order, sent.scheduledAt, asMerchant(access, sent.note))
      return reply(c, {})
    }),
  )

  app.patch('/delivery/merchant/fee-policy', async c => {
    const { id } = inStore(world, c, shipping).organization
    // The current policy is spread first, so a body with only ratePerMeter changes that field and
    // keeps the rest.
    setFeePolicy(world, id, { ...feePolicyOf(world, id), ...(await readBody(c)) })
    return reply(c, {})
  })

  app.get(
    '/delivery/drivers',
    forStore(c =>
      reply(
        c,
        ownDrivers(inStore(world, c, shipping, hiring)).map(one => merchantDriverView(world, one)),
      ),
    ),
  )

  app.post(
    '/delivery/drivers',
    forStore(async c => {
      const access = inStore(world, c, hiring)
      const driver = addDriver(world, access.organization, await readBody(c))
      // A branch's manager hires for that branch, or would never see whom they added.
      if (!access.sees(driver.branchId)) driver.branchId = access.branches[0]?.id ?? driver.branchId
      return reply(c, merchantDriverView(world, driver), 201)
    }),
  )
}
