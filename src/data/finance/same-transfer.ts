import { normalizeStatus } from './finance-labels'
import type { FinanceRecord } from './finance-record'
import { transferIn } from './transfer-number'

type Proof = Pick<FinanceRecord, 'orderNumber' | 'reference' | 'status'>

/** The proof of another order that the same transfer is to pay for, unless it was refused. */
export function proofOfSameTransfer({ orderNumber, reference }: Proof, proofs: readonly Proof[]) {
  const transfer = transferIn(reference)
  if (!transfer) return undefined
  return proofs.find(
    one =>
      one.orderNumber !== orderNumber &&
      transferIn(one.reference) === transfer &&
      !['REJECTED', 'FAILED'].includes(normalizeStatus(one.status)),
  )
}
