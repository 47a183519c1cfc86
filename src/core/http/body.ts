import type { JsonMap } from '@/core/read/read'

/** For a body or a query: without null and undefined. */
export const present = (values: object): JsonMap =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value !== null && value !== undefined))

/** What was filled in: texts are trimmed, and the blank ones left out too. Zero and false stay. */
export const filled = (values: object) =>
  present(
    Object.fromEntries(
      Object.entries(values).map(([key, value]) => [key, typeof value === 'string' ? value.trim() || null : value]),
    ),
  )

/**
 * Stands in a body that is built from a form's fields one by one. A field that the body leaves out is an error there:
 *
 *     ({ name, phone, ...rest }) => repository.add({ ...nothingLeft(rest), displayName: name.trim(), phone })
 */
export const nothingLeft = (_rest: Record<string, never>) => ({})

/** A value, or what gives it as it is at that moment: for a body that is built anew for each try. */
export type Latest<Value> = Value | (() => Promise<Value>)

export const latest = <Value>(value: Latest<Value>): Promise<Value> =>
  value instanceof Function ? value() : Promise.resolve(value)
