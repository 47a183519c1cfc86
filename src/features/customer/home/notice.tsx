import type { Address } from '@/core/routes/address'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'

interface NoticeProps {
  title: string
  message: string
  actionLabel: string
  onAction?: () => void
  actionHref?: Address
}

/** In the place of a section that has nothing to show: why, and where to go on. */
export function Notice({ title, message, actionLabel, onAction, actionHref }: NoticeProps) {
  return (
    <AppCard className="flex flex-col items-start gap-2">
      <h3 className="font-bold">{title}</h3>
      <p className="text-sm text-muted">{message}</p>
      <AppButton small outlined label={actionLabel} onPress={onAction} href={actionHref} className="mt-1" />
    </AppCard>
  )
}
