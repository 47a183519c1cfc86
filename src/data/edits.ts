import type { JsonMap } from '@/core/read/read'

// An edit sends what the person changed, so that what colleagues change meanwhile stands.

const same = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

/** The fields of a body that differ from those of the one `before`. */
export const changedFields = (before: JsonMap, body: JsonMap): JsonMap =>
  Object.fromEntries(Object.entries(body).filter(([name, value]) => !same(value, before[name])))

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
