import type { World } from './world'

/** How many rows a console's list holds after the control `{ longLists: {} }`. */
export const longListLength = 2000

const fillers: ((world: World) => void)[] = []

/**
 * Registers how one kind of record is multiplied when a journey asks for long lists.
 *
 *     addLongList(world => {
 *       for (let n = 0; n < longListLength; n++) tickets(world).push(sampleTicket(n))
 *     })
 */
export function addLongList(fill: (world: World) => void) {
  fillers.push(fill)
}

export function makeListsLong(world: World) {
  for (const fill of fillers) fill(world)
}
