import { createStore } from 'zustand/vanilla'
import { UserFacingError } from '@/core/http/api-exception'
import { pushKeys } from '@/core/storage/push-keys'
import { within } from '@/core/time/within'
import { type KeyValueStore, keyValueStore } from '@/platform/key-value-store'
import {
  type AppNotificationPermissionStatus,
  AppNotificationService,
  appNotificationService,
} from '@/platform/notifications'
import { version } from '../../../../package.json'
import { type AppNotificationRepository, appNotificationRepository } from '../notification-repository'

export interface AppNotificationDeviceState {
  supported: boolean
  /** The server has this device's token for the signed-in person. */
  registered: boolean
  syncing: boolean
  permission: AppNotificationPermissionStatus
  deviceName: string | null
  error: string | null
}

type Service = Omit<AppNotificationService, 'on' | 'clearTray'>

export const isGranted = (permission: AppNotificationPermissionStatus) =>
  permission === 'authorized' || permission === 'provisional'

/** Keeps the server's registration of this device right for whoever is signed in. Its steps never throw. */
export class AppNotificationDeviceManager {
  readonly store = createStore<AppNotificationDeviceState>(() => ({
    supported: false,
    registered: false,
    syncing: false,
    permission: 'notDetermined',
    deviceName: null,
    error: null,
  }))
  /** A sync that is no longer this one was overtaken by a sign-out or by another person, and stores nothing. */
  private running: { userId: string; done?: Promise<void> } | undefined
  private clearing: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly repository: AppNotificationRepository,
    private readonly service: Service,
    private readonly values: KeyValueStore,
  ) {
    this.store.setState({ supported: service.supported, permission: service.permissionStatus() })
  }

  get state() {
    return this.store.getState()
  }

  async syncForAuthenticatedUser(id: string, { requestPermissionIfNeeded = true } = {}) {
    const userId = id.trim()
    if (!userId || !this.service.supported) return
    if (this.running?.userId === userId) return this.running.done

    const sync: NonNullable<typeof this.running> = { userId }
    const isCurrent = () => this.running === sync
    this.running = sync
    this.store.setState({ syncing: true, error: null })
    sync.done = this.sync(userId, requestPermissionIfNeeded, isCurrent)
      .catch(error => ({ error: UserFacingError.message(error) }))
      .then(outcome => {
        if (!isCurrent()) return
        this.running = undefined
        this.store.setState({ syncing: false, registered: false, ...outcome })
      })
    return sync.done
  }

  /** The person turns push on. */
  async requestPermissionAndRegister(userId: string) {
    const { clearing } = this
    // First of all: a browser shows its question only right after a press.
    const permission = await this.service.requestPermission()
    this.store.setState({ permission, error: null })
    await Promise.allSettled([this.values.set(pushKeys.prompted, true), this.values.remove(pushKeys.stoppedBy)])
    await this.running?.done
    const isSameSession = clearing === this.clearing
    if (isGranted(permission) && isSameSession) {
      await this.syncForAuthenticatedUser(userId, { requestPermissionIfNeeded: false })
    }
    return permission
  }

  /** The person has stopped this device at the server; the next return to the app must not register it again. */
  async stopFor(userId: string) {
    await this.clearLocalRegistration()
    await Promise.allSettled([
      this.values.remove(pushKeys.token, pushKeys.user),
      this.values.set(pushKeys.stoppedBy, userId),
    ])
  }

  /** At the end of a session. The stored token is left to the sign-out, which tells it to the server and removes it. */
  async clearLocalRegistration() {
    this.running = undefined
    this.store.setState({ registered: false, syncing: false, error: null })
    this.clearing = this.service.deleteToken()
    await this.clearing
  }

  private async sync(
    userId: string,
    mayPrompt: boolean,
    isCurrent: () => boolean,
  ): Promise<Partial<AppNotificationDeviceState>> {
    const { service, values } = this
    await this.clearing
    let permission = service.permissionStatus()
    if ((await values.get(pushKeys.stoppedBy)) === userId) return { permission }
    if (mayPrompt && permission === 'notDetermined' && !(await values.get(pushKeys.prompted))) {
      await values.set(pushKeys.prompted, true)
      permission = await service.requestPermission()
    }
    if (!isGranted(permission) || !isCurrent()) return { permission }

    // Firebase waits for ever when Google is out of reach.
    const token = await within(30_000, service.getToken()).catch(() => null)
    if (!token || token.trim().length < 20)
      return { permission, error: 'تعذر تفعيل الإشعارات على هذا الجهاز. حاول مرة أخرى.' }
    const deviceName = await readDeviceName()
    if (!isCurrent()) return {}
    const platform = AppNotificationService.platformCode
    await this.repository.registerDevice({ token, platform, deviceName, appVersion: version })
    if (!isCurrent()) return {}
    await Promise.all([values.set(pushKeys.token, token), values.set(pushKeys.user, userId)])
    return { registered: true, permission, deviceName }
  }
}

interface ClientHints {
  userAgentData?: { getHighEntropyValues(names: string[]): Promise<{ model?: string }> }
}

/** A browser names the phone's model at most, never its maker. */
async function readDeviceName() {
  const hints = (globalThis.navigator as ClientHints | undefined)?.userAgentData
  const device = await hints?.getHighEntropyValues(['model']).catch(() => null)
  return device?.model?.trim() || 'جهاز برنتوفا'
}

export const appNotificationDeviceManager = new AppNotificationDeviceManager(
  appNotificationRepository,
  appNotificationService,
  keyValueStore,
)
