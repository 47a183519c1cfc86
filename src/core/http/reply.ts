import { isMap, type JsonMap, toMap } from '@/core/read/read'
import type { ApiResponse } from './transport'

/** The map that a reply brings: what stands under "data", or the whole body where the server left that out. */
export function replyMap({ data: body }: ApiResponse): JsonMap {
  const map = toMap(body)
  return isMap(map.data) ? map.data : map
}
