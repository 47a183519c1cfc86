import { exactDateTimeAr, relativeTimeAr } from '@/core/time/time'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'
import ScheduleIcon from '~icons/material-symbols/schedule-outline-rounded'

interface AppRelativeTimeBadgeProps {
  time: Date | null
  now?: Date
  tone?: AppCardStatusTone
  icon?: Icon
}

export function AppRelativeTimeBadge({ time, now, tone, icon = ScheduleIcon }: AppRelativeTimeBadgeProps) {
  return <AppCardStatus icon={icon} tone={tone} label={relativeTimeAr(time, { now })} title={exactDateTimeAr(time)} />
}
