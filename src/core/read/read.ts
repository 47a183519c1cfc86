// Tolerant readers for what the server and the stores hold. They never throw and never guess: a text that is
// not wholly a number is no number. A value reader takes the value; `first` finds it under several spellings.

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

/** The value of the first key that holds one; null and missing keys are passed over, empty texts are not. */
export function first(map: JsonMap, ...keys: string[]): unknown {
  for (const key of keys) {
    if (Object.hasOwn(map, key) && map[key] !== null && map[key] !== undefined) return map[key]
  }
  return undefined
}

/** Text form of a text, number or truth value; empty for everything else. */
export function toText(value: unknown): string {
  return typeof value === 'string'
    ? value
    : typeof value === 'number' || typeof value === 'boolean'
      ? String(value)
      : ''
}

/** The first value that is not blank as text, trimmed; empty when there is none. */
export function firstText(map: JsonMap, ...keys: string[]): string {
  for (const key of keys) {
    const text = Object.hasOwn(map, key) ? toText(map[key]).trim() : ''
    if (text) return text
  }
  return ''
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
  if (typeof value === 'string') return /^\s*[+-]?\d+\s*$/.test(value) ? Number(value) : null
  return typeof value === 'number' && Number.isInteger(value) ? value : null
}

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
