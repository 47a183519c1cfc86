import { type DayHours, weekDayNames } from '@/core/time/week-hours'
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
