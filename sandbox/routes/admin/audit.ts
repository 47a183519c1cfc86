/*
 * Serves the audit log in different cuts, plus a checkpoint that reports its present length. The
 * reading routes check the caller first, then hand a test for entries to one shared helper, which
 * filters, cuts and renders. The log itself is not changed here.
 */
import type { Context, Hono } from 'hono'
import { type AuditEntry, auditLog } from '../../records/audit/audit'
import { employeeSeenBy } from '../../records/organizations/members'
import { inOffice, inOrganization } from '../../server/access'
import { numberIn, reply } from '../../server/reply'
import type { World } from '../../server/world'
import { auditView } from '../../views/audit'

const teamRights = ['merchant.employees.manage', 'workshop.employees.manage', 'warehouse.employees.manage']

/** The whole log for the office, an organisation's part for its owner, and an employee's for whoever leads the team. */
export function auditRoutes(app: Hono, world: World) {
  const entries = (c: Context, test: (entry: AuditEntry) => boolean) => {
    // Filtering comes before the cut, so the limit counts matching entries. "take" wins over
    // "limit"; with neither sent, the whole match is returned.
    const wanted = auditLog(world)
      .filter(test)
      .slice(0, numberIn(c, 'take') ?? numberIn(c, 'limit'))
    return reply(
      c,
      wanted.map(entry => auditView(world, entry)),
    )
  }

  app.get('/admin/audit-logs', c => {
    inOffice(world, c, 'view_audit_logs', 'view_reports')
    return entries(c, () => true)
  })

  app.post('/admin/audit-logs/integrity-checkpoint', c => {
    inOffice(world, c, 'view_audit_logs', 'manage_settings')
    return reply(c, { entries: auditLog(world).length, createdAt: world.now().toISOString() }, 201)
  })

  app.get('/organizations/:id/audit-logs', c => {
    const { organization } = inOrganization(world, c, c.req.param('id'), 'view_audit_logs')
    return entries(c, entry => entry.organizationId === organization.id)
  })

  app.get('/organizations/:id/employees/:member/activity', c => {
    const access = inOrganization(world, c, c.req.param('id'), ...teamRights)
    // The member is looked up through the caller's own access, and the organisation is tested
    // again below, so the same person's entries from another organisation stay out.
    const { personId } = employeeSeenBy(access, c.req.param('member'))
    return entries(c, entry => entry.organizationId === access.organization.id && entry.personId === personId)
  })
}
