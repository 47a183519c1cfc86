import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { cx } from '@/ui/cx'
import { Spinner } from '@/ui/feedback/spinner'
import type { AppCardStatusTone } from './app-card-details'
import { Pressable } from './pressable'

export type AppCardTone = 'standard' | 'elevated' | 'accent' | 'success' | 'warning' | 'danger' | 'dark'

const tones: Record<AppCardTone, string> = {
  standard: 'bg-surface shadow-card',
  elevated: 'bg-raised shadow-raised',
  accent: 'bg-accent-soft/50',
  success: 'bg-success-soft/50',
  warning: 'bg-warning-soft/50',
  danger: 'bg-danger-soft/50',
  dark: 'bg-dark-card text-ink',
}

const toneEdges: Record<AppCardTone, string> = {
  standard: 'border-line',
  elevated: 'border-transparent',
  accent: 'border-accent/15',
  success: 'border-success/20',
  warning: 'border-warning/25',
  danger: 'border-danger/20',
  dark: 'border-transparent',
}

const edges: Record<AppCardStatusTone, string> = {
  primary: 'border-primary/50',
  success: 'border-success/50',
  warning: 'border-warning/50',
  error: 'border-danger/50',
  info: 'border-info/50',
  neutral: 'border-line',
}

interface AppCardProps {
  children: ReactNode
  tone?: AppCardTone
  /** Colours the border by a status, whatever the tone. */
  edge?: AppCardStatusTone
  /** Makes the whole card pressable; controls inside keep presses of their own. */
  onPress?: () => void
  /** In place of `onPress`, where the press opens a page. */
  href?: Address
  selected?: boolean
  /** Dims what it holds and takes no presses. */
  busy?: boolean
  /** What the card is called, above all when it can be pressed. */
  label?: string
  /** Spacing inside, a class such as "p-3"; "p-4" unless given. */
  padding?: string
  className?: string
}

export function AppCard(props: AppCardProps) {
  const { children, tone = 'standard', edge, onPress, href, selected, busy, label, padding = 'p-4', className } = props
  const border = edge ? edges[edge] : toneEdges[tone]
  return (
    <Pressable
      onPress={onPress && (() => !busy && onPress())}
      href={busy ? undefined : href}
      label={label}
      selected={selected}
      aria-busy={busy || undefined}
      data-theme={tone === 'dark' ? 'dark' : undefined}
      className={cx(
        'min-w-0 rounded-card border',
        tones[tone],
        selected ? 'border-primary outline-2 -outline-offset-1 outline-primary' : border,
        (onPress || href) && 'transition hover:shadow-raised has-[>:is(a,button):active]:scale-[0.99]',
        busy && '*:opacity-58',
        padding,
        className,
      )}
    >
      {children}
      {busy && (
        <div className="absolute inset-0 grid place-items-center text-primary opacity-100!">
          <Spinner className="size-7" />
        </div>
      )}
    </Pressable>
  )
}
