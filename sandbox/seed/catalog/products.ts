/*
 * Holds the products and listings of each world and builds them from seeds. A product describes a
 * part, and a listing is one branch's offer of it, so several listings can share a product. The
 * stock of a world is one shelf: shelve fills it from seeds, then listings in unusual states are
 * copied from those on sale, and one of them gets a product with gaps. Worlds whose name ends in
 * "-large" get the invented stock too, and addLargeStock can add it later to the same shelf.
 * partsOf joins a listing with its product, organization and branch.
 */
import { days, fromNow, minutes, perWorld, type World } from '../../server/world'
import { findOrganization, organizations } from '../providers/organizations'
import { categories } from './categories'
import { inventStock } from './large-market'
import { generalProducts } from './products-general'
import { mechanicalProducts } from './products-mechanical'
import { modelNamed } from './vehicles'

export interface ProductSeed {
  title: string
  /** The name of a category of the lower level. */
  category: string
  /**
   * An Arabic name from brands, spelled the same; shelve throws on one it does not find.
   */
  brand: string
  oem: string
  /** "هايلكس 2016-2024 2GD، برادو 2010-2023"; a part without cars fits them all. */
  fits?: string
  text: string
  specs?: Record<string, string>
  /** Days. */
  warranty?: number
  /**
   * Each offer becomes a listing of its own for the same product.
   */
  offers: OfferSeed[]
}

export interface OfferSeed {
  /** The branch that has it. */
  at: number
  price: number
  sale?: number
  stock: number
  /**
   * New when left out. A used part gets no warranty, whatever the product's seed says.
   */
  condition?: Listing['condition']
}

export interface Fitment {
  makeId: number
  makeName: string
  modelId: number
  modelName: string
  yearFrom: number
  /** Null fits every later year. */
  yearTo: number | null
  engineCode: string | null
}

export interface Product {
  id: number
  nameAr: string
  categoryId: number
  partBrandId: number
  sku: string
  oemNumber: string
  description: string
  specifications: Record<string, string>
  /**
   * Tells an empty list of cars apart: true means that the part fits all cars, false that nobody
   * has said which it fits.
   */
  isUniversal: boolean
  compatibilities: Fitment[]
  media: string[]
}

export interface Listing {
  id: number
  publicId: string
  productId: number
  /** The cars that its store has named; null has those of the product. */
  compatibilities: Fitment[] | null
  organizationId: number
  branchId: number
  title: string
  description: string
  unitPrice: number
  salePrice: number | null
  /** The free stock; `heldOf` adds what is reserved. */
  availableQuantity: number
  lowStockThreshold: number
  /** Without one it is missing from the inventory's lines, until its stock first changes. */
  hasStockLine: boolean
  minOrderQuantity: number
  warrantyDays: number
  condition: 'NEW' | 'USED' | 'REFURBISHED'
  /**
   * Independent of approvalStatus: among the seeds are drafts that are approved, waiting for
   * review and rejected.
   */
  status: string
  approvalStatus: string
  rejectionReason: string
  supportsPickup: boolean
  supportsDelivery: boolean
  productionDate: string | null
  expiryDate: string | null
  soldCount: number
  createdAt: string
  updatedAt: string
  publishedAt: string
}

/** What a listing has unless something else is said. */
export const listingDefaults = (id: number, createdAt: string) =>
  ({
    id,
    publicId: `lst-${id}`,
    compatibilities: null,
    salePrice: null,
    availableQuantity: 0,
    lowStockThreshold: 5,
    hasStockLine: true,
    minOrderQuantity: 1,
    warrantyDays: 0,
    condition: 'NEW',
    status: 'ACTIVE',
    approvalStatus: 'APPROVED',
    rejectionReason: '',
    supportsPickup: true,
    supportsDelivery: true,
    productionDate: null,
    expiryDate: null,
    soldCount: 0,
    createdAt,
    updatedAt: createdAt,
    publishedAt: createdAt,
  }) satisfies Partial<Listing>

/**
 * A brand's id is its place in this list plus one, so new brands belong at the end.
 */
const brands: [string, string][] = [
  ['أصلي وكالة', 'Genuine'],
  ['كيودا', 'Kyoda'],
  ['هانسو', 'Hanso'],
  ['رينتك', 'Reintek'],
  ['فولتاك', 'Voltak'],
  ['درافو', 'Dravo'],
  ['لوبرين', 'Lubrin'],
]

export const partBrands = perWorld(() => brands.map(([nameAr, nameEn], index) => ({ id: index + 1, nameAr, nameEn })))

/**
 * The id of the first row of brands; it has to change if that row moves.
 */
export const genuineBrandId = 1

/**
 * One mutable store per world. Products are keyed by id for the lookup from a listing, while
 * listings stay in the order in which they were added.
 */
interface Shelf {
  products: Map<number, Product>
  listings: Listing[]
}

/**
 * The order of the steps matters: the off-sale copies need the listings they are made after, and
 * listing 205 exists only once those copies are on the shelf. addLargeStock relies on getting this
 * same shelf back for the same world.
 */
const stock = perWorld(world => {
  const shelf: Shelf = { products: new Map(), listings: [] }
  // Products count up from 900 and listings from 101. The copies off sale start at 201, which
  // leaves room for 100 handwritten offers.
  shelve(world, shelf, [...mechanicalProducts, ...generalProducts], 900, 101)
  shelf.listings.push(...listingsOffSale(world, shelf.listings))
  leaveUndescribed(shelf, 205)
  if (world.name.endsWith('-large')) shelve(world, shelf, inventStock(world), 1_000_000, 1_000_000)
  return shelf
})

/** The largest store's listings in the states that customers never see, each made after one that is on sale. */
function listingsOffSale(world: World, onSale: Listing[]) {
  // The first value is the id of the listing to copy; the second holds the fields in which the
  // copy differs.
  const rows: [after: number, own: Partial<Listing>][] = [
    [109, { branchId: 112, status: 'DRAFT', availableQuantity: 30, hasStockLine: false }],
    [
      149,
      { branchId: 111, status: 'PAUSED', availableQuantity: 18, expiryDate: fromNow(world, days(20)).slice(0, 10) },
    ],
    [115, { branchId: 113, status: 'OUT_OF_STOCK', availableQuantity: 0 }],
    [148, { branchId: 111, status: 'ARCHIVED', availableQuantity: 0 }],
    [159, { branchId: 112, status: 'DRAFT', approvalStatus: 'PENDING_REVIEW' }],
    [160, { branchId: 111, status: 'DRAFT', approvalStatus: 'REJECTED', rejectionReason: 'الصورة لا تطابق القطعة.' }],
  ]
  // The id comes from the row's place, so the copy of 149 is 202 even if the row before it found
  // no source and was skipped. Own fields are spread last to win over the copied ones, and the
  // copy keeps the productId of its source.
  return rows.flatMap(([after, own], index) => {
    const [listing, id] = [onSale.find(one => one.id === after), 201 + index]
    return listing ? [{ ...listing, id, publicId: `lst-${id}`, organizationId: 11, soldCount: 0, ...own }] : []
  })
}

/** Gives a listing a product of its own without picture, number or cars, for the pages that look for such gaps. */
function leaveUndescribed({ products, listings }: Shelf, listingId: number) {
  const listing = listings.find(one => one.id === listingId)
  const product = products.get(listing?.productId ?? 0)
  if (!listing || !product) return
  // Just below the first seeded product, so it collides with none of them.
  const id = 899
  // A copy under a new id, because the original product is still used by the listing on sale.
  products.set(id, {
    ...product,
    id,
    sku: `BR-${id}`,
    oemNumber: '',
    isUniversal: false,
    compatibilities: [],
    media: [],
  })
  listing.productId = id
}

export const products = (world: World) => stock(world).products
export const listings = (world: World) => stock(world).listings

/** Fills the market with 1,200 more listings, unless it has them already. */
export function addLargeStock(world: World) {
  const shelf = stock(world)
  // The count is what shows that the stock is already there. Shelving it twice would replace the
  // products under the same ids and give two listings each id.
  if (shelf.listings.length < 1200) shelve(world, shelf, inventStock(world), 1_000_000, 1_000_000)
  return shelf.listings.length
}

/**
 * The two numbers are the first ids to use. An unknown category, brand or branch throws, so a
 * misspelled seed stops the build instead of leaving a listing without its records.
 */
function shelve(world: World, shelf: Shelf, seeds: ProductSeed[], productId: number, listingId: number) {
  const branches = new Map(organizations(world).flatMap(one => one.branches.map(branch => [branch.id, one.id])))
  // Runs on across all seeds, as a product can have several offers and each listing needs its own
  // id.
  let offerNumber = 0
  for (const [index, seed] of seeds.entries()) {
    const category = categories(world).find(one => one.nameAr === seed.category)
    // A brand that is not found gives -1 + 1 = 0, which the check below treats as missing.
    const partBrandId = brands.findIndex(([name]) => name === seed.brand) + 1
    if (!category || !partBrandId) throw new Error(`No category or brand for ${seed.title}`)
    const tint = partBrandId % 4
    // Every product gets three views of its category's drawing, in one of four tints picked by the
    // brand. The cars are split at the Arabic comma followed by a space, so both characters are
    // needed between them.
    const product: Product = {
      id: productId + index,
      nameAr: seed.title,
      categoryId: category.id,
      partBrandId,
      sku: `BR-${productId + index}`,
      oemNumber: seed.oem,
      description: seed.text,
      specifications: { ...seed.specs },
      isUniversal: !seed.fits,
      compatibilities: seed.fits ? seed.fits.split('، ').map(text => readFitment(world, text)) : [],
      media: ['front', 'close', 'box'].map(view => `/api/v1/media/${category.picture}-${view}-${tint}.svg`),
    }
    shelf.products.set(product.id, product)
    for (const offer of seed.offers) {
      const organizationId = branches.get(offer.at)
      if (!organizationId) throw new Error(`No branch ${offer.at} for ${seed.title}`)
      // Sales and publishing dates are spread by the offer's number: number 9 has sold 333 % 90 =
      // 63 and was published 3 days and 9 minutes ago. The minutes keep apart offers that fall on
      // the same day, such as 0 and 60.
      shelf.listings.push({
        ...listingDefaults(listingId + offerNumber, fromNow(world, -days(370))),
        productId: product.id,
        organizationId,
        branchId: offer.at,
        title: seed.title,
        description: seed.text,
        unitPrice: offer.price,
        salePrice: offer.sale ?? null,
        availableQuantity: offer.stock,
        warrantyDays: offer.condition === 'USED' ? 0 : (seed.warranty ?? 0),
        condition: offer.condition ?? 'NEW',
        soldCount: (offerNumber * 37) % 90,
        publishedAt: fromNow(world, -days((offerNumber * 7) % 60) - minutes(offerNumber)),
      })
      offerNumber += 1
    }
  }
}

function readFitment(world: World, text: string): Fitment {
  // The name may contain spaces and digits, since only the last pair of years ends it. A text
  // ending in "2016-2024 2GD" gives the engine 2GD; without a last word the engine is null,
  // meaning none is named. Text in another form yields no name, and modelNamed then throws.
  const [, name = '', from, to, engineCode = null] = /^(.+) (\d{4})-(\d{4})(?: (\S+))?$/.exec(text) ?? []
  const { make, model } = modelNamed(world, name)
  return {
    makeId: make.id,
    makeName: make.name_ar,
    modelId: model.id,
    modelName: model.name_ar,
    yearFrom: Number(from),
    yearTo: Number(to),
    engineCode,
  }
}

/** The records that belong to a listing. Its product has the listing's own cars where there are any. */
export function partsOf(world: World, listing: Listing) {
  const shared = products(world).get(listing.productId)
  const organization = findOrganization(world, listing.organizationId)
  // A branch id that the organization does not have falls back to its first branch; only an
  // organization without branches makes this fail.
  const branch = organization?.branches.find(one => one.id === listing.branchId) ?? organization?.branches[0]
  if (!shared || !organization || !branch) throw new Error(`Listing ${listing.id} hangs in the air`)
  const { compatibilities } = listing
  // One car named by the store is enough to end a universal fit. An empty list of the store's own
  // leaves the product's flag as it is.
  const isUniversal = shared.isUniversal && !compatibilities?.length
  // The store's cars go into a copy, so other listings of the same product keep the shared list.
  return { product: compatibilities ? { ...shared, compatibilities, isUniversal } : shared, organization, branch }
}
