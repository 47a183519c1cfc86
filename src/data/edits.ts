import type { JsonMap } from '@/core/read/read'

// An edit sends what the person changed, so that what colleagues change meanwhile stands.

const same = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

/**
 * Where the server takes a part: makes of a whole body the fields that differ from `before`. Fields that stand
 * `together`, such as a city and its district, are sent as one. For a form this is made once, when it opens: a field
 * that an earlier try has sent goes again when it was put back, since nobody knows what the server made of that try.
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

/**
 * Where the server wants the whole record: the fields that the person `changed`, over what it holds at this
 * moment. Fields that stand `together`, such as a city and its district, are sent as one.
 */
export function mergeEdit<Values extends object>(
  held: Values,
  edited: Values,
  changed: Iterable<keyof Values>,
  together: readonly (readonly (keyof Values)[])[] = [],
): Values {
  const merged = { ...held }
  for (const name of changed) {
    for (const one of together.find(names => names.includes(name)) ?? [name]) merged[one] = edited[one]
  }
  return merged
}
