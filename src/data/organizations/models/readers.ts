import { type JsonMap, spellings, toTrimmed } from '@/core/read/read'


/** Trimmed; nothing when it is blank, or the word "null" that some replies carry in place of a value. */
export function cleanText(value: unknown) {
  const text = toTrimmed(value)
  return text && text.toLowerCase() !== 'null' ? text : null
}

/** Only a real `true` counts, not "true" or 1. */
export const isReallyTrue = (map: JsonMap, key: string) => spellings(key).some(spelling => map[spelling] === true)
