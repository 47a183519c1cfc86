/**
 * An edit of a record that the server wants whole: what the person changed since `before`, over what it holds at this
 * moment. Fields that stand `together`, such as a city and its district, are sent as one.
 */
export function mergeEdit<Values extends object>(
  held: Values,
  before: Values,
  now: Values,
  together: readonly (readonly (keyof Values)[])[] = [],
): Values {
  const merged = { ...held }
  for (const name of Object.keys(now) as (keyof Values)[]) {
    const group = together.find(names => names.includes(name)) ?? [name]
    if (group.some(one => (now[one] ?? null) !== (before[one] ?? null))) merged[name] = now[name]
  }
  return merged
}
