import { useReducer } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { financeMoney } from '@/data/finance/finance-labels'
import { declaresOther, type FinanceRecord } from '@/data/finance/finance-record'
import { financeRepository, isAlreadyReviewed } from '@/data/finance/finance-repository'
import { mayPayOut, mayReviewProofs } from '@/data/finance/finance-rights'
import { useAction } from '@/shell/saving/use-action'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import type { RowAction, RowActions } from '@/ui/lists/app-actions'
import { awaitsAccount, isFinished } from '../record-columns'
import { declaredSum, type Sums } from './declared-sum'
import { usePayoutAccounts } from './payout-account'

type Decision = Exclude<keyof typeof financeRepository, 'list' | 'accountingAccounts' | 'payoutAccounts'>

/** Gives the decision's button for a record; none for somebody who may not take it. */
export function useDecision(decision: Decision, may: boolean, done: string, failed?: string, note?: string) {
  const action = useAction((id: string) => financeRepository[decision](id, note), {
    done,
    onFail(message, error) {
      if (failed && isAlreadyReviewed(error)) showSnack('تمت مراجعة هذا السند مسبقاً، تم تحديث الصفحة.')
      else showSnack(message, { tone: 'danger' })
    },
    failed,
  })
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  async function decide(record: Decided) {
    if (!(await action.run(record.id))) return
    decided.add(record)
    redraw()
  }
  return (record: Decided, label: string, danger = false): RowAction | false =>
    may && { label, danger, busy: action.busyWith(record.id), onPress: record.id ? () => decide(record) : undefined }
}

type Button = ReturnType<typeof useDecision>
type Decided = Pick<FinanceRecord, 'id'>

/** Records as they were loaded. The next reading of the list brings new ones, which say what became of them. */
const decided = new WeakSet<Decided>()

/** While one decision about a record is under way, or made and not yet shown, its other buttons rest. */
export function oneAtATime(record: Decided, ...actions: RowActions): RowActions {
  const isTaken = decided.has(record) || actions.filter(one => !!one).some(one => one.busy)
  if (!isTaken) return actions
  return actions.map(action => action && (action.busy ? action : { ...action, onPress: undefined }))
}

type Question = Parameters<typeof confirm>[0]

/** A decision that wants an answer first, where `questionOf` has something to ask about the record. */
export const asking =
  <Row>(decide: (record: Row, label: string) => RowAction | false, questionOf: (record: Row) => Question | false) =>
  (record: Row, label: string): RowAction | false => {
    const action = decide(record, label)
    const { onPress } = action || {}
    const question = questionOf(record)
    if (!action || !onPress || !question) return action
    return { ...action, onPress: async () => (await confirm(question)) && onPress() }
  }

/** Approving makes the order paid in full, whatever the customer says was sent. */
export const otherSum = (proof: Sums) =>
  declaresOther(proof) && {
    title: 'هل وصل المبلغ كاملًا؟',
    message: `ذكر العميل أنه حوّل ${declaredSum(proof)}، والمطلوب ${financeMoney(proof.amount)}. بالاعتماد يصبح الطلب مدفوعًا كله.`,
    confirmLabel: `نعم، وصل ${financeMoney(proof.amount)}`,
    cancelLabel: 'ليس بعد',
  }

export function useProofDecisions() {
  const may = useAuth(mayReviewProofs)
  const approve = useDecision('approvePaymentProof', may, 'تم اعتماد إثبات الدفع وتحديث الأرصدة', 'تعذر اعتماد السند: ')
  return {
    approve: asking<FinanceRecord>(approve, otherSum),
    reject: useDecision('rejectPaymentProof', may, 'تم رفض إثبات الدفع', 'تعذر رفض السند: '),
  }
}

/**
 * A payout is approved, then paid. The step that is not due keeps its place, switched off, so that "pay" never slides
 * under a finger that has just pressed "approve". A finished payout has no buttons; an unknown status has them all.
 */
const step =
  (button: Button, offWhile?: 'PENDING' | 'APPROVED') =>
  (record: FinanceRecord, label: string, danger = false): RowAction | false => {
    const action = !isFinished(record) && button(record, label, danger)
    return action && offWhile && record.status.startsWith(offWhile) ? { label } : action
  }

/** Nobody is told of a transfer that had no account to go to. */
const accountUnknown = ({ amount }: FinanceRecord, payee: string, message: string) => ({
  title: `هل حوّلت ${financeMoney(amount)} إلى ${payee}؟`,
  message: `${message} خذه منه وحوّل إليه أولًا، فبعد التأكيد يُقال له إن المبلغ حُوّل.`,
  confirmLabel: 'نعم، حوّلته',
  cancelLabel: 'ليس بعد',
})

export function useRefundDecisions() {
  const may = useAuth(mayPayOut)
  return {
    approve: step(useDecision('approveRefund', may, 'تم اعتماد الاسترداد'), 'APPROVED'),
    pay: asking(
      step(useDecision('markRefunded', may, 'تم تعليم الاسترداد كمنفذ'), 'PENDING'),
      refund =>
        awaitsAccount(refund) && accountUnknown(refund, refund.uploader || 'العميل', 'لم يُذكر حساب العميل في الطلب.'),
    ),
    reject: step(useDecision('rejectRefund', may, 'تم رفض الاسترداد')),
  }
}

export function useSettlementDecisions() {
  const may = useAuth(mayPayOut)
  const accountOf = usePayoutAccounts()
  return {
    accountOf,
    approve: step(useDecision('approveSettlement', may, 'تم اعتماد التسوية'), 'APPROVED'),
    pay: asking(
      step(useDecision('markSettlementPaid', may, 'تم تعليم التسوية كمدفوعة'), 'PENDING'),
      settlement =>
        !accountOf(settlement) && accountUnknown(settlement, settlement.providerName, 'لا يظهر لهذا المزود حساب.'),
    ),
  }
}
