/*
 * Serves an organization's branches, their closures, hours and location, under the organization's
 * own path and under the shorter merchant paths. Each handler first obtains an access, takes the
 * branch from it with the view or manage need, and only then passes the change to the records
 * functions. Making a branch the head office has a stricter rule of its own, kept by
 * requireAllBranches.
 */
import type { Context, Hono } from 'hono'
import {
  addBranch,
  changeBranch,
  headOfficeOf,
  setBranchClosure,
  setBranchHours,
} from '../../records/organizations/branches'
import { type Access, inOrganization, inStore } from '../../server/access'
import { readBody, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { branchView, branchWithFigures } from '../../views/organization'

const branchRights = ['merchant.branches.manage', 'workshop.branches.manage', 'warehouse.employees.manage']

export function branchRoutes(app: Hono, world: World) {
  // Names no right, so it suits the reading routes; the changing ones go through asManager.
  const asMember = (c: Context) => inOrganization(world, c, c.req.param('org'))
  const asManager = (c: Context) => inOrganization(world, c, c.req.param('org'), ...branchRights)
  const managedBranch = (c: Context) => asManager(c).branch(c.req.param('id'), 'manage')
  // For paths that name no branch. The head office still goes through access.branch, so a member
  // limited to other branches gets no way round that limit.
  const headOffice = (access: Access, need: 'view' | 'manage') =>
    access.branch(headOfficeOf(access.organization)?.id, need)

  app.get('/organizations/:org/branches', c =>
    reply(
      c,
      asMember(c).branches.map(one => branchView(world, one)),
    ),
  )

  app.get('/organizations/:org/branches/:id', c => {
    const access = asMember(c)
    return reply(c, branchWithFigures(world, access.organization, access.branch(c.req.param('id'))))
  })

  app.post('/organizations/:org/branches', async c => {
    const access = asManager(c)
    const sent = await readBody(c)
    // This has to come before addBranch, so that a refusal leaves no new branch behind.
    if (sent.isHeadOffice === true) requireAllBranches(access)
    const branch = addBranch(world, access.organization, sent)
    // A member limited to listed branches gets the new one added to the list, or they could not
    // manage the branch they just made. Without a list there is nothing to extend, and the
    // optional chaining skips the push.
    access.member?.branches?.push({ branchId: branch.id, canManage: true })
    return reply(c, branchView(world, branch), 201)
  })

  app.patch('/organizations/:org/branches/:id', async c => {
    const access = asManager(c)
    const branch = managedBranch(c)
    const sent = await readBody(c)
    // Sending the flag again for the branch that is already head office changes nothing, so a
    // limited manager may still save its other fields.
    if (sent.isHeadOffice === true && !branch.isHeadOffice) requireAllBranches(access)
    return reply(c, branchView(world, changeBranch(world, access.organization, branch, sent)))
  })

  app.patch('/organizations/:org/branches/:id/closure', async c => {
    setBranchClosure(managedBranch(c), await readBody(c))
    return reply(c, {})
  })

  app.put('/organizations/:org/branches/:id/business-hours', async c => {
    setBranchHours(managedBranch(c), (await readBody(c)).items)
    return reply(c, {})
  })

  app.put('/organizations/:org/business-hours', async c => {
    setBranchHours(headOffice(asManager(c), 'manage'), (await readBody(c)).items)
    return reply(c, {})
  })

  app.get('/merchant/branches', c =>
    reply(
      c,
      inStore(world, c).branches.map(one => branchView(world, one)),
    ),
  )

  app.patch('/merchant/branches/:id/location', async c => {
    const access = inStore(world, c, 'merchant.branches.manage')
    const branch = access.branch(c.req.param('id'), 'manage')
    return reply(c, branchView(world, changeBranch(world, access.organization, branch, await readLocation(c))))
  })

  app.get('/merchant/store/location', c => reply(c, branchView(world, headOffice(inStore(world, c), 'view'))))

  app.patch('/merchant/store/location', async c => {
    const access = inStore(world, c, 'merchant.settings.manage')
    const branch = headOffice(access, 'manage')
    return reply(c, branchView(world, changeBranch(world, access.organization, branch, await readLocation(c))))
  })
}

function requireAllBranches({ member }: Access) {
  // A branches list on the member means access to those branches only, even if it names all of
  // them. No list, or no member at all, passes.
  if (member?.branches) refuse(403, 'BRANCH_FORBIDDEN', 'تعيين الفرع الرئيسي يحتاج صلاحية على جميع الفروع.')
}

async function readLocation(c: Context) {
  const sent = await readBody(c, { addressLine1: 'أدخل وصف الموقع' })
  const fields = ['addressLine1', 'latitude', 'longitude', 'cityId', 'districtId', 'areaId']
  // Keeps only the location fields. Without this, a body with isHeadOffice would reach
  // changeBranch from routes that do not call requireAllBranches. Optional fields that were not
  // sent stay absent.
  return Object.fromEntries(Object.entries(sent).filter(([field]) => fields.includes(field)))
}
