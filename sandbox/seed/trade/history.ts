import { escalateDispute, openDispute, resolveDispute, writeInDispute } from '../../records/after-sales/disputes'
import {
  decideReturn,
  escalateReturn,
  openReturn,
  receiveReturn,
  refundReturn,
} from '../../records/after-sales/returns'
import { isOnTheRoad } from '../../records/delivery/shipment'
import { createShipment } from '../../records/delivery/shipments'
import { approveRefund, payRefund, rejectRefund } from '../../records/money/refunds'
import type { Order, OrderAddress } from '../../records/orders/order'
import { asCustomer, asFinance, asStore, type OrderStep, takeStep } from '../../records/orders/order-steps'
import { branchOf } from '../../records/orders/parties'
import { lineOf, placeOrder } from '../../records/orders/place-order'
import { asOf, newestFirst, timeOf, tradeBooks, whileSeeding } from '../../records/trade'
import { minutes, type World } from '../../server/world'
import { listings } from '../catalog/products'
import { type Person, personWithId } from '../people'
import { placeNames } from '../places'
import { paymentAccounts } from '../providers/bank-accounts'
import { recountMovements } from './stock'

function last<T>(records: T[]) {
  const record = records.at(-1)
  if (!record) throw new Error('A seeded step lacks the one before it')
  return record
}

/** What seeded orders go through besides the usual steps. */
const moreSteps = {
  BY_COMPANY: (world, order) => createShipment(world, order, { shippingCompanyId: 1 }, asStore(world, order)),
  RETURN: (world, order) => {
    const sent = { reason: 'القطعة غير مناسبة', items: [{ orderItemId: order.lines[0]?.id, quantity: 1 }] }
    openReturn(world, order, sent, asCustomer(order))
  },
  RETURN_APPROVED: (world, order) =>
    decideReturn(world, last(order.returns), true, asStore(world, order, 'أحضر القطعة بكرتونها.')),
  RETURN_REJECTED: (world, order) =>
    decideReturn(world, last(order.returns), false, asStore(world, order, 'على القطعة آثار تركيب.')),
  RETURN_ESCALATED: (world, order) => escalateReturn(world, last(order.returns), asCustomer(order, 'لم أركّب القطعة.')),
  RETURN_RECEIVED: (world, order) => receiveReturn(world, last(order.returns), true, asStore(world, order)),
  REFUND: (world, order) => refundReturn(world, last(order.returns), asStore(world, order)),
  REFUND_APPROVED: (_world, order) => approveRefund(last(order.refunds)),
  REFUND_REJECTED: (world, order) => rejectRefund(world, last(order.refunds), asFinance('أرفق محضر فحص القطعة.')),
  REFUND_PAID: (world, order) => payRefund(world, last(order.refunds), asFinance()),
  DISPUTE: (world, order) => {
    const claim = { reasonCode: 'WRONG_ITEM', subject: 'وصلت قطعة مختلفة', description: 'رقم القطعة غير الذي طلبته.' }
    openDispute(world, order, claim, asCustomer(order))
  },
  DISPUTE_ANSWERED: (world, order) =>
    writeInDispute(world, last(order.disputes), { message: 'أرسل صورة الكرتون لنتحقق.' }, asStore(world, order)),
  DISPUTE_ESCALATED: (world, order) => escalateDispute(world, last(order.disputes), asCustomer(order, 'لم نتفق.')),
  DISPUTE_RESOLVED: (world, order) =>
    resolveDispute(world, last(order.disputes), true, asStore(world, order, 'أرسلنا القطعة الخطأ، ويعود إليك المبلغ.')),
  DISPUTE_REJECTED: (world, order) =>
    resolveDispute(world, last(order.disputes), false, asStore(world, order, 'القطعة مطابقة للطلب.')),
} satisfies Record<string, (world: World, order: Order) => unknown>

export type SeedStep = OrderStep | keyof typeof moreSteps

/** How an order is got and paid, and what has happened to it since. */
export type Story = [how: `${'delivery' | 'pickup'}, ${'cash' | 'transfer'}`, ...steps: SeedStep[]]

export interface OrderSeed {
  id: number
  personId: string
  hoursAgo: number
  /** Listing and quantity; the first listing's branch gets the order. */
  parts: [number, number][]
  story: Story
  /** Without one it goes to a street near the branch. */
  address?: OrderAddress | null
}

/** Places the order and plays its story, through the same changes that live orders go through. */
export function playOrder(world: World, { id, personId, hoursAgo, parts, story, address }: OrderSeed) {
  const [how, ...steps] = story
  const bought = parts.map(([listingId, quantity]) => {
    const listing = listings(world).find(one => one.id === listingId)
    if (!listing) throw new Error(`No listing ${listingId}`)
    return { listing, quantity }
  })
  const buyer = personWithId(world, personId)
  const main = bought[0]?.listing
  if (!buyer || !main) throw new Error(`Order ${id} has no customer or no parts`)
  const { organizationId, branchId } = main
  const way = how.startsWith('delivery') ? 'DELIVERY' : 'PICKUP'
  const account = paymentAccounts(world).find(one => one.organizationId === organizationId && one.purpose === 'ORDERS')
  const start = world.now().getTime() - hoursAgo * minutes(60)
  const pause = Math.min(minutes(360), (hoursAgo * minutes(50)) / (steps.length + 1))
  const atTurn = <T>(turn: number, change: () => T) => asOf(world, new Date(start + turn * pause).toISOString(), change)

  const order = atTurn(0, () =>
    placeOrder(world, buyer, {
      id,
      organizationId,
      branchId,
      lines: bought.map(({ listing, quantity }, index) => lineOf(world, id * 10 + index, listing, quantity)),
      fulfillmentMethod: way,
      deliveryFee: way === 'DELIVERY' ? 1800 : 0,
      address: way === 'DELIVERY' ? (address ?? addressNear(world, main, buyer, id)) : null,
      customerNote: how === 'delivery, cash' ? 'طريقة التحصيل عند الاستلام: نقدًا للموصل وقت التوصيل.' : '',
      ...(how.endsWith('transfer') && account
        ? { paymentMethod: 'BANK_TRANSFER', paymentOptionCode: `MERCHANT_ACCOUNT_${account.id}`, accountId: account.id }
        : { paymentMethod: `CASH_ON_${way}` }),
    }),
  )
  for (const [index, step] of steps.entries())
    atTurn(index + 1, () =>
      step in moreSteps ? moreSteps[step as keyof typeof moreSteps](world, order) : takeStep(world, order, step),
    )
  if (isOnTheRoad(order.shipment)) driveHalfway(world, order)
}

const streets = ['شارع الجامعة', 'حارة النصر', 'شارع العشرين', 'جوار مدرسة الوحدة', 'خلف السوق المركزي']

function addressNear(world: World, at: Pick<Order, 'organizationId' | 'branchId'>, buyer: Person, id: number) {
  const { branch } = branchOf(world, at)
  const { cityName, districtName } = placeNames(world, branch)
  return {
    label: 'المنزل',
    recipientName: buyer.name,
    phone: buyer.phone,
    city: cityName,
    district: districtName,
    addressLine: streets[id % streets.length] as string,
    landmark: 'جوار الجامع',
    driverNote: '',
    latitude: Number((branch.latitude + 0.004 + (id % 7) * 0.002).toFixed(4)),
    longitude: Number((branch.longitude + ((id % 9) - 4) * 0.003).toFixed(4)),
  }
}

function driveHalfway(world: World, order: Order) {
  const { shipment, address } = order
  if (!shipment?.driver || !address) return
  const { branch } = branchOf(world, order)
  shipment.positions = [0, 0.25, 0.5].map(part => ({
    latitude: branch.latitude + (address.latitude - branch.latitude) * part,
    longitude: branch.longitude + (address.longitude - branch.longitude) * part,
    at: new Date(Date.parse(timeOf(world)) - minutes((0.5 - part) * 20)).toISOString(),
  }))
}

/** Writes a past that ends in the present: afterwards every listing has the free stock that it had before. */
export function writeHistory(world: World, write: () => void) {
  const { orders } = tradeBooks(world)
  const shelves = listings(world).map(listing => {
    const { availableQuantity, soldCount } = listing
    return { listing, before: { availableQuantity, soldCount } }
  })
  whileSeeding(world, write)
  for (const { listing, before } of shelves) Object.assign(listing, before)
  newestFirst(orders)
  recountMovements(world)
}
