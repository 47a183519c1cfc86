import type { Hono } from 'hono'
import { type ImportJob, openImport } from '../../records/listings/imports'
import { inNamedOrOwn } from '../../server/access'
import { refuse, reply, textOf } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import type { World } from '../../server/world'

const importRights = ['merchant.products.import', 'merchant.products.manage']

export function productImportRoutes(app: Hono, world: World) {
  app.post('/product-imports/jobs/upload', async c => {
    signedIn(world, c)
    const form = await c.req.parseBody()
    const organizationId = textOf(form.organizationId) || textOf(form.organizationPublicId)
    const { organization } = inNamedOrOwn(world, c, organizationId, ...importRights)
    const branchId = textOf(form.branchId) || textOf(form.branchPublicId)
    const branch = organization.branches.find(one => String(one.id) === branchId || one.publicId === branchId)
    if (!branch) refuse(422, 'BRANCH_NOT_FOUND', 'الفرع المختار غير موجود')
    if (!(form.file instanceof File)) refuse(400, 'FILE_REQUIRED', 'اختر ملف المنتجات')
    if (!form.file.name.toLowerCase().endsWith('.csv')) refuse(415, 'UNSUPPORTED_FILE', 'أرسل الملف بصيغة CSV')

    const at = { organizationId: organization.id, branchId: branch.id }
    const job = openImport(world, at, form.file.name, await form.file.text())
    return reply(c, jobView(job), 201)
  })
}

function jobView({ rows, ...job }: ImportJob) {
  const validRows = rows.filter(row => row.status === 'VALID').length
  return { ...job, totalRows: rows.length, validRows, invalidRows: rows.length - validRows }
}
