/**
 * An edit of a record that the server wants whole: the fields that the person `changed`, over what it holds at this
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
