import {
  firstCode,
  firstDate,
  firstMaps,
  firstNumber,
  firstRead,
  firstText,
  type JsonMap,
  toText,
} from '@/core/read/read'

export const digitsOnly = (value: unknown) => /^\d+$/.exec(toText(value).trim())?.[0] ?? null

export type AdminOrder = ReturnType<typeof readOrder>

function readOrder(raw: JsonMap) {
  const codes = ['orderNumber', 'code', 'publicId'].map(key => firstText(raw, key)).filter(Boolean)
  const numericId = firstRead(raw, ['id', 'orderId', 'numericId', 'databaseId'], digitsOnly) ?? ''
  const id = numericId || firstText(raw, 'publicId', 'id', 'orderNumber', 'code')
  return {
    id,
    /** The only identifier that the server takes in a path; empty when the row has none. */
    numericId,
    /** What people and notifications may call it. */
    codes,
    number: codes[0] ?? id,
    status: firstCode(raw, 'status'),
    paymentStatus: firstCode(raw, 'paymentStatus'),
    total: firstNumber(raw, 'totalAmount', 'total'),
    currency: firstText(raw, 'currency') || 'YER',
    customerName: firstText(raw, 'customerName', 'user.displayName', 'customer.displayName'),
    customerPhone: firstText(raw, 'customerPhone', 'user.phoneNormalized', 'customer.phone'),
    organizationId: firstText(
      raw,
      'organizationPublicId',
      'organization.publicId',
      'organizationId',
      'organization.id',
    ),
    organizationName: firstText(raw, 'organizationName', 'storeName', 'organization.displayName'),
    branchId: firstText(raw, 'branchId', 'branch.id'),
    items: firstMaps(raw, 'items').map(item => ({
      name: firstText(item, 'productName', 'title', 'name'),
      quantity: firstNumber(item, 'quantity'),
    })),
    createdAt: firstDate(raw, 'createdAt'),
    raw,
  }
}

export const AdminOrder = { fromMap: readOrder }
