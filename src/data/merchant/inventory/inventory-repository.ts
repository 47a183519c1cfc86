import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { nothingLeft } from '@/core/http/body'
import { isMap, toMap, toWhole } from '@/core/read/read'
import { MerchantMarketRepository } from '../merchant-market-repository'
import { MerchantInventoryModel, unreadableInventory } from './inventory-models'

export type AdjustmentType = 'IN' | 'OUT' | 'DAMAGED'

interface StockChange {
  organizationId: string
  inventoryId: string
  listingId: string
  quantity: number
  note: string
}

interface Transfer extends StockChange {
  fromBranchId?: string | null
  toBranchId: string
}

/** A number too large to be held exactly would name another listing, so it travels as text. */
function numericId(id: string) {
  const number = toWhole(id)
  if (number === null) return undefined
  return Number.isSafeInteger(number) ? number : id.trim()
}

export class MerchantInventoryRepository extends MerchantMarketRepository {
  /** Without a branch, or with "all": the whole store. */
  async getMerchantInventory({ branchId, forceRefresh }: { branchId?: string | null; forceRefresh?: boolean } = {}) {
    const key = toWhole(branchId) === null ? 'branchPublicId' : 'branchId'
    const queryParameters = branchId && branchId !== 'all' ? { [key]: branchId } : {}
    const reply = await this.api.get(ApiEndpoints.merchantInventory, { queryParameters, forceRefresh })
    const { data } = toMap(reply.data)
    if (!isMap(data)) throw new Error(unreadableInventory)
    return MerchantInventoryModel.fromMap(data)
  }

  /** `quantity` is the stock held, with what is reserved. */
  async setListingInventoryQuantity(listingId: string, quantity: number) {
    await this.api.patch(ApiEndpoints.merchantListingDetail(listingId), { data: { availableQuantity: quantity } })
  }

  async updateInventoryQuantity({
    organizationId,
    inventoryId,
    listingId,
    type,
    quantity,
    note,
    ...rest
  }: StockChange & { type: AdjustmentType }) {
    await this.api.post(ApiEndpoints.merchantInventoryAdjust(organizationId), {
      data: {
        ...nothingLeft(rest),
        inventoryId: inventoryId || undefined,
        listingId: numericId(listingId),
        type,
        quantity,
        note: note.trim() || undefined,
      },
    })
  }

  async transferInventory({ fromBranchId, toBranchId, ...change }: Transfer) {
    const { organizationId, inventoryId, listingId, quantity, note, ...rest } = change
    await this.api.post(ApiEndpoints.merchantInventoryTransfer(organizationId), {
      data: {
        ...nothingLeft(rest),
        inventoryId,
        listingId: numericId(listingId),
        fromBranchId: fromBranchId || undefined,
        toBranchId,
        quantity,
        note: note.trim() || undefined,
      },
    })
  }
}

export const merchantInventoryRepository = new MerchantInventoryRepository(apiClient)
