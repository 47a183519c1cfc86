import { toDate } from '@/core/read/read'
import { dayAfter } from '@/core/time/dates'
import { serverNow } from '@/core/time/server-now'
import type { AdminPlace } from '../locations/admin-place'
import type { AuditRecord } from './audit-record'
import type { AuditCategory } from './audit-rules'

export const noAuditFilters = {
  q: '',
  dateRange: 'ALL',
  severity: 'ALL',
  actorType: 'ALL',
  entity: 'ALL',
  governorate: 'ALL',
  city: 'ALL',
  district: 'ALL',
  provider: 'ALL',
  branch: 'ALL',
  from: '',
  to: '',
}

export type AuditFilters = typeof noAuditFilters

export const activeFiltersCount = ({ q, from, to, ...choices }: AuditFilters) =>
  Object.values(choices).filter(choice => choice !== 'ALL').length

/** Midnight, so many days after this day. */
const midnight = (day: Date | null, after = 0) => (day ? dayAfter(day, after).getTime() : undefined)

/** From which moment on, and before which. */
function periodOf({ dateRange, from, to }: AuditFilters, now: Date): [number?, number?] {
  const periods: Record<string, [number?, number?]> = {
    TODAY: [midnight(now), midnight(now, 1)],
    YESTERDAY: [midnight(now, -1), midnight(now)],
    '7D': [midnight(now, -6)],
    '30D': [midnight(now, -29)],
    CUSTOM: [midnight(toDate(from)), midnight(toDate(to), 1)],
  }
  return periods[dateRange] ?? []
}

/** A name that only the metadata mentions matches too. */
function matchesSelectedValue(selected: string, value: string, searchText: string) {
  if (selected === 'ALL') return true
  const wanted = selected.trim().toLowerCase()
  return searchText.includes(wanted) || (value !== '' && value !== '-' && wanted.includes(value.toLowerCase()))
}

/** Everything but the search text. */
export function filteredLogs(
  records: readonly AuditRecord[],
  filters: AuditFilters,
  tab: AuditCategory,
  now = serverNow(),
) {
  const [start = -Infinity, end = Infinity] = periodOf(filters, now)
  const is = (selected: string, value: string) => selected === 'ALL' || selected === value
  const matchesDate = (time: Date | null) =>
    filters.dateRange === 'ALL' || (time !== null && time.getTime() >= start && time.getTime() < end)
  return records.filter(
    record =>
      is(tab, record.category) &&
      is(filters.severity, record.severity) &&
      is(filters.actorType, record.actorType) &&
      is(filters.entity, record.kind) &&
      matchesSelectedValue(filters.governorate, record.governorate, record.searchText) &&
      matchesSelectedValue(filters.city, record.city, record.searchText) &&
      matchesSelectedValue(filters.district, record.district, record.searchText) &&
      matchesSelectedValue(filters.provider, record.providerName, record.searchText) &&
      matchesSelectedValue(filters.branch, record.branchName, record.searchText) &&
      matchesDate(record.createdAt),
  )
}

/** Names to choose from: each once, in order, without the blank ones. */
export const optionsFromValues = (values: readonly string[]) =>
  [...new Set(values)].filter(value => !['', '-', 'ALL'].includes(value)).sort()

/** The places inside the chosen one; when it is unknown or holds none, all that the lookup and the records name. */
export function placesWithin(
  chosen: string,
  parents: readonly AdminPlace[],
  places: readonly AdminPlace[],
  inRecords: readonly string[],
) {
  const parentIds = parents.filter(parent => parent.name === chosen).map(parent => parent.id)
  const inside = places.filter(place => parentIds.some(id => id === (place.cityId ?? place.stateId)))
  return optionsFromValues(
    inside.length ? inside.map(place => place.name) : [...inRecords, ...places.map(place => place.name)],
  )
}
