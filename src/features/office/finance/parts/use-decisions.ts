import { useReducer } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { financeMoney } from '@/data/finance/finance-labels'
import { declaresOther, type FinanceRecord } from '@/data/finance/finance-record'
import { financeRepository, isAlreadyPaid, isAlreadyReviewed } from '@/data/finance/finance-repository'
import { mayPayOut, mayReviewProofs } from '@/data/finance/finance-rights'
import { proofOfSameTransfer } from '@/data/finance/same-transfer'
import { useAction } from '@/shell/saving/use-action'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import type { RowAction, RowActions } from '@/ui/lists/app-actions'
import { awaitsAccount, isFinished } from '../record-columns'
import { declaredSum, type Sums } from './declared-sum'
import { usePayoutAccounts } from './payout-account'

const listOf = {
  approvePaymentProof: 'paymentProofs',
  rejectPaymentProof: 'paymentProofs',
  approveRefund: 'refunds',
  rejectRefund: 'refunds',
  markRefunded: 'refunds',
  approveSettlement: 'settlements',
  markSettlementPaid: 'settlements',
} as const
type Decision = keyof typeof listOf

type Decided = Pick<FinanceRecord, 'id'>

/** Records as they were loaded. The next reading of the list brings new ones, which say what became of them. */
const decided = new WeakSet<Decided>()

interface DecisionOptions<Row> {
  may: boolean
  done: string
  failed?: string
  note?: string
  /** What to ask first, where there is something to ask about the record. */
  question?: (record: Row) => Parameters<typeof confirm>[0] | false
  /** A finished record has no buttons. */
  isFinished?: (record: Row) => boolean
  /** While it is not due it keeps its place, switched off, so that "pay" never slides under a finger that has just pressed "approve". */
  isDue?: (record: Row) => boolean
}

/** Gives the decision's button for a record; none for somebody who may not take it. */
export function useDecision<Row extends Decided>(decision: Decision, options: DecisionOptions<Row>) {
  const { may, done, failed, note, question, isFinished, isDue = () => true } = options
  const ending = {
    failed,
    onFail(message: string, error: unknown) {
      if (failed && isAlreadyReviewed(error)) showSnack('تمت مراجعة هذا السند مسبقاً، تم تحديث الصفحة.')
      else if (isAlreadyPaid(error))
        void confirm({ title: 'دُفع من قبل', message, confirmLabel: 'حسنًا', cancelLabel: '' })
      else showSnack(message, { tone: 'danger' })
    },
  }
  const action = useAction((id: string) => financeRepository[decision](id, note), { ...ending, done })
  const look = useAction((id: string) => financeRepository.expectOpen(listOf[decision], id), {
    ...ending,
    stale: [['finance']],
  })
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  async function decide(record: Row) {
    const asked = question?.(record)
    // People transfer money while they read the question: what a colleague has paid must not be asked about.
    if (asked && !((await look.run(record.id)) && (await confirm(asked)))) return
    if (!(await action.run(record.id))) return
    decided.add(record)
    redraw()
  }
  return (record: Row, label: string, danger = false): RowAction | false => {
    const onPress = record.id && isDue(record) ? () => decide(record) : undefined
    return (
      may &&
      !isFinished?.(record) && { label, danger, busy: look.busyWith(record.id) || action.busyWith(record.id), onPress }
    )
  }
}

/** While one decision about a record is under way, or made and not yet shown, its other buttons rest. */
export function oneAtATime(record: Decided, ...actions: RowActions): RowActions {
  const isTaken = decided.has(record) || actions.filter(one => !!one).some(one => one.busy)
  if (!isTaken) return actions
  return actions.map(action => action && (action.busy ? action : { ...action, onPress: undefined }))
}

type Proof = Sums & Pick<FinanceRecord, 'orderNumber' | 'reference' | 'status'>

/**
 * Approving makes the order paid in full, whatever the customer says was sent, and also where the transfer has paid for
 * another of `proofs`.
 */
export function whetherItCame(proof: Proof, proofs: readonly Proof[] = []) {
  const twin = proofOfSameTransfer(proof, proofs)
  const sum = financeMoney(proof.amount)
  const doubts = [
    twin && `رقم الحوالة ${proof.reference} مسجل أيضًا للطلب ${twin.orderNumber}.`,
    declaresOther(proof) && `ذكر العميل أنه حوّل ${declaredSum(proof)}، والمطلوب ${sum}.`,
  ].filter(Boolean)
  return (
    doubts.length > 0 && {
      title: twin ? 'هل وصل مبلغ جديد؟' : 'هل وصل المبلغ كاملًا؟',
      message: `${doubts.join(' ')} بالاعتماد يصبح الطلب ${proof.orderNumber} مدفوعًا كله.`,
      confirmLabel: `نعم، وصل ${sum}`,
      cancelLabel: 'ليس بعد',
    }
  )
}

export function useProofDecisions(proofs: readonly FinanceRecord[] | undefined) {
  const may = useAuth(mayReviewProofs)
  return {
    approve: useDecision<FinanceRecord>('approvePaymentProof', {
      may,
      done: 'تم اعتماد إثبات الدفع وتحديث الأرصدة',
      failed: 'تعذر اعتماد السند: ',
      question: proof => whetherItCame(proof, proofs),
    }),
    reject: useDecision('rejectPaymentProof', { may, done: 'تم رفض إثبات الدفع', failed: 'تعذر رفض السند: ' }),
  }
}

/** A payout is approved, then paid. One with an unknown status has both buttons. */
const awaitsApproval = ({ status }: FinanceRecord) => !status.startsWith('APPROVED')
const awaitsPayment = ({ status }: FinanceRecord) => !status.startsWith('PENDING')

/** Whoever is told of a transfer must have an account that it can have gone to. */
const accountUnknown = ({ amount }: FinanceRecord, payee: string, message: string) => ({
  title: `هل حوّلت ${financeMoney(amount)} إلى ${payee}؟`,
  message: `${message} خذه منه وحوّل إليه أولًا، فبعد التأكيد يُقال له إن المبلغ حُوّل.`,
  confirmLabel: 'نعم، حوّلته',
  cancelLabel: 'ليس بعد',
})

export function useRefundDecisions() {
  const payout = { may: useAuth(mayPayOut), isFinished }
  return {
    approve: useDecision('approveRefund', { ...payout, done: 'تم اعتماد الاسترداد', isDue: awaitsApproval }),
    pay: useDecision('markRefunded', {
      ...payout,
      done: 'تم تعليم الاسترداد كمنفذ',
      isDue: awaitsPayment,
      question: refund =>
        awaitsAccount(refund) && accountUnknown(refund, refund.uploader || 'العميل', 'لم يُذكر حساب العميل في الطلب.'),
    }),
    reject: useDecision('rejectRefund', { ...payout, done: 'تم رفض الاسترداد' }),
  }
}

export function useSettlementDecisions() {
  const payout = { may: useAuth(mayPayOut), isFinished }
  const accountOf = usePayoutAccounts()
  return {
    accountOf,
    approve: useDecision('approveSettlement', { ...payout, done: 'تم اعتماد التسوية', isDue: awaitsApproval }),
    pay: useDecision('markSettlementPaid', {
      ...payout,
      done: 'تم تعليم التسوية كمدفوعة',
      isDue: awaitsPayment,
      question: settlement =>
        !accountOf(settlement) && accountUnknown(settlement, settlement.providerName, 'لا يظهر لهذا المزود حساب.'),
    }),
  }
}
