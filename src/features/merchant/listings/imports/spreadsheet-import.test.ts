import { expect, test } from 'vitest'
import { ImportReviewer } from '@/data/product-imports/import-review'
import { ProductImportsRepository } from '@/data/product-imports/product-imports-repository'
import { StoreImportJobsRepository } from '@/data/product-imports/store-import-jobs-repository'
import { signedInAs } from '@/data/sandbox.fixture'
import { importFailure, importSpreadsheet, readSpreadsheet } from './spreadsheet-import'

const csv = 'product_name,price_yer,stock_quantity\nسير,7500,4\n,0,2'
const file = { name: 'parts.csv', type: 'text/csv', bytes: new TextEncoder().encode(csv) }

async function previewed() {
  const client = await signedInAs('merchantOwner')
  const imports = new ProductImportsRepository(client.api)
  const review = (id: string) => new ImportReviewer(client.api).review(id, { readsListings: true })
  const { job, rows } = await readSpreadsheet(imports, review, { file, branchId: '111', storeId: 'org-11' })
  const path = `/product-imports/jobs/${job.id}/confirm`
  return { ...client, rows, path, confirm: () => importSpreadsheet(imports, job.id) }
}

test('a bad row is named, and counted once among those left out', async () => {
  const { rows, confirm } = await previewed()
  expect(rows[1]).toMatchObject({ rowNumber: '3', isValid: false, errorSummary: 'اسم المنتج مفقود، السعر غير صحيح' })
  expect((await confirm()).message).toBe('تم استيراد 1 منتج بنجاح، وتم تجاهل 1 صف غير صالح أو مكرر')
})

test('after a 504 the job is read, and not confirmed again', async () => {
  const { control, path, confirm, sent } = await previewed()
  await control({ failAfterWrite: { path, status: 504 } })
  expect((await confirm()).job.importedRows).toBe(1)
  expect(sent.filter(call => call.path === path)).toHaveLength(1)
})

test.each([
  [502, 'ربما بدأ الاستيراد'],
  [422, 'الخطة لا تسمح'],
])('a confirmation that fails with %i and imports nothing', async (status, message) => {
  const { control, path, confirm } = await previewed()
  await control({ fail: { path, status, body: { message: 'الخطة لا تسمح' } } })
  const said = await confirm().catch(error => importFailure(error.message, error))
  expect(said).toContain(message)
})

test.each([
  ['for another branch', { branchId: '112' }],
  ['with other rows', { file: { ...file, bytes: new TextEncoder().encode(`${csv}\nفلتر,900,3`) } }],
])("a colleague's file of the same name %s is not taken for one that never arrived", async (_, own) => {
  const { api, openTab, control } = await signedInAs('merchantOwner')
  const upload = { file, branchId: 'br-111', organizationId: '11' }
  const path = '/product-imports/jobs/upload'
  await control({ fail: { path, status: 504 } })
  const waitOut = async () => {
    await new ProductImportsRepository(openTab().api).upload({ ...upload, ...own })
    return 'confirmed' as const
  }
  const job = await api.once(() => new ProductImportsRepository(api).upload(upload), { waitOut })
  expect(job).toMatchObject({ branchId: '111', totalRows: 2 })
})

test('a store registers a job by name and runs one that is ready; who may only look cannot', async () => {
  const jobs = new StoreImportJobsRepository((await signedInAs('merchantOwner')).api)
  await jobs.createImportJob({ fileName: ' new.csv ', fileUrl: ' ' })
  const [named, ready] = await jobs.getImportJobs()
  expect(named?.fileName).toBe('new.csv')
  expect(ready).toMatchObject({ id: '2', status: 'READY_TO_IMPORT', validRows: 1, invalidRows: 1 })
  await jobs.executeImportJob('2')
  expect((await jobs.getImportJobs())[1]?.isCompleted).toBe(true)

  const viewer = new StoreImportJobsRepository((await signedInAs('merchantViewer')).api)
  await expect(viewer.executeImportJob('2')).rejects.toMatchObject({ statusCode: 403 })
})
