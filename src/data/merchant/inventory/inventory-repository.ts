import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { isMap, toMap, toWhole } from '@/core/read/read'
import { MerchantMarketRepository } from '../merchant-market-repository'
import { MerchantInventoryModel, unreadableInventory } from './inventory-models'

export type AdjustmentType = 'IN' | 'OUT' | 'DAMAGED'

interface StockChange {
  inventoryId: string
  listingId: string
  quantity: number
  note: string
}

/** A number too large to be held exactly would name another listing, so it travels as text. */
function numericId(id: string) {
  const number = toWhole(id)
  if (number === null) return undefined
  return Number.isSafeInteger(number) ? number : id.trim()
}

export class MerchantInventoryRepository extends MerchantMarketRepository {
  /** Without a branch, or with "all": the whole store. */
  async getMerchantInventory({ branchId }: { branchId?: string | null } = {}) {
    const key = toWhole(branchId) === null ? 'branchPublicId' : 'branchId'
    const queryParameters = branchId && branchId !== 'all' ? { [key]: branchId } : {}
    const { data } = toMap((await this.api.get(ApiEndpoints.merchantInventory, { queryParameters })).data)
    if (!isMap(data)) throw new Error(unreadableInventory)
    return MerchantInventoryModel.fromMap(data)
  }

  /** `quantity` is the stock held, with what is reserved. */
  async setListingInventoryQuantity(listingId: string, quantity: number) {
    await this.api.patch(ApiEndpoints.merchantListingDetail(listingId), { data: { availableQuantity: quantity } })
  }

  async updateInventoryQuantity({
    inventoryId,
    listingId,
    type,
    quantity,
    note,
  }: StockChange & { type: AdjustmentType }) {
    await this.api.post(ApiEndpoints.merchantInventoryAdjust(await this.requireMerchantOrganizationId()), {
      data: {
        inventoryId: inventoryId || undefined,
        listingId: numericId(listingId),
        type,
        quantity,
        note: note.trim() || undefined,
      },
    })
  }

  async transferInventory(transfer: StockChange & { fromBranchId?: string | null; toBranchId: string }) {
    await this.api.post(ApiEndpoints.merchantInventoryTransfer(await this.requireMerchantOrganizationId()), {
      data: {
        inventoryId: transfer.inventoryId,
        listingId: numericId(transfer.listingId),
        fromBranchId: transfer.fromBranchId || undefined,
        toBranchId: transfer.toBranchId,
        quantity: transfer.quantity,
        note: transfer.note.trim() || undefined,
      },
    })
  }
}

export const merchantInventoryRepository = new MerchantInventoryRepository(apiClient)
