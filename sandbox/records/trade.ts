import type { MiddlewareHandler } from 'hono'
import { reviews } from '../seed/messages/reviews'
import { perWorld, type World } from '../server/world'
import type { Movement } from './listings/movement'
import type { Settlement } from './money/settlement'
import { notify } from './notifications'
import type { Order } from './orders/order'

export type Party = 'CUSTOMER' | 'MERCHANT' | 'DRIVER' | 'FINANCE' | 'ADMIN' | 'SYSTEM'

/** Who makes a change, in which capacity, and what they wrote: `{ as: 'MERCHANT', by: access.person, note }`. */
export interface Act {
  as: Party
  by?: { id: string; name: string }
  note?: string
}

/** One line of a record's timeline. */
export interface Entry<Status extends string = string> {
  status: Status
  note: string
  at: string
  party: Party
  byName: string
}

export const entryOf = <Status extends string>(world: World, status: Status, act: Act): Entry<Status> => ({
  status,
  note: act.note ?? '',
  at: timeOf(world),
  party: act.as,
  byName: act.by?.name ?? 'النظام',
})

/** Merchants and drivers read a step that is not allowed from 400, everybody else from 409. */
export const wrongStepStatus = (act: Act) => (act.as === 'MERCHANT' || act.as === 'DRIVER' ? 400 : 409)

const books = perWorld(() => ({
  isOpen: false,
  /** The newest first. Shipments, proofs, refunds, returns and disputes hang on their order. */
  orders: [] as Order[],
  settlements: [] as Settlement[],
  /** The oldest first. */
  movements: [] as Movement[],
  /** By listing: parts that are sold but still lie in the branch. */
  reserved: new Map<number, number>(),
  lastNumbers: new Map<string, number>(),
}))

let seedBooks: ((world: World) => void) | undefined

/** The seed is written with the functions that change these books, so it registers itself instead of being imported. */
export function seedTradeWith(seed: (world: World) => void) {
  seedBooks = seed
}

/** The stored records of trade, for the functions that change them. Routes read `orders`, `settlements` and the like. */
export function tradeBooks(world: World) {
  const own = books(world)
  if (!own.isOpen) {
    own.isOpen = true
    seedBooks?.(world)
  }
  return own
}

/**
 * The seeded past rests on the seeded prices, rates and accounts, so it is written before anybody can change those. Nor
 * may what is new have a past: its first reviews are its own.
 */
export const seedTradeBeforeWrites =
  (world: World): MiddlewareHandler =>
  (c, next) => {
    if (c.req.method !== 'GET' && !c.req.path.includes('/auth/')) {
      tradeBooks(world)
      reviews(world)
    }
    return next()
  }

/** The next id of one kind of record, counted from 1. */
export function nextNumber(world: World, kind: string) {
  const { lastNumbers } = tradeBooks(world)
  const number = (lastNumbers.get(kind) ?? 0) + 1
  lastNumbers.set(kind, number)
  return number
}

/** Paths name a record by its number or by its public id. */
export const isCalled = (id: unknown) => (record: { id: number; publicId: string }) =>
  String(record.id) === String(id) || record.publicId === id

const clock = perWorld(() => ({ at: '', isSeeding: false }))

/** The time that a change is written down with. */
export const timeOf = (world: World) => clock(world).at || world.now().toISOString()

/** Makes changes as of an earlier moment. */
export function asOf<T>(world: World, at: string, change: () => T) {
  const own = clock(world)
  const before = own.at
  own.at = at
  try {
    return change()
  } finally {
    own.at = before
  }
}

/** While history is seeded nobody is notified and no wallet moves: inboxes and wallets have seeds of their own. */
export const isSeeding = (world: World) => clock(world).isSeeding

export function whileSeeding(world: World, seed: () => void) {
  clock(world).isSeeding = true
  try {
    seed()
  } finally {
    clock(world).isSeeding = false
  }
}

/** `notify`, except while seeding. */
export const announce: typeof notify = (world, ...rest) => {
  if (!isSeeding(world)) notify(world, ...rest)
}

export const newestFirst = <T extends { createdAt: string }>(records: T[]) =>
  records.sort((one, other) => (one.createdAt < other.createdAt ? 1 : one.createdAt > other.createdAt ? -1 : 0))

export const sumOf = <T>(records: readonly T[], amountOf: (record: T) => number) =>
  records.reduce((sum, one) => sum + amountOf(one), 0)
