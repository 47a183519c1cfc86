/** Calendar days, "2026-03-05"; an empty one leaves its end open. */
export interface DayRange {
  from: string
  to: string
}

/** Both days count whole, in local time, and what has no date is always within. */
export function withinDays({ from, to }: DayRange): (date: Date | null) => boolean {
  if (!from && !to) return () => true
  const start = from ? new Date(`${from}T00:00:00`).getTime() : -Infinity
  const end = to ? new Date(`${to}T23:59:59.999`).getTime() : Infinity
  return date => !date || (date.getTime() >= start && date.getTime() <= end)
}
