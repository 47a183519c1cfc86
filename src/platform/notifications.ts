export type AppNotificationPermissionStatus = 'authorized' | 'provisional' | 'denied' | 'notDetermined' | 'unsupported'

/** What the service worker tells an open page. */
export type PushNews = 'push-received' | 'push-opened'

const project = {
  projectId: import.meta.env.PUSH_PROJECT_ID,
  apiKey: import.meta.env.PUSH_API_KEY,
  messagingSenderId: import.meta.env.PUSH_SENDER_ID,
  appId: import.meta.env.PUSH_APP_ID,
}

const statuses = { granted: 'authorized', denied: 'denied', default: 'notDetermined' } as const
const warn = (what: string, error: unknown) => console.warn(`[Brintova][Notifications] ${what}: `, error)

/** The device's side of push. Firebase only gives the token; our service worker shows messages and takes taps. */
export class AppNotificationService {
  static readonly platformCode = 'ANDROID'

  /** The build has the push project's settings, and the browser can receive push. */
  readonly supported: boolean =
    Object.values(project).every(Boolean) && 'PushManager' in globalThis && 'Notification' in globalThis

  permissionStatus(): AppNotificationPermissionStatus {
    return this.supported ? statuses[Notification.permission] : 'unsupported'
  }

  async requestPermission(): Promise<AppNotificationPermissionStatus> {
    if (!this.supported) return 'unsupported'
    try {
      return statuses[await Notification.requestPermission()]
    } catch (error) {
      warn('Permission request failed', error)
      return 'denied'
    }
  }

  /** The address under which the server reaches this device. Firebase renews it here when it has run out. */
  async getToken(): Promise<string | null> {
    if (!this.supported) return null
    try {
      return await fetchToken()
    } catch (error) {
      warn('Token unavailable', error)
      return null
    }
  }

  /** Takes this app's notifications out of the tray, but for those whose payload `stays`. */
  async clearTray(stays = (_payload: string) => false) {
    const registration = await globalThis.navigator?.serviceWorker?.getRegistration()
    for (const shown of (await registration?.getNotifications()) ?? []) if (!stays(String(shown.data))) shown.close()
    return registration
  }

  /** Ends the browser's subscription, and with it the token, and empties the tray. */
  async deleteToken() {
    try {
      const registration = await this.clearTray()
      if (!registration) return
      await (await registration.pushManager.getSubscription())?.unsubscribe()
    } catch (error) {
      warn('Delete token skipped', error)
    }
  }

  on(news: PushNews, listener: () => void) {
    const worker = globalThis.navigator?.serviceWorker
    const hear = (event: MessageEvent) => event.data?.type === news && listener()
    worker?.addEventListener('message', hear)
    worker?.startMessages()
    return () => worker?.removeEventListener('message', hear)
  }
}

async function fetchToken() {
  const [{ initializeApp }, { getMessaging, getToken }, serviceWorkerRegistration] = await Promise.all([
    import('@firebase/app'),
    import('@firebase/messaging'),
    navigator.serviceWorker.ready,
  ])
  const vapidKey = import.meta.env.PUSH_VAPID_KEY || undefined
  return getToken(getMessaging(initializeApp(project)), { serviceWorkerRegistration, vapidKey })
}

export const appNotificationService = new AppNotificationService()
