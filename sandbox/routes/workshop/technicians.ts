/*
 * Registers the HTTP routes for technicians, their weekly rows and their leaves. Three levels of
 * access build on each other: the plain list needs only entry to the workshop, seen adds the
 * permission to manage technicians, and managed adds that the technician's branch is one the
 * caller manages. Single-record reads use seen and writes use managed, so a manager can read the
 * schedule of a technician whom they may not change.
 */
import type { Context, Hono } from 'hono'
import { nameOf } from '../../records/users'
import { specialties } from '../../records/workshop/services'
import { slots } from '../../records/workshop/slots'
import {
  addLeave,
  addTechnician,
  changeTechnician,
  eligibleMembers,
  removeTechnician,
  setSchedule,
  type Technician,
  techniciansSeenBy,
  technicianWithId,
} from '../../records/workshop/technicians'
import { forbid, inWorkshop } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { technicianView } from '../../views/workshop/operations'

const path = '/workshop/technicians'

/**
 * Builds the text that the list's search runs over. Specialties are stored as ids, so their names
 * are looked up here and a search for a specialty finds the people who have it.
 */
const searchTextOf = ({ name, title, specialtyIds }: Technician) =>
  [name, title, ...specialties.filter(one => specialtyIds.includes(one.id)).map(one => one.name)].join(' ')

export function technicianRoutes(app: Hono, world: World) {
  const asManager = (c: Context) => inWorkshop(world, c, 'workshop.technicians.manage')
  const seen = (c: Context) => technicianWithId(world, asManager(c), c.req.param('id'))
  // Lookup comes before refusal, as the branch to check is known only from the technician.
  const managed = (c: Context) => (asManager(c).manages(seen(c).branchId) ? seen(c) : forbid())

  app.get(path, c => {
    const access = inWorkshop(world, c)
    const { branchId, status, acceptsBookings, q = '' } = c.req.query()
    // acceptsBookings is compared as text, and "false" is a non-empty string, so asking for false
    // does filter instead of counting as not given.
    const found = techniciansSeenBy(world, access).filter(
      one =>
        (!branchId || one.branchId === access.branch(branchId).id) &&
        (!status || one.status === status) &&
        (!acceptsBookings || String(one.acceptsBookings) === acceptsBookings) &&
        searchTextOf(one).includes(q),
    )
    return reply(
      c,
      found.map(one => technicianView(access.organization, one)),
    )
  })

  // A member without a branches list belongs to all branches, which the answer states as
  // allBranches true with empty branchIds. An empty list is different: it gives allBranches false.
  app.get(`${path}/eligible-members`, c =>
    reply(
      c,
      eligibleMembers(world, asManager(c)).map(({ id, personId, branches }) => ({
        id: String(id),
        name: nameOf(world, personId),
        allBranches: !branches,
        branchIds: branches?.map(one => String(one.branchId)) ?? [],
      })),
    ),
  )

  app.post(path, async c => {
    const access = asManager(c)
    return reply(c, technicianView(access.organization, addTechnician(world, access, await readBody(c))), 201)
  })

  app.patch(`${path}/:id`, async c => {
    changeTechnician(asManager(c), managed(c), await readBody(c))
    return reply(c, {})
  })

  app.delete(`${path}/:id`, c => {
    const technician = managed(c)
    // The caller of removeTechnician finds out whether any slot names this technician, and passes
    // the answer along.
    removeTechnician(world, technician, { hasSlots: slots(world).some(slot => slot.technicianId === technician.id) })
    return reply(c, {})
  })

  app.get(`${path}/:id/schedule`, c => reply(c, { rows: seen(c).schedule }))

  app.put(`${path}/:id/schedule`, async c => {
    setSchedule(managed(c), (await readBody(c)).rows)
    return reply(c, {})
  })

  // Copied before reversing, because reverse works in place and would turn the stored leaves
  // around on each request.
  app.get(`${path}/:id/leaves`, c => reply(c, [...seen(c).leaves].reverse()))

  app.post(`${path}/:id/leaves`, async c => reply(c, addLeave(world, managed(c), await readBody(c)), 201))

  // A cancelled leave stays in the technician's list with a new status, so it still appears when
  // leaves are read.
  app.delete(`${path}/:id/leaves/:leave`, c => {
    const leave =
      managed(c).leaves.find(one => String(one.id) === c.req.param('leave')) ??
      refuse(404, 'LEAVE_NOT_FOUND', 'الإجازة غير موجودة')
    leave.status = 'CANCELLED'
    return reply(c, {})
  })
}
