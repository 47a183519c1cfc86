import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { toCode, toText } from '@/core/read/read'
import { writeMayHaveReachedServer } from '@/core/saving/write-or-confirm'
import { personalDraft } from '@/data/auth/personal-draft'
import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { orderPlacement } from '@/data/cart/checkout/order-placement'
import { accountLine, awaitsTransfer, transferHold } from '@/data/cart/checkout/payment-hold'
import type { CustomerPaymentSummary } from '@/data/cart/checkout/payment-models'
import { paymentRepository } from '@/data/cart/checkout/payment-repository'
import { type ProofFields, parseAmount } from '@/data/cart/checkout/proof-form'
import { queryClient } from '@/data/query/query-client'
import type { PickedFile } from '@/platform/pick-files'
import { anyEvent } from '@/shell/page/reloading'
import { useAction } from '@/shell/saving/use-action'
import { showSnack } from '@/ui/feedback/snack'
import { receiptType } from '../checkout/flow/receipt'

/** Nobody is told to transfer for an order that its store has refused meanwhile. */
export const followOrder = { every: 30_000, on: anyEvent }

export type Payment = ReturnType<typeof usePayment>

/** For so long, in milliseconds, a slow server may still be working on a payment that it does not tell of. */
const slowest = 15_000

interface Unanswered {
  sentAt: number
  /** What the server said of the order's payment before. */
  status: string
}

/** The two ways to pay what is still open. Neither can start while the other runs, or the order would be paid twice. */
export function usePayment(orderId: string, reload: () => Promise<void>) {
  const { queryKey } = paymentSummaryQuery(orderId)
  const told = queryClient.getQueryState<CustomerPaymentSummary>(queryKey)
  const status = told?.data?.paymentStatus ?? ''

  // Beside the server's word, since every reload replaces that.
  const draft = personalDraft<Unanswered>(`brintova.unanswered-payment.${orderId}`)
  const [unanswered, setUnanswered] = useState(draft.read)
  const before = useRef(unanswered)
  const note = (sent: Partial<Unanswered>) => {
    draft.keep(sent)
    setUnanswered(sent)
  }
  function begin() {
    before.current = unanswered
    note({ sentAt: Date.now(), status })
  }
  const onFail = (message: string, error: unknown) => {
    showSnack(message, { tone: 'danger' })
    // An earlier press may have paid. That this one could not be sent says nothing of it.
    note(writeMayHaveReachedServer(error) ? { sentAt: Date.now(), status } : before.current)
    // Another tab may have paid meanwhile.
    void reload()
  }

  const answered = (summary: CustomerPaymentSummary) => {
    note({})
    queryClient.setQueryData(queryKey, summary)
  }

  const proof = useAction(
    async ({ amount, ...typed }: ProofFields, currency: string, file: PickedFile) => {
      begin()
      const receipt = { bytes: file.bytes, fileName: file.name, mimeType: receiptType(file) }
      const { id: proofFileId } = await paymentRepository.uploadPaymentReceipt(receipt)
      const declaredAmount = parseAmount(amount) ?? 0
      return paymentRepository.submitPaymentProof({ ...typed, orderId, declaredAmount, currency, proofFileId })
    },
    { done: 'تم رفع سند الدفع وإرساله للمراجعة', lookIn: 'حالة الدفع', onDone: answered, onFail },
  )

  const wallet = useAction(
    () => {
      begin()
      return paymentRepository.retryPayment(orderId)
    },
    {
      lookIn: 'حالة الدفع',
      onDone(summary) {
        answered(summary)
        if (summary.resultMessage.trim()) showSnack(summary.resultMessage, { tone: 'success' })
      },
      onFail,
    },
  )

  const busy = proof.busy || wallet.busy
  const { sentAt } = unanswered
  /** Something was sent, and the server has not told of it, nor had the time to: until then nobody is asked for money. */
  const mayBePaid =
    !busy && sentAt !== undefined && status === unanswered.status && (told?.dataUpdatedAt ?? 0) < sentAt + slowest
  // biome-ignore lint/correctness/useExhaustiveDependencies: it waits once for each payment
  useEffect(() => {
    if (!mayBePaid) return
    const answers = () => queryClient.getQueryState(queryKey)?.dataUpdateCount
    const timer = setTimeout(async () => {
      const before = answers()
      await reload()
      // By now the server's word holds, whatever this phone's clock says.
      if (answers() !== before) note({})
    }, slowest)
    return () => clearTimeout(timer)
  }, [mayBePaid, reload])
  return { proof, wallet, busy, mayBePaid }
}

/**
 * The account that the customer has seen for this order, once its store has replaced it: they may have paid to it.
 * `seeNew` says that they have not.
 */
export function useReplacedAccount(orderId: string, summary: CustomerPaymentSummary | undefined) {
  const draft = personalDraft<{ account: string }>(`brintova.seen-account.${orderId}`)
  const account = summary && awaitsTransfer(summary) && !transferHold(summary) ? accountLine(summary.destination) : ''
  const [seen, setSeen] = useState(() => toText(draft.read().account))
  const seeNew = () => {
    draft.keep({ account })
    setSeen(account)
  }
  useEffect(() => {
    if (account && !seen) seeNew()
  })
  return { replaced: account && seen !== account ? seen : '', seeNew }
}

/**
 * The transfer that the customer named in the checkout, as long as its proof has not reached the server. Another tab may
 * have ordered the same cart in cash.
 */
export function useOwedTransfer(orderId: string, summary: CustomerPaymentSummary | undefined) {
  const { data } = useQuery({
    queryKey: ['order-transfer', orderId],
    queryFn: () => orderPlacement.transferOf(orderId),
  })
  const isOpen = summary && (summary.canUploadProof || toCode(summary.paymentStatus) === 'PENDING_COD')
  return (isOpen && !summary.proofs.length && data) || null
}
