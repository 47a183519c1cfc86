/**
 * The new value, with everything in it that equals the old one replaced by the old one itself. Models are class
 * instances, which the library would take for changed at every poll, and every card would be drawn again.
 */
export function keepEqual(old: unknown, now: unknown): unknown {
  if (Object.is(old, now) || !isObject(old) || !isObject(now)) return now
  const kind = Object.getPrototypeOf(now)
  if (Object.getPrototypeOf(old) !== kind) return now
  if (now instanceof Date) return now.getTime() === (old as Date).getTime() ? old : now
  if (Array.isArray(now)) {
    const before = old as unknown[]
    const shared = now.map((item, index) => keepEqual(before[index], item))
    return shared.length === before.length && shared.every((item, index) => item === before[index]) ? old : shared
  }
  if (now instanceof Map || now instanceof Set) return now
  const before = old as Record<string, unknown>
  const keys = Object.keys(now)
  const same =
    keys.length === Object.keys(before).length &&
    keys.every(
      key =>
        Object.hasOwn(before, key) && keepEqual(before[key], (now as Record<string, unknown>)[key]) === before[key],
    )
  if (same) return old
  if (kind !== Object.prototype) return now
  return Object.fromEntries(Object.entries(now).map(([key, value]) => [key, keepEqual(before[key], value)]))
}

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null
