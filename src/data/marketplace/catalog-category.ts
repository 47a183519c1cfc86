import { camelKeys, type JsonMap, toMaps, toTrimmed, toWhole } from '@/core/read/read'

/** A node of the category tree. */
export interface CatalogCategory {
  id: string
  name: string
  nameEn: string
  slug: string
  description: string
  iconUrl: string
  group: string
  productCount: number
  /** Without the categories below. */
  listingCount: number
  deliveryCount: number
  workshopCount: number
  hasCompatibleListings: boolean
  children: readonly CatalogCategory[]
}

export const CatalogCategory = {
  fromMap(sent: JsonMap): CatalogCategory {
    const map = camelKeys(sent)
    const listingCount = toWhole(map.listingCount) ?? 0
    return {
      id: toTrimmed(map.id ?? map.publicId),
      name: toTrimmed(map.nameAr) || toTrimmed(map.name),
      nameEn: toTrimmed(map.nameEn),
      slug: toTrimmed(map.slug),
      description: toTrimmed(map.description),
      iconUrl: toTrimmed(map.iconUrl),
      group: toTrimmed(map.group) || 'عام',
      productCount: toWhole(map.productCount) ?? 0,
      listingCount,
      deliveryCount: toWhole(map.deliveryCount) ?? 0,
      workshopCount: toWhole(map.workshopCount) ?? 0,
      hasCompatibleListings: Boolean(map.hasCompatibleListings ?? listingCount),
      children: toMaps(map.children).map(CatalogCategory.fromMap),
    }
  },
}

/** Its own offers and those of the categories right below it. */
export const totalChildrenListings = ({ listingCount, children }: CatalogCategory) =>
  children.reduce((sum, child) => sum + child.listingCount, listingCount)
