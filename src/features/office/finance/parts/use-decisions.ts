import { useReducer } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { financeRepository, isAlreadyReviewed } from '@/data/finance/finance-repository'
import { mayPayOut, mayReviewProofs } from '@/data/finance/finance-rights'
import { useAction } from '@/shell/saving/use-action'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import type { RowAction, RowActions } from '@/ui/lists/app-actions'
import { awaitsAccount, isFinished } from '../record-columns'

type Decision = Exclude<keyof typeof financeRepository, 'list' | 'accountingAccounts'>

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

export function useProofDecisions() {
  const may = useAuth(mayReviewProofs)
  return {
    approve: useDecision('approvePaymentProof', may, 'تم اعتماد إثبات الدفع وتحديث الأرصدة', 'تعذر اعتماد السند: '),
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
const withAccount =
  (pay: (record: FinanceRecord, label: string) => RowAction | false) =>
  (record: FinanceRecord, label: string): RowAction | false => {
    const action = pay(record, label)
    const { onPress } = action || {}
    if (!action || !onPress || !awaitsAccount(record)) return action
    return { ...action, onPress: async () => (await confirm(accountUnknown)) && onPress() }
  }

const accountUnknown = {
  title: 'هل حوّلت المبلغ؟',
  message: 'لم يُذكر حساب العميل في الطلب. خذه منه وحوّل إليه أولًا، فبعد التأكيد يُقال له إن المبلغ حُوّل.',
  confirmLabel: 'نعم، حوّلته',
  cancelLabel: 'ليس بعد',
}

export function useRefundDecisions() {
  const may = useAuth(mayPayOut)
  return {
    approve: step(useDecision('approveRefund', may, 'تم اعتماد الاسترداد'), 'APPROVED'),
    pay: withAccount(step(useDecision('markRefunded', may, 'تم تعليم الاسترداد كمنفذ'), 'PENDING')),
    reject: step(useDecision('rejectRefund', may, 'تم رفض الاسترداد')),
  }
}

export function useSettlementDecisions() {
  const may = useAuth(mayPayOut)
  return {
    approve: step(useDecision('approveSettlement', may, 'تم اعتماد التسوية'), 'APPROVED'),
    pay: step(useDecision('markSettlementPaid', may, 'تم تعليم التسوية كمدفوعة'), 'PENDING'),
  }
}
