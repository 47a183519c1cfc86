/*
 * Answers with the category tree and, for each category, counts of what can be bought now. One
 * pass sorts the listings onto shelves by category, and view then builds the tree from the top
 * categories down, reading its counts from those shelves.
 */
import type { Hono } from 'hono'
import { type Category, categories } from '../../seed/catalog/categories'
import { type Listing, listings, partsOf } from '../../seed/catalog/products'
import { reply } from '../../server/reply'
import type { World } from '../../server/world'
import { type CustomerContext, contextOf, fits, isOnSale } from '../../views/listing'

export function categoryRoutes(app: Hono, world: World) {
  app.get('/catalog/categories', c => reply(c, categoryTree(world, contextOf(c))))
}

/** The categories with what they hold now. Only `listingCount` leaves out the categories below: the app adds theirs. */
export function categoryTree(world: World, { car }: CustomerContext) {
  // Every category gets a shelf, even an empty one. A listing whose category has none is left out.
  const shelves = new Map(categories(world).map(one => [one.id, [] as Listing[]]))
  for (const listing of listings(world))
    if (isOnSale(world, listing) && listing.availableQuantity > 0)
      shelves.get(partsOf(world, listing).product.categoryId)?.push(listing)

  const view = (category: Category): object => {
    const below = categories(world).filter(one => one.parentId === category.id)
    // Takes the category and its direct children. Listings two levels down count for their own
    // parent, not here.
    const parts = [category, ...below].flatMap(one => shelves.get(one.id) ?? []).map(one => partsOf(world, one))
    const workshops = parts.filter(({ organization }) => organization.type === 'WORKSHOP')
    // The sets compare objects, so one product offered in three listings gives a productCount of
    // 1, while deliveryCount counts the listings themselves.
    return {
      id: category.id,
      nameAr: category.nameAr,
      nameEn: category.nameEn,
      slug: category.slug,
      group: category.group,
      description: category.description,
      iconUrl: `/api/v1/media/${category.picture}-icon-0.svg`,
      productCount: new Set(parts.map(({ product }) => product)).size,
      listingCount: shelves.get(category.id)?.length ?? 0,
      deliveryCount: parts.filter(({ branch }) => branch.supportsDelivery).length,
      workshopCount: new Set(workshops.map(({ organization }) => organization)).size,
      hasCompatibleListings: parts.some(({ product }) => fits(product, car)),
      children: below.map(view),
    }
  }
  return categories(world)
    .filter(category => !category.parentId)
    .map(view)
}
