import { type ReactNode, type Ref, type SyntheticEvent, useId } from 'react'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { hasArabic } from '@/ui/text/direction'
import { FieldFrame, fieldLook } from './field-frame'
import { focusNow, useControlled, useUnfinishedWord } from './use-controlled'

/**
 * `code` is the one from a message. `reference` is whatever else must be the same in every spelling: a part number, VIN,
 * IBAN, account, plate, coupon or transfer number.
 */
type Keyboard =
  'text' | 'number' | 'decimal' | 'phone' | 'email' | 'url' | 'code' | 'reference' | 'password' | 'new-password'

const inputModes = {
  text: 'text',
  number: 'numeric',
  decimal: 'decimal',
  phone: 'tel',
  email: 'email',
  url: 'url',
  code: 'numeric',
  reference: 'text',
  password: 'text',
  'new-password': 'text',
} as const
const autoCompletes: Partial<Record<Keyboard, string>> = {
  phone: 'tel',
  email: 'email',
  code: 'one-time-code',
  password: 'current-password',
  'new-password': 'new-password',
}
const inputTypes: Partial<Record<Keyboard, string>> = {
  email: 'email',
  phone: 'tel',
  password: 'password',
  'new-password': 'password',
}

const holdsCode: readonly Keyboard[] = ['number', 'decimal', 'phone', 'email', 'code', 'reference']

export interface AppTextFieldProps {
  value: string
  onChange?: (value: string) => void
  label?: ReactNode
  hint?: string
  help?: ReactNode
  error?: string
  keyboard?: Keyboard
  lines?: number
  maxLength?: number
  /** Characters that match may be typed; all others never arrive. */
  allow?: RegExp
  icon?: Icon
  trailing?: ReactNode
  readOnly?: boolean
  disabled?: boolean
  autoFocus?: boolean
  name?: string
  className?: string
  ref?: Ref<HTMLInputElement & HTMLTextAreaElement>
  'aria-label'?: string
}

type Field = HTMLInputElement | HTMLTextAreaElement

/** In the field itself, since a new value from outside would throw the caret to its end. */
function writeLatinDigits(field: Field) {
  const text = field.value.replace(/[٠-٩۰-۹\p{Cf}]/gu, normalizeDigits)
  if (text === field.value) return
  const { selectionStart, selectionEnd } = field
  field.value = text
  // A field for e-mail tells no caret, and takes none.
  if (selectionStart !== null) field.setSelectionRange(selectionStart, selectionEnd)
}

/** Each line reads the way its first letter does, but all stand at the same edge. */
const freeText = '[unicode-bidi:plaintext] text-right'

export function AppTextField(props: AppTextFieldProps) {
  const { value, onChange, label, hint, help, error, keyboard = 'text', lines = 1, allow, icon: Icon, trailing } = props
  const id = useId()
  const controlled = useControlled()
  // Numbers and addresses read from left to right, so the side they start on is not the page's.
  const latin = keyboard !== 'text'
  // An empty field shows its hint, and an Arabic hint reads from the right whatever is typed later.
  const isLeftToRight = latin && !hasArabic(value || (hint ?? ''))
  const room = isLeftToRight ? [Icon && 'pe-12', trailing && 'ps-12'] : [Icon && 'ps-12', trailing && 'pe-12']
  const isCode = holdsCode.includes(keyboard)
  const word = useUnfinishedWord(value)
  const change = controlled((event: SyntheticEvent<Field>) => {
    const field = event.currentTarget
    if (word.follow(event) && isCode) writeLatinDigits(field)
    const typed = field.value
    onChange?.(
      allow
        ? Array.from(typed)
            .filter(character => allow.test(character))
            .join('')
        : typed,
    )
  })
  const shared = {
    id,
    ref: props.ref ?? (props.autoFocus ? focusNow : undefined),
    name: props.name,
    value: word.shown,
    placeholder: hint,
    readOnly: props.readOnly || !onChange,
    disabled: props.disabled,
    maxLength: props.maxLength,
    autoFocus: props.autoFocus,
    'aria-label': props['aria-label'],
    'aria-invalid': error ? true : undefined,
    'aria-describedby': error || help ? `${id}-note` : undefined,
    onChange: change,
    onCompositionEnd: change,
  }
  return (
    <FieldFrame id={id} label={label} error={error} help={help} className={props.className}>
      <div className="relative">
        {Icon && <Icon aria-hidden className="pointer-events-none absolute start-3.5 top-3 size-6 text-muted" />}
        {lines > 1 ? (
          <textarea {...shared} rows={lines} className={cx(fieldLook(error), freeText, 'block resize-y py-3')} />
        ) : (
          <input
            {...shared}
            type={inputTypes[keyboard] ?? 'text'}
            inputMode={inputModes[keyboard]}
            autoComplete={autoCompletes[keyboard] ?? 'off'}
            dir={isLeftToRight ? 'ltr' : undefined}
            className={cx(fieldLook(error), latin ? 'text-right' : freeText, ...room)}
          />
        )}
        {trailing && <div className="absolute inset-y-0 end-1 flex items-center">{trailing}</div>}
      </div>
    </FieldFrame>
  )
}
