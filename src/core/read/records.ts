import {
  firstRead,
  firstText,
  firstTruth,
  isMap,
  type JsonMap,
  parsed,
  spellings,
  toMap,
  toTrimmed,
  wholePart,
} from './read'

/** A map with something in it. */
export const isFilled = (value: unknown): value is JsonMap => isMap(value) && Object.keys(value).length > 0

/** 62.9 is 62; zero where there is none. */
export const firstCount = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, wholePart) ?? 0

/** False where there is none. */
export const firstFlag = (map: JsonMap, ...keys: string[]) => firstTruth(map, ...keys) === true

/** The first text under these keys, in the first of several records that has one. */
export const textAmong = (records: readonly JsonMap[], ...keys: string[]) =>
  records.map(record => firstText(record, ...keys)).find(Boolean) ?? ''

/** Trimmed, each once, and without the blank ones. */
export const distinct = (texts: readonly string[]) => [...new Set(texts.map(text => text.trim()).filter(Boolean))]

/** Trimmed; nothing when it is blank, or the word "null" that some replies carry in place of a value. */
export function cleanText(value: unknown) {
  const text = toTrimmed(value)
  return text && text.toLowerCase() !== 'null' ? text : null
}

/** As `cleanText`, for names and notes: only "null" in small letters stands for nothing. */
export function usableText(value: unknown) {
  const text = toTrimmed(value)
  return text && text !== 'null' ? text : null
}

/** A map, or the JSON text of one; anything else gives an empty map. */
export const toJsonMap = (value: unknown) => toMap(typeof value === 'string' ? parsed(value) : value)

/** Only a real `true` counts, not "true" or 1. */
export const isReallyTrue = (map: JsonMap, key: string) => spellings(key).some(spelling => map[spelling] === true)
