import { isSamePhone } from '@/core/phone/yemen-phone'
import { organizationIdsOf } from '../products/provider-choices'
import type { AdminStore } from '../stores/admin-store'
import type { AdminOrder } from './admin-order'
import { isOpenOrder } from './order-status'

/** Whose orders are asked for: a customer's by the phone, those of stores by either of their identifiers. */
export interface Traders {
  phone?: string
  stores: readonly Pick<AdminStore, 'ids'>[]
}

/** What would be left behind by a customer, or by stores, that are blocked or deleted. */
export function openOrdersOf(orders: readonly AdminOrder[], { phone, stores }: Traders) {
  const ids = new Set(stores.flatMap(store => store.ids))
  const open = orders.filter(isOpenOrder)
  return {
    bought: phone ? open.filter(order => isSamePhone(order.customerPhone, phone)).length : 0,
    sold: open.filter(order => organizationIdsOf(order.raw).some(id => ids.has(id))).length,
  }
}
