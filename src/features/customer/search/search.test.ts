import { expect, test } from 'vitest'
import { priceBounds, readPrices } from './filters/prices'
import {
  activeFilters,
  areEqual,
  catalogSearch,
  defaultFilters,
  readFilters,
  type SearchFilters,
  withoutFilter,
  writeFilters,
} from './filters/search-filters'
import { fitmentTag } from './results/fitment-tag'
import { popularSearches } from './search-suggestions'

const many: SearchFilters = {
  ...defaultFilters,
  sortBy: 'price_asc',
  category: { value: '12', displayName: 'فلاتر ~ زيوت' },
  provider: { value: 'org-1', displayName: 'متجر النور' },
  condition: 'USED',
  minPrice: 0,
  minRating: 4.5,
  minDiscount: 20,
  offersOnly: true,
  inStockOnly: false,
}

test('the address holds all filters, and nothing of the usual ones', () => {
  expect(writeFilters(defaultFilters)).toEqual([])
  expect(readFilters(new URLSearchParams(writeFilters(many)))).toEqual(many)
})

test.each([
  ['sortBy=cheap&condition=toString&minPrice=-5&maxPrice=12abc&category=12&minRating=', defaultFilters],
  ['offersOnly=TRUE', { ...defaultFilters, offersOnly: true }],
  ['offersOnly=1&inStockOnly=no', defaultFilters],
])('the address "%s" is read as far as it makes sense', (address, filters) => {
  expect(readFilters(new URLSearchParams(address))).toEqual(filters)
})

test('each filter in use has a chip that takes it back; sorting is none', () => {
  expect(activeFilters(defaultFilters)).toEqual([])
  const chips = activeFilters(many)
  expect(chips.map(({ label }) => label)).toEqual([
    'فلاتر ~ زيوت',
    'متجر النور',
    'مستعملة',
    'من 0 ريال',
    '4.5 نجوم فأعلى',
    'عروض فقط',
    'خصم 20% فأكثر',
    'يشمل غير المتوفر',
  ])
  const none = chips.reduce((filters, { name }) => withoutFilter(filters, name), many)
  expect(none).toEqual({ ...defaultFilters, sortBy: 'price_asc' })
})

test('filters are the same whatever their facets are called', () => {
  const renamed = { ...many, provider: { value: 'org-1', displayName: 'النور' } }
  expect(areEqual(many, renamed)).toBe(true)
  expect(areEqual(many, { ...many, provider: null })).toBe(false)
})

test.each([
  ['a guest', { isCustomer: false }, defaultFilters, { ignoreVehicle: true, ignoreSavedLocation: true }],
  ['a customer', { isCustomer: true }, defaultFilters, { ignoreVehicle: false, ignoreSavedLocation: false }],
  [
    'a customer who looks in another city',
    { isCustomer: true },
    { ...defaultFilters, city: { value: '3', displayName: 'تعز' } },
    { cityId: '3', ignoreSavedLocation: true },
  ],
])('%s searches by the saved car and place only where there are any', (_, person, filters, asked) => {
  expect(catalogSearch('زيت', filters, { ...person, categoryId: '5' })).toMatchObject({ categoryId: '5', ...asked })
})

test.each([
  [true, '٥٠٠', '900', { minPrice: 500, maxPrice: 900 }],
  [true, '500', '', 'أدخل نطاق سعر صحيحًا'],
  [true, '500', '200', 'الحد الأدنى للسعر أكبر من الحد الأعلى'],
  [false, '500', '200', { minPrice: null, maxPrice: null }],
])('prices switched on: %s, from "%s" to "%s"', (isOn, from, to, prices) => {
  expect(readPrices(isOn, from, to)).toEqual(prices)
})

test.each([
  [2500.4, 63_999.5, [2500, 64_000]],
  [900, 900, [900, 100_900]],
  [-5, 0, [0, 100_000]],
])('offers from %s to %s rials span a slider', (minPrice, maxPrice, bounds) => {
  expect(priceBounds({ minPrice, maxPrice })).toEqual(bounds)
})

test('popular is what most of the offers are, each name once', () => {
  const option = (displayName: string, count: number) => ({ value: displayName, displayName, count })
  const facets = { cities: [], providers: [], minPrice: 0, maxPrice: 0 }
  const categories = [option('فلاتر', 3), option('', 9), option('Kyoda', 5)]
  expect(popularSearches({ ...facets, categories, brands: [option('kyoda', 5), option('هانسو', 7)] })).toEqual([
    'هانسو',
    'Kyoda',
    'فلاتر',
  ])
})

test.each([
  ['none', true, 3, 'اختر سيارة'],
  ['matched', true, 0, 'قطعة عامة'],
  ['matched', false, 3, 'مطابقة لسيارتك'],
  ['ignored', false, 3, 'تحتاج تأكيد'],
  ['matched', false, 0, 'تحتاج تأكيد'],
] as const)('car %s, universal %s, registered for %s cars: %s', (car, isUniversal, compatibilityCount, label) => {
  expect(fitmentTag({ isUniversal, compatibilityCount }, car).label).toBe(label)
})
