/*
 * Takes an organization's verification requests, shows them and adds documents to them. Access is
 * checked against an organization in each route: the first takes its id from the path, the other
 * two reach it through the request they name.
 */
import type { Context, Hono } from 'hono'
import { addDocument, submitVerification, verificationWithId } from '../../records/organizations/verifications'
import { inOrganization } from '../../server/access'
import { readBody, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { verificationView } from '../../views/verification'

export function verificationRoutes(app: Hono, world: World) {
  const asManager = (c: Context, organizationId: unknown) =>
    inOrganization(world, c, organizationId, 'merchant.settings.manage', 'workshop.profile.manage')

  // The path names just the request, so the request is looked up first and its own organizationId
  // is what asManager checks. Handlers should take the request from here, not look it up
  // themselves, or that check is lost.
  const ownRequest = (c: Context) => {
    const { request } = verificationWithId(world, c.req.param('id'))
    return { request, person: asManager(c, request.organizationId).person }
  }

  app.post('/organizations/:id/verification-requests', async c => {
    const { organization, person } = asManager(c, c.req.param('id'))
    const request = submitVerification(world, organization, person, textOf((await readBody(c)).notes))
    return reply(c, verificationView(world, request), 201)
  })

  app.get('/verification-requests/:id', c => reply(c, verificationView(world, ownRequest(c).request)))

  app.post('/verification-requests/:id/documents', async c => {
    // Access is settled before the body is read.
    const { request, person } = ownRequest(c)
    const { documentType, fileName, fileUrl, notes } = await readBody(c, {
      documentType: 'اختر نوع المستند',
      fileName: 'اسم الملف مطلوب',
      fileUrl: 'أرفق الملف',
    })
    const { id } = addDocument(world, request, person, { documentType, fileName, fileUrl, notes: textOf(notes) })
    return reply(c, { id }, 201)
  })
}
