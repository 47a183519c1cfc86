import { first, firstDate, firstText, isMap, type JsonMap, parsed, toMap, toText, toTruth } from '@/core/read/read'
import { distinct } from '@/core/read/records'

// Subscriptions reach the app in many wrappings: under "data" or not, as JSON or as the text of it, with flags and
// numbers as words. These readers take them all, and give nothing where there is nothing.

const named = (names: string) => names.split(' ')

export function isOn(value: unknown, otherwise = false): boolean {
  const word = toText(value).trim().toLowerCase()
  if (word === 'on' || word === 'نعم') return true
  return word === 'off' || word === 'لا' ? false : (toTruth(value) ?? otherwise)
}

const parsedIf = (pattern: RegExp, text: string) => (pattern.test(text.trim()) ? parsed(text) : null)
const object = /^\{.*\}$/s
const objectOrList = /^(\{.*\}|\[.*\])$/s

/** A map, taken out of its envelope, or the text of one. */
export function unwrapMap(value: unknown): JsonMap {
  if (typeof value === 'string') return toMap(parsedIf(object, value))
  const map = toMap(value)
  return isMap(map.data) ? map.data : map
}

/** The first of these that holds a map with something in it. */
export function firstUnwrapped(map: JsonMap, names: string): JsonMap {
  return (
    named(names)
      .map(name => unwrapMap(first(map, name)))
      .find(found => Object.keys(found).length) ?? {}
  )
}

/** A first subscription is approved together with its account. One that was sent after that decision was not. */
export function cameAfterReview(subscription: JsonMap, verification: JsonMap) {
  const [sent, reviewed] = [firstDate(subscription, 'created_at'), firstDate(verification, 'reviewed_at')]
  return sent !== null && reviewed !== null && sent > reviewed
}

const listNames = ['data', 'items', 'rows', 'subscriptions', 'records', 'results', 'payload', 'result']

/** The rows of a reply, however deep its envelopes are. */
export function rowsIn(value: unknown, depth = 0): JsonMap[] {
  if (depth > 8) return []
  if (typeof value === 'string') return rowsIn(parsedIf(objectOrList, value), depth + 1)
  if (Array.isArray(value)) return value.filter(isMap)
  if (!isMap(value)) return []
  for (const name of listNames.filter(name => name in value)) {
    const rows = rowsIn(value[name], depth + 1)
    if (rows.length || Array.isArray(value[name])) return rows
  }
  return []
}

/** Texts as a list, as a map of switches, or in one line with separators. A feature told as a map gives all its names. */
export function listedTexts(value: unknown): string[] {
  if (Array.isArray(value)) return distinct(value.flatMap(item => (isMap(item) ? namesOf(item) : toText(item))))
  if (isMap(value)) {
    return distinct(Object.keys(value).filter(name => isOn(value[name], value[name] !== false)))
  }
  const text = toText(value)
  const inner = parsedIf(objectOrList, text)
  return inner === null ? distinct(text.split(/[\n،,;|]+/)) : listedTexts(inner)
}

const namesOf = (feature: JsonMap) => [
  firstText(feature, 'code', 'feature_code', 'id', 'key'),
  firstText(feature, 'title_ar', 'label', 'name'),
  ...listedTexts(first(feature, 'module_ids')),
]
