/*
 * Holds each person's saved listings, with their alert wishes, and saved providers, per world.
 */
import { perWorld, type World } from '../../server/world'
import { castId } from '../people'

export interface AlertWishes {
  notifyPriceDrop: boolean
  notifyBackInStock: boolean
  targetPrice: number | null
}

export interface Favorites {
  /** By the number of the listing, in the order in which they were saved. */
  listings: Map<number, AlertWishes>
  /** Numbers of organisations. */
  providers: Set<number>
}

/**
 * Listings 122 and 173 share this very object, so changed wishes must go into the Map as a new
 * object.
 */
export const usualWishes: AlertWishes = { notifyPriceDrop: true, notifyBackInStock: true, targetPrice: null }

const kept = perWorld(() => {
  const listings = new Map<number, AlertWishes>([
    [101, { ...usualWishes, targetPrice: 15000 }],
    [122, usualWishes],
    [173, usualWishes],
  ])
  return new Map<string, Favorites>([[castId('customer'), { listings, providers: new Set([11, 21]) }]])
})

export function favoritesOf(world: World, personId: string): Favorites {
  // Somebody unknown gets empty collections, which the next line stores so that later additions
  // last.
  const own = kept(world).get(personId) ?? { listings: new Map(), providers: new Set() }
  kept(world).set(personId, own)
  return own
}
