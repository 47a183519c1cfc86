import '../../seed/providers/long-applications'
import type { Hono } from 'hono'
import { decideVerification, verifications, verificationWithId } from '../../records/organizations/verifications'
import { organizations } from '../../seed/providers/organizations'
import { inOffice } from '../../server/access'
import { readBody, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { verificationDetail, verificationRow } from '../../views/admin/verification'

const verdicts = [
  ['approve', 'APPROVED'],
  ['reject', 'REJECTED'],
  ['require-documents', 'DOCUMENTS_REQUIRED'],
  ['suspend', 'SUSPENDED'],
] as const

export function verificationAdminRoutes(app: Hono, world: World) {
  app.get('/admin/verifications', c => {
    inOffice(world, c, 'view_admin_panel')
    const byId = new Map(organizations(world).map(one => [one.id, one]))
    const rows = verifications(world).flatMap(request => {
      const organization = byId.get(request.organizationId)
      return organization ? verificationRow(world, request, organization) : []
    })
    return reply(c, rows)
  })

  app.get('/admin/verifications/:id', c => {
    inOffice(world, c, 'review_verifications')
    const { request, organization } = verificationWithId(world, c.req.param('id'))
    return reply(c, verificationDetail(world, request, organization))
  })

  for (const [action, verdict] of verdicts) {
    app.post(`/admin/verifications/:id/${action}`, async c => {
      const by = inOffice(world, c, 'review_verifications')
      const { request } = verificationWithId(world, c.req.param('id'))
      decideVerification(world, request, verdict, by, textOf((await readBody(c)).notes))
      return reply(c, {})
    })
  }
}
