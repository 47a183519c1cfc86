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

/** What a page offers at any time. It stands in the footer of the page's frame, which stays while the page scrolls. */
export function AppCommerceStickyActionBar(props: AppCommerceStickyActionBarProps) {
  const { label, onPress, icon, busy, secondaryLabel, onSecondary, summary } = props
  return (
    <div className="flex flex-col gap-3 sm:flex-row sm:items-center">
      {summary && <div className="min-w-0 flex-1">{summary}</div>}
      <div className="flex flex-1 gap-3">
        <AppButton label={label} icon={icon} onPress={onPress} busy={busy} className="flex-2 px-3" />
        {secondaryLabel?.trim() && (
          <AppButton outlined label={secondaryLabel} icon={ChatIcon} onPress={onSecondary} className="flex-1 px-3" />
        )}
      </div>
    </div>
  )
}
