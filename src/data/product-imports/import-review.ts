import { type ApiClient, apiClient } from '@/core/http/api-client'
import { toCode, toNumber } from '@/core/read/read'
import { ListingReads } from '@/data/merchant/listings/listing-reads'
import { OrganizationReader } from '@/data/organizations/organization-reader'
import type { ImportJob, ImportRow } from './import-job'
import { ProductImportsRepository } from './product-imports-repository'

/** A part as a branch offers it or a file names it. */
interface Part {
  title: string
  numbers: readonly (string | null)[]
  condition: string
}

const partIn = (row: ImportRow): Part => ({
  title: row.productName,
  numbers: [row.partNumber],
  condition: row.condition,
})

/** The texts by which a part is known: its numbers, or without one its name. */
function marksOf({ title, numbers, condition }: Part) {
  const kind = toCode(condition) === 'USED' ? 'USED' : 'NEW'
  const known = numbers.map(toCode).filter(Boolean)
  return { numbers: known.map(number => `${kind} ${number}`), title: `${kind} ${toCode(title)}` }
}

/** Tells which parts are among `offered`. Different parts may share a name, so it counts only where a number is missing. */
function finderOf(offered: readonly Part[]) {
  const marks = offered.map(marksOf)
  const numbers = new Set(marks.flatMap(one => one.numbers))
  const titles = new Set(marks.map(one => one.title))
  const unnumbered = new Set(marks.filter(one => !one.numbers.length).map(one => one.title))
  return (part: Part) => {
    const own = marksOf(part)
    return own.numbers.some(one => numbers.has(one)) || (own.numbers.length ? unnumbered : titles).has(own.title)
  }
}

/** The price as it will be stored. "15.900" comes out as 15.9, where fifteen thousand were meant. */
export const priceIn = (row: ImportRow) => toNumber(row.price)

/** Hardly a part costs less, so thousands were written with a point. */
export const leastUsualPrice = 1000

export type ReviewedRow = ImportRow & { isThere: boolean; isCheap: boolean }

type BranchIds = readonly (string | null)[]

/** Of a job that names no branch, any may be meant. */
function isInBranchOf({ branchId, branchPublicId }: ImportJob) {
  const named = [branchId, branchPublicId].filter(Boolean)
  return (ids: BranchIds) => !named.length || ids.some(id => id && named.includes(id))
}

/** Looks at a file before its rows become listings, which nobody can take back at once. */
export class ImportReviewer {
  private readonly imports: ProductImportsRepository
  private readonly listings: ListingReads
  private readonly organizations: OrganizationReader

  constructor(api: ApiClient) {
    this.imports = new ProductImportsRepository(api)
    this.listings = new ListingReads(api)
    this.organizations = new OrganizationReader(api)
  }

  /** Only stores have a list of what they offer, and only some of their people may read it. */
  async review(jobId: string, { readsListings }: { readsListings: boolean }) {
    const job = await this.imports.getJob(jobId)
    const [rows, offered, branchName] = await Promise.all([
      this.imports.getRows(jobId),
      this.offeredIn(job, readsListings),
      this.branchNameOf(job),
    ])
    const isOffered = finderOf(offered)
    const reviewed = rows.map((row): ReviewedRow => {
      const price = priceIn(row)
      const isCheap = row.isValid && price !== null && price < leastUsualPrice
      return { ...row, isThere: row.isValid && isOffered(partIn(row)), isCheap }
    })
    return { job, branchName, rows: reviewed }
  }

  private async offeredIn(job: ImportJob, readsListings: boolean): Promise<Part[]> {
    const isThere = isInBranchOf(job)
    const listings = readsListings ? await this.listings.getMyListings({ forceRefresh: true }) : []
    const inBranch = listings.filter(one => isThere(one.branchScopeIds))
    if (!inBranch.length) return this.importedBefore(job)
    return inBranch
      .filter(one => !one.isArchived)
      .map(({ title, partNumber, sku, condition }) => ({ title, numbers: [partNumber, sku], condition }))
  }

  /** What the branch's earlier files have brought. */
  private async importedBefore(job: ImportJob) {
    const isThere = isInBranchOf(job)
    const done = (await this.imports.getJobs()).filter(
      one => one.id !== job.id && one.importedRows > 0 && isThere([one.branchId, one.branchPublicId]),
    )
    const rows: ImportRow[] = []
    for (let from = 0; from < done.length; from += 4)
      rows.push(...(await Promise.all(done.slice(from, from + 4).map(one => this.imports.getRows(one.id)))).flat())
    return rows.filter(row => row.isValid).map(partIn)
  }

  private async branchNameOf(job: ImportJob) {
    if (!job.branchId && !job.branchPublicId) return 'الفرع الذي رُفع له الملف'
    const organizations = await this.organizations.myOrganizations()
    const branches = (await Promise.all(organizations.map(one => this.organizations.branches(one.id)))).flat()
    const branch = branches.find(one => isInBranchOf(job)([one.id, one.publicId]))
    return branch?.branchName || `الفرع رقم ${job.branchId || job.branchPublicId}`
  }
}

export type ImportReview = Awaited<ReturnType<ImportReviewer['review']>>
export const importReviewer = new ImportReviewer(apiClient)
