/*
 * Serves an organization's team: listing, inviting, changing rights and branches, setting a status
 * and removing. Every route builds an access first, as viewer or as manager, and the records
 * functions use that access to decide which employees it reaches. The changing routes find their
 * employee through employeeManagedBy and not in the full list.
 */
import type { Context, Hono } from 'hono'
import {
  changeAccess,
  employeeManagedBy,
  employeesSeenBy,
  inviteEmployee,
  removeMember,
  setMemberStatus,
} from '../../records/organizations/members'
import '../../seed/providers/long-team'
import { offeredRights } from '../../seed/providers/member-rights'
import { inOrganization } from '../../server/access'
import { readBody, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { memberViews } from '../../views/member'

const teamRights = ['merchant.employees.manage', 'workshop.employees.manage', 'warehouse.employees.manage']
const path = '/organizations/:org/employees'

export function employeeRoutes(app: Hono, world: World) {
  // Viewing takes the team rights as well as the view right, so managers can be admitted without
  // holding merchant.team.view.
  const asViewer = (c: Context) => inOrganization(world, c, c.req.param('org'), 'merchant.team.view', ...teamRights)
  const asManager = (c: Context) => inOrganization(world, c, c.req.param('org'), ...teamRights)

  app.get(path, c => {
    const access = asViewer(c)
    return reply(c, memberViews(world, access.organization, employeesSeenBy(access)))
  })

  app.get(`${path}/available-permissions`, c => {
    // The codes on offer depend on the organization's type, not on what the viewer holds.
    const offered = offeredRights[asViewer(c).organization.type]
    return reply(
      c,
      offered.map(code => ({ code })),
    )
  })

  app.post(path, async c => {
    const access = asManager(c)
    const member = inviteEmployee(world, access, await readBody(c, { displayName: 'أدخل اسم الموظف' }))
    // memberViews works on lists, so the new member is wrapped in one and the first view taken
    // out.
    return reply(c, memberViews(world, access.organization, [member])[0], 201)
  })

  // Both paths and both methods share this handler: changeAccess receives the whole body, whether
  // it speaks of permissions or of branches.
  app.on(['PUT', 'PATCH'], [`${path}/:id/permissions`, `${path}/:id/branch-access`], async c => {
    const access = asManager(c)
    changeAccess(world, access, employeeManagedBy(access, c.req.param('id') ?? ''), await readBody(c))
    return reply(c, {})
  })

  app.patch(`${path}/:id/status`, async c => {
    setMemberStatus(world, employeeManagedBy(asManager(c), c.req.param('id')), (await readBody(c)).status)
    return reply(c, {})
  })

  app.delete(`${path}/:id`, c => {
    const access = asManager(c)
    removeMember(world, access.organization, employeeManagedBy(access, c.req.param('id')))
    return reply(c, {})
  })
}
