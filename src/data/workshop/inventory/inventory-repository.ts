import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstAmount } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { readNamed } from '../operations/readers'
import { balanceAfter, hasMoved, type MovementType, StockItem } from './stock-item'

type NewItem = { productId: string; branchId: string; quantity: number; reorderLevel: number; note: string }
type Movement = { type: MovementType; quantity: number; serviceOrderId: string | null; unitCost: number; note: string }
type Transfer = { targetBranchId: string; quantity: number; note: string }

/** The parts that a workshop keeps for its own repairs. */
export class WorkshopInventoryRepository {
  constructor(private readonly api: ApiClient) {}

  async inventory(branchId = '', q = '') {
    const reply = await this.api.get(ApiEndpoints.workshopInventory, { queryParameters: filled({ branchId, q }) })
    const figure = (key: string) => firstAmount(dataOf(reply), `summary.${key}`)
    return {
      summary: {
        products: figure('products'),
        available: figure('available'),
        reserved: figure('reserved'),
        lowStock: figure('lowStock'),
        outOfStock: figure('outOfStock'),
      },
      items: rowsOf(reply).map(StockItem.fromMap),
    }
  }

  async inventoryItem(id: string) {
    return StockItem.fromMap(dataOf(await this.api.get(ApiEndpoints.workshopInventoryItem(id))))
  }

  async inventoryCatalog() {
    return rowsOf(await this.api.get(ApiEndpoints.workshopInventoryCatalog)).map(readNamed('قطعة'))
  }

  async createInventoryItem(item: NewItem) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopInventoryItems, { data: item }),
      // A branch has each part once, and its items name the part without the identifier that the catalogue gives it.
      async () => {
        const part = (await this.inventoryCatalog()).find(one => one.id === item.productId)
        return part && (await this.inventory(item.branchId)).items.some(one => one.name === part.name)
      },
    )
  }

  async deleteInventoryItem(id: string) {
    await this.api.delete(ApiEndpoints.workshopInventoryItem(id))
  }

  createInventoryMovement(item: StockItem, movement: Movement) {
    const after = balanceAfter(item, movement.type, movement.quantity)
    return this.move(item, after, ApiEndpoints.workshopInventoryMovements(item.id), movement)
  }

  transferInventory(item: StockItem, transfer: Transfer) {
    return this.move(item, item.balance - transfer.quantity, ApiEndpoints.workshopInventoryTransfer(item.id), transfer)
  }

  async updateInventoryReorderLevel(id: string, reorderLevel: number) {
    await this.api.patch(ApiEndpoints.workshopInventoryReorderLevel(id), { data: { reorderLevel } })
  }

  /** When the answer is lost, the item's history says whether the stock has moved. */
  private async move(item: StockItem, after: number, path: string, data: Movement | Transfer) {
    await writeOrConfirm(
      () => this.api.post(path, { data }),
      async () => hasMoved(item, await this.inventoryItem(item.id), after),
    )
  }
}

export const workshopInventoryRepository = new WorkshopInventoryRepository(apiClient)
