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

export interface Shipment {
  id: number
  trackingNumber: string
  status: string
  driverId: string | null
  scheduledAt: string
  estimatedAt: string
  events: { status: string; note: string; at: string }[]
}

export interface PaymentProof {
  id: string
  status: string
  reference: string
  senderName: string
  senderIdentifier: string
  declaredAmount: number
  declaredCurrency: string
  fileId: string
  fileName: string
  note: string
  reviewNote: string
  at: string
}

export interface Order {
  id: number
  number: string
  personId: string
  organizationId: number
  branchId: number
  status: string
  fulfillmentMethod: 'DELIVERY' | 'PICKUP'
  lines: OrderLine[]
  discount: number
  deliveryFee: number
  couponCode: string
  address: OrderAddress | null
  customerNote: string
  cancellationReason: string
  createdAt: string
  history: { status: string; note: string; at: string }[]
  /** What the merchant offers in place of the whole: how many of each line, by its id. */
  proposals: { id: string; status: string; note: string; quantities: Record<number, number> }[]
  shipment: Shipment | null

  paymentStatus: string
  paymentMethod: string
  paymentOptionCode: string
  /** The merchant's account that the customer transfers to. */
  accountId: number | null
  proofs: PaymentProof[]
  paymentEvents: { type: string; status: string; reference: string; at: string }[]

  /** Whether the customer has said that it came. */
  confirmation: 'NOT_READY' | 'PENDING_CUSTOMER' | 'CONFIRMED' | 'DISPUTED'
  disputeReason: string
  reviewed: boolean
  /** Placed since this market was opened: its parts came off the shelves, and its money moves. */
  isLive: boolean
  /** When it takes its next step by itself; nothing while it waits for somebody. */
  movesAt: string | null
}

type Priced = Pick<Order, 'lines' | 'discount' | 'deliveryFee'>

export const subtotalOf = ({ lines }: Pick<Order, 'lines'>) =>
  lines.reduce((sum, line) => sum + line.unitPrice * line.quantity, 0)
export const totalOf = (order: Priced) => Math.max(0, subtotalOf(order) - order.discount + order.deliveryFee)

type NewOrder = Pick<Order, 'id' | 'personId' | 'organizationId' | 'branchId' | 'lines' | 'createdAt'> & Partial<Order>

/** A new order as it stands in the first moment. */
export function newOrder(own: NewOrder): Order {
  const paymentMethod = own.paymentMethod ?? 'CASH_ON_DELIVERY'
  const paymentStatus = paymentMethod.startsWith('CASH') ? 'PENDING_COD' : 'PENDING'
  return {
    number: `BR-${own.id}`,
    status: 'PENDING',
    fulfillmentMethod: 'DELIVERY',
    discount: 0,
    deliveryFee: 0,
    couponCode: '',
    address: null,
    customerNote: '',
    cancellationReason: '',
    history: [{ status: 'PENDING', note: '', at: own.createdAt }],
    proposals: [],
    shipment: null,
    paymentStatus,
    paymentMethod,
    paymentOptionCode: paymentMethod,
    accountId: null,
    proofs: [],
    paymentEvents: [{ type: 'PAYMENT_CREATED', status: paymentStatus, reference: '', at: own.createdAt }],
    confirmation: 'NOT_READY',
    disputeReason: '',
    reviewed: false,
    isLive: false,
    movesAt: null,
    ...own,
  }
}
