/** Sunday is day 0. */
export const weekDayNames = ['الأحد', 'الاثنين', 'الثلاثاء', 'الأربعاء', 'الخميس', 'الجمعة', 'السبت']

/** One day of a form's week. Times are "HH:mm", and a closed day keeps them in case it is opened again. */
export interface DayHours {
  dayOfWeek: number
  openTime: string
  closeTime: string
  isClosed: boolean
}

interface StoredDay {
  dayOfWeek: number
  openTime: string | null
  closeTime: string | null
  isClosed: boolean
}

/** Seven days from Sunday on: as they are stored, and with the usual hours where nothing is. */
export function fullWeek(
  stored: readonly StoredDay[],
  usual: { openTime: string; closeTime: string; closedDay?: number },
): DayHours[] {
  return weekDayNames.map((_, dayOfWeek) => {
    const day = stored.filter(one => one.dayOfWeek === dayOfWeek).at(-1)
    return {
      dayOfWeek,
      openTime: clockTime(day?.openTime) ?? usual.openTime,
      closeTime: clockTime(day?.closeTime) ?? usual.closeTime,
      isClosed: day?.isClosed ?? dayOfWeek === usual.closedDay,
    }
  })
}

/** "8:05" and "08:05:00" as "08:05"; nothing for what is no time of day. */
export function clockTime(text: string | null | undefined) {
  const [, hour, minute] = /^([01]?\d|2[0-3]):([0-5]?\d)(?::\d\d)?$/.exec(text?.trim() ?? '') ?? []
  return hour && minute ? `${hour.padStart(2, '0')}:${minute.padStart(2, '0')}` : null
}

/** An open day needs both times; it closes after it opens, or with `overnight` also the next morning. */
export const hasSoundHours = ({ openTime, closeTime, isClosed }: DayHours, { overnight = false } = {}) =>
  isClosed ||
  Boolean(clockTime(openTime) && clockTime(closeTime) && (overnight ? openTime !== closeTime : openTime < closeTime))
