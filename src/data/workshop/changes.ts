import type { JsonMap } from '@/core/read/read'

const same = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

/**
 * For the edits of one form, which began with `before`: makes of a whole body the part that is sent, so that what
 * colleagues change meanwhile stands. Fields that stand `together`, such as a city and its district, are sent as one. A
 * field that an earlier try has sent goes again when it was put back: nobody knows what the server made of that try.
 */
export function changesSince(before: JsonMap, together: readonly (readonly string[])[] = []) {
  const touched = new Set<string>()
  return (body: JsonMap): JsonMap => {
    for (const name of Object.keys(body)) {
      if (same(body[name], before[name])) continue
      for (const one of together.find(names => names.includes(name)) ?? [name]) touched.add(one)
    }
    return Object.fromEntries(Object.entries(body).filter(([name]) => touched.has(name)))
  }
}
