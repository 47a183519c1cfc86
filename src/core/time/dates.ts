import { toDate } from '@/core/read/read'
import { formatDate } from './time'

/** The local midnight that begins the day `days` later (or earlier). */
export const dayAfter = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)

/** A time as the server wrote it, by a pattern of `formatDate`; empty when it is no time. */
export function reformatDate(written: string, pattern: string) {
  const date = toDate(written)
  return date ? formatDate(date, pattern) : ''
}
