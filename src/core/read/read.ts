// Tolerant readers for what the server and the stores hold. They never throw and never guess: a text that is
// not wholly a number is no number. `to…` reads a value; `first…` finds one in a map, under the first of several
// keys. A key stands for both its spellings ("orderNumber" and "order_number"), and may lead inside: "branch.name".

export type JsonMap = Readonly<Record<string, unknown>>

export function isMap(value: unknown): value is JsonMap {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

export function toMap(value: unknown): JsonMap {
  return isMap(value) ? value : {}
}

/** The maps of a list; anything else in it, or anything but a list, gives none. */
export function toMaps(value: unknown): JsonMap[] {
  return Array.isArray(value) ? value.filter(isMap) : []
}

/** Text form of a text, number or truth value; empty for everything else. */
export function toText(value: unknown): string {
  return typeof value === 'string'
    ? value
    : typeof value === 'number' || typeof value === 'boolean'
      ? String(value)
      : ''
}

export const toTrimmed = (value: unknown) => toText(value).trim()
export const toCode = (value: unknown) => toTrimmed(value).toUpperCase()

/** What a JSON text says; null when it is damaged, or none. */
export function parsed(text: unknown): unknown {
  try {
    return JSON.parse(toText(text))
  } catch {
    return null
  }
}

/** A finite number, or a text that is one: "12.5", "-3", "1e3". Not "", "12abc", "0x10" or "1,200". */
export function toNumber(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) ? value : null
  if (typeof value !== 'string' || !/^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i.test(value)) return null
  const number = Number(value)
  return Number.isFinite(number) ? number : null
}

/** A whole number, or a text of digits that is one: "2.0" is none. */
export function toWhole(value: unknown): number | null {
  if (typeof value === 'string') return /^\s*[+-]?\d+\s*$/.test(value) ? toNumber(value) : null
  return typeof value === 'number' && Number.isInteger(value) ? value : null
}

/** 62.9 is 62, and so is "62"; the text "62.9" is no whole number. */
export const wholePart = (value: unknown) => (typeof value === 'number' ? Math.trunc(value) : toWhole(value))

/** True, false, or the words for them; null when it is neither. */
export function toTruth(value: unknown): boolean | null {
  const word = toText(value).trim().toLowerCase()
  if (['true', '1', 'yes'].includes(word)) return true
  return ['false', '0', 'no'].includes(word) ? false : null
}

/**
 * An ISO date or date-time. Without a zone it is local time, a bare date too
 * (the platform's own parser takes that one for UTC, which is the day before in the small hours).
 */
export function toDate(value: unknown): Date | null {
  if (value instanceof Date) return Number.isNaN(value.getTime()) ? null : value
  const text = typeof value === 'string' ? value.trim() : ''
  if (!/^\d{4}-\d{2}-\d{2}([T ]\d{2}:\d{2}|$)/.test(text)) return null
  const date = new Date(text.length === 10 ? `${text}T00:00:00` : text.replace(' ', 'T'))
  return Number.isNaN(date.getTime()) ? null : date
}

export const snakeCase = (key: string) => key.replace(/[A-Z]/g, letter => `_${letter.toLowerCase()}`)
export const camelCase = (key: string) => key.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase())

const knownSpellings = new Map<string, string[]>()

/** The key as it is written, then its other spelling. */
export function spellings(key: string): string[] {
  let found = knownSpellings.get(key)
  if (!found) {
    found = [...new Set([key, key.includes('_') ? camelCase(key) : snakeCase(key)])]
    knownSpellings.set(key, found)
  }
  return found
}

/** A map with every key in our spelling, to be taken apart by name. Where both are there, ours holds, unless it is empty. */
export function camelKeys(value: unknown): JsonMap {
  const map = toMap(value)
  if (!Object.keys(map).some(key => key.includes('_'))) return map
  const entries = Object.entries(map)
  return Object.fromEntries([
    ...entries.map(([key, one]) => [camelCase(key), one]),
    ...entries.filter(([, one]) => one !== null),
  ])
}

/** The first value under these keys that `read` can make something of. */
export function firstRead<Value>(
  map: JsonMap,
  keys: readonly string[],
  read: (value: unknown) => Value | null,
): Value | null {
  for (const key of keys) {
    for (const spelling of spellings(key)) {
      const found = Object.hasOwn(map, spelling) ? read(map[spelling]) : null
      if (found !== null) return found
    }
    const dot = key.indexOf('.')
    if (dot < 0) continue
    const inside = firstRead(map, [key.slice(0, dot)], inner =>
      isMap(inner) ? firstRead(inner, [key.slice(dot + 1)], read) : null,
    )
    if (inside !== null) return inside
  }
  return null
}

const filledText = (value: unknown) => toTrimmed(value) || null

/** The value of the first key that holds one; null and missing keys are passed over, empty texts are not. */
export const first = (map: JsonMap, ...keys: string[]): unknown =>
  firstRead(map, keys, value => value ?? null) ?? undefined

/**
 * The first value that is not blank as text, trimmed; empty when there is none. Where a blank one counts, or a code is
 * compared as it was sent, it is `toText(first(map, 'status'))`.
 */
export const firstText = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, filledText) ?? ''

/** A status or a kind: the first text, in capitals. */
export const firstCode = (map: JsonMap, ...keys: string[]) => firstText(map, ...keys).toUpperCase()

export const firstNumber = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, toNumber)
/** As `firstNumber`, and zero where there is none. */
export const firstAmount = (map: JsonMap, ...keys: string[]) => firstNumber(map, ...keys) ?? 0
export const firstWhole = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, toWhole)
export const firstTruth = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, toTruth)
export const firstDate = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, toDate)

/** The first map; an empty one when there is none. */
export const firstMap = (map: JsonMap, ...keys: string[]): JsonMap =>
  firstRead(map, keys, value => (isMap(value) ? value : null)) ?? {}

/** The maps of the first list; none when there is no list. */
export const firstMaps = (map: JsonMap, ...keys: string[]): JsonMap[] =>
  firstRead(map, keys, value => (Array.isArray(value) ? toMaps(value) : null)) ?? []

/**
 * The first text under these keys in the record itself, else in anything inside it. Never for identifiers: the "id"
 * that it finds may be another record's.
 */
export function firstDeep(record: unknown, ...keys: string[]): string {
  if (typeof record !== 'object' || record === null) return ''
  let found = isMap(record) ? firstText(record, ...keys) : ''
  for (const inner of Object.values(record)) found ||= firstDeep(inner, ...keys)
  return found
}
