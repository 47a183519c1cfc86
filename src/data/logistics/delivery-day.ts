import { toDate } from '@/core/read/read'
import { formatDay } from '@/core/time/dates'
import { formatDate } from '@/core/time/time'

/**
 * The new day of a delivery as people read it, with its hour where one was chosen. A customer chooses the day alone: it
 * comes as midnight, or as the very second at which they asked.
 */
export function deliveryDay(scheduledAt: string) {
  const time = toDate(scheduledAt)
  if (!time) return scheduledAt.trim()
  const hasHour = time.getTime() % 60_000 === 0 && formatDate(time, 'HH:mm') !== '00:00'
  return hasHour ? formatDate(time, 'yyyy-MM-dd HH:mm') : formatDay(time)
}

/** Driver, store and customer read the note of a new day; not every server tells them the day itself. */
export const newDayNote = (scheduledAt: string, note: string) =>
  [`الموعد الجديد ${deliveryDay(scheduledAt)}`, note.trim()].filter(Boolean).join('. ')
