import type { RowKey } from './row-window'

/** Rows that had a place keep their order, and new ones come first. Rows after the last known one are the list's next page, and stay last. */
export function keepPlaces<Row>(
  places: readonly RowKey[],
  shown: readonly Row[],
  keyOf: (row: Row) => RowKey,
  all = shown,
) {
  const placeOf = new Map(places.map((key, place) => [key, place]))
  const had = (row: Row) => placeOf.has(keyOf(row))
  const place = (row: Row) => placeOf.get(keyOf(row)) ?? 0
  const kept = all.filter(had).sort((one, other) => place(one) - place(other))
  const end = shown.findLastIndex(had) + 1
  return [...shown.slice(0, end).filter(row => !had(row)), ...kept, ...shown.slice(end)]
}
