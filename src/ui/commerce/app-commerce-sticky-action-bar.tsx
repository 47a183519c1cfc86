import type { ReactNode } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import type { Icon } from '@/ui/icon'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'

interface AppCommerceStickyActionBarProps {
  label: string
  onPress?: () => void
  icon?: Icon
  busy?: boolean
  /** The chat button; without a label there is none. */
  secondaryLabel?: string
  onSecondary?: () => void
  /** The price, for one. */
  summary?: ReactNode
}

/** Stays at the foot of the screen, above the app's own bar, while the page scrolls under it. */
export function AppCommerceStickyActionBar(props: AppCommerceStickyActionBarProps) {
  const { label, onPress, icon, busy, secondaryLabel, onSecondary, summary } = props
  return (
    <div className="sticky bottom-[calc(var(--bottom-bar,0px)+0.75rem)] z-10 flex flex-col gap-3 rounded-card border border-line bg-surface p-3 shadow-float sm:flex-row sm:items-center">
      {summary && <div className="min-w-0 flex-1 px-1">{summary}</div>}
      <div className="flex flex-1 gap-3">
        <AppButton label={label} icon={icon} onPress={onPress} busy={busy} className="flex-2 px-3" />
        {secondaryLabel?.trim() && (
          <AppButton outlined label={secondaryLabel} icon={ChatIcon} onPress={onSecondary} className="flex-1 px-3" />
        )}
      </div>
    </div>
  )
}
