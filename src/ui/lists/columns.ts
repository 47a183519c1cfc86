import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import type { RowActions } from './app-actions'

type SortValue = string | number | Date | null | undefined

/** The first column says what a row is about; it is the title of the row's card on a phone. */
export interface Column<Row> {
  title: string
  cell: (row: Row) => ReactNode
  /** A second, quieter line under the cell. */
  note?: (row: Row) => ReactNode
  /** Lets a press on the table's head sort by this value. */
  sortBy?: (row: Row) => SortValue
  /** On a card: `corner` beside the title and without its label (a status); `hidden` not at all. */
  onCard?: 'corner' | 'hidden'
}

export type Columns<Row> = readonly (Column<Row> | false)[]

/** What a row does, the same in a table and on a card. */
export interface RowProps<Row> {
  keyOf: (row: Row) => string | number
  /** The page that a row opens. */
  href?: (row: Row) => Address | undefined
  /** In place of `href`, where a row opens a sheet. */
  onOpen?: (row: Row) => void
  actions?: (row: Row) => RowActions
}

export interface Sort {
  /** The column's title. */
  by: string
  descending: boolean
}

const collator = new Intl.Collator('ar', { numeric: true })

/** Rows without a value come last in both directions. */
export function sortRows<Row>(rows: readonly Row[], valueIn: (row: Row) => SortValue, descending: boolean) {
  const sign = descending ? -1 : 1
  return rows
    .map(row => ({ row, value: valueIn(row) ?? '' }))
    .sort(({ value: one }, { value: other }) => {
      if (one === '' || other === '') return Number(one === '') - Number(other === '')
      const isText = typeof one === 'string' || typeof other === 'string'
      return sign * (isText ? collator.compare(String(one), String(other)) : Number(one) - Number(other))
    })
    .map(({ row }) => row)
}
