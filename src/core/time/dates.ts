import { toDate } from '@/core/read/read'
import { formatDate } from './time'

/** The local midnight that begins the day `days` later (or earlier). */
export const dayAfter = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)

/** "2026-03-09", as date fields and the server take a day; empty when there is none. */
export const formatDay = (date: Date | null) => (date ? formatDate(date, 'yyyy-MM-dd') : '')

/** A time as the server wrote it, by a pattern of `formatDate`; empty when it is no time. */
export function reformatDate(written: string, pattern: string) {
  const date = toDate(written)
  return date ? formatDate(date, pattern) : ''
}
