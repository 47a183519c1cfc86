import { useState } from 'react'
import type { ReportFigures } from '@/data/admin/reports/report-figures'
import { type Metric, metricLines } from '@/data/admin/reports/report-metrics'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTable } from '@/ui/lists/app-table'
import { type Column, type Sort, sortRows } from '@/ui/lists/columns'
import NextIcon from '~icons/material-symbols/chevron-left-rounded'
import PreviousIcon from '~icons/material-symbols/chevron-right-rounded'

const pageSize = 10

/** Sorted by its text, unless it names something better: a date, an amount. */
export interface ReportColumn<Row> extends Column<Row> {
  cell: (row: Row) => string
}

interface ReportTableProps<Row> {
  label: string
  /** Undefined when their source has not answered. */
  rows: readonly Row[] | undefined
  columns: readonly ReportColumn<Row>[]
  /** Only this many rows are taken, and the table says so. */
  most?: number
}

export function ReportTable<Row extends object>({ label, rows, columns: given, most }: ReportTableProps<Row>) {
  const columns = given.map(column => ({ sortBy: column.cell, ...column }))
  const [sort, setSort] = useState<Sort>({ by: columns[0]?.title ?? '', descending: false })
  const [wantedPage, setPage] = useState(0)
  if (!rows) return <AppNotice tone="warning">تعذر تحميل بيانات هذا الجدول.</AppNotice>
  if (!rows.length) return <AppEmptyState title="لا توجد بيانات مطابقة." />

  const sortBy = columns.find(({ title }) => title === sort.by)?.sortBy ?? (() => '')
  const sorted = sortRows(rows.slice(0, most), sortBy, sort.descending)
  const pages = Math.ceil(sorted.length / pageSize)
  const page = Math.min(wantedPage, pages - 1)
  const turnTo = (other: number) => (other >= 0 && other < pages ? () => setPage(other) : undefined)

  return (
    <div className="min-w-0">
      <AppTable
        label={`جدول ${label}`}
        rows={sorted.slice(page * pageSize, (page + 1) * pageSize)}
        keyOf={row => rows.indexOf(row)}
        columns={columns}
        sort={sort}
        onSort={setSort}
      />
      <div className="flex items-center text-sm text-muted">
        <p role="status" className="flex-1">
          {`الصفحة ${page + 1} من ${pages}`}
          {sorted.length < rows.length && ` • يُعرض أول ${sorted.length} من ${rows.length}`}
        </p>
        <AppIconButton icon={PreviousIcon} label="الصفحة السابقة" onPress={turnTo(page - 1)} />
        <AppIconButton icon={NextIcon} label="الصفحة التالية" onPress={turnTo(page + 1)} />
      </div>
    </div>
  )
}

interface MetricsTableProps {
  label: string
  figures: ReportFigures
  metrics: Metric[]
  titles?: [name: string, value: string]
}

export function MetricsTable({ label, figures, metrics, titles = ['المؤشر', 'القيمة'] }: MetricsTableProps) {
  return (
    <ReportTable
      label={label}
      rows={metricLines(figures, metrics)}
      columns={[
        { title: titles[0], cell: line => line.label },
        { title: titles[1], cell: line => line.value, sortBy: line => figures[line.figure] },
      ]}
    />
  )
}
