import { first, isMap, type JsonMap, toMap, toMaps } from '@/core/read/read'
import type { ApiResponse } from './transport'

/** The map that a reply brings: what stands under "data", or the whole body where the server left that out. */
export function dataOf({ data: body }: ApiResponse): JsonMap {
  const map = toMap(body)
  return isMap(map.data) ? map.data : map
}

/** As `dataOf`, where a list or a text under "data" must fail instead of passing for an empty record. */
export function strictDataOf({ data: body }: ApiResponse): JsonMap {
  const data = toMap(body).data ?? {}
  if (!isMap(data)) throw new TypeError('Not an object under "data"')
  return data
}

/**
 * The rows that a reply brings, bare or in their envelopes: under one of `keys`, or under "data", "items", "rows",
 * "results" or "records".
 */
export function rowsOf({ data: body }: Pick<ApiResponse, 'data'>, ...keys: string[]): JsonMap[] {
  return toMaps(listIn(body, [...keys, 'data', 'items', 'rows', 'results', 'records']))
}

function listIn(value: unknown, keys: string[]): unknown[] | undefined {
  if (Array.isArray(value)) return value
  if (!isMap(value)) return undefined
  for (const key of keys) {
    const list = listIn(first(value, key), keys)
    if (list) return list
  }
  return undefined
}
