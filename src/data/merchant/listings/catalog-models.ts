import { firstMaps, firstText, firstWhole, type JsonMap } from '@/core/read/read'
import type { CatalogCategory } from '@/data/marketplace/catalog-category'
import { CompatibilityDraft } from './compatibility-draft'

/** One choice of a form's list. */
export type MerchantLookupItem = ReturnType<typeof readLookupItem>

function readLookupItem(map: JsonMap) {
  return {
    id: firstText(map, 'id', 'publicId'),
    name: firstText(map, 'name', 'nameAr', 'branchName', 'displayName'),
    cityId: firstWhole(map, 'cityId', 'city.id'),
  }
}

export const MerchantLookupItem = { fromMap: readLookupItem }

/** Every category, each followed by those below it, however deep. */
export const categoryChoices = (tree: readonly CatalogCategory[], above = ''): { id: string; name: string }[] =>
  tree.flatMap(({ id, name, children }) => [
    { id, name: above + name },
    ...categoryChoices(children, `${above}${name} / `),
  ])

/** A branch that listings can be put in. Its `id` is the public one where it has one; `ids` are both. */
export type ListingBranch = MerchantLookupItem & { ids: string[]; lacksDelivery?: boolean }

/** A catalogue product, as far as it fills the form of a new listing. What it does not say is empty. */
export type MerchantProductLookupResult = ReturnType<typeof readProduct>

function readProduct(map: JsonMap) {
  return {
    id: firstText(map, 'id', 'productId'),
    nameAr: firstText(map, 'nameAr'),
    categoryId: firstText(map, 'categoryId'),
    partBrandId: firstText(map, 'partBrandId'),
    sku: firstText(map, 'partNumber', 'oemNumber', 'sku'),
    countryOfOrigin: firstText(map, 'countryOfOrigin', 'specifications.countryOfOrigin', 'specifications.country'),
    condition: firstText(map, 'condition'),
    description: firstText(map, 'description'),
    compatibilities: firstMaps(map, 'compatibilities', 'compatibility').map(CompatibilityDraft.fromMap),
  }
}

export const MerchantProductLookupResult = { fromMap: readProduct }
