import { first, firstNumber, firstText, type JsonMap, toMap, toMaps, toWhole } from '@/core/read/read'
import type { CheckoutPreviewModel } from './checkout-models'

/** What a quote buys of one store: enough to know its order among the customer's others. */
export type OrderedGoods = ReturnType<typeof goodsOf>[number]

export const goodsOf = ({ merchants, total: whole }: CheckoutPreviewModel) =>
  merchants.map(({ organizationId, organizationName, total, items }) => ({
    store: [organizationId, organizationName.trim()],
    total: merchants.length === 1 ? whole : total,
    items: items.map(({ title, quantity }) => ({ title: title.trim(), quantity })),
  }))

/** Store, items and total agree. A store or items that the list of orders leaves out cannot disagree. */
export function isOrderOf(order: JsonMap, { store, total, items }: OrderedGoods) {
  const named = [
    firstText(order, 'organization.id', 'organizationId'),
    firstText(order, 'organization.displayName', 'organization.name', 'merchantName'),
  ].filter(Boolean)
  const lines = toMaps(first(order, 'items', 'orderItems'))
  const isListed = ({ title, quantity }: OrderedGoods['items'][number]) =>
    lines.some(
      line =>
        (toWhole(line.quantity) ?? 1) === quantity &&
        [firstText(line, 'productName'), firstText(toMap(line.listing), 'title')].includes(title),
    )
  return (
    Math.abs((firstNumber(order, 'totalAmount', 'total') ?? Number.NaN) - total) < 0.01 &&
    (!named.length || named.some(name => store.includes(name))) &&
    (!lines.length || (lines.length === items.length && items.every(isListed)))
  )
}
