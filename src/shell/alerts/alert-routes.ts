import type { AuthState } from '@/data/auth/auth-state'
import { isOpenTo } from '@/shell/navigation/redirect'
import type { PlainPagePath } from '@/shell/navigation/routes'

const firstOpen = (auth: AuthState, pages: PlainPagePath[]) => pages.find(page => isOpenTo(auth, page))

/** The inbox of the person's console. Whoever has none, or is refused it, has the one that is open to everybody. */
export const notificationsHome = (auth: AuthState) =>
  firstOpen(auth, ['/admin/notifications', '/workshop/notifications', '/merchant/notifications']) ??
  '/customer/notifications'

/** The person's conversations, if they have any. */
export const chatsHome = (auth: AuthState) =>
  firstOpen(auth, ['/workshop/chats', '/driver/chat', '/merchant/customer-chats', '/customer/chat'])
