import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { ListingReads } from '../listings/listing-reads'
import type { MerchantListingModel } from '../listings/merchant-listing'
import type { MerchantInventoryItem } from './inventory-models'
import type { AdjustmentType, MerchantInventoryRepository } from './inventory-repository'
import { movementSignature, signatureOf } from './movement-labels'

export const belowReserved = 'لا يمكن ضبط الكمية على رقم أقل من الكمية المحجوزة'

interface StockKnown {
  line?: MerchantInventoryItem
  /** The time of the newest movement that the page shows: what was written later may be our own. */
  newestMovementAt?: Date | null
}

interface Step {
  before: number
  after: number
}

/**
 * Changes one listing's stock, counted from what the server holds at that moment. Each change gives the signature of the
 * movement that it made.
 */
export class StockWriter {
  constructor(
    private readonly inventory: MerchantInventoryRepository,
    private readonly listings: ListingReads,
    private readonly listing: MerchantListingModel,
    private readonly known: StockKnown = {},
  ) {}

  async adjust(type: AdjustmentType, quantity: number, note: string) {
    const change = type === 'IN' ? quantity : -quantity
    const { line } = this.known
    const inventoryId = line?.numericId ?? line?.id
    const listingId = line?.listingNumericId
    if (!inventoryId || !listingId) return this.addToTotal(change)
    return this.move(change, () =>
      this.inventory.updateInventoryQuantity({ inventoryId, listingId, type, quantity, note }),
    )
  }

  async transfer(toBranchId: string, quantity: number, note: string) {
    const { id, branchId: fromBranchId } = this.listing
    return this.move(-quantity, () =>
      this.inventory.transferInventory({ inventoryId: id, listingId: id, fromBranchId, toBranchId, quantity, note }),
    )
  }

  async count(counted: number) {
    const { availableQuantity: before, reservedQuantity } = await this.readListing()
    if (counted < reservedQuantity) throw new Error(belowReserved)
    const step = { before, after: counted }
    await writeOrConfirm(
      () => this.inventory.setListingInventoryQuantity(this.listing.id, counted),
      async () => (await this.readListing()).availableQuantity === counted || this.isWritten(step),
    )
    return this.signature(step)
  }

  private async move(change: number, write: () => Promise<void>) {
    const { availableQuantity: before } = await this.readListing()
    const step = { before, after: before + change }
    await writeOrConfirm(write, () => this.isWritten(step))
    return this.signature(step)
  }

  /**
   * Without a stock line the server takes only a new total. Sent again after a lost answer, that would bring back what
   * was sold meanwhile, so then it is worked out anew.
   */
  private async addToTotal(change: number): Promise<string> {
    const { availableQuantity: before, reservedQuantity } = await this.readListing()
    const step = { before, after: before + change }
    if (change < 0 && step.after < reservedQuantity) throw new Error(belowReserved)
    const found = await writeOrConfirm(
      () => this.inventory.setListingInventoryQuantity(this.listing.id, step.after),
      async () => {
        const { availableQuantity: held } = await this.readListing()
        if (held === before) return false
        return held === step.after || (await this.isWritten(step)) ? 'done' : 'overtaken'
      },
    )
    return found === 'overtaken' ? this.addToTotal(change) : this.signature(step)
  }

  private async isWritten(step: Step) {
    const { recentMovements } = await this.inventory.getMerchantInventory({ branchId: this.listing.branchId })
    const { newestMovementAt } = this.known
    return recentMovements.some(
      movement =>
        signatureOf(movement) === this.signature(step) &&
        (!newestMovementAt || !movement.createdAt || movement.createdAt > newestMovementAt),
    )
  }

  private readListing() {
    return this.listings.getMerchantListingDetails(this.listing.id)
  }

  private signature({ before, after }: Step) {
    return movementSignature(this.listing.title, before, after)
  }
}
