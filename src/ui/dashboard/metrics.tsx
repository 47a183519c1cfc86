import { Children, type ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppCard } from '@/ui/cards/app-card'
import { type AppCardStatusTone, AppIconContainer } from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'

interface DashboardMetricCardProps {
  label: string
  value: ReactNode
  icon: Icon
  tone?: AppCardStatusTone
  /** A line on what the figure means. */
  note?: ReactNode
  href?: Address
}

export function DashboardMetricCard({ label, value, icon, tone = 'primary', note, href }: DashboardMetricCardProps) {
  return (
    <AppCard label={label} href={href} padding="p-3" className="flex flex-col gap-0.5">
      {/* As high as two lines of a label, so that the figures of a row stand level. */}
      <div className="flex min-h-9 items-center gap-2">
        <AppIconContainer icon={icon} tone={tone} size="size-8" />
        <div className="line-clamp-2 min-w-0 text-sm leading-tight text-muted">{isolate(label)}</div>
      </div>
      <div className="text-xl leading-snug font-bold [overflow-wrap:anywhere]">{isolate(value)}</div>
      {note && <div className="line-clamp-2 text-sm text-muted">{isolate(note)}</div>}
    </AppCard>
  )
}

interface EnterpriseResponsiveGridProps {
  /** How narrow a tile may get, in pixels; two fit a phone unless a larger one is given. */
  tile?: number
  children: ReactNode
}

/**
 * Equal tiles, as many in a row as fit, five at most; six stand in threes and eight in fours. On a phone an odd last
 * one fills its row.
 */
export function EnterpriseResponsiveGrid({ tile = 150, children }: EnterpriseResponsiveGridProps) {
  const count = Children.toArray(children).length
  const most = count > 5 ? Math.ceil(count / Math.ceil(count / 5)) : 5
  return (
    <div
      className="grid gap-3 max-[30rem]:*:last:odd:col-span-full"
      style={{
        gridTemplateColumns: `repeat(auto-fit, minmax(max(min(${tile / 16}rem, 100%), ${100 / most}% - 1rem), 1fr))`,
      }}
    >
      {children}
    </div>
  )
}
