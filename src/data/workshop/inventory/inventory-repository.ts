import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstAmount } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasTaken } from '@/data/edits'
import { readNamed } from '../operations/readers'
import { type MovementType, movementsLike, StockItem } from './stock-item'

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

  /** `name` is the part's: a branch has each once, and its items do not give the catalogue's identifier. */
  async createInventoryItem(item: NewItem, name = '') {
    await createNew(
      () => this.api.post(ApiEndpoints.workshopInventoryItems, { data: item }),
      async () =>
        (await this.inventory(item.branchId)).items.filter(one => one.name === name && one.balance === item.quantity),
    )
  }

  async deleteInventoryItem(id: string) {
    await this.api.delete(ApiEndpoints.workshopInventoryItem(id))
  }

  async createInventoryMovement(id: string, movement: Movement) {
    const { type, quantity, note } = movement
    let counted: number | undefined
    // What is on the shelf was counted before it left: on another balance the same count would bring it back.
    const count = async () => {
      const { balance } = await this.inventoryItem(id)
      counted ??= balance
      if (balance !== counted) throw new MovedOn(`تغيّر الرصيد أثناء الحفظ وأصبح ${balance}. راجع العدد قبل أن تحفظه.`)
      return movement
    }
    await createNew(
      () =>
        this.api.post(ApiEndpoints.workshopInventoryMovements(id), { data: type === 'ADJUSTMENT' ? count : movement }),
      async () => movementsLike(await this.inventoryItem(id), quantity, note, type),
    )
  }

  async transferInventory(id: string, transfer: Transfer) {
    await createNew(
      () => this.api.post(ApiEndpoints.workshopInventoryTransfer(id), { data: transfer }),
      async () => movementsLike(await this.inventoryItem(id), transfer.quantity, transfer.note),
    )
  }

  /** `before` is the level that the person saw. */
  async updateInventoryReorderLevel(id: string, reorderLevel: number, before?: number) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.workshopInventoryReorderLevel(id), { data: { reorderLevel } }),
      async () => {
        const now = await this.inventoryItem(id)
        return hasTaken(now, { reorderLevel }, { reorderLevel: before ?? now.reorderLevel })
      },
    )
  }
}

export const workshopInventoryRepository = new WorkshopInventoryRepository(apiClient)
