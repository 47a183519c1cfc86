import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { paymentListQuery } from '@/data/admin/payments/admin-payments-queries'
import {
  dateTimeLabel,
  methodLabel,
  paymentMoney,
  recordStatusLabel,
  statusTone,
} from '@/data/admin/payments/payment-labels'
import type { PaymentRecord, PaymentRecords } from '@/data/admin/payments/payment-record'
import { useAuth } from '@/data/auth/auth-controller'
import { leftAfterRefund } from '@/data/finance/finance-record'
import { mayReviewProofs } from '@/data/finance/finance-rights'
import { DeclaredOther, PaidBack } from '@/features/office/finance/parts/declared-sum'
import { DetailsList } from '@/features/office/finance/parts/details-list'
import { dotted, moneyColumns } from '@/features/office/finance/parts/figures'
import { oneAtATime, useDecision, whetherItCame } from '@/features/office/finance/parts/use-decisions'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import type { Column, Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { OperationDetails, showDetails } from './operation-details-sheet'

const isProof = (record: PaymentRecord) => record.list === 'proofs'
export const awaitsReview = (record: PaymentRecord) => isProof(record) && record.isPending

const moneyColumn = moneyColumns<PaymentRecord>(paymentMoney)

const operationColumn: Column<PaymentRecord> = {
  title: 'العملية',
  cell: one => `${isProof(one) ? 'إثبات دفع' : 'عملية دفع'} #${one.id.slice(0, 8) || '—'}`,
  note: one => (
    <>
      {isolate(one.date ? dateTimeLabel(one.date) : 'بدون تاريخ')}
      <div>{one.uploader}</div>
    </>
  ),
  sortBy: one => one.date,
}

const columns: Columns<PaymentRecord> = [
  operationColumn,
  {
    title: 'المتجر/الورشة',
    cell: one => one.providerName,
    note: one => dotted(one.branch, one.city),
    sortBy: one => one.providerName,
  },
  {
    ...moneyColumn('المبلغ', one => one.amount),
    note: one => (
      <>
        {methodLabel(one.method)}
        <DeclaredOther proof={one} />
        <PaidBack refunded={one.refunded} />
      </>
    ),
  },
  moneyColumn('عمولة', one => leftAfterRefund(one).commission),
  {
    ...moneyColumn('صافي المزود', one => leftAfterRefund(one).providerNet),
    note: one => `خصم: ${paymentMoney(one.discount)}`,
  },
  {
    title: 'الحالة',
    cell: one => (
      <>
        <AppCardStatus label={recordStatusLabel(one.status)} tone={statusTone(one.status)} />
        {isProof(one) && (
          <div className="text-xs text-muted">{awaitsReview(one) ? 'بانتظار اعتماد الإدارة' : 'تمت مراجعة السند'}</div>
        )}
      </>
    ),
    sortBy: one => recordStatusLabel(one.status),
    onCard: 'corner',
  },
]

const columnsBeside: Columns<PaymentRecord> = [
  { ...operationColumn, note: one => one.providerName },
  { ...moneyColumn('المبلغ', one => one.amount), note: one => recordStatusLabel(one.status) },
]

const title = 'تفاصيل العملية'

export function PaymentList(props: { label: string; rows: PaymentRecords; all: PaymentRecords; empty: ReactNode }) {
  const may = useAuth(mayReviewProofs)
  // The other order of a transfer may stand outside the filters. Until they are there to compare, nothing is approved.
  const proofs = useQuery({ ...paymentListQuery('proofs', {}), enabled: may })
  const approve = useDecision<PaymentRecord>('approvePaymentProof', {
    may,
    done: 'تم اعتماد إثبات الدفع',
    failed: 'تعذر اعتماد إثبات الدفع: ',
    note: 'تم اعتماد إثبات الدفع من صفحة إدارة المدفوعات',
    isDue: () => proofs.data !== undefined,
    question: proof => whetherItCame(proof, proofs.data),
  })
  const reject = useDecision('rejectPaymentProof', {
    may,
    done: 'تم رفض إثبات الدفع',
    failed: 'تعذر رفض إثبات الدفع: ',
    note: 'تم رفض الإثبات من صفحة إدارة المدفوعات',
  })
  return (
    <DetailsList
      {...props}
      steady
      keyOf={record => record.key}
      columns={columns}
      columnsBeside={columnsBeside}
      actions={record =>
        awaitsReview(record) ? oneAtATime(record, approve(record, 'اعتماد'), reject(record, 'رفض', true)) : []
      }
      openSheet={record => showDetails(title, record)}
      details={record => ({ title, content: <OperationDetails record={record} /> })}
    />
  )
}
