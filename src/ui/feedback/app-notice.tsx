import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppLink } from '@/ui/buttons/app-link'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import InfoIcon from '~icons/material-symbols/info-outline-rounded'
import { Spinner } from './spinner'

export type AppNoticeTone = 'info' | 'success' | 'warning' | 'danger'

const tones: Record<AppNoticeTone, string> = {
  info: 'bg-info-soft text-info',
  success: 'bg-success-soft text-success',
  warning: 'bg-warning-soft text-warning',
  danger: 'bg-danger-soft text-danger',
}

const actionLook =
  'relative -my-3 ms-auto max-w-full -me-2 min-h-11 shrink-0 rounded-field px-2 font-bold underline underline-offset-4'

interface AppNoticeProps {
  children: ReactNode
  tone?: AppNoticeTone
  icon?: Icon
  actionLabel?: string
  onAction?: () => void
  /** In place of `onAction`, where the action opens a page. */
  actionHref?: Address
  busy?: boolean
  /** Read out when it appears. */
  live?: boolean
  className?: string
}

/** A hint, warning or error in the flow of the page. */
export function AppNotice(props: AppNoticeProps) {
  const { children, tone = 'info', icon: Icon = InfoIcon, actionLabel, onAction, busy, live, className } = props
  return (
    <div
      role={live ? 'status' : undefined}
      className={cx('flex flex-wrap items-start gap-3 rounded-field px-4 py-3 text-sm', tones[tone], className)}
    >
      <Icon aria-hidden className="size-5 shrink-0" />
      <div className="min-w-0 flex-[1_1_6rem] self-center">{isolate(children)}</div>
      {actionLabel && props.actionHref && (
        <AppLink href={props.actionHref} className={cx(actionLook, 'content-center')}>
          {actionLabel}
        </AppLink>
      )}
      {actionLabel && !props.actionHref && (
        <button type="button" onClick={() => !busy && onAction?.()} className={actionLook}>
          <span className={cx(busy && 'invisible')}>{actionLabel}</span>
          {busy && <Spinner className="absolute inset-0 m-auto" />}
        </button>
      )}
    </div>
  )
}
