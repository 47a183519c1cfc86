import { first, type JsonMap, toText, toTruth, toWhole, wholePart } from './read'

// As with `givenText`, the first key that holds anything decides here, even when its value cannot be read; the
// `first…` readers would go on to the next key. They stand apart from read.ts, which every first visit downloads.

/** The text as it was sent, an empty one too; nothing when no key holds a value. */
export function optionalText(map: JsonMap, ...keys: string[]) {
  const value = first(map, ...keys)
  return value === undefined ? null : toText(value)
}

export const givenWhole = (map: JsonMap, ...keys: string[]) => toWhole(first(map, ...keys))

/** 62.9 is 62; zero where there is none. */
export const givenCount = (map: JsonMap, ...keys: string[]) => wholePart(first(map, ...keys)) ?? 0

/** False where there is none. */
export const givenFlag = (map: JsonMap, ...keys: string[]) => toTruth(first(map, ...keys)) === true
