import { type Category, categories } from '../../../seed/catalog/categories'
import { genuineBrandId, type Listing, listings, partBrands, partsOf } from '../../../seed/catalog/products'
import { reviewsOf } from '../../../seed/messages/reviews'
import { kilometres } from '../../../seed/places'
import type { World } from '../../../server/world'
import { type CustomerContext, fits, isOnSale, priceOf } from '../../../views/listing'

type Found = ReturnType<typeof partsOf> & { listing: Listing; category?: Category; rating: () => number }

/** Each filter by its name in the query. One that is missing, empty or "false" lets everything through. */
const filters: Record<string, (found: Found, value: string) => boolean> = {
  categoryId: ({ category }, id) => Number(id) === category?.id || Number(id) === category?.parentId,
  partBrandId: ({ product }, id) => product.partBrandId === Number(id),
  cityId: ({ branch }, id) => branch.cityId === Number(id),
  providerType: ({ organization }, type) => organization.type === type,
  organizationPublicId: ({ organization }, id) => organization.publicId === id,
  condition: ({ listing }, condition) => listing.condition === condition,
  authenticity: ({ product }, kind) => (product.partBrandId === genuineBrandId) === (kind === 'ORIGINAL'),
  minPrice: ({ listing }, price) => priceOf(listing) >= Number(price),
  maxPrice: ({ listing }, price) => priceOf(listing) <= Number(price),
  minRating: ({ rating }, wanted) => rating() >= Number(wanted),
  minDiscount: ({ listing }, percent) => discountOf(listing) >= Number(percent),
  offersOnly: ({ listing }) => discountOf(listing) > 0,
  supportsPickup: ({ branch }) => branch.supportsPickup,
  supportsDelivery: ({ branch }) => branch.supportsDelivery,
  supportsInstallation: ({ branch }) => branch.supportsInstallation,
  hasWarranty: ({ listing }) => listing.warrantyDays > 0,
  inStockOnly: ({ listing }) => listing.availableQuantity > 0,
  availableOnly: ({ listing }) => listing.availableQuantity > 0,
}

/** Each order by its name in "sortBy": the highest rank comes first. */
const ranks: Record<string, (found: Found, context: CustomerContext) => number> = {
  nearest: ({ branch }, { at }) => (at ? -kilometres(at, branch) : 0),
  recommended: ({ listing }) => listing.soldCount,
  newest: ({ listing }) => Date.parse(listing.publishedAt),
  rating_desc: ({ rating }) => rating(),
  price_asc: ({ listing }) => -priceOf(listing),
  price_desc: ({ listing }) => priceOf(listing),
  stock_desc: ({ listing }) => listing.availableQuantity,
  warranty_desc: ({ listing }) => listing.warrantyDays,
}

const discountOf = ({ unitPrice, salePrice }: Listing) =>
  salePrice ? Math.round((1 - salePrice / unitPrice) * 100) : 0

/** The offers that hold every word of the query, pass its filters and may fit the customer's car. */
export function searchListings(world: World, query: Record<string, string>, context: CustomerContext) {
  const words = plain(query.q ?? '')
    .split(' ')
    .filter(Boolean)
  const wanted = Object.entries(filters).filter(([name]) => query[name] && query[name] !== 'false')
  const found = listings(world)
    .filter(listing => isOnSale(world, listing))
    .map((listing): Found => {
      const parts = partsOf(world, listing)
      const category = categories(world).find(one => one.id === parts.product.categoryId)
      return { ...parts, listing, category, rating: () => reviewsOf(world, 'PRODUCT', parts.product.id).rating }
    })
    .filter(one => fits(one.product, context.car))
    .filter(one => wanted.every(([name, passes]) => passes(one, query[name] ?? '')))
    .filter(one => !words.length || holdsAll(textsOf(world, one), words))

  const rank = ranks[query.sortBy ?? '']
  if (!rank) return found.map(one => one.listing)
  return found
    .map(one => ({ listing: one.listing, rank: rank(one, context) }))
    .sort((one, other) => other.rank - one.rank)
    .map(one => one.listing)
}

const holdsAll = (text: string, words: string[]) => words.every(word => text.includes(word))

function textsOf(world: World, { listing, product, category }: Found) {
  const parent = categories(world).find(one => one.id === category?.parentId)
  const brand = partBrands(world).find(one => one.id === product.partBrandId)
  const cars = product.compatibilities.map(row => `${row.makeName} ${row.modelName}`)
  const names = [listing.title, category?.nameAr, parent?.nameAr, brand?.nameAr, brand?.nameEn]
  return plain([...names, product.oemNumber, product.sku, ...cars].join(' '))
}

/** People write one word in several ways: with and without hamza, dots or the article, with either digits. */
function plain(text: string) {
  return text
    .toLowerCase()
    .replace(/[٠-٩]/g, digit => String(digit.charCodeAt(0) & 0xf))
    .replace(/[أإآ]/g, 'ا')
    .replaceAll('ى', 'ي')
    .replaceAll('ة', 'ه')
    .replace(/[\u064B-\u0652ـ]/g, '')
    .replace(/(^|\s)ال(?=\S{3})/g, '$1')
    .trim()
}
