import { sumOf } from '@/core/format/amounts'
import { isSamePhone } from '@/core/phone/yemen-phone'
import { isPaidStatus } from '@/data/orders/payment-state'
import { organizationIdsOf } from '../products/provider-choices'
import type { AdminStore } from '../stores/admin-store'
import type { AdminOrder } from './admin-order'
import { isOpenOrder } from './order-status'

/** Whose orders are asked for: a customer's by the phone, those of stores by either of their identifiers. */
export interface Traders {
  phone?: string
  stores: readonly Pick<AdminStore, 'ids' | 'type'>[]
}

/** What would be left behind by a customer, or by stores, that are blocked or deleted. */
export function openOrdersOf(orders: readonly AdminOrder[], { phone, stores }: Traders) {
  const ids = new Set(stores.flatMap(store => store.ids))
  const open = orders.filter(isOpenOrder)
  const sold = open.filter(order => organizationIdsOf(order.raw).some(id => ids.has(id)))
  const paid = sold.filter(order => isPaidStatus(order.paymentStatus))
  return {
    bought: phone ? open.filter(order => isSamePhone(order.customerPhone, phone)).length : 0,
    sold: sold.length,
    /** By the customers of those stores, for what they still wait for. */
    paid: sumOf(paid, order => (order.total ?? 0) - order.refunded),
  }
}
