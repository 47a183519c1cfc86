import { toNumber, toWhole } from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'
import type { CatalogSearch, MarketplaceFacetOption } from '@/data/marketplace/search/catalog-search'

export const sortModes = {
  nearest: { label: 'الأقرب إليك', description: 'الأقرب حسب موقعك الفعلي ثم المدينة المحفوظة' },
  recommended: { label: 'الأفضل مطابقة', description: 'أفضل تطابق مع كلمات البحث والسيارة المختارة' },
  newest: { label: 'الأحدث', description: 'المنتجات المضافة أو المحدثة مؤخرًا' },
  rating_desc: { label: 'الأعلى تقييمًا', description: 'المزودون والمنتجات ذات التقييم الأعلى' },
  price_asc: { label: 'الأقل سعرًا', description: 'من السعر الأقل إلى الأعلى' },
  price_desc: { label: 'الأعلى سعرًا', description: 'من السعر الأعلى إلى الأقل' },
  stock_desc: { label: 'الأكثر جاهزية', description: 'المتوفر بالمخزون والجاهز للطلب أولًا' },
  warranty_desc: { label: 'الأطول ضمانًا', description: 'المنتجات ذات مدة الضمان الأطول' },
}
export type SearchSortMode = keyof typeof sortModes

export const providerTypes = { MERCHANT: 'تجار', WORKSHOP: 'ورش' }
export const conditions = { NEW: 'جديدة', USED: 'مستعملة', REFURBISHED: 'مجددة' }
export const authenticities = { ORIGINAL: 'أصلي', AFTERMARKET: 'بديل', UNKNOWN: 'غير محدد' }

/** One of the server's categories, brands, providers or cities, with the name that its chip shows. */
export type ChosenFacet = Pick<MarketplaceFacetOption, 'value' | 'displayName'>

/** How the found offers are narrowed and sorted. Null lets everything through. */
export interface SearchFilters {
  sortBy: SearchSortMode
  category: ChosenFacet | null
  brand: ChosenFacet | null
  providerType: keyof typeof providerTypes | null
  provider: ChosenFacet | null
  condition: keyof typeof conditions | null
  authenticity: keyof typeof authenticities | null
  /** Searched in place of the customer's saved city. */
  city: ChosenFacet | null
  minPrice: number | null
  maxPrice: number | null
  minRating: number | null
  offersOnly: boolean
  minDiscount: number | null
  deliveryOnly: boolean
  pickupOnly: boolean
  installationOnly: boolean
  warrantyOnly: boolean
  inStockOnly: boolean
  ignoreVehicle: boolean
  ignoreSavedCity: boolean
}
export type FilterName = Exclude<keyof SearchFilters, 'sortBy'>

export const defaultFilters: SearchFilters = {
  sortBy: 'nearest',
  category: null,
  brand: null,
  providerType: null,
  provider: null,
  condition: null,
  authenticity: null,
  city: null,
  minPrice: null,
  maxPrice: null,
  minRating: null,
  offersOnly: false,
  minDiscount: null,
  deliveryOnly: false,
  pickupOnly: false,
  installationOnly: false,
  warrantyOnly: false,
  inStockOnly: true,
  ignoreVehicle: false,
  ignoreSavedCity: false,
}

/** What the chip of each filter says, in the order of the chips. */
const chipLabels: { [Name in FilterName]: (value: NonNullable<SearchFilters[Name]>) => string } = {
  category: ({ displayName }) => displayName,
  brand: ({ displayName }) => displayName,
  providerType: type => providerTypes[type],
  provider: ({ displayName }) => displayName,
  condition: condition => conditions[condition],
  authenticity: authenticity => authenticities[authenticity],
  city: ({ displayName }) => displayName,
  minPrice: price => `من ${price} ريال`,
  maxPrice: price => `إلى ${price} ريال`,
  minRating: rating => ratingLabel(rating),
  offersOnly: () => 'عروض فقط',
  minDiscount: percent => `خصم ${percent}% فأكثر`,
  deliveryOnly: () => 'توصيل',
  pickupOnly: () => 'استلام',
  installationOnly: () => 'تركيب',
  warrantyOnly: () => 'ضمان',
  inStockOnly: () => 'يشمل غير المتوفر',
  ignoreVehicle: () => 'كل السيارات',
  ignoreSavedCity: () => 'كل المدن',
}

export const ratingLabel = (rating: number) => `${rating.toFixed(1)} نجوم فأعلى`

const filterNames = Object.keys(chipLabels) as FilterName[]

/** The filters in use, each with its chip. */
export const activeFilters = (filters: SearchFilters) =>
  filterNames
    .filter(name => filters[name] !== defaultFilters[name])
    .map(name => ({ name, label: (chipLabels[name] as (value: unknown) => string)(filters[name]) }))

export const withoutFilter = (filters: SearchFilters, name: FilterName): SearchFilters => ({
  ...filters,
  [name]: defaultFilters[name],
})

interface Searcher {
  isCustomer: boolean
  /** The category that the page was opened for. */
  categoryId: string | null
}

/** The question to the catalogue. Only customers have a car and a place that it could go by. */
export function catalogSearch(q: string, filters: SearchFilters, { isCustomer, categoryId }: Searcher): CatalogSearch {
  const { category, brand, provider, city, ignoreVehicle, ignoreSavedCity, ...rest } = filters
  const { deliveryOnly, pickupOnly, installationOnly, warrantyOnly, ...asTheyAre } = rest
  return {
    ...asTheyAre,
    q,
    categoryId: category?.value ?? categoryId,
    partBrandId: brand?.value,
    organizationPublicId: provider?.value,
    cityId: city?.value,
    supportsDelivery: deliveryOnly,
    supportsPickup: pickupOnly,
    supportsInstallation: installationOnly,
    hasWarranty: warrantyOnly,
    ignoreVehicle: !isCustomer || ignoreVehicle,
    ignoreSavedLocation: !isCustomer || ignoreSavedCity || city !== null,
  }
}

const oneOf =
  <Code extends string>(labels: Record<Code, unknown>) =>
  (text: string) =>
    Object.hasOwn(labels, text) ? (text as Code) : null

const readFacet = (text: string): ChosenFacet | null => {
  const [, value, displayName] = /^([^~]+)~(.+)$/.exec(text) ?? []
  return value && displayName ? { value, displayName } : null
}
const readCount = (text: string) => {
  const count = toWhole(text)
  return count !== null && count >= 0 ? count : null
}
/** A limit of zero is no limit. */
const above0 = (value: number | null) => (value !== null && value > 0 ? value : null)
const readFlag = (text: string) => lookUp({ true: true, false: false }, text.toLowerCase()) ?? null

/** How each filter is read from the address; what makes no sense there counts as not chosen. */
const readers: { [Name in keyof SearchFilters]: (text: string) => SearchFilters[Name] | null } = {
  sortBy: oneOf(sortModes),
  category: readFacet,
  brand: readFacet,
  providerType: oneOf(providerTypes),
  provider: readFacet,
  condition: oneOf(conditions),
  authenticity: oneOf(authenticities),
  city: readFacet,
  minPrice: readCount,
  maxPrice: readCount,
  minRating: text => above0(toNumber(text)),
  offersOnly: readFlag,
  minDiscount: text => above0(toWhole(text)),
  deliveryOnly: readFlag,
  pickupOnly: readFlag,
  installationOnly: readFlag,
  warrantyOnly: readFlag,
  inStockOnly: readFlag,
  ignoreVehicle: readFlag,
  ignoreSavedCity: readFlag,
}
const names = Object.keys(readers) as (keyof SearchFilters)[]

export const readFilters = (query: URLSearchParams) =>
  Object.fromEntries(
    names.map(name => [name, readers[name](query.get(name) ?? '') ?? defaultFilters[name]]),
  ) as unknown as SearchFilters

/** The filters as the address tells them: only what differs from the usual. */
export const writeFilters = (filters: SearchFilters) =>
  names
    .filter(name => filters[name] !== defaultFilters[name])
    .map((name): [string, string] => {
      const value = filters[name]
      const isFacet = typeof value === 'object' && value !== null
      return [name, isFacet ? `${value.value}~${value.displayName}` : String(value)]
    })

/** Compares facets by their values, not their names: the same brand may be written in two ways. */
export const areEqual = (one: SearchFilters, other: SearchFilters) =>
  names.every(name => chosenIn(one[name]) === chosenIn(other[name]))

const chosenIn = (filter: SearchFilters[keyof SearchFilters]) =>
  typeof filter === 'object' && filter !== null ? filter.value : filter
