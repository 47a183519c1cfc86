import type { ReactNode } from 'react'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import ExpandMoreIcon from '~icons/material-symbols/expand-more-rounded'

interface AppExpanderProps {
  title: ReactNode
  subtitle?: ReactNode
  icon?: Icon
  /** Open from the start. */
  open?: boolean
  onToggle?: (open: boolean) => void
  children: ReactNode
}

export function AppExpander({ title, subtitle, icon: Icon, open, onToggle, children }: AppExpanderProps) {
  return (
    <details
      open={open}
      onToggle={event => onToggle?.(event.currentTarget.open)}
      className="group rounded-card border border-line bg-surface shadow-card"
    >
      <summary className="flex min-h-14 list-none items-center gap-3 rounded-card px-4 py-3 [&::-webkit-details-marker]:hidden">
        {Icon && <Icon aria-hidden className="size-6 shrink-0 text-primary" />}
        <span className="min-w-0 flex-1">
          <span className="block font-bold">{isolate(title)}</span>
          {subtitle && <span className="block text-sm text-muted">{isolate(subtitle)}</span>}
        </span>
        <ExpandMoreIcon aria-hidden className="size-6 shrink-0 text-muted transition-transform group-open:rotate-180" />
      </summary>
      <div className="px-4 pb-4">{children}</div>
    </details>
  )
}
