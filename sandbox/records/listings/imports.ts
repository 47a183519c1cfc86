/*
 * Turns CSV text into checked rows, keeps them in a job, and on confirmation makes listings of the
 * valid ones. Jobs live in one list per world, which also starts with two samples. A job has to be
 * registered with rows before it can be confirmed, and it can be completed once. Faulty rows stay
 * in the job with their faults, so they can be shown and counted as skipped.
 */
import { categories } from '../../seed/catalog/categories'
import { products } from '../../seed/catalog/products'
import { refuse } from '../../server/reply'
import { nextId, perWorld, type World } from '../../server/world'
import { type Act, timeOf } from '../trade'
import { createProduct } from './catalog'
import { createListing } from './listings'

/**
 * normalizedData holds the trimmed cell texts under their column names; numbers stay text here.
 */
interface ImportRow {
  rowNumber: number
  status: 'VALID' | 'INVALID'
  errorSummary: string
  normalizedData: Record<string, string>
}

/**
 * UPLOADED means that there are no rows, READY_TO_CONFIRM that there are some, valid or not. Once
 * completed, importedRows and skippedRows add up to the number of rows.
 */
export interface ImportJob {
  id: number
  publicId: string
  organizationId: number
  branchId: number
  originalFileName: string
  status: 'UPLOADED' | 'READY_TO_CONFIRM' | 'COMPLETED'
  rows: ImportRow[]
  importedRows: number
  skippedRows: number
  createdAt: string
  completedAt: string | null
}

/** The newest first. */
export const importJobs = perWorld((world): ImportJob[] => {
  const at = { organizationId: 11, branchId: 111 }
  const head = 'product_name,part_number,category,condition_type,price_yer,stock_quantity'
  // The second row has no price, so it is INVALID: confirming this job imports one row and skips
  // one.
  const waiting = readRows(`${head}\nسير مروحة هايلكس,90916-02640,,NEW,7500,14\nغطاء رديتر,16401-20353,,NEW,,6`)
  const done = readRows(`${head}\nفلتر زيت تويوتا,90915-YZZE1,,NEW,3500,40`)
  // Written newest first by hand, since these jobs don't pass through registerImport.
  return [
    newJob(world, 2, at, 'سيور-وأغطية.csv', waiting),
    { ...newJob(world, 1, at, 'فلاتر.csv', done), status: 'COMPLETED', importedRows: 1, completedAt: timeOf(world) },
  ]
})

type Place = Pick<ImportJob, 'organizationId' | 'branchId'>

const newJob = (world: World, id: number, at: Place, originalFileName: string, rows: ImportRow[]): ImportJob => ({
  id,
  publicId: `imp-${id}`,
  ...at,
  originalFileName,
  status: rows.length ? 'READY_TO_CONFIRM' : 'UPLOADED',
  rows,
  importedRows: 0,
  skippedRows: 0,
  createdAt: timeOf(world),
  completedAt: null,
})

/** A job for a file that was only named has no rows. */
export function registerImport(world: World, at: Place, fileName: string, rows: ImportRow[] = []) {
  const job = newJob(world, nextId(world), at, fileName, rows)
  // Put at the front to keep the list newest first.
  importJobs(world).unshift(job)
  return job
}

/** Checks the rows of a CSV text; nothing is listed until the job is confirmed. */
export function openImport(world: World, at: Place, fileName: string, csv: string) {
  const rows = readRows(csv)
  // A file with nothing but its header ends here too, so no job is registered for it.
  if (!rows.length) refuse(422, 'EMPTY_FILE', 'لا توجد منتجات في الملف')
  return registerImport(world, at, fileName, rows)
}

/** Every valid row becomes a draft listing, of the catalogue's product with its part number or of a new one. */
export function confirmImport(world: World, job: ImportJob, act: Act) {
  if (job.status === 'UPLOADED') refuse(422, 'EMPTY_FILE', 'لا توجد منتجات في الملف')
  if (job.status !== 'READY_TO_CONFIRM') refuse(409, 'ALREADY_IMPORTED', 'تم استيراد هذا الملف مسبقًا')
  const { organizationId, branchId } = job
  const valid = job.rows.filter(row => row.status === 'VALID')
  for (const { normalizedData: row } of valid) {
    const { product_name: title, part_number: number } = row
    // An unknown or empty category name falls back to the first category.
    const category = categories(world).find(one => one.nameAr === row.category) ?? categories(world)[0]
    // The part number may equal a product's sku or its oemNumber. An empty number must match
    // nothing, or rows without one would share the first product that lacks an oemNumber. The
    // search runs anew for each row, so a second row with the same new number finds the product
    // that the first one made.
    const product =
      [...products(world).values()].find(one => number && [one.sku, one.oemNumber].includes(number)) ??
      createProduct(world, { nameAr: title, categoryId: category?.id, oemNumber: number })
    // USED counts in any letter case; any other text, or none, becomes NEW.
    const condition = row.condition_type?.toUpperCase() === 'USED' ? 'USED' : 'NEW'
    const offer = {
      productId: product.id,
      title,
      condition,
      unitPrice: row.price_yer,
      availableQuantity: row.stock_quantity,
    }
    createListing(world, { organizationId, branchId }, offer, act)
  }
  // Set after the loop; from here on a second confirmation is refused with ALREADY_IMPORTED.
  job.status = 'COMPLETED'
  job.importedRows = valid.length
  job.skippedRows = job.rows.length - valid.length
  job.completedAt = timeOf(world)
}

/**
 * These must stay at the front of `columns`, because readRows cuts that many off to name the
 * optional ones in its refusal.
 */
const neededColumns = ['product_name', 'price_yer', 'stock_quantity']
const columns = [...neededColumns, 'part_number', 'category', 'condition_type']

/** The first line names the columns, in any order. */
function readRows(text: string) {
  // The byte order mark has to go first, or a quoted first cell would not begin with its quote.
  // Lines are split before cells are read, so a quoted cell cannot span two lines.
  const [head = [], ...lines] = text
    .replace(/^\uFEFF/, '')
    .split(/\r?\n/)
    .filter(line => line.trim())
    .map(readCells)
  const isSound = head.every(name => columns.includes(name)) && neededColumns.every(name => head.includes(name))
  // An empty text has no header and passes with no rows; openImport then refuses it as an empty
  // file.
  if (head.length && !isSound) {
    const [needed, others] = [neededColumns, columns.slice(neededColumns.length)].map(names => names.join('، '))
    refuse(422, 'UNKNOWN_COLUMNS', `سمّ الأعمدة في السطر الأول هكذا: ${needed}، وإن شئت: ${others}`)
  }
  return lines.map((cells, index): ImportRow => {
    // A row that is too short gets empty texts for its last columns, and surplus cells are
    // ignored.
    const data = Object.fromEntries(head.map((column, place) => [column, cells[place] ?? '']))
    // An empty price counts as 0 and fails. The quantity takes digits alone: "0" passes, while
    // "-1", "2.5" and an empty cell fail.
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
  [...`,${line}`.matchAll(/,(?:"((?:[^"]|"")*)"|([^,]*))/g)].map(([, quoted, plain]) =>
    (quoted?.replaceAll('""', '"') ?? plain ?? '').trim(),
  )
