import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { type SecureStorageService, secureStorageService } from '@/core/storage/secure-storage-service'
import { UserModel } from './user-model'

export interface SessionTokens {
  accessToken: string | null
  refreshToken: string | null
  /** Under which the server sends push messages to this device. */
  pushToken?: string
}

/** The session as this device keeps it: a signed-in person, a guest, or nobody. */
export class SessionStore {
  constructor(
    private readonly secure: SecureStorageService,
    private readonly local: LocalStorageService,
  ) {}

  get mark() {
    return this.secure.mark
  }

  /** False too while tokens are left of a sign-out that was cut short. */
  async isAuthenticated(fresh = false) {
    const [token, user] = await Promise.all([this.secure.getAccessToken(fresh), this.local.getAuthenticatedUserCache()])
    return Boolean(token) && !this.mark.hasEnded(user?.session_name)
  }

  async isGuest() {
    const { local } = this
    const parts = await Promise.all([local.isGuestMode(), local.getGuestToken(), local.getGuestSessionId()])
    return parts.every(Boolean)
  }

  async cachedUser(): Promise<UserModel | null> {
    const stored = await this.local.getAuthenticatedUserCache()
    const user = stored && UserModel.fromJson(stored)
    return user?.id.trim() ? user : null
  }

  /** A person's session takes the place of whatever was there. A guest's cart and place become theirs. */
  open(accessToken: string, refreshToken: string, user: UserModel | null) {
    return this.mark.replace(async () => {
      if (await this.secure.getAccessToken(true)) await this.local.clearSessionData()
      // A refresh token left by somebody else would one day renew this session into theirs.
      await this.secure.clearTokens()
      await this.secure.saveAccessToken(accessToken)
      if (refreshToken) await this.secure.saveRefreshToken(refreshToken)
      await this.local.clearGuestSession()
      if (user) await this.store(user)
    })
  }

  /** Keeps what the server said of the person, unless the session that asked has ended. */
  remember(user: UserModel, isSameSession: () => boolean) {
    return this.mark.exclusively(async () => {
      if (isSameSession()) await this.store(user)
    })
  }

  startGuest(token: string, id: string) {
    return this.mark.replace(async () => {
      await this.secure.clearTokens()
      await this.secure.keepOrdersOf('')
      await this.local.setGuestToken(token)
      await this.local.setGuestSessionId(id)
      await this.local.setGuestMode()
    })
  }

  /** Leaves nothing but the device's own identity, by which the server may know it again. Gives the tokens it held. */
  clear(): Promise<SessionTokens> {
    const { secure } = this
    return this.mark.replace(async () => {
      const tokens = Promise.all([secure.getAccessToken(true), secure.getRefreshToken()])
      const [accessToken = null, refreshToken = null] = await tokens.catch(() => [])
      const pushToken = await this.local.getPushToken().catch(() => '')
      await secure.clearTokens()
      await secure.keepOrdersOf('')
      await this.local.clearSessionData()
      return { accessToken, refreshToken, ...(pushToken && { pushToken }) }
    })
  }

  /**
   * Removes what a sign-out that was cut short left behind. No session ends by this, so other tabs carry on. Runs while
   * no tab signs in or out.
   */
  async sweep() {
    if ((await this.isAuthenticated(true)) || (await this.isGuest())) return
    await this.secure.clearTokens()
    if (!this.mark.isExpired) await this.secure.keepOrdersOf('')
    await this.local.clearSessionData()
  }

  /** An unfinished provider registration holds an identity photograph, and an order an address: not for whoever signs in next. */
  async dropWorkOfOthers({ id }: UserModel, isOwnPhone: (phone: string) => boolean) {
    await this.secure.keepOrdersOf(id)
    await this.local.dropUnfinishedRegistration(phone => !isOwnPhone(phone))
  }

  private async store(user: UserModel) {
    await this.local.setProfileName(user.displayName)
    await this.local.setLocaleCode(user.locale)
    await this.local.setAuthenticatedUserCache({ ...user.toJson(), session_name: this.mark.name })
  }
}

export const sessionStore = new SessionStore(secureStorageService, localStorageService)
