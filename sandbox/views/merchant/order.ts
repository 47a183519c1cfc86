/*
 * Turns an order into the object a merchant reads, and joins an address into one text that the
 * shipment view uses too. Branch, place names and receiving account are looked up first, and the
 * sums come from the order's helpers. The discount is split into two shares that add up to it: of
 * 500 with 200 borne by the platform, the merchant's share is 300. No invoice is stored; it is
 * derived from the order on each call.
 */
import { refundedOf } from '../../records/money/refunds'
import { type Order, reachedAt, subtotalOf, totalOf, updatedAt } from '../../records/orders/order'
import { branchOf } from '../../records/orders/parties'
import { receivingAccount } from '../../records/organizations/bank-accounts'
import { fileUrl } from '../../seed/files'
import { placeTexts } from '../../seed/places'
import type { World } from '../../server/world'
import { merchantWords } from '../trade/trade-words'

const currency = 'YER'

/**
 * Passes on the empty address when there is none. Otherwise it joins only the parts that are
 * filled, so an address without a district shows no doubled comma.
 */
export const addressTextOf = ({ address }: Order) =>
  address && [address.city, address.district, address.addressLine, address.landmark].filter(Boolean).join('، ')

/** The same in the list and alone. It says nothing of the platform's commission. */
export function merchantOrderView(world: World, order: Order) {
  const { branch } = branchOf(world, order)
  const { city, governorate } = placeTexts(world, branch)
  // Serves twice: as the payment destination and as the providerName of each proof. Without an
  // account the destination is that same empty value, and the proofs go out with providerName
  // undefined instead of failing.
  const account = receivingAccount(world, order)
  // Decides whether there is an invoice at all: while this time is missing, the invoices list
  // stays empty.
  const issuedAt = reachedAt(order, 'CONFIRMED')
  // Built even when it is not used; the total is added only where it goes out. Order 12, once
  // confirmed, gives a single invoice INV-12 with the confirmation time as its issue time.
  const invoice = { id: order.id, invoiceNumber: `INV-${order.id}`, status: 'ISSUED', currency, issuedAt }
  return {
    id: order.id,
    orderNumber: order.number,
    status: order.status,
    customerName: order.customer.name,
    customerPhone: order.customer.phone,
    customerEmail: order.customer.email || null,
    customerNote: order.customerNote || null,
    cancellationReason: order.cancellationReason || null,
    fulfillmentMethod: order.fulfillmentMethod,
    paymentMethod: order.paymentMethod,
    paymentStatus: merchantWords.payment(order),
    currency,
    subtotalAmount: subtotalOf(order),
    deliveryFee: order.deliveryFee,
    discountAmount: order.discount,
    totalAmount: totalOf(order),
    refundedAmount: refundedOf(order),
    finance: {
      merchantDiscountShare: order.discount - order.platformDiscount,
      platformDiscountShare: order.platformDiscount,
    },
    createdAt: order.createdAt,
    updatedAt: updatedAt(order),
    deliveredAt: reachedAt(order, 'DELIVERED') ?? null,
    branchId: branch.id,
    branchPublicId: branch.publicId,
    branchName: branch.name,
    cityName: city,
    governorateName: governorate,
    addressText: addressTextOf(order),
    items: order.lines.map(({ title, sku, listingId, quantity, unitPrice }) => ({
      productName: title,
      partNumber: sku || null,
      listingId,
      quantity,
      unitPrice,
      totalAmount: unitPrice * quantity,
    })),
    statusHistory: order.history.map(({ status, note, at, byName }) => ({
      status,
      note: note || null,
      createdAt: at,
      changedByName: byName,
    })),
    paymentDestination: account && {
      id: account.id,
      providerName: account.bankName,
      accountName: account.accountName,
      accountIdentifier: account.accountNumber,
      accountType: account.providerType,
      governorate: account.governorate,
    },
    paymentProofs: order.proofs.map(proof => ({
      id: proof.id,
      reference: proof.reference,
      status: proof.status,
      amount: proof.declaredAmount,
      currency: proof.declaredCurrency,
      senderName: proof.senderName,
      senderIdentifier: proof.senderIdentifier,
      providerName: account?.bankName,
      fileName: proof.fileName,
      fileUrl: proof.fileId ? fileUrl(proof.fileId) : null,
      createdAt: proof.createdAt,
    })),
    partialProposals: order.proposals.map(({ id, status, note }) => ({ publicId: id, status, merchantNote: note })),
    invoices: issuedAt ? [{ ...invoice, totalAmount: totalOf(order) }] : [],
  }
}
