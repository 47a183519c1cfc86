import { useAuth } from '@/data/auth/auth-controller'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { financeRepository, isAlreadyReviewed } from '@/data/finance/finance-repository'
import { mayPayOut, mayReviewProofs } from '@/data/finance/finance-rights'
import { useAction } from '@/shell/page/use-action'
import { showSnack } from '@/ui/feedback/snack'
import type { RowAction } from '@/ui/lists/app-actions'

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
  return ({ id }: Pick<FinanceRecord, 'id'>, label: string, danger = false): RowAction | false =>
    may && { label, danger, busy: action.busyWith(id), onPress: id ? () => action.run(id) : undefined }
}

export function useProofDecisions() {
  const may = useAuth(mayReviewProofs)
  return {
    approve: useDecision('approvePaymentProof', may, 'تم اعتماد إثبات الدفع وتحديث الأرصدة', 'تعذر اعتماد السند: '),
    reject: useDecision('rejectPaymentProof', may, 'تم رفض إثبات الدفع', 'تعذر رفض السند: '),
  }
}

export function useRefundDecisions() {
  const may = useAuth(mayPayOut)
  return {
    approve: useDecision('approveRefund', may, 'تم اعتماد الاسترداد'),
    pay: useDecision('markRefunded', may, 'تم تعليم الاسترداد كمنفذ'),
    reject: useDecision('rejectRefund', may, 'تم رفض الاسترداد'),
  }
}

export function useSettlementDecisions() {
  const may = useAuth(mayPayOut)
  return {
    approve: useDecision('approveSettlement', may, 'تم اعتماد التسوية'),
    pay: useDecision('markSettlementPaid', may, 'تم تعليم التسوية كمدفوعة'),
  }
}
