/*
 * Builds catalogue products and vehicle fitments out of untyped request bodies. Input is coerced
 * first, then looked up in the world's categories, makes and models, and a bad reference is
 * refused. Both ways of setting fitments go through one reader, so a new product and a listing's
 * own override obey the same rules. Nothing is stored until that reader has accepted every item.
 */
import { categories } from '../../seed/catalog/categories'
import { type Fitment, type Listing, type Product, products } from '../../seed/catalog/products'
import { vehicleCatalogue } from '../../seed/catalog/vehicles'
import { invalid, isRecord, refuse, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'

/** A new product of the catalogue, from the request's body. Listings offer it. */
export function createProduct(world: World, sent: Record<string, unknown>) {
  const nameAr = textOf(sent.nameAr) || invalid('أدخل اسم المنتج')
  // A categoryId sent as the text "5" matches category 5, and a missing one becomes NaN, which
  // matches nothing.
  const category = categories(world).find(one => one.id === Number(sent.categoryId))
  if (!category) refuse(422, 'CATEGORY_NOT_FOUND', 'اختر تصنيف المنتج')
  const id = nextId(world)
  const specifications = Object.entries(isRecord(sent.specifications) ? sent.specifications : {})
  const product: Product = {
    id,
    nameAr,
    categoryId: category.id,
    partBrandId: Number(sent.partBrandId) || 0,
    sku: textOf(sent.sku) || `BR-${id}`,
    oemNumber: textOf(sent.oemNumber),
    description: textOf(sent.description),
    specifications: Object.fromEntries(specifications.map(([name, value]) => [name, textOf(value)])),
    isUniversal: sent.isUniversal === true,
    compatibilities: fitmentsIn(world, sent.compatibilities),
    media: recordsIn(sent.media).map(one => textOf(one.mediaUrl)),
  }
  // Stored last: a refused fitment above leaves no half-made product in the catalogue.
  products(world).set(id, product)
  return product
}

export function addProductPicture(product: Product, url: string, replacesOthers: boolean) {
  product.media = replacesOthers ? [url] : [...product.media, url]
}

/** The items are { makeId, modelId, yearFrom, yearTo?, engineCode? }. Other stores' listings of the product keep theirs. */
export function replaceFitments(world: World, listing: Listing, items: unknown) {
  // The whole list is replaced, and a value that is no array empties it. When an item is refused,
  // the old list stays.
  listing.compatibilities = fitmentsIn(world, items)
  return listing.compatibilities
}

/**
 * Elements that are not records are dropped silently.
 */
const recordsIn = (sent: unknown) => (Array.isArray(sent) ? sent.filter(isRecord) : [])

function fitmentsIn(world: World, items: unknown) {
  const { makes, models } = vehicleCatalogue(world)
  return recordsIn(items).map((item): Fitment => {
    const make = makes.find(one => one.id === Number(item.makeId))
    // The model must belong to the make found above. Without a make, none matches.
    const model = models.find(one => one.id === Number(item.modelId) && one.make_id === make?.id)
    const [yearFrom, yearTo] = [Number(item.yearFrom), item.yearTo == null ? null : Number(item.yearTo)]
    // A missing yearTo means an open end, so yearFrom is then compared with itself, which fails
    // just for NaN. 2015 to 2012 is refused, 2015 alone passes.
    if (!make || !model || !(yearFrom <= (yearTo ?? yearFrom))) invalid('بيانات توافق السيارة غير صحيحة')
    return {
      makeId: make.id,
      makeName: make.name_ar,
      modelId: model.id,
      modelName: model.name_ar,
      yearFrom,
      yearTo,
      engineCode: textOf(item.engineCode) || null,
    }
  })
}
