import { type JsonMap, toMap, toText } from '@/core/read/read'

/** The map in a reply, its names written as here: a server that says "city_name" means "cityName". */
export function named(value: unknown): JsonMap {
  const map = toMap(value)
  if (!Object.keys(map).some(name => name.includes('_'))) return map
  const entries = Object.entries(map).map(([name, one]) => [
    name.replace(/_([a-z])/g, (_, letter) => letter.toUpperCase()),
    one,
  ])
  // Where both are there, ours holds, unless it is empty.
  const own = Object.entries(map).filter(([, one]) => one !== null)
  return Object.fromEntries([...entries, ...own])
}

export const text = (value: unknown) => toText(value).trim()

export const code = (value: unknown) => text(value).toUpperCase()
