import type { Hono } from 'hono'

/** One market of its own: what happens in it stays in it. */
export interface World {
  readonly name: string
  readonly now: () => Date
}

/** Adds the routes of one resource to a world's server. */
export type Resource = (app: Hono, world: World) => void

/**
 * Data that every world has for itself, filled when first asked for. A new kind of data is a new file that
 * exports `perWorld(world => …)`; nothing else has to know of it.
 */
export function perWorld<T>(fill: (world: World) => T): (world: World) => T {
  const kept = new WeakMap<World, { data: T }>()
  return world => {
    const known = kept.get(world)
    if (known) return known.data
    const data = fill(world)
    kept.set(world, { data })
    return data
  }
}

const counter = perWorld(() => ({ last: 9000 }))

/** A number that no record of this world has yet: seeds stay below 9000, or count from a million. */
export function nextId(world: World) {
  const numbers = counter(world)
  numbers.last += 1
  return numbers.last
}

export const minutes = (count: number) => count * 60_000
export const days = (count: number) => count * 86_400_000

/** The moment so many milliseconds from now (or, when negative, ago), as the replies write it. */
export const fromNow = (world: World, milliseconds: number) =>
  new Date(world.now().getTime() + milliseconds).toISOString()
