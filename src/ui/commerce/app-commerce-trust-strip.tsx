import { AppCard } from '@/ui/cards/app-card'
import { type AppCardStatusTone, AppIconContainer } from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'

export interface AppCommerceTrustItem {
  icon: Icon
  title: string
  caption: string
  tone?: AppCardStatusTone
}

export function AppCommerceTrustStrip({ items }: { items: readonly AppCommerceTrustItem[] }) {
  if (!items.length) return null
  return (
    <AppCard className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,13rem),1fr))] gap-4">
      {items.map(({ icon, title, caption, tone = 'primary' }) => (
        <div key={title + caption} className="flex items-center gap-3">
          <AppIconContainer icon={icon} tone={tone} />
          <div className="min-w-0">
            <div className="truncate font-bold">{title}</div>
            <div className="text-sm text-muted">{isolate(caption)}</div>
          </div>
        </div>
      ))}
    </AppCard>
  )
}
