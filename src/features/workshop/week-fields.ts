import { adenDay, adenTime } from '@/core/time/aden-time'
import { type DayHours, weekDayNames } from '@/core/time/week-hours'
import { type Appointment, momentOf } from '@/data/maintenance/appointments/appointment'
import type { Check, Fields } from '@/ui/fields/use-fields'

// A week as a form with a field a day, so that the `changes` of an edit are the days that the person changed.

export const byDay = <Day extends DayHours>(week: readonly Day[]): Record<number, Day> =>
  Object.fromEntries(week.map(day => [day.dayOfWeek, day]))

export const onEachDay = <Day extends DayHours>(check: Check<Day>) => weekDayNames.map(() => check)

/** For `WeekHoursField`. */
export function weekField<Day extends DayHours>(form: Fields<Record<number, Day>>) {
  const week = Object.values(form.values)
  return {
    value: week,
    onChange: (days: Day[]) => form.set(byDay(days)),
    error: week.map(day => form.field(day.dayOfWeek).error).find(Boolean),
  }
}

function isOpenFor({ startsAt }: Pick<Appointment, 'startsAt'>, week: readonly DayHours[]) {
  const moment = momentOf(startsAt)
  const hours = moment && week.find(one => one.dayOfWeek === new Date(adenDay(moment)).getUTCDay())
  if (!hours) return true
  return !hours.isClosed && hours.openTime <= adenTime(moment) && adenTime(moment) < hours.closeTime
}

/** A month of other hours, such as Ramadan, leaves people booked for a closed door. */
export const isShutOut =
  (before: readonly DayHours[], after: readonly DayHours[]) => (booking: Pick<Appointment, 'startsAt'>) =>
    isOpenFor(booking, before) && !isOpenFor(booking, after)
