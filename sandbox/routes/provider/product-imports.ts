import type { Hono } from 'hono'
import { refuse, reply, textOf } from '../../server/reply'
import { requireMember, signedIn } from '../../server/sessions'
import { nextId, perWorld, type World } from '../../server/world'

interface ImportRow {
  rowNumber: number
  status: 'VALID' | 'INVALID'
  errorSummary: string
  normalizedData: Record<string, string>
}

export interface ImportJob {
  publicId: string
  organizationId: number
  branchId: number
  originalFileName: string
  status: string
  rows: ImportRow[]
  importedRows: number
  skippedRows: number
  completedAt: string | null
}

export const importJobs = perWorld(() => [] as ImportJob[])

const importRights = ['merchant.products.import', 'merchant.products.manage']

export function productImportRoutes(app: Hono, world: World) {
  app.post('/product-imports/jobs/upload', async c => {
    const { person } = signedIn(world, c)
    const form = await c.req.parseBody()
    const organizationId = textOf(form.organizationId) || textOf(form.organizationPublicId)
    const organization = requireMember(world, person, organizationId, ...importRights)
    const branchId = textOf(form.branchId) || textOf(form.branchPublicId)
    const branch = organization.branches.find(one => String(one.id) === branchId || one.publicId === branchId)
    if (!branch) refuse(422, 'BRANCH_NOT_FOUND', 'الفرع المختار غير موجود')
    if (!(form.file instanceof File)) refuse(400, 'FILE_REQUIRED', 'اختر ملف المنتجات')
    if (!form.file.name.toLowerCase().endsWith('.csv')) refuse(415, 'UNSUPPORTED_FILE', 'أرسل الملف بصيغة CSV')

    const job: ImportJob = {
      publicId: `imp-${nextId(world)}`,
      organizationId: organization.id,
      branchId: branch.id,
      originalFileName: form.file.name,
      status: 'READY_TO_CONFIRM',
      rows: readRows(await form.file.text()),
      importedRows: 0,
      skippedRows: 0,
      completedAt: null,
    }
    if (!job.rows.length) refuse(422, 'EMPTY_FILE', 'لا توجد منتجات في الملف')
    importJobs(world).unshift(job)
    return reply(c, jobView(job), 201)
  })
}

function jobView({ rows, ...job }: ImportJob) {
  const validRows = rows.filter(row => row.status === 'VALID').length
  return { ...job, totalRows: rows.length, validRows, invalidRows: rows.length - validRows }
}

/** The first line names the columns: product_name, part_number, category, price_yer, stock_quantity and others. */
function readRows(text: string) {
  const [head = [], ...lines] = text
    .replace(/^\uFEFF/, '')
    .split(/\r?\n/)
    .filter(line => line.trim())
    .map(readCells)
  return lines.map((cells, index): ImportRow => {
    const data = Object.fromEntries(head.map((column, place) => [column, cells[place] ?? '']))
    const faults = [
      !data.product_name && 'اسم المنتج مفقود',
      !(Number(data.price_yer) > 0) && 'السعر غير صحيح',
      !/^\d+$/.test(data.stock_quantity ?? '') && 'الكمية غير صحيحة',
    ].filter(Boolean)
    return {
      rowNumber: index + 2,
      status: faults.length ? 'INVALID' : 'VALID',
      errorSummary: faults.join('، '),
      normalizedData: data,
    }
  })
}

/** Cells may stand in quotes, and then hold commas; a quote inside is written twice. */
const readCells = (line: string) =>
  [...line.matchAll(/(?:^|,)(?:"((?:[^"]|"")*)"|([^,]*))/g)].map(([, quoted, plain]) =>
    (quoted?.replaceAll('""', '"') ?? plain ?? '').trim(),
  )
