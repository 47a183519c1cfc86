import { orderAddress } from '../../records/orders/order-address'
import type { World } from '../../server/world'
import { savedAddresses } from '../customers/addresses'
import { type CastName, castId } from '../people'
import { type OrderSeed, playOrder, type Story } from './history'

type Row = [id: number, hoursAgo: number, parts: OrderSeed['parts'], ...story: Story]

/** Orders in every state there is. They stand still until somebody moves them. */
// biome-ignore format: one order a line
const rows: Partial<Record<CastName, Row[]>> = {
  customer: [
    [7100, 0.3, [[110, 1]], 'delivery, cash'],
    [7099, 0.7, [[109, 2]], 'pickup, transfer'],
    [7098, 1, [[122, 1]], 'delivery, transfer', 'PROOF'],
    [7096, 3, [[101, 1]], 'pickup, transfer', 'PROOF', 'PAYMENT_REFUSED'],
    [7095, 4, [[110, 5], [122, 1]], 'delivery, cash', 'PARTIAL'],
    [7094, 6, [[107, 1]], 'delivery, cash', 'CONFIRMED'],
    [7093, 20, [[113, 1], [101, 1]], 'pickup, transfer', 'PROOF', 'PAID', 'PREPARING'],
    [7092, 22, [[149, 1]], 'pickup, cash', 'CONFIRMED', 'PREPARING', 'READY_FOR_PICKUP'],
    [7091, 26, [[168, 2]], 'delivery, cash', 'CONFIRMED', 'ASSIGNED', 'OUT_FOR_DELIVERY'],
    [7090, 30, [[172, 1]], 'delivery, cash', 'CONFIRMED', 'ASSIGNED', 'OUT_FOR_DELIVERY', 'DELIVERY_FAILED'],
    [7088, 50, [[171, 1]], 'delivery, cash', 'CONFIRMED', 'ASSIGNED', 'OUT_FOR_DELIVERY', 'DELIVERED'],
    [7087, 90, [[174, 2]], 'delivery, cash', 'CONFIRMED', 'ASSIGNED', 'OUT_FOR_DELIVERY', 'DELIVERED', 'DISPUTED'],
    [7086, 250, [[158, 1]], 'pickup, cash', 'REJECTED'],
    [7085, 400, [[105, 1]], 'pickup, transfer', 'PROOF', 'PAID', 'CANCELLED'],
    [7084, 700, [[109, 3], [149, 1]], 'pickup, transfer', 'PROOF', 'PAID', 'PREPARING', 'COMPLETED'],
    [7083, 760, [[124, 2]], 'pickup, cash', 'COMPLETED', 'RETURN', 'RETURN_REJECTED', 'DISPUTE', 'DISPUTE_ANSWERED'],
    [7082, 900, [[105, 2]], 'pickup, cash', 'COMPLETED', 'DISPUTE', 'DISPUTE_REJECTED', 'RETURN', 'RETURN_APPROVED'],
  ],
  secondCustomer: [
    [7097, 2, [[101, 2]], 'pickup, cash'],
    [7089, 48, [[129, 1]], 'pickup, transfer', 'PROOF', 'PAID'],
  ],
}

export function seedCastOrders(world: World) {
  for (const name of Object.keys(rows) as CastName[]) {
    const personId = castId(name)
    const home = savedAddresses(world).find(one => one.personId === personId)
    for (const [id, hoursAgo, parts, ...story] of rows[name] ?? [])
      playOrder(world, { id, personId, hoursAgo, parts, story, address: orderAddress(world, home) })
  }
}
