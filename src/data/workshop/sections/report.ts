import { first, firstAmount, firstMap, firstText, type JsonMap } from '@/core/read/read'
import { sectionLabel } from './labels'
import { listAt } from './section-records'

export type WorkshopReport = ReturnType<typeof readReport>
export type ReportRow = ReturnType<typeof readRow>

/** A figure as the server sent it, number or text. */
function figureOf(map: JsonMap, key: string, missing: 0 | '' = 0) {
  const value = first(map, key)
  return typeof value === 'number' || typeof value === 'string' ? value : missing
}

const readRow = (row: JsonMap) => ({
  name: firstText(row, 'name') || sectionLabel(firstText(row, 'status')) || '—',
  count: figureOf(row, 'count'),
  value: figureOf(row, 'value', ''),
})

const indicators = [
  'bookings',
  'orders',
  'completed',
  'cancelled',
  'activeServices',
  'activeTechnicians',
  'revenue',
  'paidRevenue',
  'averageOrderValue',
  'completionRate',
  'cancellationRate',
]

function readReport(report: JsonMap) {
  const rows = (key: string) => listAt(report, key).map(readRow)
  return {
    figures: indicators.map(key => ({ key, value: figureOf(report, key), isRate: key.endsWith('Rate') })),
    comparison: ['bookings', 'orders', 'completed', 'revenue'].flatMap(key => {
      const entry = firstMap(report, `comparison.${key}`)
      if (!Object.keys(entry).length) return []
      const [current, previous] = [figureOf(entry, 'current'), figureOf(entry, 'previous')]
      return [{ key, current, previous, change: firstAmount(entry, 'changePercent') }]
    }),
    byBranch: rows('byBranch'),
    byTechnician: rows('byTechnician'),
    byService: rows('byService'),
    bookingStatus: rows('bookingStatus'),
  }
}

export const WorkshopReport = { fromMap: readReport }

/** "+12.5%", "-3.0%" */
export const changeText = (percent: number) => `${percent >= 0 ? '+' : ''}${percent.toFixed(1)}%`
