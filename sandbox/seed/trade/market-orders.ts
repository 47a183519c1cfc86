import type { World } from '../../server/world'
import { listings } from '../catalog/products'
import { crowdId } from '../customers/crowd'
import { type OrderSeed, playOrder, type SeedStep, type Story } from './history'

const delivered: SeedStep[] = ['CONFIRMED', 'ASSIGNED', 'OUT_FOR_DELIVERY', 'DELIVERED']
const collected: SeedStep[] = ['CONFIRMED', 'READY_FOR_PICKUP', 'COMPLETED']
const received: SeedStep[] = ['RETURN', 'RETURN_APPROVED', 'RETURN_RECEIVED']
const refunded: SeedStep[] = [...received, 'REFUND', 'REFUND_APPROVED', 'REFUND_PAID']

/** What is going on now, the youngest first. */
const current: Story[] = [
  ['delivery, cash'],
  ['pickup, cash'],
  ['delivery, transfer', 'PROOF'],
  ['delivery, cash', 'CONFIRMED'],
  ['delivery, transfer', 'PROOF', 'PAID', 'PREPARING'],
  ['delivery, cash', 'CONFIRMED', 'ASSIGNED'],
  ['pickup, transfer', 'PROOF', 'CONFIRMED'],
  ['delivery, cash', 'CONFIRMED', 'ASSIGNED', 'OUT_FOR_DELIVERY'],
  ['pickup, cash', ...collected, 'RETURN'],
  ['delivery, cash', ...delivered, 'DISPUTE'],
  ['delivery, cash', 'CONFIRMED', 'SHIPMENT'],
  ['pickup, cash', 'CONFIRMED', 'READY_FOR_PICKUP'],
  ['delivery, transfer', 'PROOF', 'PAID', 'ASSIGNED', 'PICKED_UP'],
  ['delivery, transfer', 'PROOF', 'PAID', 'PREPARING', 'BY_COMPANY', 'OUT_FOR_DELIVERY'],
  ['delivery, cash', 'CONFIRMED', 'ASSIGNED', 'DELIVERY_FAILED'],
  ['pickup, cash', ...collected, 'RETURN', 'RETURN_APPROVED'],
  ['pickup, cash', ...collected, ...received],
  ['delivery, cash', ...delivered, ...received, 'REFUND'],
  ['pickup, cash', ...collected, ...received, 'REFUND', 'REFUND_APPROVED'],
  ['pickup, cash', ...collected, ...received, 'REFUND', 'REFUND_REJECTED'],
  ['pickup, cash', ...collected, 'RETURN', 'RETURN_REJECTED', 'RETURN_ESCALATED'],
  ['delivery, cash', ...delivered, 'DISPUTE', 'DISPUTE_ANSWERED', 'DISPUTE_ESCALATED'],
  ['pickup, cash', ...collected, 'DISPUTE', 'DISPUTE_REJECTED'],
]

/** How orders end, in about the shares in which they do. */
const past: Story[] = [
  ['delivery, cash', ...delivered, 'COMPLETED'],
  ['pickup, transfer', 'PROOF', 'PAID', ...collected],
  ['pickup, cash', ...collected],
  ['delivery, cash', 'CONFIRMED', 'ASSIGNED', 'CANCELLED'],
  ['delivery, transfer', 'PROOF', 'PAID', ...delivered, 'COMPLETED'],
  ['pickup, cash', ...collected, ...refunded],
  ['delivery, cash', ...delivered, 'COMPLETED'],
  ['pickup, transfer', 'PROOF', 'PAYMENT_REFUSED', 'PROOF', 'PAID', ...collected],
  ['delivery, cash', ...delivered, 'COMPLETED', 'DISPUTE', 'DISPUTE_ANSWERED', 'DISPUTE_RESOLVED'],
  ['pickup, cash', ...collected],
  ['pickup, cash', 'REJECTED'],
  ['delivery, transfer', 'PROOF', 'PAID', 'PREPARING', 'BY_COMPANY', 'OUT_FOR_DELIVERY', 'COMPLETED'],
  ['pickup, transfer', 'PROOF', 'PAID', 'CANCELLED'],
  ['delivery, cash', ...delivered, 'COMPLETED'],
]

/** A store, how many of the current stories it has, and how many past orders, so many hours apart. */
const stores = [
  { id: 11, current: current.length, past: 84, hoursApart: 12 },
  { id: 13, current: 10, past: 26, hoursApart: 41 },
  { id: 14, current: 6, past: 16, hoursApart: 65 },
]

/**
 * The basic store has six orders, few enough to sum by hand. Besides these there are 7099 (unpaid), 7092 (cash, not yet
 * collected) and 7084 (20,300, completed). Paid: 74,900; refunded: 5,400; commission at 10%: 6,950; pending: 0;
 * settled: 20,000; available: 42,550.
 */
const basicStore: Omit<OrderSeed, 'id' | 'personId'>[] = [
  { hoursAgo: 100, parts: [[150, 2]], story: ['pickup, cash', ...collected] },
  { hoursAgo: 300, parts: [[112, 5]], story: ['pickup, transfer', 'PROOF', 'PAID', ...collected, ...refunded] },
  { hoursAgo: 500, parts: [[136, 1]], story: ['pickup, cash', 'REJECTED'] },
]

/** Six busy weeks, and for the largest store a thinner year before them. */
export function seedMarketOrders(world: World) {
  const seeds = [...basicStore]
  for (const store of stores) {
    const shelf = listings(world).filter(
      one => one.organizationId === store.id && one.status === 'ACTIVE' && one.availableQuantity >= 4,
    )
    const add = (turn: number, hoursAgo: number, story: Story) => {
      const main = shelf[(turn * 5) % shelf.length]
      if (!main) return
      const second = turn % 4 === 1 && shelf.find(one => one !== main && one.branchId === main.branchId)
      const parts: OrderSeed['parts'] = [[main.id, 1 + (turn % 3)]]
      if (second) parts.push([second.id, 1])
      seeds.push({ hoursAgo, parts, story })
    }
    const pastStory = (turn: number) => past[turn % past.length] as Story
    for (const [turn, story] of current.slice(0, store.current).entries()) add(turn, 0.5 + turn * turn * 0.25, story)
    for (let turn = 0; turn < store.past; turn++)
      add(turn, 5 + turn * store.hoursApart + ((turn * 7) % 11), pastStory(turn))
    if (store.id === 11) for (let turn = 0; turn < 28; turn++) add(turn, 1100 + turn * 260, pastStory(turn))
  }
  seeds.sort((one, other) => other.hoursAgo - one.hoursAgo)
  for (const [index, seed] of seeds.entries())
    playOrder(world, { ...seed, id: 6001 + index, personId: crowdId((index * 11) % 28) })
}
