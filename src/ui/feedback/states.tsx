import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { tr } from '@/core/texts/texts'
import { AppButton } from '@/ui/buttons/app-button'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import CloudOffIcon from '~icons/material-symbols/cloud-off-outline-rounded'
import InboxIcon from '~icons/material-symbols/inbox-outline-rounded'
import RefreshIcon from '~icons/material-symbols/refresh-rounded'
import { Spinner } from './spinner'

interface StateBlockProps {
  icon: Icon
  title: string
  message?: ReactNode
  children?: ReactNode
  role?: 'alert'
}

function StateBlock({ icon: Icon, title, message, children, role }: StateBlockProps) {
  return (
    <div
      role={role}
      data-empty={role ? undefined : true}
      className="mx-auto flex max-w-md animate-enter flex-col items-center gap-3 px-4 py-12 text-center"
    >
      <span className="grid size-20 place-items-center rounded-full bg-sunken text-muted">
        <Icon aria-hidden className="size-10" />
      </span>
      <h2 className="text-lg font-bold">{isolate(title)}</h2>
      {message && <div className="max-w-full text-muted">{isolate(message)}</div>}
      {children && <div className="mt-2 flex max-w-full flex-wrap justify-center gap-3">{children}</div>}
    </div>
  )
}

interface AppEmptyStateProps {
  title: string
  message?: ReactNode
  icon?: Icon
  actionLabel?: string
  onAction?: () => void
  /** In place of `onAction`, where the action opens a page. */
  actionHref?: Address
}

export function AppEmptyState({
  title,
  message,
  icon = InboxIcon,
  actionLabel,
  onAction,
  actionHref,
}: AppEmptyStateProps) {
  return (
    <StateBlock icon={icon} title={title} message={message}>
      {actionLabel && (onAction || actionHref) && (
        <AppButton label={actionLabel} onPress={onAction} href={actionHref} />
      )}
    </StateBlock>
  )
}

interface AppErrorStateProps {
  message: ReactNode
  onRetry?: () => void
  retrying?: boolean
  title?: string
}

export function AppErrorState({
  message,
  onRetry,
  retrying,
  title = tr('common.error.unexpected'),
}: AppErrorStateProps) {
  return (
    <StateBlock icon={CloudOffIcon} title={title} message={message} role="alert">
      {onRetry && <AppButton label={tr('common.retry')} icon={RefreshIcon} onPress={onRetry} busy={retrying} />}
    </StateBlock>
  )
}

export function AppLoadingState({ text = 'جاري التحميل...' }: { text?: string }) {
  return (
    <div role="status" className="flex flex-col items-center gap-4 px-4 py-16 text-muted">
      <Spinner className="size-9 text-primary" />
      {text}
    </div>
  )
}
