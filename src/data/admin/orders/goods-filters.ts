import type { JsonMap } from '@/core/read/read'
import { passes } from '@/core/search/row-search'
import { anyProvider, isWithin } from '@/ui/field-groups/provider-filter'
import { type AdminProduct, productDetails } from '../products/admin-product'
import { productStatusLabel, productTitle, stockLooks } from '../products/product-labels'
import {
  organizationIdsOf,
  organizationOf,
  type ProviderChoice,
  productProviderType,
  productStoreName,
  providerChoices,
  providerChoicesForOrder,
  providerChoicesForProduct,
  providerTypeLabel,
  sortedChoices,
} from '../products/provider-choices'
import { providerTypeOf } from '../stores/provider-type'
import type { AdminOrder } from './admin-order'
import { orderCustomerName, orderNumber, orderProductsText, orderStatusLabel, orderStoreName } from './order-status'

/** One set for products and orders; each list heeds those that concern it. */
export const noGoodsFilters = {
  q: '',
  providerType: 'ALL',
  ...anyProvider,
  productStatus: 'ALL',
  stockStatus: 'ALL',
  orderStatus: 'ALL',
}

export type GoodsFilters = typeof noGoodsFilters

export const placeLevels = ['governorate', 'city', 'district', 'branch'] as const

/** `choicesOf` is asked only when a filter needs it: it searches the stores. */
function passesProvider(filters: GoodsFilters, record: JsonMap, ownType: string, choicesOf: () => ProviderChoice[]) {
  if (filters.provider !== 'ALL' && !organizationIdsOf(record).includes(filters.provider)) return false
  const isAnywhere = placeLevels.every(level => filters[level] === 'ALL')
  if (isAnywhere && filters.providerType === 'ALL') return true
  const choices = choicesOf()
  const types = choices.length ? choices.map(choice => choice.providerType) : [ownType]
  return (
    types.some(type => passes(filters.providerType, type)) &&
    (isAnywhere || choices.some(choice => isWithin(choice.place, filters, placeLevels)))
  )
}

export const filteredProducts = (products: readonly AdminProduct[], stores: JsonMap[], filters: GoodsFilters) =>
  products.filter(
    ({ status, stockStatus, raw }) =>
      passes(filters.productStatus, status) &&
      passes(filters.stockStatus, stockStatus) &&
      passesProvider(filters, raw, productProviderType(raw), () => providerChoicesForProduct(raw, stores)),
  )

export const filteredOrders = (orders: readonly AdminOrder[], stores: JsonMap[], filters: GoodsFilters) =>
  orders.filter(
    ({ status, raw }) =>
      passes(filters.orderStatus, status) &&
      passesProvider(filters, raw, providerTypeOf(organizationOf(raw)), () => providerChoicesForOrder(raw, stores)),
  )

/** Every provider and branch that the loaded stores, products and orders name. */
export const adminFilterProviderChoices = (stores: JsonMap[], products: AdminProduct[], orders: AdminOrder[]) =>
  sortedChoices([
    ...providerChoices(stores),
    ...products.flatMap(({ raw }) => providerChoicesForProduct(raw, stores)),
    ...orders.flatMap(({ raw }) => providerChoicesForOrder(raw, stores)),
  ])

export const productSearchFields = (product: AdminProduct) => [
  productTitle(product),
  product.sku,
  product.oemNumber,
  productStoreName(product.raw),
  providerTypeLabel(productProviderType(product.raw)),
  stockLooks[product.stockStatus].label,
  productStatusLabel(product.status),
  ...productDetails(product),
]

export const orderSearchFields = (order: AdminOrder) => [
  orderNumber(order),
  ...order.codes,
  orderCustomerName(order),
  order.customerPhone,
  order.customerEmail,
  orderStoreName(order),
  order.organizationPhone,
  orderProductsText(order),
  orderStatusLabel(order.status),
  order.notes,
  order.shippingAddress,
]
