import { type ReactNode, useId } from 'react'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import CalendarIcon from '~icons/material-symbols/calendar-month-outline-rounded'
import CloseIcon from '~icons/material-symbols/close-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import { FieldFrame, fieldLook } from './field-frame'
import { useControlled } from './use-controlled'

interface AppDateFieldProps {
  /** "YYYY-MM-DD" for a day, "HH:MM" for a time, both as the person sees them; empty while there is none. */
  value: string
  onChange?: (value: string) => void
  kind?: 'date' | 'time'
  /** First and last value that may be chosen. */
  min?: string
  max?: string
  label?: ReactNode
  hint?: string
  help?: ReactNode
  error?: string
  /** Lets the person take the value back. */
  clearable?: boolean
  name?: string
  className?: string
  'aria-label'?: string
}

/**
 * Opens the phone's own calendar or clock. What the browser would write into the field differs from phone to phone,
 * so the value is drawn here and the browser's field lies over it, unseen; only with a keyboard is it typed into.
 */
export function AppDateField(props: AppDateFieldProps) {
  const { value, onChange, kind = 'date', min, max, label, hint, help, error, clearable, name, className } = props
  const id = useId()
  const controlled = useControlled()
  const mayClear = clearable && value && onChange
  const Icon = kind === 'date' ? CalendarIcon : ClockIcon
  return (
    <FieldFrame id={id} label={label} error={error} help={help} className={className}>
      <div className="relative">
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
          onChange={controlled(event => onChange?.(event.target.value))}
          onClick={event => event.currentTarget.showPicker?.()}
          className={cx(
            fieldLook(error),
            'peer absolute inset-0 opacity-0 focus-visible:pointer-fine:z-1 focus-visible:pointer-fine:opacity-100',
            // A physical side: some browsers lay this field out left to right, whatever the page's direction.
            mayClear && 'pl-12',
          )}
        />
        <div
          aria-hidden
          className={cx(
            fieldLook(error),
            !error && 'peer-focus:border-primary',
            'pointer-events-none flex items-center gap-3 peer-disabled:bg-sunken peer-disabled:text-muted',
          )}
        >
          <Icon className="size-6 shrink-0 text-muted" />
          {value ? <bdi>{value}</bdi> : <span className="text-muted">{hint ?? 'اختر'}</span>}
        </div>
        {mayClear && (
          <div className="absolute inset-y-0 end-0 z-2">
            <AppIconButton icon={CloseIcon} label="مسح" onPress={() => onChange('')} />
          </div>
        )}
      </div>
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
  clearable?: boolean
  error?: string
}

export function AppDateRangeField(props: AppDateRangeFieldProps) {
  const { value, onChange, min, max, fromLabel = 'من تاريخ', toLabel = 'إلى تاريخ', clearable, error } = props
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,9.5rem),1fr))] gap-3">
      <AppDateField
        label={fromLabel}
        value={value.from}
        min={min}
        max={value.to || max}
        clearable={clearable}
        onChange={from => onChange({ ...value, from })}
        error={error}
      />
      <AppDateField
        label={toLabel}
        value={value.to}
        min={value.from || min}
        max={max}
        clearable={clearable}
        onChange={to => onChange({ ...value, to })}
      />
    </div>
  )
}
