import { expect, test } from 'vitest'
import { CatalogCategory } from '@/data/marketplace/catalog-category'
import { featuredCategories, filterCategories, groupsOf } from './category-rules'

const categories = [
  {
    id: 1,
    nameAr: 'الفرامل',
    slug: 'Brake-parts',
    group: 'محرك',
    listingCount: 0,
    children: [{ id: 11, nameAr: 'أقمشة', listingCount: 4 }],
  },
  { id: 2, nameAr: 'الإطارات', group: ' هيكل ', listingCount: 9, children: [] },
  { id: 3, nameAr: 'زينة', group: 'محرك', listingCount: 0, children: [] },
].map(CatalogCategory.fromMap)
const found = (filter: object) =>
  filterCategories(categories, { query: '', group: 'الكل', onlyAvailable: false, ...filter }).map(({ id }) => id)

test.each([
  [{ query: ' BRAKE ' }, ['1']],
  [{ query: 'اقمشه' }, []],
  [{ query: 'أقمشة' }, ['1']],
  [{ query: 'الاطارات' }, ['2']],
  [{ group: 'محرك' }, ['1', '3']],
  [{ group: 'المتاح' }, ['1', '2']],
  [{ onlyAvailable: true, group: 'محرك' }, ['1']],
])('%j finds %j', (filter, ids) => {
  expect(found(filter)).toEqual(ids)
})

test('groups begin with all and available; the most used come first and have offers', () => {
  expect(groupsOf(categories)).toEqual(['الكل', 'المتاح', 'محرك', 'هيكل'])
  expect(featuredCategories(categories).map(({ id }) => id)).toEqual(['2', '1'])
})
