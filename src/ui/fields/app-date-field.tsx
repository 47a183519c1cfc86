import { type ReactNode, useId } from 'react'
import { cx } from '@/ui/cx'
import { FieldFrame, fieldLook } from './field-frame'

interface AppDateFieldProps {
  /** "YYYY-MM-DD" for a day, "HH:MM" for a time, both as the person sees them; empty while there is none. */
  value: string
  onChange?: (value: string) => void
  kind?: 'date' | 'time'
  /** First and last value that may be chosen. */
  min?: string
  max?: string
  label?: ReactNode
  help?: ReactNode
  error?: string
  name?: string
  className?: string
  'aria-label'?: string
}

/** The phone's own calendar or clock. */
export function AppDateField(props: AppDateFieldProps) {
  const { value, onChange, kind = 'date', min, max, label, help, error, name, className } = props
  const id = useId()
  return (
    <FieldFrame id={id} label={label} error={error} help={help} className={className}>
      <input
        id={id}
        type={kind}
        name={name}
        value={value}
        min={min}
        max={max ?? (kind === 'date' ? '9999-12-31' : undefined)}
        disabled={!onChange}
        aria-label={props['aria-label']}
        aria-invalid={error ? true : undefined}
        aria-describedby={error || help ? `${id}-note` : undefined}
        onChange={event => onChange?.(event.target.value)}
        // A mouse opens it anywhere, not only on the small sign at its end.
        onClick={event => event.currentTarget.showPicker?.()}
        className={cx(fieldLook(error), 'appearance-none', !value && 'text-muted')}
      />
    </FieldFrame>
  )
}

export interface DateRange {
  from: string
  to: string
}

interface AppDateRangeFieldProps {
  value: DateRange
  onChange: (value: DateRange) => void
  min?: string
  max?: string
  fromLabel?: string
  toLabel?: string
  error?: string
}

export function AppDateRangeField(props: AppDateRangeFieldProps) {
  const { value, onChange, min, max, fromLabel = 'من تاريخ', toLabel = 'إلى تاريخ', error } = props
  return (
    <div className="grid grid-cols-2 gap-3">
      <AppDateField
        label={fromLabel}
        value={value.from}
        min={min}
        max={value.to || max}
        onChange={from => onChange({ ...value, from })}
        error={error}
      />
      <AppDateField
        label={toLabel}
        value={value.to}
        min={value.from || min}
        max={max}
        onChange={to => onChange({ ...value, to })}
      />
    </div>
  )
}
