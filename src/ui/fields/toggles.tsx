import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppLink } from '@/ui/buttons/app-link'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import CheckIcon from '~icons/material-symbols/check-rounded'
import CloseIcon from '~icons/material-symbols/close-rounded'
import { useControlled } from './use-controlled'

interface ToggleRowProps {
  label: ReactNode
  help?: ReactNode
  checked: boolean
  onChange?: (checked: boolean) => void
  name?: string
}

const row =
  'relative flex min-h-14 w-full cursor-pointer items-center gap-3 py-2 has-disabled:cursor-default has-disabled:opacity-60'

function RowText({ label, help }: Pick<ToggleRowProps, 'label' | 'help'>) {
  return (
    <span className="min-w-0 flex-1">
      <span className="block font-medium">{isolate(label)}</span>
      {help && <span className="block text-sm text-muted">{isolate(help)}</span>}
    </span>
  )
}

export function AppSwitchRow({ label, help, checked, onChange, name }: ToggleRowProps) {
  const controlled = useControlled()
  return (
    <label className={row}>
      <RowText label={label} help={help} />
      <input
        type="checkbox"
        role="switch"
        name={name}
        checked={checked}
        aria-checked={checked}
        disabled={!onChange}
        onChange={controlled(event => onChange?.(event.target.checked))}
        // Hollow with a small knob when off, filled when on: colour alone would not tell.
        className="relative h-7 w-12 shrink-0 cursor-[inherit] appearance-none rounded-full border-2 border-field transition before:absolute before:start-1 before:top-1 before:size-4 before:rounded-full before:bg-field before:transition-all checked:border-primary checked:bg-primary checked:before:start-5.5 checked:before:top-0.5 checked:before:size-5 checked:before:bg-on-primary"
      />
    </label>
  )
}

export function AppCheckRow({ label, help, checked, onChange, name }: ToggleRowProps) {
  const controlled = useControlled()
  return (
    <label className={row}>
      <span className="relative grid size-6 shrink-0 place-items-center">
        <input
          type="checkbox"
          name={name}
          checked={checked}
          disabled={!onChange}
          onChange={controlled(event => onChange?.(event.target.checked))}
          className="peer absolute inset-0 cursor-[inherit] appearance-none rounded-[6px] border-2 border-field checked:border-primary checked:bg-primary"
        />
        <CheckIcon
          aria-hidden
          className="pointer-events-none relative hidden size-5 text-on-primary peer-checked:block"
        />
      </span>
      <RowText label={label} help={help} />
    </label>
  )
}

interface AppRadioRowsProps<Value extends string | number> {
  /** What is chosen here, for screen readers. */
  label: string
  value: Value | null
  choices: readonly { value: Value; label: ReactNode; help?: ReactNode; disabled?: boolean }[]
  onChange: (value: Value) => void
}

export function AppRadioRows<Value extends string | number>({
  label,
  value,
  choices,
  onChange,
}: AppRadioRowsProps<Value>) {
  const controlled = useControlled()
  return (
    <div role="radiogroup" aria-label={label} className="divide-y divide-line">
      {choices.map(choice => (
        <label key={choice.value} className={row}>
          <input
            type="radio"
            checked={choice.value === value}
            disabled={choice.disabled}
            onChange={controlled(() => onChange(choice.value))}
            className="size-6 shrink-0 cursor-[inherit] appearance-none rounded-full border-2 border-field transition-all checked:border-7 checked:border-primary"
          />
          <RowText label={choice.label} help={choice.help} />
        </label>
      ))}
    </div>
  )
}

interface AppChipProps {
  label: string
  /** Behind the label. '…' keeps its room while it loads. */
  count?: number | '…'
  selected?: boolean
  onPress?: () => void
  /** In place of `onPress`, where the press opens a page. */
  href?: Address
  icon?: Icon
}

/** One choice among few, or one filter of many: `selected` fills it. */
export function AppChip({ label, count, selected = false, onPress, href, icon: Icon }: AppChipProps) {
  const look = cx(
    'relative inline-flex min-h-11 max-w-full shrink-0 pointer-fine:min-h-10 items-center gap-1.5 rounded-full border px-4 text-sm font-bold transition disabled:opacity-50',
    selected ? 'border-primary bg-primary text-on-primary' : 'border-line bg-surface hover:border-primary/50',
  )
  const content = (
    <>
      {' '}
      {Icon && <Icon aria-hidden className="size-[1.2em]" />}
      <span className="truncate">{isolate(label)}</span>{' '}
      {count !== undefined && <span className="min-w-[3.5ch] text-start">({count})</span>}
    </>
  )
  if (href)
    return (
      <AppLink href={href} className={look}>
        {content}
      </AppLink>
    )
  return (
    <button type="button" aria-pressed={selected} disabled={!onPress} onClick={onPress} className={look}>
      {content}
    </button>
  )
}

/** Something in force, such as a filter; a press removes it. */
export function AppRemovableChip({ label, onRemove }: { label: string; onRemove: () => void }) {
  return (
    <button
      type="button"
      aria-label={`إزالة ${label}`}
      title={`إزالة ${label}`}
      onClick={onRemove}
      className="relative inline-flex min-h-11 max-w-full shrink-0 pointer-fine:min-h-10 items-center gap-1.5 rounded-full bg-primary-soft ps-4 pe-2.5 text-sm font-bold text-primary-ink"
    >
      <span className="truncate">{isolate(label)}</span>
      <CloseIcon aria-hidden className="size-5" />
    </button>
  )
}

/** Chips that a finger pushes sideways when they are wider than the screen. A mouse cannot, so there they take more lines. */
export function AppChipRow({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div
      role="group"
      aria-label={label}
      className="-mx-4 -my-1 flex gap-2 overflow-x-auto px-4 py-1 [scrollbar-width:none] pointer-fine:sm:flex-wrap"
    >
      {children}
    </div>
  )
}
