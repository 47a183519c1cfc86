/*
 * Shows the workshop's dashboard and branches, and changes a branch's active state, settings and
 * opening hours. The three changes share one lookup that asks for the manage right on the branch
 * in the path, and then hand over the body or a field of it to be stored.
 */
import type { Context, Hono } from 'hono'
import { setBranchHours } from '../../records/organizations/branches'
import { changeSettings, setBranchActive } from '../../records/workshop/branch-settings'
import { inWorkshop } from '../../server/access'
import { readBody, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { dashboardView } from '../../views/workshop/dashboard'
import { workshopBranchView } from '../../views/workshop/operations'

/**
 * An unlisted period name finds nothing here, and the dashboard then uses 30 days.
 */
const daysOfPeriod: Record<string, number> = { day: 1, week: 7, month: 30 }

export function operationRoutes(app: Hono, world: World) {
  const asManager = (c: Context) => inWorkshop(world, c, 'workshop.branches.manage')
  const managedBranch = (c: Context) => asManager(c).branch(c.req.param('id'), 'manage')

  app.get('/workshop/dashboard', c => {
    const rights = ['workshop.services.manage', 'workshop.bookings.manage', 'workshop.service_orders.manage']
    const access = inWorkshop(world, c, ...rights)
    const { branchId, period = 'month' } = c.req.query()
    // The active test applies when no branch is named; one named in the query is not tested for it
    // here.
    const branches = branchId ? [access.branch(branchId)] : access.branches.filter(branch => branch.isActive)
    return reply(c, dashboardView(world, access, branches, daysOfPeriod[period] ?? 30))
  })

  app.get('/workshop/branches', c => {
    const { branches, organization } = inWorkshop(world, c)
    // The query must say exactly true; 1 or TRUE leaves inactive branches out.
    const wanted = branches.filter(branch => branch.isActive || c.req.query('includeInactive') === 'true')
    return reply(
      c,
      wanted.map(branch => workshopBranchView(world, organization, branch)),
    )
  })

  app.patch('/workshop/branches/:id/status', async c => {
    // Arguments are evaluated in order, so the rights are settled before the body is read.
    setBranchActive(world, asManager(c).organization, managedBranch(c), (await readBody(c)).isActive)
    return reply(c, {})
  })

  app.put('/workshop/branches/:id/settings', async c => {
    changeSettings(world, managedBranch(c), await readBody(c))
    return reply(c, {})
  })

  app.put('/workshop/branches/:id/hours', async c => {
    setBranchHours(managedBranch(c), (await readBody(c)).rows)
    return reply(c, {})
  })
}
