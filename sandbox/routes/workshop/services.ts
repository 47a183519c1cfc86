/*
 * Registers the HTTP routes for workshop services on the Hono app and leaves the record keeping to
 * records/workshop/services. A request first passes inWorkshop, which yields the access object
 * that the later steps use to find services, check branches and shape the view; the two catalogue
 * lists skip this and answer from constants. Changes to an existing service also go through
 * managedService, which ties the permission to the service's branch.
 */
import type { Context, Hono } from 'hono'
import {
  addService,
  changeService,
  isOfferedAt,
  removeService,
  serviceCatalog,
  serviceName,
  servicesSeenBy,
  serviceWithId,
  specialties,
} from '../../records/workshop/services'
import { slots } from '../../records/workshop/slots'
import { forbid, inWorkshop } from '../../server/access'
import { readBody, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { named, serviceView } from '../../views/workshop/operations'

export function serviceRoutes(app: Hono, world: World) {
  const asManager = (c: Context) => inWorkshop(world, c, 'workshop.services.manage')
  // Looks the service up by the id in the path, then compares its branch with those the caller
  // manages, so the permission alone is not enough to change it.
  function managedService(c: Context) {
    const access = asManager(c)
    const service = serviceWithId(world, access, c.req.param('id'))
    return access.manages(service.branchId) ? service : forbid()
  }

  app.get('/workshop-specialties', c => reply(c, specialties.map(named)))
  app.get('/workshop/service-catalog', c => reply(c, serviceCatalog.map(named)))

  app.get('/workshop/services', c => {
    const access = inWorkshop(world, c)
    const { branchId, status, q = '' } = c.req.query()
    // A filter that is not given lets every service through; q is matched case-sensitively within
    // the name and description joined by a space.
    const found = servicesSeenBy(world, access).filter(
      one =>
        (!branchId || isOfferedAt(one, access.branch(branchId).id)) &&
        (!status || one.status === status) &&
        `${serviceName(one)} ${one.description}`.includes(q),
    )
    return reply(
      c,
      found.map(one => serviceView(access.organization, one)),
    )
  })

  app.post('/workshop/services', async c => {
    const access = asManager(c)
    return reply(c, serviceView(access.organization, addService(world, access, await readBody(c))), 201)
  })

  app.patch('/workshop/services/:id', async c => {
    // Arguments run from left to right, so the permission and branch checks come before the body
    // is read.
    changeService(asManager(c), managedService(c), await readBody(c))
    return reply(c, {})
  })

  app.delete('/workshop/services/:id', c => {
    const service = managedService(c)
    // Slots of the whole world count here, not just those the caller can see.
    removeService(world, service, { hasSlots: slots(world).some(slot => slot.serviceId === service.id) })
    return reply(c, {})
  })

  app.post('/workshop/services/:id/restore', c => {
    managedService(c).status = 'ACTIVE'
    return reply(c, {})
  })
}
