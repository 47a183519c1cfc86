import type { JsonMap } from '@/core/read/read'

/**
 * The fields of `now` that `before` holds otherwise. An edit that sends only these leaves alone what others change in
 * the same record, also when it goes out again after a lost answer.
 */
export const changedFields = (before: JsonMap, now: JsonMap): JsonMap =>
  Object.fromEntries(Object.entries(now).filter(([name, value]) => !isSame(value, before[name])))

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
