import { toText } from '@/core/read/read'
import { go } from '@/core/routes/go'
import { pushKeys } from '@/core/storage/push-keys'
import { authController } from '@/data/auth/auth-controller'
import { appNotificationsInbox } from '@/data/notifications/inbox'
import { appNotificationDeviceManager } from '@/data/notifications/push/device-manager'
import { AppNotificationEnvelope } from '@/data/notifications/push/notification-envelope'
import { afterWrite } from '@/data/query/query-client'
import { keyValueStore } from '@/platform/key-value-store'
import { appLifecycle } from '@/platform/lifecycle'
import { appNotificationService } from '@/platform/notifications'
import { AppNotificationRouteResolver } from '@/shell/alerts/notification-route-resolver'

/**
 * Push for one signed-in person: registers the device, and opens the page of a tapped notification. The service worker
 * stores every tap, so one that came while the app was closed or nobody was signed in is found here too.
 */
export class AppNotificationCoordinator {
  private readonly stops: (() => void)[]

  constructor(private readonly userId: string) {
    const sync = (requestPermissionIfNeeded: boolean) =>
      appNotificationDeviceManager.syncForAuthenticatedUser(userId, { requestPermissionIfNeeded })
    this.stops = [
      appNotificationService.on('push-received', () => afterWrite([['notifications'], ['chats']])),
      appNotificationService.on('push-opened', () => this.openPendingTap()),
      appLifecycle.onResume(() => {
        void this.openPendingTap()
        void sync(false)
      }),
    ]
    // The last person's session may have ended while the app was closed, with their news still on show.
    void appNotificationService.clearTray(payload => ownerOf(payload) === userId).catch(() => {})
    void this.openPendingTap()
    void sync(true)
  }

  dispose() {
    for (const stop of this.stops) stop()
    void appNotificationDeviceManager.clearLocalRegistration()
  }

  private async openPendingTap() {
    const envelope = await takePendingTap()
    const auth = authController.state
    if (envelope?.userId !== this.userId || auth.user?.id !== this.userId) return
    // What is kept of that page is older than the news.
    afterWrite()
    go(AppNotificationRouteResolver.resolve(envelope, auth))
    await appNotificationsInbox.markRead({ id: envelope.notificationId, isRead: false }).catch(() => {})
  }
}

/** Read and removed in one step, so that of several tabs one opens it. */
async function takePendingTap() {
  let payload = ''
  const take = (stored: unknown) => {
    payload = toText(stored).trim()
    return undefined
  }
  await keyValueStore.change(pushKeys.pendingTap, take).catch(() => {})
  return payload ? envelopeOf(payload) : null
}

const ownerOf = (payload: string) => envelopeOf(payload)?.userId

function envelopeOf(payload: string) {
  try {
    return AppNotificationEnvelope.decode(payload)
  } catch (error) {
    console.warn('[Brintova][Notifications] Invalid tap payload: ', error)
    return null
  }
}
