import type { JsonMap } from '@/core/read/read'
import { dayAfter } from '@/core/time/dates'
import { serverNow } from '@/core/time/server-now'
import { filterKey, shortJson, textFrom, uniqueSorted } from './report-readers'
import type { OrderRow, ProviderRow, UserRow } from './report-rows'
import { inLanguage, reportDate, reportStatusLabel } from './report-words'

export const datePresets = [
  { value: 'today', label: 'اليوم' },
  { value: 'yesterday', label: 'أمس' },
  { value: 'thisWeek', label: 'هذا الأسبوع' },
  { value: 'thisMonth', label: 'هذا الشهر' },
  { value: 'thisYear', label: 'هذه السنة' },
  { value: 'custom', label: 'فترة مخصصة' },
] as const

export type AdminDatePreset = (typeof datePresets)[number]['value']

/** Of the two dates only the calendar day counts. An empty text lets everything through. */
export interface AdminManagementFilters {
  preset: AdminDatePreset
  dateFrom: Date | null
  dateTo: Date | null
  status: string
  city: string
  query: string
}

export const clearedFilters: AdminManagementFilters = {
  preset: 'thisMonth',
  dateFrom: null,
  dateTo: null,
  status: '',
  city: '',
  query: '',
}

export const periodOf = (firstDay: Date, lastDay: Date) => ({
  dateFrom: dayAfter(firstDay, 0),
  dateTo: new Date(dayAfter(lastDay, 1).getTime() - 1000),
})

export function filtersForPreset(preset: AdminDatePreset, filters: AdminManagementFilters, now = serverNow()) {
  const [year, month] = [now.getFullYear(), now.getMonth()]
  const monday = dayAfter(now, -((now.getDay() + 6) % 7))
  const periods = {
    today: periodOf(now, now),
    yesterday: periodOf(dayAfter(now, -1), dayAfter(now, -1)),
    thisWeek: periodOf(monday, dayAfter(monday, 6)),
    thisMonth: periodOf(new Date(year, month, 1), new Date(year, month + 1, 0)),
    thisYear: periodOf(new Date(year, 0, 1), new Date(year, 11, 31)),
    custom: {},
  }
  return { ...filters, preset, ...periods[preset] }
}

/** A row without a date belongs to every period. */
export const matchesDate = ({ dateFrom, dateTo }: AdminManagementFilters, date: Date | null) =>
  !date || ((!dateFrom || date >= dayAfter(dateFrom, 0)) && (!dateTo || date < dayAfter(dateTo, 1)))

/** Either name may be part of the other: "عدن" and "محافظة عدن" are one place. */
function matchesCity(selection: string, city: string) {
  const [wanted, own] = [filterKey(selection), filterKey(city)]
  return !wanted || (own !== '' && (own.includes(wanted) || wanted.includes(own)))
}

const cityOf = (site: JsonMap) => textFrom(site, 'city cityName')
const governorateOf = (site: JsonMap) => textFrom(site, 'governorate governorateName state')

/** A chosen governorate stands for its cities, since most rows name only those. A store is wherever it has a branch. */
export function placeFilter(selection: string, providers: ProviderRow[] = [], orders: OrderRow[] = []) {
  const sites = [...providers.flatMap(({ raw, branches }) => [raw, ...branches]), ...orders.map(({ raw }) => raw)]
  const isCity = sites.some(site => matchesCity(selection, cityOf(site)))
  const inside = isCity ? [] : sites.filter(site => matchesCity(selection, governorateOf(site)))
  const wanted = [selection, ...new Set(inside.map(cityOf).filter(Boolean))]
  return ({ city, branches = [] }: { city: string; branches?: JsonMap[] }) =>
    [city, ...branches.map(cityOf)].some(own => wanted.some(one => matchesCity(one, own)))
}

/** The whole code or label, since "مدفوع" is part of "غير مدفوع". */
function matchesStatus(selection: string, statuses: string[]) {
  const wanted = filterKey(selection)
  return !wanted || statuses.some(status => [status, reportStatusLabel(status)].map(filterKey).includes(wanted))
}

type Searchable = { raw: JsonMap; city: string }

const searchKey = (text: string) => filterKey(text).replace(/[٠-٩۰-۹]/g, digit => String(digit.charCodeAt(0) % 16))

const searchTexts = new WeakMap<Searchable, string>()

function matchesQuery(row: Searchable, query: string) {
  const wanted = searchKey(query)
  if (!wanted) return true
  const { raw, ...own } = row
  const text = searchTexts.get(row) ?? searchKey([raw, own].flatMap(Object.values).map(shortJson).join(' '))
  searchTexts.set(row, text)
  return text.includes(wanted)
}

const matches = (filters: AdminManagementFilters, row: Searchable, date: Date | null, ...statuses: string[]) =>
  matchesDate(filters, date) && matchesStatus(filters.status, statuses) && matchesQuery(row, filters.query)

export const userMatchesFilters = (row: UserRow, filters: AdminManagementFilters) =>
  matches(filters, row, row.createdAt ?? row.lastLogin, row.status)

export const storeMatchesFilters = (row: ProviderRow, filters: AdminManagementFilters) =>
  matches(filters, row, row.createdAt, row.status)

export const orderMatchesFilters = (row: OrderRow, filters: AdminManagementFilters) =>
  matches(filters, row, row.date, row.status, row.paymentStatus)

export function periodLabel({ dateFrom, dateTo }: AdminManagementFilters, arabic = true) {
  const text = inLanguage(arabic)
  if (dateFrom && dateTo) return reportDate(dateFrom) + text(' إلى ', ' to ') + reportDate(dateTo)
  if (dateFrom) return text('من ', 'From ') + reportDate(dateFrom)
  return dateTo ? text('حتى ', 'Until ') + reportDate(dateTo) : text('كل الفترات', 'All periods')
}

export function activeFilterItems(filters: AdminManagementFilters, arabic = true) {
  const text = inLanguage(arabic)
  return [
    { label: text('الفترة', 'Period'), value: periodLabel(filters, arabic) },
    { label: text('المدينة', 'City'), value: filters.city.trim() },
    { label: text('الحالة', 'Status'), value: filters.status.trim() },
    { label: text('البحث', 'Search'), value: filters.query.trim() },
  ].filter(({ value }) => value)
}

export type AdminManagementFilterOptions = ReturnType<typeof filterOptionsOf>

/** What the city and status filters offer, from rows that no filter has narrowed. */
export function filterOptionsOf(providers: ProviderRow[] = [], orders: OrderRow[] = [], users: UserRow[] = []) {
  const places = providers
    .flatMap(({ raw, branches }) => [raw, ...branches])
    .map(raw => textFrom(raw, 'governorate governorateName city cityName state'))
  const statuses = [...orders, ...providers, ...users].map(row => row.status)
  return {
    cities: uniqueSorted([...[...providers, ...orders].map(row => row.city), ...places]),
    statuses: uniqueSorted(
      [...statuses, ...orders.map(row => row.paymentStatus)].map(status => reportStatusLabel(status)),
    ),
  }
}
