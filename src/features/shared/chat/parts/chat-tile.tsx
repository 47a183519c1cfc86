import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, type AppCardStatusProps, AppIconContainer } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'

interface ChatTileProps {
  href: Address
  icon: Icon
  tone?: AppCardStatusProps['tone']
  title: string
  subtitle?: string
  time: string | null
  unread: number
  preview: string
  badges: readonly (AppCardStatusProps | false | '')[]
  menu?: ReactNode
}

/** One conversation of an inbox. */
export function ChatTile({ href, icon, tone, title, subtitle, time, unread, preview, badges, menu }: ChatTileProps) {
  return (
    <AppCard href={href} label={title} edge={unread ? 'primary' : undefined} padding="p-3" className="h-full">
      <div className="grid grid-cols-1 gap-2">
        <div className="-mt-1.5 flex items-center gap-1.5">
          <AppCountBadge count={unread} label="رسائل غير مقروءة">
            <span className="flex pe-2 py-1.5">
              <AppIconContainer icon={icon} tone={tone} size="size-10" />
            </span>
          </AppCountBadge>
          <div className="min-w-0 flex-1">
            <p className="leading-snug font-bold">{isolate(title)}</p>
            {subtitle && <p className="truncate text-xs text-muted">{isolate(subtitle)}</p>}
          </div>
          {time && <bdi className={cx('text-xs', unread ? 'font-bold text-primary-ink' : 'text-muted')}>{time}</bdi>}
          {menu}
        </div>
        <p className={cx('line-clamp-2 text-sm [overflow-wrap:anywhere]', unread ? 'font-bold' : 'text-muted')}>
          {isolate(preview)}
        </p>
        <AppCardStatusList items={badges.filter(badge => !!badge)} />
      </div>
    </AppCard>
  )
}
