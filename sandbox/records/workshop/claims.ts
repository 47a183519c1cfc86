import type { World } from '../../server/world'

/** What a booking or a maintenance order uses. What is in use is archived or closed, never deleted. */
export interface Claim {
  branchId: number
  serviceId?: number | null
  technicianId?: number | null
  slotId?: number | null
  /** It takes one of the slot's places; a cancelled or rejected booking does not. */
  holdsPlace?: boolean
  /** Work is still to be done, so its branch cannot be archived. */
  isOpen: boolean
}

const sources: ((world: World) => Claim[])[] = []

/** Bookings stand on services, technicians and slots, so they report here and no import runs in a circle. */
export function addClaims(source: (world: World) => Claim[]) {
  sources.push(source)
}

export const claims = (world: World) => sources.flatMap(source => source(world))
