import type { ReactNode } from 'react'
import { AppCard } from '@/ui/cards/app-card'
import { type AppCardStatusTone, AppIconContainer } from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'

interface DashboardMetricCardProps {
  label: string
  value: ReactNode
  icon: Icon
  tone?: AppCardStatusTone
  /** A line on what the figure means. */
  note?: ReactNode
  onPress?: () => void
}

export function DashboardMetricCard({ label, value, icon, tone = 'primary', note, onPress }: DashboardMetricCardProps) {
  return (
    <AppCard label={label} onPress={onPress} className="flex flex-col gap-2">
      <div className="flex items-center gap-2">
        <AppIconContainer icon={icon} tone={tone} size="size-9" />
        <div className="line-clamp-2 min-w-0 text-sm leading-snug text-muted">{label}</div>
      </div>
      <div className="text-2xl leading-tight font-bold [overflow-wrap:anywhere]">
        <bdi>{value}</bdi>
      </div>
      {note && <div className="line-clamp-2 text-sm text-muted">{note}</div>}
    </AppCard>
  )
}

interface EnterpriseResponsiveGridProps {
  /** How narrow a tile may get, in pixels; two fit a phone at 150. */
  tile?: number
  children: ReactNode
}

/** Equal tiles, as many in a row as fit, five at most. */
export function EnterpriseResponsiveGrid({ tile = 240, children }: EnterpriseResponsiveGridProps) {
  return (
    <div
      className="grid gap-3 sm:gap-4"
      style={{ gridTemplateColumns: `repeat(auto-fill, minmax(max(min(${tile}px, 100%), 20% - 1rem), 1fr))` }}
    >
      {children}
    </div>
  )
}
