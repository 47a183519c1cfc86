import type { ApiResponse } from '@/core/http/api-client'
import { dataOf, rowsOf } from '@/core/http/reply'
import { isMap } from '@/core/read/read'

const unexpected = 'تعذرت قراءة البيانات. حاول مرة أخرى.'

/**
 * As `rowsOf`, where the count of the rows is told as a fact: a reply without any list fails, so that `{"data": null}`
 * does not pass for "0 employees".
 */
export function toldRows(reply: Pick<ApiResponse, 'data'>, ...keys: string[]) {
  if (!holdsList(reply.data)) throw new Error(unexpected)
  return rowsOf(reply, ...keys)
}

const holdsList = (value: unknown): boolean =>
  Array.isArray(value) || (isMap(value) && Object.values(value).some(holdsList))

/** As `dataOf`, for figures: `{"data": null}` fails in place of reading as zeros. */
export function toldData(reply: ApiResponse) {
  if (!isMap(reply.data) || reply.data.data === null) throw new Error(unexpected)
  return dataOf(reply)
}
