import {
  firstCode,
  firstMap,
  firstMaps,
  firstNumber,
  firstRead,
  firstText,
  type JsonMap,
  wholePart,
} from '@/core/read/read'
import { cleanDescription } from '@/data/marketplace/listing/listing-description'
import { productImageUrl } from './product-images'

export const stockStatuses = ['IN_STOCK', 'LOW_STOCK', 'OUT_OF_STOCK'] as const
export type StockStatus = (typeof stockStatuses)[number]

export const usualLowStock = 3

/** The server hands out no more products than this, and has no search. */
export const productsLimit = 300

const count = (raw: JsonMap, ...keys: string[]) => firstRead(raw, keys, wholePart)

/** A store's listing as the office sees it. What the server left out is empty or null, so that no edit makes it up. */
export type AdminProduct = ReturnType<typeof readProduct>

function readProduct(raw: JsonMap) {
  const availableQuantity = count(raw, 'availableQuantity', 'quantity', 'stock') ?? 0
  const lowStockThreshold = count(raw, 'lowStockThreshold', 'reorderLevel')
  const judged = stockStatuses.find(status => status === firstCode(raw, 'stockStatus'))
  return {
    id: firstText(raw, 'listingPublicId', 'publicId', 'listingId', 'id'),
    title: firstText(raw, 'title', 'nameAr', 'productName', 'name'),
    sku: firstText(raw, 'sku'),
    oemNumber: firstText(raw, 'oemNumber'),
    description: firstText(raw, 'description'),
    status: firstCode(raw, 'status', 'listingStatus'),
    condition: firstText(raw, 'condition'),
    unitPrice: firstNumber(raw, 'unitPrice', 'price'),
    /** What customers pay instead, while the store has set one. */
    salePrice: firstNumber(raw, 'salePrice'),
    currency: firstText(raw, 'currency') || 'ر.ي',
    availableQuantity,
    reservedQuantity: count(raw, 'reservedQuantity') ?? 0,
    lowStockThreshold,
    stockStatus: judged ?? stockStatusOf(availableQuantity, lowStockThreshold || usualLowStock),
    ordersCount: count(raw, 'orderItemsCount', 'ordersCount') ?? 0,
    imageUrl: productImageUrl(raw),
    raw,
  }
}

const stockStatusOf = (quantity: number, threshold: number): StockStatus =>
  quantity <= 0 ? 'OUT_OF_STOCK' : quantity <= threshold ? 'LOW_STOCK' : 'IN_STOCK'

export const AdminProduct = { fromMap: readProduct }

const ownDetails = [
  ...['categoryName', 'brandName', 'manufacturerPartNumber', 'aftermarketCode', 'barcode'],
  ...['governorate', 'governorateName', 'city', 'cityName', 'district', 'districtName', 'branchName'],
]
const catalogDetails = ['nameAr', 'nameEn', 'sku', 'manufacturerPartNumber', 'descriptionAr', 'descriptionEn']

/** What no card shows, but people search for. */
export function productDetails({ raw, description }: AdminProduct) {
  const catalog = firstMap(raw, 'product', 'catalogProduct')
  return [
    ...ownDetails.map(key => firstText(raw, key)),
    ...catalogDetails.map(key => firstText(catalog, key)),
    cleanDescription(description),
  ]
}

/** A figure that the server left out is null. */
export type AdminProductsSummary = ReturnType<typeof readSummary>

function readSummary(raw: JsonMap) {
  return {
    totalProducts: firstNumber(raw, 'totalProducts', 'productsCount', 'total'),
    totalOnHand: firstNumber(raw, 'totalOnHand', 'availableQuantity', 'quantity'),
    lowStockProducts: firstNumber(raw, 'lowStockProducts', 'lowStock', 'nearOutOfStock'),
    outOfStockProducts: firstNumber(raw, 'outOfStockProducts', 'outOfStock'),
    storeBreakdown: firstMaps(raw, 'storeBreakdown').map(store => ({
      organizationName: firstText(store, 'organizationName', 'displayName', 'name'),
      productsCount: firstNumber(store, 'productsCount'),
      totalOnHand: firstNumber(store, 'totalOnHand'),
    })),
    raw,
  }
}

export const AdminProductsSummary = { fromMap: readSummary }

/** The server's figures for the whole market; without them, those of the products at hand. */
export function productStats(products: readonly AdminProduct[] | undefined, summary: AdminProductsSummary | undefined) {
  const withStatus = (status: StockStatus) => products?.filter(product => product.stockStatus === status).length
  return {
    total: summary?.totalProducts ?? products?.length,
    onHand: summary?.totalOnHand ?? products?.reduce((sum, product) => sum + product.availableQuantity, 0),
    low: summary?.lowStockProducts ?? withStatus('LOW_STOCK'),
    out: summary?.outOfStockProducts ?? withStatus('OUT_OF_STOCK'),
  }
}
