import type { ReactNode } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'

interface SectionTitleProps {
  title: ReactNode
  subtitle?: ReactNode
  icon?: Icon
  /** A text button at the end of the row. */
  actionLabel?: string
  onAction?: () => void
  trailing?: ReactNode
}

export function SectionTitle({ title, subtitle, icon, actionLabel, onAction, trailing }: SectionTitleProps) {
  return (
    <div className="flex min-h-12 items-center gap-3">
      {icon && <AppIconContainer icon={icon} tone="primary" size="size-10" />}
      <div className="min-w-0 flex-1">
        <h2 className="line-clamp-2 text-lg leading-snug font-bold">{title}</h2>
        {subtitle && <p className="line-clamp-3 text-sm text-muted">{subtitle}</p>}
      </div>
      {actionLabel?.trim() && <AppButton small tone="ghost" label={actionLabel} onPress={onAction} />}
      {trailing}
    </div>
  )
}
