import { ApiException } from '@/core/http/api-exception'
import { writeOrConfirm } from '@/core/http/write-or-confirm'
import type { ListingReads } from '../listings/listing-reads'
import type { MerchantListingModel } from '../listings/merchant-listing'
import type { MerchantInventoryItem } from './inventory-models'
import type { AdjustmentType, MerchantInventoryRepository } from './inventory-repository'
import { movementSignature, signatureOf } from './movement-labels'

export const belowReserved = 'لا يمكن ضبط الكمية على رقم أقل من الكمية المحجوزة'

interface Step {
  before: number
  after: number
}

const movedAlready = ({ before, after }: Step) =>
  `نُفذت محاولتك السابقة وتغيّر المخزون من ${before} إلى ${after}. لم ننفذ هذه الحركة؛ أكّدها مرة أخرى إن أردتها حركة إضافية.`

/**
 * Changes one listing's stock, for one opening of a dialog. Every try starts from the stock as the server holds it now,
 * and one whose outcome nobody knows is looked for before anything is sent again. Each change gives the signature of
 * the movement that it made.
 */
export class StockWriter {
  private unclear?: Step & { intent: string; confirm: () => void }

  constructor(
    private readonly inventory: MerchantInventoryRepository,
    private readonly listings: ListingReads,
    private readonly listing: MerchantListingModel,
    private readonly line?: MerchantInventoryItem,
  ) {}

  adjust(type: AdjustmentType, quantity: number, note: string) {
    const change = type === 'IN' ? quantity : -quantity
    const inventoryId = this.line?.numericId ?? this.line?.id
    const listingId = this.line?.listingNumericId
    return this.move(
      `${type} ${quantity}`,
      held => held + change,
      async (total, reserved) => {
        if (inventoryId && listingId)
          return this.inventory.updateInventoryQuantity({ inventoryId, listingId, type, quantity, note })
        if (change < 0 && total < reserved) throw new Error(belowReserved)
        return this.inventory.setListingInventoryQuantity(this.listing.id, total)
      },
    )
  }

  transfer(toBranchId: string, quantity: number, note: string) {
    const { id, branchId: fromBranchId } = this.listing
    return this.move(
      `transfer ${toBranchId} ${quantity}`,
      held => held - quantity,
      () =>
        this.inventory.transferInventory({ inventoryId: id, listingId: id, fromBranchId, toBranchId, quantity, note }),
    )
  }

  count(counted: number) {
    return this.move(
      `count ${counted}`,
      () => counted,
      async (total, reserved) => {
        if (total < reserved) throw new Error(belowReserved)
        return this.inventory.setListingInventoryQuantity(this.listing.id, total)
      },
    )
  }

  private async move(
    intent: string,
    totalFrom: (held: number) => number,
    write: (total: number, reserved: number) => Promise<void>,
  ) {
    const { availableQuantity: held, reservedQuantity } = await this.readListing()
    const earlier = this.unclear
    if (earlier && (await this.hasHappened(earlier, held))) {
      earlier.confirm()
      this.unclear = undefined
      if (earlier.intent === intent) return this.signature(earlier)
      // A corrected quantity or branch was meant in place of the first try; only a count can simply replace it.
      if (!intent.startsWith('count')) throw new Error(movedAlready(earlier))
    }

    const step = { before: held, after: totalFrom(held) }
    try {
      await writeOrConfirm(
        () => write(step.after, reservedQuantity),
        async () => this.hasHappened(step, (await this.readListing()).availableQuantity),
      )
    } catch (error) {
      if (error instanceof ApiException && error.unknownOutcome)
        this.unclear = { ...step, ...error.unknownOutcome, intent }
      throw error
    }
    return this.signature(step)
  }

  private async hasHappened(step: Step, held: number) {
    if (held === step.after) return true
    if (held === step.before) return false
    // Something else has moved the stock as well.
    const { recentMovements } = await this.inventory.getMerchantInventory({ branchId: this.listing.branchId })
    return recentMovements.some(movement => signatureOf(movement) === this.signature(step))
  }

  private readListing() {
    return this.listings.getMerchantListingDetails(this.listing.id)
  }

  private signature({ before, after }: Step) {
    return movementSignature(this.listing.title, before, after)
  }
}
