/*
 * Sums up a list of found listings as filter choices with counts, and as the lowest and highest
 * price. Every group goes through counted, which sorts it; ids then get their Arabic names.
 */
import { categories } from '../seed/catalog/categories'
import { type Listing, partBrands, partsOf } from '../seed/catalog/products'
import { placeNames } from '../seed/places'
import type { World } from '../server/world'
import { priceOf } from './listing'

/** By what a search's offers can be narrowed, the most frequent first, and between which prices they lie. */
export function facetsOf(world: World, found: Listing[]) {
  const parts = found.map(listing => partsOf(world, listing))
  const prices = found.map(priceOf)
  const named = (all: { id: number; nameAr: string }[], ids: number[]) =>
    counted(ids).map(([id, count]) => ({ id, nameAr: all.find(one => one.id === id)?.nameAr, count }))
  // Math.min of nothing is Infinity, which JSON cannot carry, so an empty search gives 0 for both
  // prices.
  return {
    categories: named(
      categories(world),
      parts.map(({ product }) => product.categoryId),
    ),
    brands: named(
      partBrands(world),
      parts.map(({ product }) => product.partBrandId),
    ),
    cities: counted(parts.map(({ branch }) => branch.cityId)).map(([cityId, count]) => ({
      id: cityId,
      nameAr: placeNames(world, { cityId }).cityName,
      count,
    })),
    providers: counted(parts.map(({ organization }) => organization)).map(([{ publicId, name }, count]) => ({
      publicId,
      nameAr: name,
      count,
    })),
    minPrice: found.length ? Math.min(...prices) : 0,
    maxPrice: found.length ? Math.max(...prices) : 0,
  }
}

/**
 * A Map compares objects by identity, so providers are grouped only as long as partsOf gives the
 * same organization object for each of its listings.
 */
function counted<Key>(keys: Key[]) {
  const counts = new Map<Key, number>()
  for (const key of keys) counts.set(key, (counts.get(key) ?? 0) + 1)
  // The sort is stable, so equal counts keep the order of first appearance: 3, 5, 5, 7 gives 5
  // twice, then 3 and 7 once.
  return [...counts].sort(([, one], [, other]) => other - one)
}
