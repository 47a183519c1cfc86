import { type ReactNode, useId } from 'react'
import { type DayHours, hasSoundHours, weekDayNames } from '@/core/time/week-hours'
import { FieldFrame, fieldLook } from '@/ui/fields/field-frame'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useControlled } from '@/ui/fields/use-controlled'
import type { Check } from '@/ui/fields/use-fields'
import { useLatestValue } from '@/ui/fields/use-latest-value'

interface WeekHoursFieldProps<Day extends DayHours> {
  value: readonly Day[]
  onChange: (week: Day[]) => void
  /** Said under each day whose hours are wrong. */
  error?: string
  /** A day may close after midnight. Tell `weekHours` the same. */
  overnight?: boolean
  labels?: { opens?: string; closes?: string; closed?: string }
  /** Further fields of an open day, such as a technician's break. */
  more?: (day: Day, change: (changes: Partial<Day>) => void) => ReactNode
}

/**
 * Opening or working hours, a row a day.
 *
 *     const week = fullWeek(branch.businessHours, { openTime: '09:00', closeTime: '21:00' })
 *     const form = useFields({ week }, { week: weekHours() })
 *     <WeekHoursField {...form.field('week')} />
 */
export function WeekHoursField<Day extends DayHours>(props: WeekHoursFieldProps<Day>) {
  const { value: week, onChange, error, overnight, more } = props
  const changeWeek = useLatestValue<readonly Day[]>(week, days => onChange([...days]))
  const { opens = 'يفتح', closes = 'يغلق', closed = 'مغلق طوال اليوم' } = props.labels ?? {}
  return (
    <div className="@container col-span-full divide-y divide-line">
      {week.map(day => {
        const name = weekDayNames[day.dayOfWeek]
        const change = (changes: Partial<Day> | Partial<DayHours>) =>
          changeWeek(now => now.map(one => (one.dayOfWeek === day.dayOfWeek ? { ...one, ...changes } : one)))
        const problem = hasSoundHours(day, { overnight }) ? undefined : error
        return (
          <fieldset key={day.dayOfWeek} aria-label={name} className="grid min-w-0 gap-x-6 @lg:grid-cols-[12rem_1fr]">
            <AppSwitchRow
              label={name}
              help={day.isClosed && <span className="text-danger">{closed}</span>}
              checked={!day.isClosed}
              onChange={isOpen => change({ isClosed: !isOpen })}
            />
            {!day.isClosed && (
              <div className="grid max-w-md grid-cols-2 gap-3 pb-3 @lg:pt-3">
                <AppTimeField label={opens} value={day.openTime} onChange={openTime => change({ openTime })} />
                <AppTimeField
                  label={closes}
                  value={day.closeTime}
                  onChange={closeTime => change({ closeTime })}
                  error={problem}
                />
                {more?.(day, change)}
              </div>
            )}
          </fieldset>
        )
      })}
    </div>
  )
}

export const weekHours =
  ({ overnight = false, message = 'تحقق من وقت الفتح والإغلاق لكل يوم' } = {}): Check<readonly DayHours[]> =>
  week =>
    !week.every(day => hasSoundHours(day, { overnight })) && message

interface AppTimeFieldProps {
  label: string
  /** "HH:mm" on the 24-hour clock, or empty. */
  value: string
  onChange: (time: string) => void
  error?: string
}

/** The phone's own time picker. */
export function AppTimeField({ label, value, onChange, error }: AppTimeFieldProps) {
  const id = useId()
  const controlled = useControlled()
  return (
    <FieldFrame id={id} label={label} error={error}>
      <input
        id={id}
        type="time"
        value={value}
        aria-invalid={error ? true : undefined}
        aria-describedby={error && `${id}-note`}
        onChange={controlled(event => onChange(event.target.value))}
        className={fieldLook(error)}
      />
    </FieldFrame>
  )
}
