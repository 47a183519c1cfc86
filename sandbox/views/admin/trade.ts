/*
 * Builds the office's rows for orders and for products on offer. Both find the selling
 * organization and branch first, through branchOf for an order and partsOf for a listing, and pass
 * them to sellerOf, so that the seller's fields have the same names in both replies. Sums and
 * stock counts come from the records' own functions and are not worked out here.
 */
import { heldOf, reservedOf } from '../../records/listings/stock'
import { refundedOf } from '../../records/money/refunds'
import { commissionOf, type Order, subtotalOf, totalOf } from '../../records/orders/order'
import { branchOf } from '../../records/orders/parties'
import { categories } from '../../seed/catalog/categories'
import { type Listing, partsOf } from '../../seed/catalog/products'
import { placeTexts } from '../../seed/places'
import type { Branch, Organization } from '../../seed/providers/organizations'
import type { World } from '../../server/world'
import { officeWords } from '../trade/trade-words'

/** The office's filters compare these texts with those of its stores. */
function sellerOf(world: World, { organization, branch }: { organization: Organization; branch: Branch }) {
  // Ids are turned into texts here because a strict comparison of 12 with '12' fails. The place
  // texts are spread last, so a key they shared with the fields above would take their value.
  return {
    organizationId: String(organization.id),
    organizationPublicId: organization.publicId,
    organizationName: organization.name,
    organizationType: organization.type,
    branchId: String(branch.id),
    branchName: branch.name,
    ...placeTexts(world, branch),
  }
}

/**
 * An order as the office lists it, with the seller's fields both flat and under organization. The
 * spread of seller stands before storeName, cityName and organization, so these three keep the
 * values given here. The status and payment texts come from officeWords and not straight from the
 * order.
 */
export function adminOrderView(world: World, order: Order) {
  const seller = sellerOf(world, branchOf(world, order))
  return {
    id: order.id,
    publicId: order.publicId,
    orderNumber: order.number,
    status: officeWords.order(order),
    paymentStatus: officeWords.payment(order),
    paymentMethod: order.paymentMethod,
    fulfillmentMethod: order.fulfillmentMethod,
    subtotalAmount: subtotalOf(order),
    discountAmount: order.discount,
    platformDiscountShare: order.platformDiscount,
    deliveryFee: order.deliveryFee,
    totalAmount: totalOf(order),
    total: totalOf(order),
    refundedAmount: refundedOf(order),
    platformCommission: commissionOf(order),
    commissionRate: order.commissionRate,
    currency: 'YER',
    createdAt: order.createdAt,
    customerName: order.customer.name,
    customerPhone: order.customer.phone,
    user: { id: order.personId, displayName: order.customer.name, phoneNormalized: order.customer.phone },
    ...seller,
    storeName: seller.organizationName,
    cityName: seller.city,
    organization: {
      id: seller.organizationId,
      publicId: seller.organizationPublicId,
      displayName: seller.organizationName,
      organizationType: seller.organizationType,
    },
    items: order.lines.map(({ title, quantity, unitPrice }) => ({ productName: title, quantity, unitPrice })),
  }
}

/**
 * A listing as the office lists it: price, state and stock are the listing's, while sku, OEM
 * number, category and picture are the product's. A missing category or picture becomes an empty
 * text.
 */
export function adminProductView(world: World, listing: Listing) {
  // What is left after taking product out is handed to sellerOf, which reads organization and
  // branch from it.
  const { product, ...seller } = partsOf(world, listing)
  return {
    id: listing.id,
    listingPublicId: listing.publicId,
    title: listing.title,
    description: listing.description,
    sku: product.sku,
    oemNumber: product.oemNumber,
    categoryName: categories(world).find(category => category.id === product.categoryId)?.nameAr ?? '',
    imageUrl: product.media[0] ?? '',
    unitPrice: listing.unitPrice,
    salePrice: listing.salePrice,
    currency: 'YER',
    availableQuantity: heldOf(world, listing),
    reservedQuantity: reservedOf(world, listing),
    lowStockThreshold: listing.lowStockThreshold,
    status: listing.status,
    condition: listing.condition,
    orderItemsCount: listing.soldCount,
    ...sellerOf(world, seller),
  }
}
