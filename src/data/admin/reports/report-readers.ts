import { toAmount } from '@/core/format/amounts'
import { firstRead, isMap, type JsonMap, parsed, toDate, toMap, toMaps, toTrimmed } from '@/core/read/read'

// The report's sources send one fact as a text, a record or a JSON text. `keys` are names separated by blanks.

const decoded = (value: unknown) => (typeof value === 'string' ? parsed(value) : value)

const valueIn = (row: JsonMap, keys: string) => firstRead(row, keys.split(' '), value => value ?? null)

export const mapFrom = (row: JsonMap, keys: string) => toMap(decoded(valueIn(row, keys)))

export function listOfMaps(row: JsonMap, keys: string): JsonMap[] {
  const value = decoded(valueIn(row, keys))
  if (!isMap(value)) return toMaps(value)
  const lists = ['items', 'rows', 'results', 'records', 'data', 'list', 'values', 'branches'].map(key => value[key])
  return toMaps(lists.find(Array.isArray) ?? [value])
}

/** The first text; a record stands for its name. */
export const textFrom = (row: JsonMap, keys: string): string =>
  firstRead(row, keys.split(' '), value => {
    if (isMap(value)) return textFrom(value, 'name displayName title label') || null
    const text = Array.isArray(value) ? value.map(toTrimmed).filter(Boolean).join(', ') : toTrimmed(value)
    return /^(null)?$/i.test(text) ? null : text
  }) ?? ''

export const numFrom = (row: JsonMap, keys: string) => firstRead(row, keys.split(' '), toAmount) ?? 0

/** An ISO text, seconds or milliseconds since 1970, or a day written as 20260305. */
export function dateFrom(row: JsonMap, keys: string) {
  const value = valueIn(row, keys)
  if (typeof value === 'number' && Number.isInteger(value) && value > 1e9) {
    return toDate(new Date(value > 1e12 ? value : value * 1000))
  }
  return toDate(toTrimmed(value).replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3'))
}

export function shortJson(value: unknown) {
  if (typeof value === 'string') return value
  const json = value === null || value === undefined ? '' : JSON.stringify(value)
  return json.length > 120 ? `${json.slice(0, 120)}...` : json
}

/** The form in which texts are compared: without letter case, tatweel, diacritics and repeated blanks. */
export const filterKey = (text: string) =>
  text
    .toLowerCase()
    .replace(/\u0640|[\u064B-\u065F]|\u0670/g, '')
    .replace(/\s+/g, ' ')
    .trim()

/** Texts that compare alike appear once, as they were first written. */
export function uniqueSorted(texts: readonly string[]) {
  const byKey = new Map<string, string>()
  for (const text of texts) {
    const key = filterKey(text)
    if (key && key !== 'null' && !byKey.has(key)) byKey.set(key, text.trim())
  }
  return [...byKey.values()].sort((one, other) => (one.toLowerCase() < other.toLowerCase() ? -1 : 1))
}

const metricKey = (key: string) => key.toLowerCase().replace(/[^a-z0-9\u0600-\u06FF]/g, '')

/** The first figure of these names at any depth. A map that states 0 is not searched further; its neighbours are. */
export function deepNumFrom(record: unknown, keys: string) {
  const wanted = new Set(keys.split(' ').map(metricKey))
  function search(value: unknown): number {
    if (typeof value !== 'object' || value === null) return 0
    for (const [key, inner] of Object.entries(value)) {
      const stated = wanted.has(metricKey(key)) ? toAmount(inner) : null
      if (stated !== null) return stated
      const found = search(inner)
      if (found) return found
    }
    return 0
  }
  return search(record)
}
