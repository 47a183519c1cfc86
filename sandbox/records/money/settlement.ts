/** A payout of a provider's available balance. */
export interface Settlement {
  id: number
  /** Also its number, as people read it. */
  publicId: string
  organizationId: number
  status: 'PENDING' | 'APPROVED' | 'PAID'
  amount: number
  periodStart: string
  periodEnd: string
  notes: string
  createdAt: string
  approvedAt: string | null
  paidAt: string | null
  /** Where it was transferred to. */
  paidTo: string
}
