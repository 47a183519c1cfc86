import { dateTimeText, money, statusLabel, statusTone } from '@/data/finance/finance-labels'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import type { Column } from '@/ui/lists/columns'

export type RecordColumn = Column<FinanceRecord>

const strayKeys = new WeakMap<FinanceRecord, number>()
let strays = 0

/** Lists may mix kinds, and a record may come without an identifier. */
export function keyOf(record: FinanceRecord) {
  if (record.id) return `${record.type}:${record.number}:${record.id}`
  if (!strayKeys.has(record)) strayKeys.set(record, ++strays)
  return `stray:${strayKeys.get(record)}`
}

const placeOf = ({ governorate, city, branch }: FinanceRecord) =>
  [...new Set([governorate, city, branch])].filter(Boolean).join(' • ')

export const RecordStatus = ({ status }: Pick<FinanceRecord, 'status'>) => (
  <AppCardStatus label={statusLabel(status)} tone={statusTone(status)} />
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

export const moneyColumn = (title: string, amountOf: (record: FinanceRecord) => number): RecordColumn => ({
  title,
  cell: record => <span className="whitespace-nowrap">{money(amountOf(record))}</span>,
  sortBy: amountOf,
})

export const amountColumn = moneyColumn('المبلغ', record => record.amount)

export const statusColumn: RecordColumn = {
  title: 'الحالة',
  cell: record => <RecordStatus status={record.status} />,
  sortBy: record => statusLabel(record.status),
  onCard: 'corner',
}
