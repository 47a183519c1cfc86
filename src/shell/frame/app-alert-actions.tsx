import { counted } from '@/core/format/counted'
import { useAuth } from '@/data/auth/auth-controller'
import { chatsHome, notificationsHome } from '@/shell/alerts/alert-routes'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import ChatIcon from '~icons/material-symbols/chat-bubble-outline-rounded'
import UnreadChatIcon from '~icons/material-symbols/mark-chat-unread-outline-rounded'
import RingingIcon from '~icons/material-symbols/notifications-active-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import { useFrameBadges } from './frame-badges'

/** The bell and the conversations in the top bar. */
export function AppAlertActions() {
  const auth = useAuth(state => state)
  const { notificationCount, chatUnreadCount, urgentCount, newOrderCount, approvalCount } = useFrameBadges()
  const chats = chatsHome(auth)
  const waiting =
    (auth.canAccessAdminConsole &&
      approvalCount > 0 &&
      counted(approvalCount, 'طلب اعتماد يحتاج متابعة', 'طلبات اعتماد تحتاج متابعة')) ||
    (auth.isMerchant && newOrderCount > 0 && counted(newOrderCount, 'طلب جديد', 'طلبات جديدة'))
  return (
    <div role="group" aria-label="التنبيهات الذكية" className="flex shrink-0">
      <AppCountBadge count={notificationCount}>
        <AppIconButton
          icon={urgentCount ? RingingIcon : BellIcon}
          label={waiting ? `الإشعارات: ${waiting}` : 'الإشعارات'}
          href={notificationsHome(auth)}
        />
      </AppCountBadge>
      {chats && (
        <AppCountBadge count={chatUnreadCount} label="">
          <AppIconButton
            icon={chatUnreadCount ? UnreadChatIcon : ChatIcon}
            label={chatUnreadCount ? counted(chatUnreadCount, 'رسالة غير مقروءة', 'رسائل غير مقروءة') : 'المحادثات'}
            href={chats}
          />
        </AppCountBadge>
      )}
    </div>
  )
}
