import { type ApiClient, apiClient } from '@/core/http/api-client'
import { toCode, toNumber } from '@/core/read/read'
import { searchTextOf } from '@/core/search/row-search'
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

/** The same in any digits, and with or without dashes and blanks. */
const plain = (text: string | null) => searchTextOf([text]).replaceAll(' ', '')

/** The texts by which a part is known: its numbers, or without one its name. A dash or "لا يوجد" is no number. */
function marksOf({ title, numbers, condition }: Part) {
  const kind = toCode(condition) === 'USED' ? 'USED' : 'NEW'
  const known = numbers.map(plain).filter(number => /[1-9]/.test(number))
  return { numbers: known.map(number => `${kind} ${number}`), title: `${kind} ${plain(title)}` }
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

/** Tells which rows name a part number that stands further up in the file. */
function repeatsIn() {
  const above = new Set<string>()
  return (part: Part) => {
    const { numbers } = marksOf(part)
    const isRepeated = numbers.some(number => above.has(number))
    for (const number of numbers) above.add(number)
    return isRepeated
  }
}

/** The price as it will be stored. "15.900" comes out as 15.9, where fifteen thousand were meant. */
export const priceIn = (row: ImportRow) => toNumber(row.price)

const isBelowThousand = (price: number | null): price is number => price !== null && price < 1000

/** Nobody pays in parts of a rial, nor less than the smallest note, so this one's thousands were written with a point. */
function isPointed(row: ImportRow) {
  const price = priceIn(row)
  return isBelowThousand(price) && (price % 1 > 0 || price < 50 || /\.\d{3}$/.test(row.price.trim()))
}

/** "4.46E+09": a spreadsheet has written a long number in short, and its other digits are lost. */
const isShortened = ({ isValid, partNumber }: ImportRow) => isValid && /^\d(\.\d+)?E\+\d+$/i.test(partNumber.trim())

export type ReviewedRow = ImportRow & { isThere: boolean; isCheap: boolean; isShortened: boolean; isRepeated: boolean }

interface Place {
  branchName: string
  ids: (string | null)[]
  isStore: boolean
}

const isIn = ({ ids }: Place, named: readonly (string | null)[]) => named.some(id => id && ids.includes(id))

/** Earlier files to look into, of each kind: whoever sends one again has just mended it, or it is as long as it was. */
const latest = 5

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

  /** What the branch has may be out of reach. Then `knowsBranch` is false, and the file can be imported all the same. */
  async review(jobId: string, { readsListings }: { readsListings: boolean }) {
    const job = await this.imports.getJob(jobId)
    const [rows, { branchName, offered }] = await Promise.all([
      this.imports.getRows(jobId),
      this.branchOf(job, readsListings),
    ])
    const isOffered = finderOf(offered ?? [])
    // Who writes one price so writes "250.000" too, which comes out as an honest 250.
    const hasPoints = rows.some(row => row.isValid && isPointed(row))
    const isRepeat = repeatsIn()
    const reviewed = rows.map((row): ReviewedRow => {
      const isCheap = row.isValid && hasPoints && isBelowThousand(priceIn(row))
      const isThere = row.isValid && isOffered(partIn(row))
      const isRepeated = row.isValid && isRepeat(partIn(row))
      return { ...row, isThere, isCheap, isRepeated, isShortened: isShortened(row) }
    })
    return { job, branchName, knowsBranch: offered !== null, rows: reviewed }
  }

  private async branchOf(job: ImportJob, readsListings: boolean) {
    const place = await this.placeOf(job).catch(() => null)
    const offered = place && (await this.offeredIn(place, job, readsListings).catch(() => null))
    return { branchName: place?.branchName ?? 'الفرع الذي رُفع له الملف', offered }
  }

  /** An administrator sees branches of others only by their numbers. */
  private async placeOf({ branchId, branchPublicId }: ImportJob): Promise<Place | null> {
    const named = [branchId, branchPublicId].filter(Boolean)
    const organizations = await this.organizations.myOrganizations()
    const branches = await Promise.all(
      organizations.map(async ({ id, organizationType }) =>
        (await this.organizations.branches(id)).map(branch => ({
          branchName: branch.branchName,
          ids: [branch.id, branch.publicId],
          isStore: organizationType === 'MERCHANT',
        })),
      ),
    )
    const possible = branches.flat().filter(one => !named.length || isIn(one, named))
    if (possible.length === 1) return possible[0] ?? null
    return named[0] ? { branchName: `الفرع رقم ${named[0]}`, ids: named, isStore: false } : null
  }

  /** Only stores have a list of what they offer, and only some of their people may read it. Others have the earlier files. */
  private async offeredIn(place: Place, job: ImportJob, readsListings: boolean): Promise<Part[]> {
    if (place.isStore && readsListings)
      return (await this.listings.getMyListings({ forceRefresh: true }))
        .filter(one => !one.isArchived && isIn(place, one.branchScopeIds))
        .map(({ title, partNumber, sku, condition }) => ({ title, numbers: [partNumber, sku], condition }))
    const done = (await this.imports.getJobs())
      .filter(one => one.id !== job.id && one.importedRows > 0 && isIn(place, [one.branchId, one.branchPublicId]))
      .sort((one, other) => other.completedAt.localeCompare(one.completedAt))
    const sameLength = done.filter(one => one.totalRows === job.totalRows)
    const likely = new Set([...done.slice(0, latest), ...sameLength.slice(0, latest)])
    const files = await Promise.all(Array.from(likely, one => this.imports.getRows(one.id)))
    return files
      .flat()
      .filter(row => row.isValid)
      .map(partIn)
  }
}

export type ImportReview = Awaited<ReturnType<ImportReviewer['review']>>
export const importReviewer = new ImportReviewer(apiClient)
