import { first, type JsonMap, spellings, toText, toTrimmed } from '@/core/read/read'

/** The text as it was sent, an empty one too; nothing when no key holds a value. */
export function optionalText(map: JsonMap, ...keys: string[]) {
  const value = first(map, ...keys)
  return value === undefined ? null : toText(value)
}

/** Trimmed; nothing when it is blank, or the word "null" that some replies carry in place of a value. */
export function cleanText(value: unknown) {
  const text = toTrimmed(value)
  return text && text.toLowerCase() !== 'null' ? text : null
}

/** Only a real `true` counts, not "true" or 1. */
export const isTrue = (map: JsonMap, key: string) => spellings(key).some(spelling => map[spelling] === true)
