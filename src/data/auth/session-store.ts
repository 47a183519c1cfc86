import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { type SecureStorageService, secureStorageService } from '@/core/storage/secure-storage-service'
import { UserModel } from './user-model'

/** The session as this device keeps it: a signed-in person, a guest, or nobody. */
export class SessionStore {
  constructor(
    private readonly secure: SecureStorageService,
    private readonly local: LocalStorageService,
  ) {}

  async isAuthenticated() {
    return Boolean(await this.secure.getAccessToken())
  }

  async isGuest() {
    const { local } = this
    const parts = await Promise.all([local.isGuestMode(), local.getGuestToken(), local.getGuestSessionId()])
    return parts.every(Boolean)
  }

  async tokens() {
    const [accessToken, refreshToken] = await Promise.all([this.secure.getAccessToken(), this.secure.getRefreshToken()])
    return { accessToken, refreshToken }
  }

  async cachedUser(): Promise<UserModel | null> {
    const stored = await this.local.getAuthenticatedUserCache()
    const user = stored && UserModel.fromJson(stored)
    return user?.id.trim() ? user : null
  }

  /** A person's session takes the place of whatever was there. */
  async open(accessToken: string, refreshToken: string) {
    // A refresh token left by somebody else would one day renew this session into theirs.
    await this.secure.clearTokens()
    await this.secure.saveAccessToken(accessToken)
    if (refreshToken) await this.secure.saveRefreshToken(refreshToken)
    await this.local.clearGuestSession()
  }

  async remember(user: UserModel) {
    await this.local.setProfileName(user.displayName)
    await this.local.setLocaleCode(user.locale)
    await this.local.setAuthenticatedUserCache(user.toJson())
  }

  async startGuest(token: string, id: string) {
    await this.secure.clearTokens()
    await this.local.setGuestToken(token)
    await this.local.setGuestSessionId(id)
    await this.local.setGuestMode()
  }

  /** Leaves nothing but the device's own identity, by which the server may know it again. */
  async clear() {
    await this.secure.clearTokens()
    await this.local.clearSessionData()
  }
}

export const sessionStore = new SessionStore(secureStorageService, localStorageService)
