import { useId, useState } from 'react'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import ExpandMoreIcon from '~icons/material-symbols/expand-more-rounded'
import { FieldFrame, fieldLook } from './field-frame'
import { useControlled } from './use-controlled'

export interface Choice<Value extends string | number> {
  value: Value
  label: string
}

interface AppDropdownProps<Value extends string | number> {
  /** Nothing, or a value that no choice has, shows the hint and is no error. */
  value: Value | null | undefined
  choices: readonly Choice<Value>[]
  /** What to call a value that no choice has (a disabled city, an old code), so that it shows and is kept. */
  heldLabel?: string
  onChange?: (value: Value | null) => void
  label?: string
  hint?: string
  /** Lets the person take the choice back. */
  clearable?: boolean
  error?: string
  help?: string
  icon?: Icon
  name?: string
  className?: string
  'aria-label'?: string
}

/** A longer list, such as every store of the market, is drawn only once the person reaches for it. */
const mostDrawnAhead = 200

/** The phone's own list of choices: it scrolls, speaks and closes as the person is used to. */
export function AppDropdown<Value extends string | number>(props: AppDropdownProps<Value>) {
  const {
    value,
    heldLabel,
    onChange,
    label,
    hint = 'اختر',
    clearable,
    error,
    help,
    icon: Icon,
    name,
    className,
  } = props
  const id = useId()
  const controlled = useControlled()
  const isHeld = heldLabel && value != null && value !== '' && !props.choices.some(choice => choice.value === value)
  const choices = isHeld ? [{ value, label: heldLabel }, ...props.choices] : props.choices
  const chosen = choices.findIndex(choice => choice.value === value)
  const [isReached, setReached] = useState(false)
  const drawsAll = isReached || choices.length <= mostDrawnAhead
  const reach = () => setReached(true)
  return (
    <FieldFrame id={id} label={label} error={error} help={help} className={className}>
      <div className="relative">
        {Icon && <Icon aria-hidden className="pointer-events-none absolute start-3.5 top-3 size-6 text-muted" />}
        <select
          id={id}
          name={name}
          aria-label={props['aria-label']}
          aria-invalid={error ? true : undefined}
          aria-describedby={error || help ? `${id}-note` : undefined}
          disabled={!onChange}
          value={chosen}
          onPointerDown={reach}
          onFocus={reach}
          onChange={controlled(event => onChange?.(choices[Number(event.target.value)]?.value ?? null))}
          className={cx(
            fieldLook(error),
            'appearance-none truncate pe-11',
            Icon && 'ps-12',
            chosen < 0 && 'text-muted',
          )}
        >
          <option value={-1} disabled={!clearable} hidden={!clearable}>
            {hint}
          </option>
          {choices.map(
            (choice, index) =>
              (drawsAll || index === chosen) && (
                <option key={choice.value} value={index} className="bg-surface text-ink">
                  {choice.label}
                </option>
              ),
          )}
        </select>
        <ExpandMoreIcon aria-hidden className="pointer-events-none absolute end-3 top-3 size-6 text-muted" />
      </div>
    </FieldFrame>
  )
}
