import type { JsonMap } from '@/core/read/read'
import { AuditEntry } from '../audit/audit-entry'
import { actionPhrase } from '../audit/audit-rules'
import { providerTypeOf } from '../stores/provider-type'
import { dateFrom, filterKey, listOfMaps, mapFrom, numFrom, shortJson, textFrom } from './report-readers'

const personName = 'name fullName displayName'
const businessName = 'name displayName title'
const phone = 'phone phoneNumber mobile'
const city = 'city cityName governorate governorateName'
const place = `${city} state`
const category = 'category categoryName serviceCategory'

export type UserRow = ReturnType<typeof normalizeUserRow>

export function normalizeUserRow(raw: JsonMap) {
  const profile = mapFrom(raw, 'profile account')
  return {
    id: textFrom(raw, 'id publicId userId'),
    name: textFrom(raw, `${personName} username`) || textFrom(profile, personName) || textFrom(raw, 'phone email'),
    phone: textFrom(raw, phone) || textFrom(profile, phone),
    role: textFrom(raw, 'roleName role type userType role.code roles'),
    status: textFrom(raw, 'status state accountStatus'),
    city: textFrom(raw, city) || textFrom(profile, city),
    lastLogin: dateFrom(raw, 'lastLogin lastSeenAt updatedAt'),
    createdAt: dateFrom(raw, 'createdAt registeredAt'),
    activity: numFrom(raw, 'activity activityScore ordersCount loginCount'),
    raw,
  }
}

export type OrderRow = ReturnType<typeof normalizeOrderRow>

export function normalizeOrderRow(raw: JsonMap) {
  const store = mapFrom(raw, 'store merchant organization provider')
  const customer = mapFrom(raw, 'customer client buyer user')
  const branch = mapFrom(raw, 'branch organizationBranch storeBranch')
  return {
    id: textFrom(raw, 'id orderId publicId code orderNumber'),
    date: dateFrom(raw, 'date createdAt orderedAt updatedAt'),
    store: textFrom(raw, 'storeName merchantName organizationName providerName') || textFrom(store, businessName),
    workshop:
      textFrom(raw, 'workshopName garageName serviceProviderName') ||
      textFrom(mapFrom(raw, 'workshop garage serviceProvider'), businessName),
    branch: textFrom(raw, 'branch branchName') || textFrom(branch, 'name branchName displayName'),
    city: textFrom(raw, place) || textFrom(store, place) || textFrom(branch, place),
    category: textFrom(raw, category),
    brand: textFrom(raw, 'brand brandName vehicleBrand'),
    customer:
      textFrom(raw, 'customerName clientName buyerName') ||
      textFrom(customer, `${personName} phone`) ||
      textFrom(raw, 'customer client buyer'),
    customerPhone: textFrom(raw, 'customerPhone clientPhone phone') || textFrom(customer, phone),
    employee:
      textFrom(raw, 'employeeName staffName assignedToName') ||
      textFrom(mapFrom(raw, 'employee staff assignedTo assignee driver'), personName),
    status: textFrom(raw, 'status orderStatus state'),
    paymentStatus: textFrom(raw, 'paymentStatus paidStatus'),
    paymentMethod:
      textFrom(raw, 'paymentMethod method gateway channel') ||
      textFrom(mapFrom(raw, 'payment paymentMethod'), 'name method type gateway label'),
    total: numFrom(raw, 'total grandTotal totalAmount amount finalAmount subtotal price'),
    refunded: numFrom(raw, 'refundedAmount'),
    items: listOfMaps(raw, 'items orderItems products'),
    raw,
  }
}

/** A store or a workshop. */
export type ProviderRow = ReturnType<typeof normalizeStoreRow>

export function normalizeStoreRow(raw: JsonMap) {
  const owner = mapFrom(raw, 'owner merchant user')
  return {
    id: textFrom(raw, 'id publicId organizationId'),
    name:
      textFrom(raw, 'name displayName storeName workshopName organizationName title') ||
      textFrom(owner, 'businessName name displayName'),
    city: textFrom(raw, place),
    status: textFrom(raw, 'status state verificationStatus'),
    category: textFrom(raw, category),
    brand: textFrom(raw, 'brand brandName'),
    owner: textFrom(owner, `${personName} phone`),
    createdAt: dateFrom(raw, 'createdAt date joinedAt'),
    branches: listOfMaps(raw, 'branches organizationBranches'),
    raw,
  }
}

export type AuditRow = ReturnType<typeof normalizeAuditRow>

export const normalizeAuditRow = (raw: JsonMap) => ({
  user:
    textFrom(raw, 'userName actorName adminName') ||
    textFrom(mapFrom(raw, 'user actor admin'), `${personName} email phone`),
  action: textFrom(raw, 'action event operation activity type'),
  phrase: actionPhrase(AuditEntry.fromMap(raw)),
  module: textFrom(raw, 'module entity resource table screen entityType'),
  oldValue: textFrom(raw, 'oldValue before') || shortJson(raw.before),
  newValue: textFrom(raw, 'newValue after') || shortJson(raw.after),
  ip: textFrom(raw, 'ip ipAddress'),
  device: textFrom(raw, 'device userAgent platform'),
  date: dateFrom(raw, 'date createdAt timestamp time'),
})

export const normalizeRevenueRow = (raw: JsonMap) => ({
  date: textFrom(raw, 'date day period label'),
  revenue: numFrom(raw, 'revenue total amount sales value subscriptionRevenue'),
})

export function isCustomerUser({ role }: UserRow) {
  const words = filterKey(role)
  if (/admin|merchant|provider|employee|staff|workshop|store|مدير|موظف|تاجر|ورشة/.test(words)) return false
  return !words || /customer|client|buyer|user|عميل|مستخدم/.test(words)
}

export const isWorkshop = ({ raw, name }: ProviderRow) => providerTypeOf(raw, name) === 'WORKSHOP'

export const isActiveStatus = (status: string) => /^(active|enabled|approved|نشط|مفعل)$/i.test(status.trim())
