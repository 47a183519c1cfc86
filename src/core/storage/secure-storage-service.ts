import { type SecureStore, secureStore } from '@/platform/secure-store'
import { type MarkShelf, SessionMark } from './session-mark'
import { withSpareMemory } from './spare-memory'

const accessToken = 'access_token'
const refreshToken = 'refresh_token'
/** An order whose answer never came, with its address and note. */
export const orderAttemptKey = 'order_attempt'
/** The transfers of the last orders, whose proofs may still be owed. */
export const orderTransfersKey = 'order_transfers'
const fingerprint = 'device_fingerprint'
const deviceToken = 'trusted_device_token'
const devicePhone = 'trusted_device_phone'

/** The tokens of the session, and what identifies this device to the server and outlives every session. */
export class SecureStorageService {
  readonly mark: SessionMark

  constructor(
    private readonly store: SecureStore,
    shelf?: MarkShelf,
  ) {
    this.mark = new SessionMark(shelf)
  }

  getAccessToken = (fresh = false) => this.store.get(accessToken, fresh)
  saveAccessToken = (token: string) => this.store.set(accessToken, token)
  // It serves only once, and another tab may have used it a moment ago.
  getRefreshToken = () => this.store.get(refreshToken, true)
  saveRefreshToken = (token: string) => this.store.set(refreshToken, token)
  clearTokens = () => this.store.remove(accessToken, refreshToken)

  /** What the last orders still need stays for this person only, who may sign in again after the server ended a session. */
  async keepOrdersOf(personId: string) {
    for (const key of [orderAttemptKey, orderTransfersKey]) {
      const kept = JSON.parse((await this.store.get(key, true)) ?? '{}')
      if (!personId || kept.personId !== personId) await this.store.remove(key)
    }
  }

  getDeviceFingerprint = () => this.store.get(fingerprint, true)
  saveDeviceFingerprint = (value: string) => this.store.set(fingerprint, value)
  getTrustedDeviceToken = () => this.store.get(deviceToken)
  getTrustedDevicePhone = () => this.store.get(devicePhone)

  /** Without a phone the one the device is known by stays. */
  async saveTrustedDeviceToken(token: string, { phone = '' }: { phone?: string } = {}) {
    await this.store.set(deviceToken, token)
    if (phone.trim()) await this.store.set(devicePhone, phone.trim())
  }
}

export const secureStorageService = new SecureStorageService(withSpareMemory(secureStore), {
  getItem: key => localStorage.getItem(key),
  setItem: (key, value) => localStorage.setItem(key, value),
})
