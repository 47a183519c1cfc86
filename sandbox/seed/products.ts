/*
 * Turns seed parts into the market's products and listings, one shelf per world. `shelve` looks up
 * a seed's category, brand, cars and branches, stores one product and pushes one listing per
 * offer; an unknown category, brand or branch throws while the shelf is being filled. `products`,
 * `listings` and `addLargeStock` share that shelf through `stock`, so listings added later appear
 * in what `listings` returns. `partsOf` goes the other way, from a listing back to its product,
 * organisation and branch.
 */
import { days, fromNow, minutes, perWorld, type World } from '../server/world'
import { categories } from './categories'
import { inventStock } from './large-market'
import { findOrganization, organizations } from './organizations'
import { generalProducts } from './products-general'
import { mechanicalProducts } from './products-mechanical'
import { modelNamed } from './vehicles'

export interface ProductSeed {
  title: string
  /** The name of a category of the lower level. */
  category: string
  brand: string
  oem: string
  /** "هايلكس 2016-2024 2GD، برادو 2010-2023"; a part without cars fits them all. */
  fits?: string
  text: string
  specs?: Record<string, string>
  /** Days. */
  warranty?: number
  offers: OfferSeed[]
}

export interface OfferSeed {
  /** The branch that has it. */
  at: number
  price: number
  sale?: number
  stock: number
  condition?: Listing['condition']
}

export interface Fitment {
  makeId: number
  makeName: string
  modelId: number
  modelName: string
  yearFrom: number
  yearTo: number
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
  isUniversal: boolean
  compatibilities: Fitment[]
  media: string[]
}

export interface Listing {
  id: number
  productId: number
  organizationId: number
  branchId: number
  title: string
  description: string
  unitPrice: number
  salePrice: number | null
  availableQuantity: number
  minOrderQuantity: number
  warrantyDays: number
  condition: 'NEW' | 'USED' | 'REFURBISHED'
  status: string
  approvalStatus: string
  soldCount: number
  publishedAt: string
}

/**
 * A brand's id is its position plus one, so Hanso, the third, is 3. New brands go at the end, or
 * the ids behind them shift.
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
 * Holds only while the genuine brand stays first in `brands`.
 */
export const genuineBrandId = 1

interface Shelf {
  products: Map<number, Product>
  listings: Listing[]
}

const stock = perWorld(world => {
  const shelf: Shelf = { products: new Map(), listings: [] }
  // Products count up from 900 and listings from 101; the large stock starts at a million to stay
  // clear of both.
  shelve(world, shelf, [...mechanicalProducts, ...generalProducts], 900, 101)
  if (world.name.endsWith('-large')) shelve(world, shelf, inventStock(world), 1_000_000, 1_000_000)
  return shelf
})

export const products = (world: World) => stock(world).products
export const listings = (world: World) => stock(world).listings

/** Fills the market with 1,200 more listings, unless it has them already. */
export function addLargeStock(world: World) {
  const shelf = stock(world)
  // Both large fills start at the same ids, so a second one would overwrite products in the map
  // and push listings with repeated ids. The length check prevents that.
  if (shelf.listings.length < 1200) shelve(world, shelf, inventStock(world), 1_000_000, 1_000_000)
  return shelf.listings.length
}

function shelve(world: World, shelf: Shelf, seeds: ProductSeed[], productId: number, listingId: number) {
  // Offers name only a branch, and this map leads from it to the organisation: branch 111 belongs
  // to organisation 11.
  const branches = new Map(organizations(world).flatMap(one => one.branches.map(branch => [branch.id, one.id])))
  // Runs on across the seeds instead of restarting per product, because listing ids must not
  // repeat within one call.
  let offerNumber = 0
  for (const [index, seed] of seeds.entries()) {
    const category = categories(world).find(one => one.nameAr === seed.category)
    // An unknown brand gives -1 + 1 = 0, which the check below catches as falsy.
    const partBrandId = brands.findIndex(([name]) => name === seed.brand) + 1
    if (!category || !partBrandId) throw new Error(`No category or brand for ${seed.title}`)
    const tint = partBrandId % 4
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
      // Sales and dates are spread by offer number: offer 3 has 111 % 90 = 21 sales and was
      // published 21 days and 3 minutes ago. The minutes keep apart offers whose days coincide,
      // such as 0 and 60. A used part gets no warranty, whatever its seed says.
      shelf.listings.push({
        id: listingId + offerNumber,
        productId: product.id,
        organizationId,
        branchId: offer.at,
        title: seed.title,
        description: seed.text,
        unitPrice: offer.price,
        salePrice: offer.sale ?? null,
        availableQuantity: offer.stock,
        minOrderQuantity: 1,
        warrantyDays: offer.condition === 'USED' ? 0 : (seed.warranty ?? 0),
        condition: offer.condition ?? 'NEW',
        status: 'ACTIVE',
        approvalStatus: 'APPROVED',
        soldCount: (offerNumber * 37) % 90,
        publishedAt: fromNow(world, -days((offerNumber * 7) % 60) - minutes(offerNumber)),
      })
      offerNumber += 1
    }
  }
}

function readFitment(world: World, text: string): Fitment {
  // "هايلكس 2016-2024 2GD" gives the name, both years and the engine code. Without a code the last
  // group is undefined, so the default makes it null.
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

export function partsOf(world: World, listing: Listing) {
  const product = products(world).get(listing.productId)
  const organization = findOrganization(world, listing.organizationId)
  // A listing whose branch is not found falls back to the organisation's first branch; only an
  // organisation without branches ends in the error.
  const branch = organization?.branches.find(one => one.id === listing.branchId) ?? organization?.branches[0]
  if (!product || !organization || !branch) throw new Error(`Listing ${listing.id} hangs in the air`)
  return { product, organization, branch }
}
