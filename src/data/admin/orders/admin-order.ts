import {
  firstCode,
  firstDate,
  firstMap,
  firstMaps,
  firstNumber,
  firstRead,
  firstText,
  type JsonMap,
  toText,
} from '@/core/read/read'
import { organizationOf } from '../products/provider-choices'

const phoneOf = (party: JsonMap) => firstText(party, 'phoneNormalized', 'phoneE164', 'phone')

export const digitsOnly = (value: unknown) => /^\d+$/.exec(toText(value).trim())?.[0] ?? null

export type AdminOrder = ReturnType<typeof readOrder>

function readOrder(raw: JsonMap) {
  const codes = ['orderNumber', 'number', 'code', 'publicId'].map(key => firstText(raw, key)).filter(Boolean)
  const numericId = firstRead(raw, ['id', 'orderId', 'numericId', 'databaseId'], digitsOnly) ?? ''
  const id = numericId || firstText(raw, 'publicId', 'id', 'orderNumber', 'code')
  const customer = firstMap(raw, 'user', 'customer', 'buyer')
  const provider = organizationOf(raw)
  return {
    id,
    /** The only identifier that the server takes in a path; empty when the row has none. */
    numericId,
    /** Every number under which people and notifications may name the order. */
    codes,
    number: codes[0] ?? id,
    status: firstCode(raw, 'status', 'orderStatus'),
    /** Empty where the server does not tell it. */
    paymentStatus: firstCode(raw, 'paymentStatus', 'payment.status'),
    paymentMethod: firstCode(raw, 'paymentMethod', 'paymentMethodCode', 'payment.method'),
    total: firstNumber(raw, 'totalAmount', 'grandTotal', 'total', 'amount'),
    discount: firstNumber(raw, 'discountAmount', 'discount') ?? 0,
    /** The part of it that the platform bears; the store bears the rest. */
    platformDiscount: firstNumber(raw, 'platformDiscountShare') ?? 0,
    /** What went back to the customer: all of it, or the price of some parts. */
    refunded: firstNumber(raw, 'refundedAmount') ?? 0,
    currency: firstText(raw, 'currency') || 'YER',
    customerName: firstText(customer, 'displayName', 'fullName', 'name') || firstText(raw, 'customerName'),
    customerPhone: phoneOf(customer) || firstText(raw, 'customerPhone'),
    customerEmail: firstText(customer, 'email'),
    organizationId:
      firstText(raw, 'organizationPublicId') ||
      firstText(provider, 'publicId') ||
      firstText(raw, 'organizationId') ||
      firstText(provider, 'id'),
    organizationName:
      firstText(provider, 'displayName', 'name', 'legalName') || firstText(raw, 'organizationName', 'storeName'),
    organizationPhone: phoneOf(provider),
    notes: firstText(raw, 'notes'),
    shippingAddress: firstText(raw, 'shippingAddress'),
    branchId: firstText(raw, 'branchId', 'branch.id'),
    items: firstMaps(raw, 'items').map(item => ({
      name: firstText(item, 'productName', 'name', 'title'),
      quantity: firstNumber(item, 'quantity'),
    })),
    createdAt: firstDate(raw, 'createdAt'),
    raw,
  }
}

export const AdminOrder = { fromMap: readOrder }
