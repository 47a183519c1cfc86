import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppButton } from '@/ui/buttons/app-button'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'

interface SectionTitleProps {
  title: ReactNode
  subtitle?: ReactNode
  icon?: Icon
  /** A text button at the end of the row. */
  actionLabel?: string
  actionHref?: Address
  trailing?: ReactNode
  /** Above a list: on a phone the subtitle takes one line, so that the first row is in sight. */
  low?: boolean
}

export function SectionTitle({ title, subtitle, icon, actionLabel, actionHref, trailing, low }: SectionTitleProps) {
  return (
    <div className="flex min-h-12 flex-wrap items-center gap-x-3">
      {icon && <AppIconContainer icon={icon} tone="primary" size="size-10" />}
      <div className="min-w-0 flex-[1_1_7rem]">
        <h2 className="line-clamp-2 text-lg leading-snug font-bold">{isolate(title)}</h2>
        {subtitle && (
          <p className={cx('line-clamp-3 text-sm text-muted', low && 'max-sm:line-clamp-1')}>{isolate(subtitle)}</p>
        )}
      </div>
      {actionLabel?.trim() && <AppButton small tone="ghost" label={actionLabel} href={actionHref} />}
      {trailing}
    </div>
  )
}
