import { lacksAccount, refundMethodLabel } from '@/data/after-sales/case-labels'
import { dateTimeText, financeMoney, financeStatusLabel, methodLabel, statusTone } from '@/data/finance/finance-labels'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import type { Column } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { dotted, moneyColumns } from './parts/figures'

export type RecordColumn = Column<FinanceRecord>

const strayKeys = new WeakMap<FinanceRecord, number>()
let strays = 0

/** Lists may mix kinds, and a record may come without an identifier. */
export function keyOf(record: FinanceRecord) {
  if (record.id) return `${record.type}:${record.number}:${record.id}`
  if (!strayKeys.has(record)) strayKeys.set(record, ++strays)
  return `stray:${strayKeys.get(record)}`
}

const placeOf = ({ governorate, city, branch }: FinanceRecord) => dotted(...new Set([governorate, city, branch]))

export const RecordStatus = ({ status }: Pick<FinanceRecord, 'status'>) => (
  <AppCardStatus label={financeStatusLabel(status)} tone={statusTone(status)} />
)

export const titleColumn: RecordColumn = {
  title: 'العملية',
  cell: record => record.title,
  note: record => dateTimeText(record.date),
  sortBy: record => record.date,
}

export const providerColumn: RecordColumn = {
  title: 'المتجر / الورشة',
  cell: record => record.providerName,
  note: placeOf,
  sortBy: record => record.providerName,
}

export const orderColumn: RecordColumn = {
  title: 'الطلب',
  cell: record => record.orderNumber,
  note: record => record.uploader,
  sortBy: record => record.orderNumber,
}

export const reasonColumn: RecordColumn = { title: 'السبب', cell: refund => refund.reason || '-' }

export const moneyColumn = moneyColumns<FinanceRecord>(financeMoney)

export const amountColumn = moneyColumn('المبلغ', record => record.amount)

const isTransfer = ({ refundMethod }: FinanceRecord) => refundMethod === 'BANK_TRANSFER'
/** Of a payout: paid or refused. */
export const isFinished = ({ status }: FinanceRecord) => ['PAID', 'REFUNDED', 'REJECTED'].includes(status)
export const awaitsAccount = (refund: FinanceRecord) =>
  isTransfer(refund) && !isFinished(refund) && lacksAccount(refund.contactNote)

/** Where a refund goes. */
export const payeeOf = (refund: FinanceRecord) => (
  <>
    <div>{refundMethodLabel(refund.refundMethod) || methodLabel(refund.method)}</div>
    {isTransfer(refund) && <div className="text-ink">{isolate(refund.contactNote)}</div>}
    {awaitsAccount(refund) && <div className="text-danger">لم يُذكر حساب العميل</div>}
  </>
)

export const statusColumn: RecordColumn = {
  title: 'الحالة',
  cell: record => <RecordStatus status={record.status} />,
  sortBy: record => financeStatusLabel(record.status),
  onCard: 'corner',
}
