/*
 * Builds the plain objects that show an order as a list card, a detail page, a tracking page, a
 * delivery proof and an invoice. The stored order is only read here. Detail extends the card, and
 * card and tracking share one reckoning of who must act next, so both tell the customer the same
 * thing. Detail, tracking and invoice also share one shipment shape. What depends on the store or
 * on today's date is looked up through the world; the rest comes from the order itself.
 */
import { dayOfDelivery, isOnTheRoad, isOpenShipment } from '../../records/delivery/shipment'
import { canStillPay } from '../../records/money/proofs'
import { refundedOf } from '../../records/money/refunds'
import { isCancellable, isDelivered, type Order, subtotalOf, totalOf } from '../../records/orders/order'
import { orderStatusTitles, shrunkTo } from '../../records/orders/order-changes'
import { branchOf } from '../../records/orders/parties'
import { dayOf } from '../../records/workshop/clock'
import type { World } from '../../server/world'
import { remainingTextOf } from './delivery'

// Who has to act, what comes next, and how far the order has got.
const journeys: Record<string, [party: string, next: string, progress: number]> = {
  PENDING: ['المتجر', 'بانتظار تأكيد المتجر', 10],
  CONFIRMED: ['المتجر', 'يبدأ المتجر تجهيز القطع', 35],
  PREPARING: ['المتجر', 'يجهز المتجر القطع ويغلفها', 55],
  READY_FOR_PICKUP: ['أنت', 'استلم طلبك من الفرع وأظهر رقم الطلب', 75],
  OUT_FOR_DELIVERY: ['الموصل', 'الموصل في طريقه إليك', 85],
  DELIVERED: ['أنت', 'أكد استلام الطلب', 100],
  COMPLETED: ['', 'اكتمل الطلب', 100],
  CANCELLED: ['', 'ألغي الطلب', 0],
  REJECTED: ['', 'اعتذر المتجر عن تنفيذ الطلب', 0],
}

const hasFailed = ({ shipment }: Order) => shipment?.status === 'FAILED'

/** The other day that was chosen for its delivery, until somebody sets out with it on that day. */
function newDayOf(world: World, { shipment }: Order) {
  // An empty string means there is no new day to announce, and the caller tests it as false.
  if (!shipment?.scheduledAt || !isOpenShipment(shipment)) return ''
  const day = dayOfDelivery(shipment)
  // Days compare as text, so both must start with year, month, day. With a day of 2025-03-10, a
  // shipment on the road still announces it on the 9th and stops on the 10th, when the ordinary
  // on-the-way wording takes over.
  return isOnTheRoad(shipment) && day.slice(0, 10) <= dayOf(world.now()) ? '' : day
}

/**
 * Starts from the table entry for the status, then lets the first matching special case replace
 * the party and the text. The order of the cases is their priority: a suspended store must come
 * before the request to transfer money, or the customer would be told to pay it. Progress stays
 * with the status, so a PREPARING order whose proof was rejected still shows 55 while the customer
 * has to act.
 */
function journeyOf(world: World, order: Order) {
  // A status without an entry gives empty words and 0. The values are unpacked into local
  // variables, so replacing them below leaves the shared table unchanged.
  let [responsiblePartyLabel, nextStep, progress] = journeys[order.status] ?? ['', '', 0]
  const says = (party: string, next: string) => {
    responsiblePartyLabel = party
    nextStep = next
  }
  // The suspension warning and the first request for payment apply only up to here. An order that
  // is OUT_FOR_DELIVERY gets neither of them.
  const isBeforeDispatch = ['PENDING', 'CONFIRMED', 'PREPARING', 'READY_FOR_PICKUP'].includes(order.status)
  // Being over is not enough for the refund hint: the payment must be cancelled as well and at
  // least one proof uploaded, since without a proof nothing suggests that money was sent.
  const isOver = ['CANCELLED', 'REJECTED'].includes(order.status)
  // It went to the store's own account, and nothing was ever taken back from there.
  if (isOver && order.paymentStatus === 'CANCELLED' && order.proofs.length)
    says('المتجر', 'ألغي الطلب. إن كنت قد حوّلت المبلغ فاطلب من المتجر إعادته')
  else if (isBeforeDispatch && branchOf(world, order).organization.status !== 'APPROVED')
    says('الدعم', 'هذا المتجر موقوف الآن، فلا تحوّل له مبلغًا. تواصل مع الدعم بشأن طلبك')
  else if (order.proposals.some(one => one.status === 'PENDING_CUSTOMER'))
    says('أنت', 'وافق على الكميات المتاحة أو ارفضها')
  else if (isBeforeDispatch && order.paymentStatus === 'PENDING') says('أنت', 'حوّل المبلغ وارفع سند الدفع')
  else if (order.paymentStatus === 'REJECTED') says('أنت', 'رُفض سند الدفع. ارفع سندًا صحيحًا')
  else if (order.paymentStatus === 'PENDING_REVIEW') says('المالية', 'تراجع المالية سند الدفع')
  else if (hasFailed(order)) says('أنت', 'تعذر التسليم. اختر موعدًا جديدًا')
  else if (newDayOf(world, order)) says('الموصل', `يصلك الطلب في موعده الجديد ${newDayOf(world, order)}`)
  else if (order.confirmation === 'DISPUTED') says('الدعم', 'نتابع بلاغك مع المتجر والموصل')
  // These flags don't depend on which case matched above. The delivery proof needs a shipment as
  // well as a delivered order, the same condition under which the tracking view builds one.
  return {
    responsiblePartyLabel,
    nextStep,
    progress,
    canCancel: isCancellable(order),
    canPay: canStillPay(world, order),
    canTrack: !['PENDING', 'CANCELLED', 'REJECTED'].includes(order.status),
    canViewDeliveryProof: isDelivered(order) && order.shipment !== null,
  }
}

/**
 * Keyed by the order's confirmation state. NOT_READY has an empty label because there is nothing
 * to ask of the customer yet.
 */
const confirmationLabels = {
  NOT_READY: '',
  PENDING_CUSTOMER: 'أكد أن الطلب وصلك، أو أبلغنا إن لم يصل.',
  CONFIRMED: 'أكدت الاستلام',
  DISPUTED: 'نراجع البلاغ مع المتجر والموصل.',
}

/**
 * One code for all the views below; amounts are passed on without conversion.
 */
const currency = 'YER'

/** An order as lists show it. */
export function orderCard(world: World, order: Order) {
  const { organization, branch } = branchOf(world, order)
  // An empty cancellation reason becomes null, while the dispute reason is left out altogether
  // unless the confirmation is DISPUTED.
  return {
    id: order.id,
    orderNumber: order.number,
    status: order.status,
    paymentStatus: order.paymentStatus,
    fulfillmentMethod: order.fulfillmentMethod,
    totalAmount: totalOf(order),
    refundedAmount: refundedOf(order),
    currency,
    createdAt: order.createdAt,
    cancellationReason: order.cancellationReason || null,
    organization: { id: organization.id, displayName: organization.name },
    branch: { id: branch.id, branchName: branch.name, phone: branch.phone, addressLine1: branch.addressLine },
    items: order.lines.map(line => ({ id: line.id, productName: line.title, quantity: line.quantity })),
    journey: journeyOf(world, order),
    deliveryConfirmation: {
      status: order.confirmation,
      statusLabel: confirmationLabels[order.confirmation],
      ...(order.confirmation === 'DISPUTED' && { disputeReason: order.disputeReason }),
    },
  }
}

export function orderDetail(world: World, order: Order) {
  const { address, deliveryFee, discount } = order
  // The card is spread first so that the fuller items below replace its short ones; moved to the
  // end, it would drop prices and SKUs. Fees list only amounts that aren't zero, with the discount
  // negated: a delivery fee of 500 and a discount of 200 give 500 and -200.
  return {
    ...orderCard(world, order),
    paymentMethod: order.paymentMethod,
    subtotal: subtotalOf(order),
    discount,
    deliveryFee,
    customerNote: order.customerNote,
    customerAddress: address && { addressLine1: `${address.city}، ${address.district}، ${address.addressLine}` },
    items: order.lines.map(line => ({
      id: line.id,
      listingId: line.listingId,
      productId: line.productId,
      productName: line.title,
      sku: line.sku,
      quantity: line.quantity,
      unitPrice: line.unitPrice,
      lineTotal: line.unitPrice * line.quantity,
      currency,
    })),
    fees: [
      ...(deliveryFee ? [{ label: 'رسوم التوصيل', amount: deliveryFee, currency }] : []),
      ...(discount ? [{ label: `خصم ${order.couponCode}`, amount: -discount, currency }] : []),
    ],
    statusHistory: order.history.map(({ status, note, at }) => ({ status, note, createdAt: at })),
    timeline: order.history.map(({ status, note, at }, index) => {
      // History may repeat a status just to add a note. For PENDING, CONFIRMED, CONFIRMED the
      // first two get the status title with the note beneath, and the third shows its note as the
      // title. The first entry has no predecessor, so it counts as new.
      const isNewStatus = status !== order.history[index - 1]?.status
      return {
        title: isNewStatus ? orderStatusTitles[status] : note,
        description: isNewStatus ? note : '',
        occurredAt: at,
      }
    }),
    partialProposals: order.proposals.map(({ id, status, note, quantities }) => ({
      publicId: id,
      status,
      proposedTotal: totalOf(shrunkTo(order, quantities)),
      currency,
      merchantNote: note,
      items: order.lines.map(line => {
        // A line the proposal doesn't mention keeps its full quantity. A proposed 0 is kept as 0,
        // because only a missing value falls back.
        const proposedQuantity = quantities[line.id] ?? line.quantity
        // Of 5 requested, 3 proposed gives the out-of-stock reason; 5 proposed leaves it empty.
        const reason = proposedQuantity < line.quantity ? 'نفاد المخزون' : ''
        return { requestedQuantity: line.quantity, proposedQuantity, reason }
      }),
    })),
    shipment: order.shipment && shipmentView(order),
  }
}

/**
 * Callers check that there is a shipment before they use this, so the optional reads mainly
 * satisfy the type. The fee comes from the order, not from the shipment.
 */
function shipmentView({ shipment, deliveryFee }: Order) {
  const driver = shipment?.driver
  return {
    id: shipment?.id,
    trackingNumber: shipment?.trackingNumber,
    status: shipment?.status,
    shippingCompanyName: shipment?.company?.nameAr ?? '',
    driverName: driver?.name ?? '',
    driverPhone: driver?.phone ?? '',
    deliveryFee,
    currency,
    scheduledDeliveryAt: shipment?.scheduledAt,
    estimatedDeliveryAt: shipment?.estimatedAt,
  }
}

export function trackingView(world: World, order: Order) {
  const { organization } = branchOf(world, order)
  const { shipment, address } = order
  // Stays null without a shipment. A missing driver arrives here as an empty name, which is why
  // the chat label falls back to the store with || and not with ??.
  const view = shipment && shipmentView(order)
  const isOnTheWay = isOnTheRoad(shipment)
  // A new delivery day can be chosen after a failed delivery, or while the shipment is ready for
  // pickup and has no day yet. Remaining distance is given only on the road.
  return {
    orderId: order.id,
    orderNumber: order.number,
    orderStatus: order.status,
    fulfillmentMethod: order.fulfillmentMethod,
    paymentStatus: order.paymentStatus,
    merchantName: organization.name,
    journey: {
      ...journeyOf(world, order),
      remainingDistanceText: isOnTheWay ? remainingTextOf(order) : '',
      chatTargetLabel: view?.driverName || organization.name,
    },
    shipment: view,
    address,
    timeline: (shipment?.events ?? []).map(({ status, note, at }) => ({
      status,
      note,
      createdAt: at,
      ...(status === 'ACCEPTED' && { label: 'قبل الموصل الشحنة' }),
      ...(status === 'PICKED_UP' && { latitude: 15.3312, longitude: 44.1927 }),
    })),
    actions:
      hasFailed(order) || (shipment?.status === 'READY_FOR_PICKUP' && !shipment.scheduledAt)
        ? ['RESCHEDULE_DELIVERY']
        : [],
    deliveryProof: isDelivered(order) && shipment ? deliveryProof(order) : null,
  }
}

/** What the driver brought back: a signature, drawn here. */
export function deliveryProof({ address, history }: Order) {
  // Serves as both recipient and signer, and is empty when the order has no address.
  const name = address?.recipientName ?? ''
  // The same strokes for each order: no order data enters the markup, so nothing in it needs
  // escaping.
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 160"><rect width="320" height="160" fill="#fff"/><path d="M30 100c40-70 60-60 55-10s30 20 45-20 25 50 50 10 40-30 90-5" fill="none" stroke="#23358a" stroke-width="5" stroke-linecap="round"/></svg>`
  // Takes the latest DELIVERED entry, should the history hold several. The picture travels inside
  // the reply as base64, so showing it takes no second request.
  return {
    recipientName: name,
    deliveredAt: history.findLast(one => one.status === 'DELIVERED')?.at ?? '',
    method: 'توقيع المستلم',
    signatureName: name,
    file: {
      name: 'delivery-proof.svg',
      mimeType: 'image/svg+xml',
      dataUrl: `data:image/svg+xml;base64,${Buffer.from(picture).toString('base64')}`,
    },
  }
}

export function invoiceView(order: Order) {
  // The first confirmation dates the invoice, so a later entry with the same status can't move it.
  const issuedAt = order.history.find(one => one.status === 'CONFIRMED')?.at
  // An order that was never confirmed has no invoice. Readers get an empty object and must check
  // for the invoice key.
  if (!issuedAt) return {}
  // Each line total is unit price times quantity, as 1500 times 3 gives 4500, before any discount.
  // The shipment key is absent when the order has none.
  return {
    invoice: {
      invoiceNumber: `INV-${order.id}`,
      subtotalAmount: subtotalOf(order),
      discountAmount: order.discount,
      taxAmount: 0,
      deliveryFee: order.deliveryFee,
      totalAmount: totalOf(order),
      currency,
      issuedAt,
    },
    lines: order.lines.map(line => ({
      productName: line.title,
      quantity: line.quantity,
      unitPrice: line.unitPrice,
      totalAmount: line.unitPrice * line.quantity,
    })),
    ...(order.shipment && { shipment: shipmentView(order) }),
  }
}
