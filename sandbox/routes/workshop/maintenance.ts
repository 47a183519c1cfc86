/*
 * Runs the workshop's bookings and the maintenance orders opened from them. Handlers look a record
 * up among those the caller can see, ask for the manage right on its branch before a change, and
 * pass the work to the step functions. The answer is then built from the record as it stands after
 * the step. A booking leads to an order through the from-booking route.
 */
import type { Context, Hono } from 'hono'
import type { Appointment } from '../../records/maintenance/appointment'
import { workBooking } from '../../records/maintenance/booking-steps'
import {
  appointmentAmong,
  appointmentsSeenBy,
  nextFirst,
  repairAmong,
  repairsSeenBy,
} from '../../records/maintenance/books'
import { stageOf } from '../../records/maintenance/repair'
import { openRepair, sendEstimate, workRepair } from '../../records/maintenance/repair-steps'
import { dayOf } from '../../records/workshop/clock'
import { type Access, inWorkshop } from '../../server/access'
import { numberIn, readBody, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { partiesOf, workshopBookingView, workshopRepairView } from '../../views/workshop/maintenance'

const bookings = '/workshop/appointments'
const orders = '/workshop/maintenance-orders'

export function maintenanceRoutes(app: Hono, world: World) {
  const asClerk = (c: Context) => inWorkshop(world, c, 'workshop.bookings.manage')
  const asForeman = (c: Context) => inWorkshop(world, c, 'workshop.service_orders.manage')
  const bookingIn = (c: Context, access: Access) =>
    appointmentAmong(appointmentsSeenBy(world, access), c.req.param('id'))
  const repairIn = (c: Context, access: Access) => repairAmong(repairsSeenBy(world, access), c.req.param('id'))
  // A list without a limit in the query is cut at 100 rows.
  const limitOf = (c: Context) => numberIn(c, 'limit') ?? 100

  /** By branch and search text. */
  function isAskedFor(c: Context, access: Access, booking: Appointment, code: string) {
    // The code is passed in because bookings and orders each have their own publicId, while
    // customer and vehicle come from the booking in both cases.
    const { branchId, q } = c.req.query()
    if (branchId && access.branch(branchId).id !== booking.branchId) return false
    if (!q) return true
    const { customer, vehicle } = partiesOf(world, booking)
    // join leaves a missing vehicle field blank, and the single line lets a search run across
    // neighbours, such as make and model typed together.
    const words = [code, customer.name, customer.phone, vehicle?.make, vehicle?.model, vehicle?.plateNumber]
    return words.join(' ').toLowerCase().includes(q.toLowerCase())
  }

  app.get(bookings, c => {
    const access = asClerk(c)
    const { status, from = '', to = '9999' } = c.req.query()
    // The first ten characters of each bound count, so a full timestamp works as a day:
    // 2024-06-08T09:30 becomes 2024-06-08. Both ends are included.
    const found = appointmentsSeenBy(world, access).filter(
      one =>
        (!status || one.status === status) &&
        dayOf(one.startsAt) >= from.slice(0, 10) &&
        dayOf(one.startsAt) <= to.slice(0, 10) &&
        isAskedFor(c, access, one, one.publicId),
    )
    // Ordering comes before the cut, so the limit drops the rows that nextFirst puts last.
    return reply(
      c,
      nextFirst(world, found)
        .slice(0, limitOf(c))
        .map(one => workshopBookingView(world, one)),
    )
  })

  app.get(`${bookings}/:id`, c => reply(c, workshopBookingView(world, bookingIn(c, asClerk(c)))))

  app.post(`${bookings}/:id/:action`, async c => {
    const access = asClerk(c)
    const booking = bookingIn(c, access)
    // Finding the booking shows no more than that the caller can see it. This call is made for its
    // manage check, and its result is not used.
    access.branch(booking.branchId, 'manage')
    workBooking(world, booking, c.req.param('action'), access.person, await readBody(c))
    return reply(c, workshopBookingView(world, booking))
  })

  app.get(orders, c => {
    // Whoever issues parts picks the order that they are for.
    const access = inWorkshop(world, c, 'workshop.service_orders.manage', 'workshop.inventory.manage')
    const status = c.req.query('status')
    // The status asked for is matched against stageOf, not against the repair's own status field.
    const found = repairsSeenBy(world, access).filter(
      one => (!status || stageOf(one) === status) && isAskedFor(c, access, one.booking, one.publicId),
    )
    return reply(
      c,
      found.slice(0, limitOf(c)).map(one => workshopRepairView(world, one)),
    )
  })

  app.get(`${orders}/:id`, c => reply(c, workshopRepairView(world, repairIn(c, asForeman(c)))))

  // Must stay ahead of the loop below: /from-booking/5 also fits :id/:subject, and Hono takes the
  // first match.
  app.post(`${orders}/from-booking/:id`, async c => {
    const access = asForeman(c)
    const booking = bookingIn(c, access)
    access.branch(booking.branchId, 'manage')
    return reply(c, workshopRepairView(world, openRepair(world, booking, access.person, await readBody(c))), 201)
  })

  // Both routes share one handler and differ in the step. For order 12, estimates/7/send calls
  // sendEstimate with subject 7, while a single segment after the id goes to workRepair as its
  // subject. as const keeps each pair a tuple, so step is typed as a function and not as text.
  for (const [path, step] of [
    ['estimates/:subject/send', sendEstimate],
    [':subject', workRepair],
  ] as const) {
    app.post(`${orders}/:id/${path}`, async c => {
      const access = asForeman(c)
      const repair = repairIn(c, access)
      access.branch(repair.booking.branchId, 'manage')
      step(world, repair, c.req.param('subject'), access.person, await readBody(c))
      return reply(c, workshopRepairView(world, repair))
    })
  }
}
