import { dayAfter } from '@/core/time/dates'
import { serverNow } from '@/core/time/server-now'
import { formatDate } from '@/core/time/time'

export type ReportPeriod = 'day' | 'week' | 'month' | 'year' | 'custom'

export interface PeriodChoice {
  period: ReportPeriod
  /** Both are needed for a custom period; without them it is this month. */
  dateFrom?: Date | null
  dateTo?: Date | null
}

export type ReportRange = ReturnType<typeof reportRange>

/** Whole local days. A week begins on Monday. */
export function reportRange({ period, dateFrom, dateTo }: PeriodChoice, now = serverNow()) {
  const day = (time: Date, later = 0) => dayAfter(time, later)
  const between = (start: Date, endExclusive: Date) => ({
    start,
    endExclusive,
    endInclusive: new Date(endExclusive.getTime() - 1),
  })
  const [year, month, sinceMonday] = [now.getFullYear(), now.getMonth(), (now.getDay() + 6) % 7]
  if (period === 'custom' && dateFrom && dateTo)
    return dateFrom <= dateTo ? between(day(dateFrom), day(dateTo, 1)) : between(day(dateTo), day(dateFrom, 1))
  if (period === 'day') return between(day(now), day(now, 1))
  if (period === 'week') return between(day(now, -sinceMonday), day(now, 7 - sinceMonday))
  if (period === 'year') return between(new Date(year, 0), new Date(year + 1, 0))
  return between(new Date(year, month), new Date(year, month + 1))
}

/** Servers of different ages know the range under different names. */
export function rangeParameters({ start, endInclusive }: ReportRange) {
  const [from, to] = [start, endInclusive].map(time => formatDate(time, 'yyyy-MM-dd'))
  const [dateFrom, dateTo] = [`${from}T00:00:00.000`, `${to}T23:59:59.999999`]
  return { dateFrom, dateTo, from, to, startDate: dateFrom, endDate: dateTo, date_from: dateFrom, date_to: dateTo }
}
