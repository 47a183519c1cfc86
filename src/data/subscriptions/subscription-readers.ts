import { first, firstText, isMap, type JsonMap, toMap, toText, toTruth } from '@/core/read/read'

// Subscriptions reach the app in many wrappings: under "data" or not, as JSON or as the text of it, with flags and
// numbers as words. These readers take them all, and give nothing where there is nothing.

const named = (names: string) => names.split(' ')

export function isOn(value: unknown, otherwise = false): boolean {
  const word = toText(value).trim().toLowerCase()
  if (word === 'on' || word === 'نعم') return true
  return word === 'off' || word === 'لا' ? false : (toTruth(value) ?? otherwise)
}

function parsed(text: string, pattern: RegExp): unknown {
  try {
    return pattern.test(text.trim()) ? JSON.parse(text) : undefined
  } catch {
    return undefined
  }
}
const object = /^\{.*\}$/s
const objectOrList = /^(\{.*\}|\[.*\])$/s

/** A map, taken out of its envelope, or the text of one. */
export function mapIn(value: unknown): JsonMap {
  if (typeof value === 'string') return toMap(parsed(value, object))
  const map = toMap(value)
  return isMap(map.data) ? map.data : map
}

/** The first of these that holds a map with something in it. */
export function mapOf(map: JsonMap, names: string): JsonMap {
  return (
    named(names)
      .map(name => mapIn(first(map, name)))
      .find(found => Object.keys(found).length) ?? {}
  )
}

const listNames = ['data', 'items', 'rows', 'subscriptions', 'records', 'results', 'payload', 'result']

/** The rows of a reply, however deep its envelopes are. */
export function rowsIn(value: unknown, depth = 0): JsonMap[] {
  if (depth > 8) return []
  if (typeof value === 'string') return rowsIn(parsed(value, objectOrList), depth + 1)
  if (Array.isArray(value)) return value.filter(isMap)
  if (!isMap(value)) return []
  for (const name of listNames.filter(name => name in value)) {
    const rows = rowsIn(value[name], depth + 1)
    if (rows.length || Array.isArray(value[name])) return rows
  }
  return []
}

/** Texts as a list, as a map of switches, or in one line with separators. A feature told as a map gives all its names. */
export function textsIn(value: unknown): string[] {
  if (Array.isArray(value)) return distinct(value.flatMap(item => (isMap(item) ? namesOf(item) : toText(item))))
  if (isMap(value)) {
    return distinct(Object.keys(value).filter(name => isOn(value[name], value[name] !== false)))
  }
  const text = toText(value)
  const inner = parsed(text, objectOrList)
  return inner === undefined ? distinct(text.split(/[\n،,;|]+/)) : textsIn(inner)
}

const namesOf = (feature: JsonMap) => [
  firstText(feature, 'code', 'feature_code', 'id', 'key'),
  firstText(feature, 'title_ar', 'label', 'name'),
  ...textsIn(first(feature, 'module_ids')),
]

const distinct = (texts: string[]) => [...new Set(texts.map(text => text.trim()))].filter(Boolean)
