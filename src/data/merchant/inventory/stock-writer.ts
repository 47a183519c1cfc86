import { MovedOn } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { ListingReads } from '../listings/listing-reads'
import type { MerchantListingModel } from '../listings/merchant-listing'
import type { MerchantInventoryItem, MerchantInventoryMovement } from './inventory-models'
import type { AdjustmentType, MerchantInventoryRepository } from './inventory-repository'
import { changeOf, isOfOrder, movementSignature, signatureOf, timesOf } from './movement-labels'

export const belowReserved = 'لا يمكن ضبط الكمية على رقم أقل من الكمية المحجوزة'

/** A number that was typed over an older one would bring back what has been sold or issued since. */
export const stockHasMoved = (held: number) =>
  new MovedOn(`تغيّرت الكمية في هذه الأثناء وأصبحت ${held}. راجع العدد ثم اعتمده.`)

interface StockKnown {
  line?: MerchantInventoryItem
  /** Those that the page shows. */
  movements?: readonly MerchantInventoryMovement[]
}

type IsOwn = (movement: MerchantInventoryMovement) => boolean

/**
 * Changes one listing's stock, counted from what the server holds at that moment. Each change gives the signature of the
 * movement that it made. After a lost answer that is one which was not there before, so that an equal one is another.
 */
export class StockWriter {
  /** The stock that the person counts against. */
  private shown: number

  constructor(
    private readonly inventory: MerchantInventoryRepository,
    private readonly listings: ListingReads,
    private readonly listing: MerchantListingModel,
    private readonly known: StockKnown = {},
  ) {
    this.shown = listing.availableQuantity
  }

  async adjust(type: AdjustmentType, quantity: number, note: string) {
    const change = type === 'IN' ? quantity : -quantity
    const { line } = this.known
    const inventoryId = line?.numericId ?? line?.id
    const listingId = line?.listingNumericId
    if (!inventoryId || !listingId) return this.addToTotal(change)
    return this.move(change, organizationId =>
      this.inventory.updateInventoryQuantity({ organizationId, inventoryId, listingId, type, quantity, note }),
    )
  }

  async transfer(toBranchId: string, quantity: number, note: string) {
    const { id, branchId: fromBranchId } = this.listing
    const change = { inventoryId: id, listingId: id, fromBranchId, toBranchId, quantity, note }
    return this.move(-quantity, organizationId => this.inventory.transferInventory({ organizationId, ...change }))
  }

  async count(counted: number) {
    const { availableQuantity: before, reservedQuantity } = await this.readListing()
    if (before !== this.shown && before !== counted) throw this.movedTo(before)
    if (counted < reservedQuantity) throw new Error(belowReserved)
    const signature = this.signature(before, counted)
    const findNew = await this.watchMovements(before, one => signatureOf(one) === signature)
    await writeOrConfirm(
      () => this.inventory.setListingInventoryQuantity(this.listing.id, counted),
      async () => {
        const { availableQuantity: held } = await this.readListing()
        if (held === counted || (await findNew())) return true
        if (held !== before) throw this.movedTo(held)
        return false
      },
    )
    return signature
  }

  private movedTo(held: number) {
    this.shown = held
    return stockHasMoved(held)
  }

  private async move(change: number, write: (organizationId: string) => Promise<void>) {
    const organizationId = await this.inventory.requireMerchantOrganizationId()
    const { availableQuantity: before } = await this.readListing()
    const findNew = await this.watchMovements(before, one => changeOf(one) === change && !isOfOrder(one))
    const found = await writeOrConfirm(() => write(organizationId), findNew)
    return found ? signatureOf(found) : this.signature(before, before + change)
  }

  /**
   * Without a stock line the server takes only a new total. Sent again after a lost answer, that would bring back what
   * was sold meanwhile, so then it is worked out anew, a few times at most.
   */
  private async addToTotal(change: number, rounds = 5): Promise<string> {
    const { availableQuantity: before, reservedQuantity } = await this.readListing()
    const after = before + change
    if (change < 0 && after < reservedQuantity) throw new Error(belowReserved)
    const signature = this.signature(before, after)
    const findNew = await this.watchMovements(before, one => signatureOf(one) === signature)
    const found = await writeOrConfirm(
      () => this.inventory.setListingInventoryQuantity(this.listing.id, after),
      async () => {
        const { availableQuantity: held } = await this.readListing()
        if (held === before) return false
        return held === after || (await findNew()) ? 'done' : 'overtaken'
      },
    )
    if (found !== 'overtaken') return signature
    if (rounds <= 1) throw new MovedOn('تتغيّر الكمية باستمرار أثناء الحفظ. راجعها ثم أعد المحاولة.')
    return this.addToTotal(change, rounds - 1)
  }

  /** Finds the listing's own movement that was not there yet. */
  private async watchMovements(held: number, isOwn: IsOwn) {
    // The page's came with the stock line, and not always with the listing. As long as that holds, they are all there.
    const isCurrent = held === (this.known.line?.onHand ?? this.listing.availableQuantity)
    const before = (isCurrent && this.known.movements) || (await this.readMovements())
    const known = new Set(before.map(one => one.id))
    // The page's are of the whole store, so its branch's reach further back, and an old one would pass for new.
    const since = Number(timesOf(before).from ?? -1)
    const product = this.listing.title.trim()
    return async () =>
      (await this.readMovements()).find(
        one => !known.has(one.id) && Number(one.createdAt) > since && one.productName.trim() === product && isOwn(one),
      )
  }

  /** Of its branch alone: the same part may have come to another one at the same time. */
  private async readMovements() {
    const { branchId } = this.listing
    return (await this.inventory.getMerchantInventory({ branchId, forceRefresh: true })).recentMovements
  }

  private readListing() {
    return this.listings.getMerchantListingDetails(this.listing.id)
  }

  private signature(before: number, after: number) {
    return movementSignature(this.listing.title, before, after)
  }
}
