import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { filled } from '@/core/http/body'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstAmount } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasTaken } from '@/data/edits'
import { readNamed } from '../operations/readers'
import { isSameMovement, type MovementType, movementLabel, movementsOf, StockItem } from './stock-item'

type NewItem = { productId: string; branchId: string; quantity: number; reorderLevel: number; note: string }
type Transfer = { targetBranchId: string; quantity: number; note: string }

interface Movement {
  type: MovementType
  quantity: number
  unitCost: number
  note: string
  /** The maintenance order that the parts are for, or come back from. */
  order?: { id: string; code: string }
}

/** A count was made against another balance than the shelf has now. */
export class BalanceMoved extends MovedOn {
  constructor(
    seen: number,
    readonly balance: number,
  ) {
    super(`تغيّر الرصيد من ${seen} إلى ${balance} بعد أن عُرض عليك. راجع العدد ثم احفظه.`)
  }
}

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
      async () => (await this.inventory(item.branchId)).items,
      one =>
        one.name === name &&
        one.balance === item.quantity &&
        one.reorderLevel === item.reorderLevel &&
        (!item.quantity || one.movements.some(({ reason }) => reason.includes(item.note))),
      one => `${one.name}، الرصيد ${one.balance}`,
    )
  }

  async deleteInventoryItem(id: string) {
    await this.api.delete(ApiEndpoints.workshopInventoryItem(id)).catch(passWhenGone)
  }

  /** `seen` is the balance that a count was made against: over another one it would bring back what has left since. */
  async createInventoryMovement(id: string, { order, ...movement }: Movement, seen?: number) {
    const data = { ...movement, serviceOrderId: order?.id ?? null }
    const count = async () => {
      const { balance } = await this.inventoryItem(id)
      if (seen !== undefined && balance !== seen) throw new BalanceMoved(seen, balance)
      return data
    }
    await createNew(
      () => this.api.post(ApiEndpoints.workshopInventoryMovements(id), { data: seen === undefined ? data : count }),
      async () => movementsOf(await this.inventoryItem(id)),
      isSameMovement({ ...movement, order: order && [order.id, order.code] }),
      movementLabel,
    )
  }

  async transferInventory(id: string, transfer: Transfer) {
    await createNew(
      () => this.api.post(ApiEndpoints.workshopInventoryTransfer(id), { data: transfer }),
      async () => movementsOf(await this.inventoryItem(id)),
      isSameMovement(transfer),
      movementLabel,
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
