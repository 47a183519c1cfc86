import { toAmount } from '@/core/format/amounts'
import { first, firstRead, isMap, type JsonMap, toMaps, toTrimmed } from '@/core/read/read'

// In reports and finance records the first key that holds anything decides, even when it cannot be read: a figure is
// never replaced by another one that happens to stand nearby.

export const amountIn = (map: JsonMap, ...keys: string[]) => toAmount(first(map, ...keys)) ?? 0

export const textIn = (map: JsonMap, ...keys: string[]) => toTrimmed(first(map, ...keys)).replace(/^null$/, '')

const listKeys = ['items', 'rows', 'results', 'records', 'data', 'list', 'transactions', 'entries']

/** A list of maps, bare or inside one envelope. */
export const toRows = (value: unknown) =>
  toMaps(isMap(value) ? firstRead(value, listKeys, inner => (Array.isArray(inner) ? inner : null)) : value)

/** In the order in which the keys first appear. */
export function groupsOf<Row>(rows: readonly Row[], keyOf: (row: Row) => string) {
  const groups = new Map<string, [Row, ...Row[]]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return [...groups]
}
