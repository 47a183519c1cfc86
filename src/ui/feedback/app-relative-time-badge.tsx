import { exactDateTimeAr, relativeTimeAr } from '@/core/time/time'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import ScheduleIcon from '~icons/material-symbols/schedule-outline-rounded'

interface AppRelativeTimeBadgeProps {
  time: Date | null
  now?: Date
  tone?: AppCardStatusTone
}

export function AppRelativeTimeBadge({ time, now, tone }: AppRelativeTimeBadgeProps) {
  return (
    <AppCardStatus
      icon={ScheduleIcon}
      tone={tone}
      label={relativeTimeAr(time, { now })}
      title={exactDateTimeAr(time)}
    />
  )
}
