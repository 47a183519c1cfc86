/*
 * Serves product imports in two forms: uploading a CSV file, which opens a job with rows to
 * inspect and confirm, and the merchant path, which registers a job by file name alone. Jobs live
 * in world and carry their organization and branch, and those two decide who may see or confirm
 * them. jobView shapes a job for the first set of paths and storeJobView for the merchant ones.
 */
import type { Context, Hono } from 'hono'
import { confirmImport, type ImportJob, importJobs, openImport, registerImport } from '../../records/listings/imports'
import { membershipsOf } from '../../seed/providers/organizations'
import { type Access, inNamedOrOwn, inOrganization } from '../../server/access'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import { isAdmin, signedIn } from '../../server/sessions'
import type { World } from '../../server/world'

const importRights = [
  'merchant.products.import',
  'merchant.products.manage',
  'workshop.inventory.manage',
  'warehouse.inventory.manage',
]

export function productImportRoutes(app: Hono, world: World) {
  app.post('/product-imports/jobs/upload', async c => {
    signedIn(world, c)
    const form = await c.req.parseBody()
    // The form may name the organization by number or by public id. textOf gives text for either
    // field, and an empty first one falls through to the second.
    const organizationId = textOf(form.organizationId) || textOf(form.organizationPublicId)
    const { organization } = inNamedOrOwn(world, c, organizationId, ...importRights)
    const branchId = textOf(form.branchId) || textOf(form.branchPublicId)
    const branch = organization.branches.find(one => String(one.id) === branchId || one.publicId === branchId)
    if (!branch) refuse(422, 'BRANCH_NOT_FOUND', 'الفرع المختار غير موجود')
    if (!(form.file instanceof File)) refuse(400, 'FILE_REQUIRED', 'اختر ملف المنتجات')
    // The name is lowercased first, so Items.CSV is accepted too.
    if (!form.file.name.toLowerCase().endsWith('.csv')) refuse(415, 'UNSUPPORTED_FILE', 'أرسل الملف بصيغة CSV')

    const at = { organizationId: organization.id, branchId: branch.id }
    const job = openImport(world, at, form.file.name, await form.file.text())
    return reply(c, jobView(job), 201)
  })

  // Belonging to the organization is not enough: a member limited to some branches sees only the
  // jobs of those.
  const jobsOf = (access: Access) =>
    importJobs(world).filter(job => job.organizationId === access.organization.id && access.sees(job.branchId))

  function jobIn(c: Context, need: 'view' | 'manage' = 'view') {
    signedIn(world, c)
    // The job is found first, in the whole market, because the path does not say which
    // organization it belongs to. The checks below then use the job's own organization and branch.
    const job =
      importJobs(world).find(one => [String(one.id), one.publicId].includes(c.req.param('id') ?? '')) ??
      refuse(404, 'IMPORT_NOT_FOUND', 'مهمة الاستيراد غير موجودة')
    // Viewing names no particular right, while manage asks for the import rights. The branch is
    // checked after that with the same need.
    const access = inOrganization(world, c, job.organizationId, ...(need === 'manage' ? importRights : []))
    access.branch(job.branchId, need)
    return { job, access }
  }

  app.get('/product-imports/jobs', c => {
    const { person } = signedIn(world, c)
    const own = membershipsOf(world, person.id).flatMap(one => jobsOf(inOrganization(world, c, one.organization.id)))
    // An administrator gets every job, and anyone else those gathered from their own memberships.
    return reply(c, (isAdmin(person) ? importJobs(world) : own).map(jobView))
  })

  app.get('/product-imports/jobs/:id', c => reply(c, jobView(jobIn(c).job)))

  app.get('/product-imports/jobs/:id/rows', c => reply(c, jobIn(c).job.rows))

  app.post('/product-imports/jobs/:id/confirm', c => {
    const { job, access } = jobIn(c, 'manage')
    confirmImport(world, job, { as: 'MERCHANT', by: access.person })
    return reply(c, jobView(job))
  })

  app.get('/merchant/organizations/:org/import-jobs', c =>
    reply(c, jobsOf(inOrganization(world, c, c.req.param('org'), 'merchant.products.view')).map(storeJobView)),
  )

  app.post('/merchant/organizations/:org/import-jobs', async c => {
    const access = inOrganization(world, c, c.req.param('org'), ...importRights)
    const { fileName } = await readBody(c, { fileName: 'اسم الملف مطلوب' })
    // The body names no branch, so the job goes to the first one this access has.
    const at = { organizationId: access.organization.id, branchId: access.branch(access.branches[0]?.id).id }
    return reply(c, storeJobView(registerImport(world, at, fileName)), 201)
  })
}

function storeJobView(job: ImportJob) {
  // Takes its counts from jobView, so both forms of a job always agree on which rows are valid.
  const { totalRows, validRows, invalidRows } = jobView(job)
  return {
    id: job.id,
    status: job.status === 'READY_TO_CONFIRM' ? 'READY_TO_IMPORT' : job.status,
    file_name: job.originalFileName,
    total_rows: totalRows,
    valid_rows: validRows,
    error_rows: invalidRows,
  }
}

/**
 * The rows are split off and only counted, which keeps them out of the reply; they have a path of
 * their own.
 */
function jobView({ rows, ...job }: ImportJob) {
  const validRows = rows.filter(row => row.status === 'VALID').length
  // Any status other than VALID counts as invalid: 10 rows with 8 VALID give 2 invalid.
  const counts = { totalRows: rows.length, validRows, invalidRows: rows.length - validRows }
  return { ...job, branchPublicId: `br-${job.branchId}`, ...counts }
}
