import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'

export interface AppCardMetaProps {
  icon: Icon
  text: ReactNode
  /** A class such as "text-danger"; muted unless given. */
  colour?: string
}

export function AppCardMeta({ icon: Icon, text, colour = 'text-muted' }: AppCardMetaProps) {
  return (
    <span className={cx('inline-flex max-w-full min-w-0 items-center gap-1 text-sm', colour)}>
      <Icon aria-hidden className="size-4 shrink-0" />
      <span className="truncate">{isolate(text)}</span>
    </span>
  )
}

export function AppCardMetaList({ lines }: { lines?: readonly AppCardMetaProps[] }) {
  if (!lines?.length) return null
  return (
    <div className="flex flex-wrap gap-x-4 gap-y-1">
      {lines.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lines have no state
        <AppCardMeta key={index} {...line} />
      ))}
    </div>
  )
}

export type AppCardStatusTone = 'primary' | 'success' | 'warning' | 'error' | 'info' | 'neutral'

const statusTones: Record<AppCardStatusTone, string> = {
  primary: 'bg-primary-soft text-primary-ink',
  success: 'bg-success-soft text-success',
  warning: 'bg-warning-soft text-warning',
  error: 'bg-danger-soft text-danger',
  info: 'bg-info-soft text-info',
  neutral: 'bg-sunken text-muted',
}

export interface AppCardStatusProps {
  label: ReactNode
  icon?: Icon
  tone?: AppCardStatusTone
  /** Shown under a resting mouse. */
  title?: string
}

export function AppCardStatus({ label, icon: Icon, tone = 'neutral', title }: AppCardStatusProps) {
  return (
    <span
      title={title}
      className={cx(
        'inline-flex min-h-6.5 max-w-[min(100%,14rem)] shrink-0 items-center gap-1 rounded-full px-2.5 text-xs font-bold',
        statusTones[tone],
      )}
    >
      {Icon && <Icon aria-hidden className="size-4 shrink-0" />}
      <span className="truncate">{isolate(label)}</span>
    </span>
  )
}

export function AppCardStatusList({ items }: { items?: readonly AppCardStatusProps[] }) {
  if (!items?.length) return null
  return (
    <div className="flex flex-wrap gap-1.5">
      {items.map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the chips have no state
        <AppCardStatus key={index} {...item} />
      ))}
    </div>
  )
}

interface AppIconContainerProps {
  icon: Icon
  tone?: AppCardStatusTone | 'accent'
  /** A class such as "size-10". */
  size?: string
}

export function AppIconContainer({ icon: Icon, tone = 'accent', size = 'size-11' }: AppIconContainerProps) {
  const look = tone === 'accent' ? 'bg-accent-soft text-accent' : statusTones[tone]
  return (
    <span className={cx('grid shrink-0 place-items-center rounded-field', size, look)}>
      <Icon aria-hidden className="size-[55%]" />
    </span>
  )
}
