import { newOrder, type Order, type OrderLine } from '../orders/order'
import { orderAddress } from '../orders/order-address'
import { catchUp, type OrderStep, takeStep } from '../orders/order-life'
import { minutes, perWorld, type World } from '../server/world'
import { savedAddresses } from './addresses'
import { findOrganization } from './organizations'
import { type CastName, castId } from './people'
import { listings, products } from './products'
import { paymentAccounts } from './subscriptions'

interface Seed {
  hoursAgo: number
  /** Listing and quantity. */
  parts: [number, number][]
  way: Order['fulfillmentMethod']
  payment: 'cash' | 'transfer'
  /** What has happened to it since. */
  steps: OrderStep[]
}

const seed = (hoursAgo: number, parts: Seed['parts'], wayAndPayment: string, ...steps: OrderStep[]): Seed => ({
  hoursAgo,
  parts,
  way: wayAndPayment.startsWith('delivery') ? 'DELIVERY' : 'PICKUP',
  payment: wayAndPayment.endsWith('cash') ? 'cash' : 'transfer',
  steps,
})

/** Orders in every state there is. They stand still until somebody moves them. */
const seeds: Partial<Record<CastName, Seed[]>> = {
  customer: [
    seed(0.3, [[110, 1]], 'delivery, cash'),
    seed(0.7, [[109, 2]], 'pickup, transfer'),
    seed(1, [[122, 1]], 'delivery, transfer', 'PROOF'),
    seed(3, [[101, 1]], 'pickup, transfer', 'PROOF', 'PAYMENT_REFUSED'),
    seed(
      4,
      [
        [110, 5],
        [122, 1],
      ],
      'delivery, cash',
      'PARTIAL',
    ),
    seed(6, [[107, 1]], 'delivery, cash', 'CONFIRMED'),
    seed(
      20,
      [
        [113, 1],
        [101, 1],
      ],
      'pickup, transfer',
      'PROOF',
      'PAID',
      'CONFIRMED',
      'PREPARING',
    ),
    seed(22, [[149, 1]], 'pickup, cash', 'CONFIRMED', 'PREPARING', 'READY_FOR_PICKUP'),
    seed(26, [[168, 2]], 'delivery, cash', 'CONFIRMED', 'PREPARING', 'OUT_FOR_DELIVERY'),
    seed(30, [[172, 1]], 'delivery, cash', 'CONFIRMED', 'PREPARING', 'OUT_FOR_DELIVERY', 'DELIVERY_FAILED'),
    seed(50, [[171, 1]], 'delivery, cash', 'CONFIRMED', 'PREPARING', 'OUT_FOR_DELIVERY', 'DELIVERED'),
    seed(90, [[174, 2]], 'delivery, cash', 'CONFIRMED', 'PREPARING', 'OUT_FOR_DELIVERY', 'DELIVERED', 'DISPUTED'),
    seed(250, [[158, 1]], 'pickup, cash', 'REJECTED'),
    seed(400, [[105, 1]], 'pickup, transfer', 'PROOF', 'PAID', 'CANCELLED'),
    seed(
      700,
      [
        [109, 3],
        [149, 1],
      ],
      'pickup, transfer',
      'PROOF',
      'PAID',
      'CONFIRMED',
      'PREPARING',
      'COMPLETED',
    ),
  ],
  secondCustomer: [
    seed(2, [[101, 2]], 'pickup, cash'),
    seed(48, [[129, 1]], 'pickup, transfer', 'PROOF', 'PAID', 'CONFIRMED'),
  ],
}

const store = perWorld(world => {
  const all = (Object.keys(seeds) as CastName[]).flatMap(name => (seeds[name] ?? []).map(one => ({ name, one })))
  return all
    .sort((one, other) => one.one.hoursAgo - other.one.hoursAgo)
    .map(({ name, one }, index) => orderOfSeed(world, 7100 - index, name, one))
})

/** Every order there is, the newest first: the customer's, the merchant's and the driver's alike. */
export function orders(world: World) {
  for (const order of store(world)) catchUp(world, order)
  return store(world)
}

export function placeInStore(world: World, order: Order) {
  store(world).unshift(order)
  return order
}

function orderOfSeed(world: World, id: number, name: CastName, { hoursAgo, parts, way, payment, steps }: Seed) {
  const main = listings(world).find(one => one.id === parts[0]?.[0])
  if (!main) throw new Error(`Order ${id} has no parts`)
  const personId = castId(name)
  const home = savedAddresses(world).find(one => one.personId === personId)
  const account = paymentAccounts(world).find(one => one.organizationId === main.organizationId)
  const start = world.now().getTime() - hoursAgo * minutes(60)
  const timeOf = (turn: number) => new Date(start + (turn * hoursAgo * minutes(50)) / (steps.length + 1)).toISOString()
  const order = newOrder({
    id,
    personId,
    organizationId: main.organizationId,
    branchId: main.branchId,
    lines: parts.map(([listingId, quantity], index) => lineOf(world, id * 10 + index, listingId, quantity)),
    createdAt: timeOf(0),
    fulfillmentMethod: way,
    deliveryFee: way === 'DELIVERY' ? 1800 : 0,
    address: way === 'DELIVERY' ? orderAddress(world, home) : null,
    ...(payment === 'transfer' && account
      ? { paymentMethod: 'BANK_TRANSFER', paymentOptionCode: `MERCHANT_ACCOUNT_${account.id}`, accountId: account.id }
      : { paymentMethod: `CASH_ON_${way}` }),
  })
  for (const [index, step] of steps.entries()) takeStep(world, order, step, timeOf(index + 1))
  return order
}

export function lineOf(world: World, id: number, listingId: number, quantity: number): OrderLine {
  const listing = listings(world).find(one => one.id === listingId)
  if (!listing) throw new Error(`No listing ${listingId}`)
  const { productId, title, salePrice, unitPrice } = listing
  const sku = products(world).get(productId)?.sku ?? ''
  return { id, listingId, productId, title, sku, quantity, unitPrice: salePrice ?? unitPrice }
}

export function branchOf(world: World, { organizationId, branchId }: Order) {
  const organization = findOrganization(world, organizationId)
  const branch = organization?.branches.find(one => one.id === branchId)
  if (!organization || !branch) throw new Error(`No branch ${branchId}`)
  return { organization, branch }
}
