import { SmartSearch } from '@/core/search/smart-search'
import { type CatalogCategory, totalChildrenListings } from '@/data/marketplace/catalog-category'

export const allGroups = 'الكل'
export const availableGroup = 'المتاح'

export interface CategoryFilter {
  query: string
  group: string
  onlyAvailable: boolean
}

export function groupsOf(categories: readonly CatalogCategory[]) {
  const named = categories.map(({ group }) => group.trim()).filter(Boolean)
  return [allGroups, availableGroup, ...[...new Set(named)].sort()]
}

/** A category is found by its own names and by those right below it, however the word is spelt. */
export function filterCategories(
  categories: readonly CatalogCategory[],
  { query, group, onlyAvailable }: CategoryFilter,
) {
  const matches = ({ name, nameEn, slug }: CatalogCategory) => SmartSearch.matches(query, [name, nameEn, slug])
  return categories.filter(category => {
    const hasOffers = totalChildrenListings(category) > 0
    const inGroup = group === allGroups || (group === availableGroup ? hasOffers : category.group === group)
    return inGroup && (hasOffers || !onlyAvailable) && (matches(category) || category.children.some(matches))
  })
}

export function featuredCategories(categories: readonly CatalogCategory[]) {
  return categories
    .filter(category => totalChildrenListings(category) > 0)
    .sort((one, other) => totalChildrenListings(other) - totalChildrenListings(one))
    .slice(0, 8)
}

export const sumListings = (categories: readonly CatalogCategory[]) =>
  categories.reduce((sum, category) => sum + totalChildrenListings(category), 0)
