// Runs in the service worker, also while the app is closed.
import { toMap, toText } from '@/core/read/read'
import { pushKeys } from '@/core/storage/push-keys'
import { AppNotificationEnvelope } from '@/data/notifications/push/notification-envelope'
import { keyValueStore } from '@/platform/key-value-store'
import type { PushNews } from '@/platform/notifications'
import { worker } from '../offline/worker-scope'

const appWindows = () => worker.clients.matchAll({ type: 'window', includeUncontrolled: true })
const news = (type: PushNews) => ({ type })

export async function showPush(message: PushMessage | null) {
  // The server may not have heard of a sign-out yet, and the phone may be in other hands by now.
  const userId = toText(await keyValueStore.get(pushKeys.user))
  if (!message || !userId) return
  const envelope = AppNotificationEnvelope.fromRemoteMessage(toMap(message.json()), { userId })
  for (const window of await appWindows()) window.postMessage(news('push-received'))

  const [title, body] = [envelope.title?.trim(), envelope.body?.trim()]
  if (!title && !body) return
  await worker.registration.showNotification(title || 'برنتوفا', {
    body,
    // A message that is sent again replaces the one on show, without a second sound.
    tag: envelope.notificationId || envelope.messageId || undefined,
    data: envelope.encode(),
    icon: '/icon-192.png',
    lang: 'ar',
    dir: 'rtl',
    requireInteraction: envelope.priority === 'CRITICAL',
  })
}

/** Only the page knows who is signed in and what they may open, so the tap is stored for it. */
export async function openTap(notification: Notification) {
  notification.close()
  await keyValueStore.set(pushKeys.pendingTap, String(notification.data ?? ''))
  const [window] = await appWindows()
  if (!window) return worker.clients.openWindow('/?tapped')
  window.postMessage(news('push-opened'))
  await window.focus().catch(() => {})
}

interface PushMessage {
  json(): unknown
}
