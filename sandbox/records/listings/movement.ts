/** One change of the stock that a branch holds. Reserving is none: the parts still lie there. */
export interface Movement {
  id: number
  listingId: number
  organizationId: number
  branchId: number
  /** The listing's title at that time. */
  productName: string
  type: 'INITIAL_STOCK' | 'IN' | 'OUT' | 'DAMAGED' | 'ADJUSTMENT' | 'TRANSFER_IN' | 'TRANSFER_OUT' | 'SALE' | 'RETURN'
  /** Below zero when stock left. */
  change: number
  before: number
  after: number
  referenceType: 'ORDER' | 'RETURN' | 'TRANSFER' | null
  referenceId: string | null
  note: string
  byName: string
  createdAt: string
}
