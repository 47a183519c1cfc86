import { AppTimeField } from '@/ui/field-groups/week-hours-field'
import { AppDateField } from '@/ui/fields/app-date-field'

interface MomentFieldProps {
  label: string
  /** The time of day that a newly chosen day gets. */
  usualTime: string
  /** "2026-07-01T00:00:00", or empty. */
  value: string
  onChange: (value: string) => void
}

/** A day, and once there is one, its time. */
export function MomentField({ label, usualTime, value, onChange }: MomentFieldProps) {
  const [day, time] = [value.slice(0, 10), value.slice(11, 16) || usualTime]
  return (
    <div role="group" aria-label={label} className="flex flex-wrap items-end gap-2 *:flex-[1_1_8rem]">
      <AppDateField clearable label={label} value={day} onChange={day => onChange(day && `${day}T${time}:00`)} />
      {day && <AppTimeField label="الساعة" value={time} onChange={time => time && onChange(`${day}T${time}:00`)} />}
    </div>
  )
}
