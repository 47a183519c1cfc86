import type { ApiClient, ApiResponse } from '@/core/http/api-client'
import { ApiException } from '@/core/http/api-exception'
import { isMap, type JsonMap, toMap, toMaps } from '@/core/read/read'
import { within } from '@/core/time/within'

export const seconds = (count: number) => count * 1000

/** A read that may take `patience` seconds: the office would rather see what it had than wait longer. */
export function readWithin(api: ApiClient, path: string, { patience = 22, query = {} as JsonMap } = {}) {
  const tooLate = new ApiException('Receive timeout', { errorCode: 'receiveTimeout' })
  return within(seconds(patience), api.get(path, { queryParameters: query }), tooLate)
}

const unreadable = () => new Error('تعذرت قراءة البيانات. حاول مرة أخرى.')

/** The list under "data". Anything else there is a failure, so that it does not pass for an empty list. */
export function listIn({ data: body }: ApiResponse): unknown[] {
  const list = toMap(body).data ?? []
  if (!Array.isArray(list)) throw unreadable()
  return list
}

export const mapsIn = (reply: ApiResponse) => toMaps(listIn(reply))

/** The map under "data"; anything else there is a failure. */
export function mapIn({ data: body }: ApiResponse): JsonMap {
  const map = toMap(body).data ?? {}
  if (!isMap(map)) throw unreadable()
  return map
}

/** The first of these places in a reply that holds any rows; servers send an empty "data" beside the real list. */
export function rowsAnywhere({ data: body }: ApiResponse, ...keys: string[]): JsonMap[] {
  const names = ['items', 'rows', ...keys, 'results', 'data']
  const search = (value: unknown): JsonMap[] =>
    isMap(value) ? (names.map(name => search(value[name])).find(rows => rows.length) ?? []) : toMaps(value)
  const enveloped = search(toMap(body).data)
  return enveloped.length ? enveloped : search(body)
}

/** For `queryOptions`: a page shows at once what it showed last, and looks anew when that is older than this. */
export const freshFor = (count: number) => ({ staleTime: seconds(count), gcTime: Number.POSITIVE_INFINITY })
