import type { MouseEvent, ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { cx } from '@/ui/cx'
import { Spinner } from '@/ui/feedback/spinner'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import { AppLink } from './app-link'
import { isStrayPress, useStepRest } from './step-rest'

export type AppButtonTone = 'primary' | 'outline' | 'ghost' | 'navy' | 'danger' | 'soft'

const tones: Record<AppButtonTone, string> = {
  primary: 'bg-primary text-on-primary shadow-card hover:brightness-108 active:brightness-95',
  outline: 'border border-line bg-surface text-primary-ink hover:bg-primary-soft',
  ghost: 'text-primary-ink hover:bg-primary-soft',
  navy: 'bg-accent text-surface hover:brightness-115',
  danger: 'bg-danger text-surface hover:brightness-108',
  soft: 'bg-primary-soft text-primary-ink hover:brightness-97',
}

const outlinedDanger = 'border border-danger/50 text-danger hover:bg-danger-soft'

export interface AppButtonProps {
  label: ReactNode
  /** In place of `onPress`, where the press opens a page: the button is then a link. */
  href?: Address
  /** Without an action the button cannot be pressed. */
  onPress?: (event: MouseEvent<HTMLButtonElement>) => void
  /**
   * While true, a spinner stands in the icon's place, or before the label, and the button takes no presses. Give it, true or false, to every button that changes
   * something on the server: the second tap of a double one then does not press the button that takes its place.
   */
  busy?: boolean
  icon?: Icon
  tone?: AppButtonTone
  /** With `tone="danger"`: red, but not the view's filled button. */
  outlined?: boolean
  type?: 'button' | 'submit'
  small?: boolean
  wide?: boolean
  className?: string
  'aria-label'?: string
  /** A submit button has no action of its own and can still be switched off. */
  disabled?: boolean
  /** Gets the focus when its dialog opens. */
  autoFocus?: boolean
}

export function AppButton(props: AppButtonProps) {
  const { label, onPress, busy, icon: Icon, outlined, type = 'button', small, wide, className, disabled } = props
  const { tone: wanted = 'primary' } = props
  const tone = outlined && wanted === 'primary' ? 'outline' : wanted
  // A submit button needs no rest after a press: the form must be filled first, and Enter in a field presses it too.
  const acts = type === 'button' && busy !== undefined
  const isResting = useStepRest(acts, busy, label)
  const off = disabled || (type === 'button' && !onPress && !props.href)
  const look = cx(
    'relative inline-flex max-w-[min(100%,28rem)] shrink-0 items-center justify-center gap-2 rounded-field text-center font-bold transition select-none print:hidden',
    small ? 'min-h-11 px-3.5 py-1 text-sm pointer-fine:min-h-10' : 'min-h-12 px-5 py-2',
    tone === 'danger' && outlined ? outlinedDanger : tones[tone],
    off && !busy && 'opacity-45 saturate-50',
    wide && 'w-full',
    className,
  )
  const content = (
    <span className="relative inline-flex min-w-0 items-center gap-2">
      {busy && <Spinner className={Icon ? 'size-[1.3em] shrink-0' : 'absolute end-full me-0.5 size-3'} />}
      {Icon && !busy && <Icon aria-hidden className="size-[1.3em] shrink-0" />}
      {isolate(label)}
    </span>
  )
  if (props.href && !off && !busy) {
    return (
      <AppLink href={props.href} aria-label={props['aria-label']} className={look}>
        {content}
      </AppLink>
    )
  }
  return (
    <button
      type={type}
      disabled={off}
      // biome-ignore lint/a11y/noAutofocus: a dialog is opened to be answered
      autoFocus={props.autoFocus}
      aria-busy={busy || undefined}
      aria-disabled={busy || isResting || undefined}
      aria-label={props['aria-label']}
      onClick={event => {
        if (busy || (acts && isStrayPress(event))) event.preventDefault()
        else onPress?.(event)
      }}
      className={look}
    >
      {content}
    </button>
  )
}

interface IconButtonProps {
  icon: Icon
  /** Its accessible name, and the hint shown under a resting mouse. */
  label: string
  onPress?: (event: MouseEvent<HTMLButtonElement>) => void
  busy?: boolean
  className?: string
  pressed?: boolean
  /** In place of `onPress`, where the press opens a page. */
  href?: Address
  small?: boolean
}

export function AppIconButton({ icon: Icon, label, onPress, busy, className, pressed, href, small }: IconButtonProps) {
  const look = cx(
    'relative inline-grid shrink-0 place-items-center rounded-full transition hover:bg-veil active:bg-veil disabled:opacity-40 print:hidden',
    small ? 'size-11 pointer-fine:size-10' : 'size-12',
    className,
  )
  if (href) {
    return (
      <AppLink href={href} aria-label={label} title={label} className={look}>
        <Icon aria-hidden className="size-6" />
      </AppLink>
    )
  }
  return (
    <button
      type="button"
      aria-label={label}
      aria-pressed={pressed}
      aria-busy={busy || undefined}
      aria-disabled={busy || undefined}
      title={label}
      disabled={!onPress}
      onClick={event => !busy && onPress?.(event)}
      className={look}
    >
      {busy ? <Spinner className="size-6" /> : <Icon aria-hidden className="size-6" />}
    </button>
  )
}
