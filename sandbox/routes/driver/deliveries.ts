/*
 * Lets drivers, customers and dispatchers follow shipments, and lets drivers and dispatchers move
 * them. Shipments are orders that carry one, so handlers pass orders around and the views pick out
 * the delivery. Access is settled in two ways: ownDeliveries narrows the list to the driver's own
 * before anything is looked up, while named searches all shipments and leaves the check to the
 * handler. Changes go through acceptShipment, moveShipment and reportPosition.
 */
import type { Context, Hono } from 'hono'
import { drivers, shippingCompanies } from '../../records/delivery/drivers'
import { isOnTheRoad } from '../../records/delivery/shipment'
import { acceptShipment, moveShipment, reportPosition } from '../../records/delivery/shipments'
import { findShipped, shippedOrders } from '../../records/orders/orders'
import { membershipsOf } from '../../seed/providers/organizations'
import { inOffice } from '../../server/access'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import type { World } from '../../server/world'
import { merchantDriverView } from '../../views/merchant/shipment'
import { deliveryView, isTracked, liveTrackingView } from '../../views/trade/delivery'

/** Shipments as their driver, their customer and the administration see and move them. A store has its own routes. */
export function deliveryRoutes(app: Hono, world: World) {
  // A store's members hold the same right, but for their own shipments only.
  const dispatcher = (c: Context) =>
    membershipsOf(world, signedIn(world, c).person.id).length
      ? inOffice(world, c)
      : inOffice(world, c, 'delivery.shipments.manage')
  // Looks among all shipments, whoever they belong to, so a handler that uses it has to check the
  // caller's right itself.
  const named = (c: Context) => findShipped(shippedOrders(world), c.req.param('id'))

  function ownDeliveries(c: Context) {
    const { person } = signedIn(world, c)
    // An account without a driver record is refused, while a driver who has no deliveries yet gets
    // an empty list.
    if (!drivers(world).some(one => one.personId === person.id))
      refuse(403, 'DRIVER_PROFILE_REQUIRED', 'هذا الحساب غير مربوط بملف موصل')
    return { person, own: shippedOrders(world).filter(order => order.shipment.driver?.personId === person.id) }
  }

  app.get('/delivery/driver/shipments', c => {
    // The app follows the first delivery that is under way, so what is on the road comes first.
    const { own } = ownDeliveries(c)
    // True counts as 1, so shipments on the road sort to the front and the others keep their order
    // among themselves. Sorting in place is harmless to the records, since filter made a new
    // array.
    own.sort((one, other) => Number(isOnTheRoad(other.shipment)) - Number(isOnTheRoad(one.shipment)))
    return reply(
      c,
      own.map(order => deliveryView(world, order)),
    )
  })

  app.get('/delivery/shipments/my', c => {
    const { person } = signedIn(world, c)
    const own = shippedOrders(world).filter(order => order.personId === person.id)
    return reply(
      c,
      own.map(order => deliveryView(world, order)),
    )
  })

  app.get('/delivery/admin/shipments', c => {
    // Called for its refusal alone; the result isn't used. It has to come before the list is
    // built.
    dispatcher(c)
    return reply(
      c,
      shippedOrders(world).map(order => deliveryView(world, order)),
    )
  })

  app.get('/delivery/admin/live-tracking', c => {
    dispatcher(c)
    const tracked = shippedOrders(world).filter(order => isTracked(order.shipment))
    return reply(
      c,
      tracked.map(order => liveTrackingView(world, order)),
    )
  })

  app.get('/delivery/shipping-companies', c => {
    // Any signed-in person may read the companies, so only the session is checked.
    signedIn(world, c)
    return reply(c, shippingCompanies)
  })

  app.get('/delivery/drivers', c => {
    dispatcher(c)
    return reply(
      c,
      drivers(world).map(driver => merchantDriverView(world, driver)),
    )
  })

  app.get('/delivery/shipments/:id/live-tracking', c => {
    const { person } = signedIn(world, c)
    const order = named(c)
    // The customer and the assigned driver may look without further rights; everybody else must
    // pass as a dispatcher. With no driver assigned the second entry is undefined and matches
    // nobody.
    if (![order.personId, order.shipment.driver?.personId].includes(person.id)) dispatcher(c)
    return reply(c, liveTrackingView(world, order))
  })

  app.patch('/delivery/shipments/:id/status', async c => {
    const { person } = signedIn(world, c)
    const order = named(c)
    const isDriver = order.shipment.driver?.personId === person.id
    // Being the customer isn't enough here, unlike for tracking: whoever isn't the driver needs a
    // dispatcher's right to change the status.
    if (!isDriver) dispatcher(c)
    const { status, note } = await readBody(c, { status: 'اختر حالة الشحنة' })
    // A shipment still PENDING has no carrier to hand it to, so this one step is refused before
    // moveShipment is asked.
    if (order.shipment.status === 'PENDING' && status === 'READY_FOR_PICKUP')
      refuse(400, 'NO_CARRIER', 'لم يسند المتجر هذه الشحنة إلى موصل أو شركة شحن بعد')
    // The driver's role wins when the caller could also act as a dispatcher, since the right is
    // looked up only for the others.
    moveShipment(world, order, status, { as: isDriver ? 'DRIVER' : 'ADMIN', by: person, note: textOf(note) })
    return reply(c, deliveryView(world, order))
  })

  app.patch('/delivery/shipments/:id/driver-accept', async c => {
    const { person, own } = ownDeliveries(c)
    // Searches the driver's own deliveries, so another driver's shipment isn't among those that
    // can be accepted.
    const order = findShipped(own, c.req.param('id'))
    acceptShipment(world, order, { as: 'DRIVER', by: person, note: textOf((await readBody(c)).note) })
    return reply(c, deliveryView(world, order))
  })

  app.post('/delivery/driver/shipments/:id/location', async c => {
    const order = findShipped(ownDeliveries(c).own, c.req.param('id'))
    // Asked before the body is read, so a shipment that isn't tracked is refused whatever was
    // sent.
    if (!isTracked(order.shipment)) refuse(400, 'TRACKING_NOT_ACTIVE', 'التتبع غير نشط لهذه الشحنة')
    const sent = await readBody(c, { latitude: 'الموقع غير صحيح', longitude: 'الموقع غير صحيح' })
    // Optional readings count only when they are real numbers. The text "12" becomes undefined
    // here, while latitude and longitude are converted, so "12" is taken as 12 there.
    const measured = (value: unknown) => (typeof value === 'number' ? value : undefined)
    reportPosition(world, order, {
      latitude: Number(sent.latitude),
      longitude: Number(sent.longitude),
      accuracyMeters: measured(sent.accuracyMeters),
      speedMps: measured(sent.speedMps),
      headingDegrees: measured(sent.headingDegrees),
    })
    return reply(c, liveTrackingView(world, order))
  })
}
