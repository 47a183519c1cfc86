import '../../seed/trade'
import { resolveDispute } from '../../records/after-sales/disputes'
import { decideReturn } from '../../records/after-sales/returns'
import { reviewListing } from '../../records/listings/listings'
import { heldOf, setHeldStock } from '../../records/listings/stock'
import { decideTopUp, topUps } from '../../records/money/wallet'
import { guardsHandOver } from '../../records/orders/order-changes'
import { takeStep } from '../../records/orders/order-steps'
import { disputes, findIn, orders, returns } from '../../records/orders/orders'
import { selfWalking } from '../../records/orders/self-walking'
import { type Act, tradeBooks } from '../../records/trade'
import { listings } from '../../seed/catalog/products'
import { cartOf } from '../../seed/customers/carts'
import { crowdId } from '../../seed/customers/crowd'
import { cast, castId, personWithPhone } from '../../seed/people'
import { playOrder, writeHistory } from '../../seed/trade/history'
import { refuse, textOf } from '../../server/reply'
import { addControls } from '../control'

const asAdmin = (note: unknown): Act => ({
  as: 'ADMIN',
  by: { id: castId('admin'), name: cast.admin[1] },
  note: textOf(note),
})

// What happens in trade though no page does it, or what a test would rather not click through.
addControls({
  /** { selfWalking: { on: false } }: no order takes a step by itself any more. */
  selfWalking: (world, { on }) => {
    orders(world)
    selfWalking(world).isOn = on === true
  },

  /** { guardHandOver: { on: true } }: this server refuses to have anything handed over that is not paid. */
  guardHandOver: (world, { on }) => {
    guardsHandOver(world).isOn = on === true
  },

  /** { emptyBooks: {} }: nothing has been ordered or settled yet, in this whole market. */
  emptyBooks: world => {
    Object.assign(tradeBooks(world), { orders: [], settlements: [], movements: [], reserved: new Map() })
  },

  /** { order: { id, to: 'OUT_FOR_DELIVERY' } }: takes it there, and it stays there. Without `to` it stays where it is. */
  order: (world, { id, to }) => {
    const order = findIn(orders(world), id)
    if (to) takeStep(world, order, textOf(to))
    order.movesAt = null
    return order.status
  },

  /** { waitingProofs: { count: 4 } }: so many more customers have sent the receipt of a transfer. */
  waitingProofs: (world, { count }) => {
    orders(world)
    writeHistory(world, () => {
      for (let n = 0; n < Number(count); n++)
        playOrder(world, {
          ...{ id: 3_000_000 + n, personId: crowdId(n), hoursAgo: 2 + n, parts: [[122, 1]] },
          story: ['delivery, transfer', 'PROOF'],
        })
    })
  },

  /** { decideReturn: { id, approve: true, note? } }: the administration's last word. */
  decideReturn: (world, { id, approve, note }) =>
    decideReturn(world, findIn(returns(world), id), approve === true, asAdmin(note)),

  /** { decideDispute: { id, accept: true, note? } }: the administration's last word. */
  decideDispute: (world, { id, accept, note }) =>
    resolveDispute(world, findIn(disputes(world), id), accept === true, asAdmin(note)),

  /** { decideTopUp: { phone, approve: true } }: the person's latest request is decided. */
  decideTopUp: (world, { phone, approve }) => {
    const personId = personWithPhone(world, textOf(phone))?.id
    const topUp = topUps(world).find(one => one.personId === personId) ?? refuse(400, 'NO_TOP_UP', `None of ${phone}`)
    decideTopUp(world, topUp, approve === true)
  },

  /** { reviewListing: { id, rejectionReason? } }: approves it, or with a reason rejects it. */
  reviewListing: (world, { id, rejectionReason }) =>
    reviewListing(world, findIn(listings(world), id), textOf(rejectionReason)),

  /** { listing: { id: 101, price?, stock?, minimum?, status? } }: the merchant changes an offer. `stock` is what is free. */
  listing: (world, { id, price, stock, minimum, status }) => {
    const listing = findIn(listings(world), id)
    // Carts and past orders are seeded when first asked for, and they had the old price.
    cartOf(world, '')
    const reserved = heldOf(world, listing) - listing.availableQuantity
    if (price) Object.assign(listing, { unitPrice: Number(price), salePrice: null })
    if (stock !== undefined) setHeldStock(world, listing, Number(stock) + reserved, { as: 'SYSTEM' })
    if (minimum) listing.minOrderQuantity = Number(minimum)
    if (status) listing.status = textOf(status)
  },
})
