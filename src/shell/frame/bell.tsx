import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import { useFrameBadges } from './frame-badges'

export function Bell() {
  const bell = useFrameBadges(badges => badges.bell)
  if (!bell) return null
  return (
    <AppCountBadge count={bell.unread}>
      <AppIconButton icon={BellIcon} label="الإشعارات" href={bell.href} />
    </AppCountBadge>
  )
}
