/*
 * Registers the HTTP routes for booking slots, all of which ask for the permission to manage
 * bookings. Reads start from slotsSeenBy and narrow that list by the query, while changes and
 * removals pass through managedSlot before the record functions touch anything. Answers that carry
 * slots are shaped by slotView; a change or removal answers with an empty object.
 */
import type { Context, Hono } from 'hono'
import { dayOf } from '../../records/workshop/clock'
import { removeSlot, saveSlot, slotStatusOf, slotsSeenBy } from '../../records/workshop/slots'
import { forbid, inWorkshop } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { slotView } from '../../views/workshop/operations'

const path = '/workshop/booking-slots'

export function slotRoutes(app: Hono, world: World) {
  const asClerk = (c: Context) => inWorkshop(world, c, 'workshop.bookings.manage')
  // Separates two refusals: a slot outside the caller's sight is a 404, as if it did not exist,
  // while one that is visible but in a branch the caller does not manage is forbidden. Ids are
  // compared as text because path parameters are strings.
  function managedSlot(c: Context) {
    const access = asClerk(c)
    const slot =
      slotsSeenBy(world, access).find(one => String(one.id) === c.req.param('id')) ??
      refuse(404, 'SLOT_NOT_FOUND', 'الموعد غير موجود')
    return access.manages(slot.branchId) ? slot : forbid()
  }

  app.get(path, c => {
    const access = asClerk(c)
    const { branchId, serviceId, date, status } = c.req.query()
    // The status is worked out by slotStatusOf for each slot and not read from a field. Since
    // filter makes a new array, the sort leaves the source list in its own order.
    const found = slotsSeenBy(world, access)
      .filter(
        one =>
          (!date || dayOf(one.startAt) === date) &&
          (!branchId || one.branchId === access.branch(branchId).id) &&
          (!serviceId || String(one.serviceId) === serviceId) &&
          (!status || slotStatusOf(world, one) === status),
      )
      .sort((one, other) => one.startAt.localeCompare(other.startAt))
    return reply(
      c,
      found.map(one => slotView(world, access.organization, one)),
    )
  })

  app.post(path, async c => {
    const access = asClerk(c)
    return reply(c, slotView(world, access.organization, saveSlot(world, access, await readBody(c))), 201)
  })

  app.patch(`${path}/:id`, async c => {
    // The fourth argument makes saveSlot work on an existing slot; the POST route leaves it out to
    // get a new one.
    saveSlot(world, asClerk(c), await readBody(c), managedSlot(c))
    return reply(c, {})
  })

  app.delete(`${path}/:id`, c => {
    removeSlot(world, managedSlot(c))
    return reply(c, {})
  })
}
