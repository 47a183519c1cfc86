import { type ReactNode, useId } from 'react'
import { cx } from '@/ui/cx'
import { FieldFrame, fieldLook } from '@/ui/fields/field-frame'
import ExpandMoreIcon from '~icons/material-symbols/expand-more-rounded'

interface PickerFieldProps {
  label: string
  value: ReactNode
  hint: string
  error?: string
  /** Left out while there is nothing to choose from; the field is then disabled. */
  onPress?: () => void
}

/** Looks like a list of choices, and opens a sheet with room for many. */
export function PickerField({ label, value, hint, error, onPress }: PickerFieldProps) {
  const id = useId()
  return (
    <FieldFrame id={id} label={label} error={error}>
      <button
        id={id}
        type="button"
        aria-haspopup="dialog"
        aria-invalid={error ? true : undefined}
        aria-describedby={`${id}-value`}
        disabled={!onPress}
        onClick={onPress}
        className={cx(fieldLook(error), 'flex items-center gap-2 py-2 text-start')}
      >
        <span id={`${id}-value`} className={cx('min-w-0 flex-1', !value && 'text-muted')}>
          {value || hint}
        </span>
        <ExpandMoreIcon aria-hidden className="size-6 shrink-0 text-muted" />
      </button>
    </FieldFrame>
  )
}
