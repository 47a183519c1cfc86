import { firstCode, firstMaps, firstNumber, firstText, type JsonMap } from '@/core/read/read'

/** A store's listing as the office sees it. */
export type AdminProduct = ReturnType<typeof readProduct>

function readProduct(raw: JsonMap) {
  return {
    id: firstText(raw, 'listingPublicId', 'publicId', 'listingId', 'id'),
    title: firstText(raw, 'title', 'name'),
    sku: firstText(raw, 'sku'),
    status: firstCode(raw, 'status'),
    unitPrice: firstNumber(raw, 'unitPrice', 'price'),
    currency: firstText(raw, 'currency') || 'YER',
    availableQuantity: firstNumber(raw, 'availableQuantity'),
    reservedQuantity: firstNumber(raw, 'reservedQuantity'),
    imageUrl: firstText(raw, 'imageUrl'),
    organizationId: firstText(raw, 'organizationPublicId', 'organizationId'),
    organizationName: firstText(raw, 'organizationName'),
    branchId: firstText(raw, 'branchId'),
    branchName: firstText(raw, 'branchName'),
    raw,
  }
}

export const AdminProduct = { fromMap: readProduct }

/** A figure that the server left out is null. */
export type AdminProductsSummary = ReturnType<typeof readSummary>

function readSummary(raw: JsonMap) {
  return {
    totalProducts: firstNumber(raw, 'totalProducts'),
    totalOnHand: firstNumber(raw, 'totalOnHand'),
    lowStockProducts: firstNumber(raw, 'lowStockProducts'),
    outOfStockProducts: firstNumber(raw, 'outOfStockProducts'),
    storeBreakdown: firstMaps(raw, 'storeBreakdown').map(store => ({
      organizationName: firstText(store, 'organizationName'),
      productsCount: firstNumber(store, 'productsCount'),
      totalOnHand: firstNumber(store, 'totalOnHand'),
    })),
    raw,
  }
}

export const AdminProductsSummary = { fromMap: readSummary }
