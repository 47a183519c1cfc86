import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import { AppCard, type AppCardTone } from './app-card'
import type { AppCardStatusTone } from './app-card-details'

interface AppPanelProps {
  title: string
  subtitle?: ReactNode
  icon?: Icon
  /** At the end of the title's row: a count, a status, a small button. */
  trailing?: ReactNode
  tone?: AppCardTone
  edge?: AppCardStatusTone
  /** Puts the children one under the other with a gap, as the fields of a form. */
  stack?: boolean
  /** The heading's id, for a page that scrolls to this panel. */
  id?: string
  className?: string
  children: ReactNode
}

/** A titled part of a page. */
export function AppPanel({ title, subtitle, icon: Icon, trailing, stack, id, children, ...card }: AppPanelProps) {
  return (
    <AppCard label={title} {...card}>
      <div className={cx('flex min-h-8 flex-wrap items-center gap-x-3 gap-y-1', stack ? 'mb-3' : 'mb-1')}>
        {Icon && (
          <Icon
            aria-hidden
            className={cx('size-6 shrink-0', card.tone === 'danger' ? 'text-danger' : 'text-primary-ink')}
          />
        )}
        <div className="min-w-0 flex-[1_1_8rem]">
          <h2 id={id} className="text-lg leading-snug font-bold">
            {isolate(title)}
          </h2>
          {subtitle && <p className="text-sm text-muted">{isolate(subtitle)}</p>}
        </div>
        {trailing}
      </div>
      {stack ? <div className="grid gap-4">{children}</div> : children}
    </AppCard>
  )
}
