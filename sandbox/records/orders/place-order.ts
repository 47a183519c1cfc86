/*
 * Turns chosen listings into a stored order. lineOf freezes a listing into an order line, and
 * placeOrder fills in the defaults, puts the order into the books, reserves stock for its lines
 * and tells the store.
 */
import { type Listing, products } from '../../seed/catalog/products'
import type { World } from '../../server/world'
import { reserveStock } from '../listings/stock'
import { commissionRateOf, paymentPolicy } from '../money/policy'
import { entryOf, timeOf, tradeBooks } from '../trade'
import type { Order, OrderLine } from './order'
import { tellStore } from './parties'

/**
 * Title, SKU and price are copied, so a later change to the listing leaves the order's total
 * alone. A sale price wins over the unit price, even one of 0; an unknown product gives an empty
 * SKU.
 */
export function lineOf(world: World, id: number, listing: Listing, quantity: number): OrderLine {
  const { productId, title, salePrice, unitPrice } = listing
  const sku = products(world).get(productId)?.sku ?? ''
  return { id, listingId: listing.id, productId, title, sku, quantity, unitPrice: salePrice ?? unitPrice }
}

type NewOrder = Pick<Order, 'id' | 'organizationId' | 'branchId' | 'lines'> & Partial<Order>
type Buyer = { id: string } & Order['customer']

/** Stores a new order and reserves its parts. Whether they are there to be had, the checkout has checked. */
export function placeOrder(world: World, buyer: Buyer, own: NewOrder): Order {
  const paymentMethod = own.paymentMethod ?? 'CASH_ON_DELIVERY'
  // PENDING_COD is what the hand-over later looks for to mark a cash order paid.
  const paymentStatus = paymentMethod.startsWith('CASH') ? 'PENDING_COD' : 'PENDING'
  const createdAt = timeOf(world)
  // The caller's fields are spread last and win over the defaults, so a seed may set any of them.
  // The first payment event still carries the status worked out above, even if the caller passes
  // another.
  const order: Order = {
    publicId: `ORD-${own.id}`,
    number: `BR-${own.id}`,
    personId: buyer.id,
    customer: { name: buyer.name, phone: buyer.phone, email: buyer.email },
    status: 'PENDING',
    fulfillmentMethod: 'DELIVERY',
    discount: 0,
    platformDiscount: 0,
    deliveryFee: 0,
    couponCode: '',
    checkoutToken: '',
    address: null,
    customerNote: '',
    cancellationReason: '',
    createdAt,
    history: [entryOf(world, 'PENDING', { as: 'CUSTOMER', by: buyer })],
    proposals: [],
    shipment: null,
    paymentStatus,
    paymentMethod,
    paymentOptionCode: paymentMethod,
    accountId: null,
    paidAt: null,
    commissionRate: commissionRateOf(world, own.organizationId),
    deliveryShareRate: paymentPolicy(world).deliveryPlatformSharePercent,
    proofs: [],
    paymentEvents: [{ type: 'PAYMENT_CREATED', status: paymentStatus, reference: '', at: createdAt }],
    refunds: [],
    confirmation: 'NOT_READY',
    disputeReason: '',
    returns: [],
    disputes: [],
    reviewed: false,
    movesAt: null,
    ...own,
  }
  // Added at the front, because orders() hands this list out as newest first without sorting it.
  tradeBooks(world).orders.unshift(order)
  for (const line of order.lines) reserveStock(world, line.listingId, line.quantity)
  tellStore(world, order, ['ORDER', 'ORDER_CREATED', 'طلب جديد', `من ${buyer.name}`])
  return order
}
