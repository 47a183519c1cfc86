import type { Dispute, ReturnRequest } from '../after-sales/cases'
import type { Shipment } from '../delivery/shipment'
import type { PaymentProof, PaymentStatus, Refund } from '../money/payment'
import type { Entry } from '../trade'

export type OrderStatus =
  | 'PENDING'
  | 'CONFIRMED'
  | 'PREPARING'
  | 'READY_FOR_PICKUP'
  | 'OUT_FOR_DELIVERY'
  | 'DELIVERED'
  | 'COMPLETED'
  | 'CANCELLED'
  | 'REJECTED'

export interface OrderLine {
  id: number
  listingId: number
  productId: number
  title: string
  sku: string
  quantity: number
  unitPrice: number
}

/** Where it goes to, as it was when the order was placed. */
export interface OrderAddress {
  label: string
  recipientName: string
  phone: string
  city: string
  district: string
  addressLine: string
  landmark: string
  driverNote: string
  latitude: number
  longitude: number
}

/** What the merchant offers in place of the whole. */
export interface Proposal {
  id: string
  status: 'PENDING_CUSTOMER' | 'APPROVED' | 'REJECTED' | 'CANCELLED'
  note: string
  /** How many of each line, by its id. */
  quantities: Record<number, number>
}

export interface Order {
  /** Also the id of its payment. */
  id: number
  publicId: string
  number: string
  personId: string
  /** As when it was placed: an order outlives its customer's account. */
  customer: { name: string; phone: string; email: string }
  organizationId: number
  branchId: number
  status: OrderStatus
  fulfillmentMethod: 'DELIVERY' | 'PICKUP'
  lines: OrderLine[]
  discount: number
  /** The part of it that the platform pays the store back; the store bears the rest. */
  platformDiscount: number
  deliveryFee: number
  couponCode: string
  /** The quote that it was placed with; several stores' orders may share one, and its coupon. */
  checkoutToken: string
  address: OrderAddress | null
  customerNote: string
  cancellationReason: string
  createdAt: string
  history: Entry<OrderStatus>[]
  proposals: Proposal[]
  shipment: Shipment | null

  paymentStatus: PaymentStatus
  paymentMethod: string
  paymentOptionCode: string
  /** The merchant's account that the customer transfers to. */
  accountId: number | null
  /** When the money came; it stays set after a refund. */
  paidAt: string | null
  /** The platform's percentages of the goods and of the delivery fee, fixed when the order was placed. */
  commissionRate: number
  deliveryShareRate: number
  proofs: PaymentProof[]
  paymentEvents: { type: string; status: string; reference: string; at: string }[]
  refunds: Refund[]

  /** Whether the customer has said that it came. */
  confirmation: 'NOT_READY' | 'PENDING_CUSTOMER' | 'CONFIRMED' | 'DISPUTED'
  disputeReason: string
  returns: ReturnRequest[]
  disputes: Dispute[]
  reviewed: boolean
  /** When it takes its next step by itself; nothing while it waits for somebody. */
  movesAt: string | null
}

type Priced = Pick<Order, 'lines' | 'discount' | 'deliveryFee'>

export const subtotalOf = ({ lines }: Pick<Order, 'lines'>) =>
  lines.reduce((sum, line) => sum + line.unitPrice * line.quantity, 0)
export const totalOf = (order: Priced) => Math.max(0, subtotalOf(order) - order.discount + order.deliveryFee)

/** What the platform keeps, before any refund. Staff see it; merchants are never sent it. */
export const commissionOf = (order: Order) =>
  Math.round(
    ((subtotalOf(order) - order.discount) * order.commissionRate + order.deliveryFee * order.deliveryShareRate) / 100,
  )

/** What the store earns, before any refund. */
export const netOf = (order: Order) => totalOf(order) + order.platformDiscount - commissionOf(order)

/** It is to be paid before it leaves the store, and finance has not said yet that the money came. */
export const awaitsMoney = ({ paymentMethod, paidAt }: Order) => !paymentMethod.startsWith('CASH') && !paidAt

export const isDelivered = ({ status }: Order) => status === 'DELIVERED' || status === 'COMPLETED'
export const isCalledOff = ({ status }: Order) => status === 'CANCELLED' || status === 'REJECTED'
export const isUnderWay = (order: Order) => !isDelivered(order) && !isCalledOff(order)
/** Whether the customer may still cancel. */
export const isCancellable = ({ status }: Order) => status === 'PENDING' || status === 'CONFIRMED'
export const openProposalOf = (order: Order) => order.proposals.find(one => one.status === 'PENDING_CUSTOMER')

/** When the order first had this status, if it ever did. */
export const reachedAt = (order: Order, status: OrderStatus) => order.history.find(one => one.status === status)?.at
export const updatedAt = (order: Order) => order.history.at(-1)?.at ?? order.createdAt
