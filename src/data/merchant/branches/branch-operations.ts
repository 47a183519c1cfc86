import { SmartSearch } from '@/core/search/smart-search'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { MerchantListingModel } from '../listings/merchant-listing'
import type { MerchantOrderModel } from '../orders/merchant-order'
import { type BranchMention, branchesOfOrder, branchNameIn } from '../orders/order-branch'

export interface MerchantBranchMetrics {
  productsCount: number
  ordersCount: number
  /** Only the orders themselves tell it; null while they are not known. */
  openOrdersCount: number | null
  inventoryQuantity: number
  lowStockCount: number
}

const closedStatuses = ['COMPLETED', 'DELIVERED', 'CANCELLED', 'CANCELED', 'REJECTED', 'REFUNDED', 'FAILED']

const keysOf = (...texts: (string | null | undefined)[]) => [
  ...new Set(texts.map(text => SmartSearch.normalize(text ?? '')).filter(Boolean)),
]

const mentionKeys = ({
  branchId,
  branchPublicId,
  branchName,
  cityName,
}: BranchMention & { cityName?: string | null }) =>
  keysOf(branchId, branchPublicId, branchName, branchName?.trim() && `${branchName} - ${cityName ?? ''}`)

/** Files the rows under each of their branch keys, and finds those of a branch again, each once. */
function indexByBranch<Row>(rows: readonly Row[], idOf: (row: Row) => string, keysIn: (row: Row) => Iterable<string>) {
  const byKey = new Map<string, Map<string, Row>>()
  for (const row of rows) {
    const [id] = keysOf(idOf(row))
    if (id) for (const key of keysIn(row)) byKey.set(key, (byKey.get(key) ?? new Map()).set(id, row))
  }
  return (keys: string[]) => [...new Map(keys.flatMap(key => [...(byKey.get(key) ?? [])])).values()]
}

const branchKeys = ({ id, publicId, branchName, locationLabel, cityName }: MerchantBranchModel) =>
  keysOf(id, publicId, branchName, locationLabel, `${branchName} - ${cityName ?? ''}`)

function build(listings: readonly MerchantListingModel[], orders: readonly MerchantOrderModel[]) {
  const listingsById = new Map(listings.map(listing => [listing.id, listing]))
  const orderBranchKeys = (order: MerchantOrderModel) =>
    new Set(branchesOfOrder(order, listingsById).flatMap(mentionKeys))
  const listingsOf = indexByBranch(listings, listing => listing.id, mentionKeys)
  const ordersOf = indexByBranch(orders, order => order.id.trim() || order.orderNumber, orderBranchKeys)

  const isOpen = (order: MerchantOrderModel) => !closedStatuses.includes(order.status)

  return {
    orderBranchKeys,
    /** Of these branches together: an order with parts of two of them counts once. */
    openOrdersOf: (branches: readonly MerchantBranchModel[]) => ordersOf(branches.flatMap(branchKeys)).filter(isOpen),
    orderBranchName: (order: MerchantOrderModel) => branchNameIn(branchesOfOrder(order, listingsById)) || null,
    /** The lists may be incomplete, so a larger counter of the server's holds. */
    resolve(branch: MerchantBranchModel): MerchantBranchMetrics {
      const keys = branchKeys(branch)
      const offered = listingsOf(keys)
      const held = offered.reduce((sum, listing) => sum + listing.availableQuantity, 0)
      const own = ordersOf(keys)
      return {
        productsCount: Math.max(branch.productsCount, offered.length),
        ordersCount: Math.max(branch.ordersCount, own.length),
        openOrdersCount: own.filter(isOpen).length,
        inventoryQuantity: Math.max(branch.inventoryQuantity, held),
        lowStockCount: Math.max(branch.lowStockCount, offered.filter(listing => listing.needsStockAttention).length),
      }
    },
  }
}

/** The store's listings and orders by branch, whether they name it by an identifier, its name, or its name and city. */
export type MerchantBranchOperationsSnapshot = ReturnType<typeof build>
export const MerchantBranchOperationsSnapshot = { build, branchKeys }

/** Without a snapshot, the branch's own counters. */
export function metricsOf(
  branch: MerchantBranchModel,
  snapshot?: MerchantBranchOperationsSnapshot,
): MerchantBranchMetrics {
  const { productsCount, ordersCount, inventoryQuantity, lowStockCount } = branch
  return (
    snapshot?.resolve(branch) ?? { productsCount, ordersCount, openOrdersCount: null, inventoryQuantity, lowStockCount }
  )
}
