import { perWorld, type World } from '../../server/world'
import { type Listing, listings } from '../catalog/products'
import { castId } from '../people'

export interface CartLine {
  id: number
  listingId: number
  quantity: number
  /** What one cost when the customer put it in: a later price needs their consent. */
  price: number
}

export interface Cart {
  lines: CartLine[]
  /** Grows with every change, so that a quote knows whether it still speaks of this cart. */
  version: number
}

export const priceNow = ({ salePrice, unitPrice }: Listing) => salePrice ?? unitPrice

const carts = perWorld(world => {
  const line = (id: number, listingId: number, quantity: number): CartLine => {
    const listing = listings(world).find(one => one.id === listingId)
    return { id, listingId, quantity, price: listing ? priceNow(listing) : 0 }
  }
  return new Map<string, Cart>([[castId('customer'), { lines: [line(501, 101, 1), line(502, 110, 2)], version: 1 }]])
})

export function cartOf(world: World, personId: string) {
  const known = carts(world).get(personId)
  if (known) return known
  const cart: Cart = { lines: [], version: 1 }
  carts(world).set(personId, cart)
  return cart
}
