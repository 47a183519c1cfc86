import { first, type JsonMap, toNumber, toText, toWhole } from '@/core/read/read'

// How the server's orders are read: the first key that holds anything decides, an empty text included.

export const text = (map: JsonMap, ...keys: string[]) => toText(first(map, ...keys))

/** 62.9 is 62, and so is "62"; the text "62.9" is no whole number. */
export const wholePart = (value: unknown) => (typeof value === 'number' ? Math.trunc(value) : toWhole(value))

/** The first value above zero, for amounts that the server keeps in several places and fills in only some. */
export const firstPositive = (...values: unknown[]) => values.map(value => toNumber(value) ?? 0).find(one => one > 0)
