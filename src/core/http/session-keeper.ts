import { AppConfig } from '@/core/config'
import { isMap, toMap, toText } from '@/core/read/read'
import type { LocalStorageService } from '@/core/storage/local-storage-service'
import type { SecureStorageService } from '@/core/storage/secure-storage-service'
import { withLock } from '@/platform/cross-tab'
import { type Transport, TransportFailure, type TransportRequest } from './transport'

type RefreshResult = 'success' | 'invalidSession' | 'unclearRefusal' | 'transientFailure'

export const refreshPath = '/auth/refresh'
const logoutPath = '/auth/logout'
const expired = new Set(['TOKEN_EXPIRED', 'SESSION_INVALID', 'UNAUTHORIZED'])
const missing = new Set([
  'AUTHENTICATION_TOKEN_MISSING',
  'AUTH_TOKEN_REQUIRED',
  'TOKEN_REQUIRED',
  'MISSING_TOKEN',
  'UNAUTHORIZED',
])
const sessionOver = new Set(['SESSION_INVALID', 'ACCOUNT_NOT_ACTIVE', 'INVALID_USER'])
const refreshRefused = new Set(['INVALID_REFRESH_TOKEN', 'REFRESH_TOKEN_REQUIRED', ...sessionOver])

/**
 * Stands between the client and the network: puts the bearer token on every request, renews it once for all
 * requests that find it expired, repeats each of them once, and ends the session when the server says it is over.
 * A request belongs to the session it began in: once that has ended it is not sent, not repeated, and its answer dropped.
 */
export class SessionKeeper {
  private refreshing: { result: Promise<RefreshResult>; isSameSession: () => boolean } | null = null

  constructor(
    private readonly send: Transport,
    private readonly secure: SecureStorageService,
    private readonly local: LocalStorageService,
    private readonly onSessionCleared: () => void,
  ) {}

  readonly transport: Transport = async request => {
    if (request.detached)
      return this.send({ ...request, headers: { ...(await this.commonHeaders()), ...request.headers } })
    const isSameSession = this.secure.mark.watch()
    await this.secure.mark.settled()
    const [headers, token] = await Promise.all([this.commonHeaders(), this.secure.getAccessToken()])
    if (!isSameSession()) throw sessionChanged()
    // A public reply is the same for the next person, and need not be dropped.
    const isPublic = !token && request.method === 'GET'
    const session = `${this.secure.mark.name} `
    const own = { ...request, session, headers: { ...headers, ...request.headers } }
    const answer = this.sendAs(token, own, isSameSession)
    const isLate = () => !isPublic && !isSameSession()
    const response = await answer.catch(failure => {
      // A 401 holds nothing of the person, and says best why their session is gone.
      throw isLate() && failure?.response?.status !== 401 ? sessionChanged() : failure
    })
    if (isLate()) throw sessionChanged()
    return response
  }

  /** For the live channel, whose refusal is no reply of this transport. */
  async renew(refusedToken: string) {
    const isSameSession = this.secure.mark.watch()
    if ((await this.refreshAccessToken(refusedToken, isSameSession)) === 'invalidSession')
      await this.clearSession(isSameSession)
  }

  private async sendAs(token: string | null, request: TransportRequest, isSameSession: () => boolean) {
    try {
      return await this.send(withToken(request, token))
    } catch (failure) {
      if (!(failure instanceof TransportFailure) || !this.needsRefresh(failure, token)) throw failure
      const result = await this.refreshAccessToken(token, isSameSession)
      if (result === 'success') return this.repeat(request, isSameSession)
      // A guest has nothing to renew. One refused request must not cost the cart and the chosen city.
      if (result === 'invalidSession' && !(await this.isGuest())) await this.clearSession(isSameSession, token !== null)
      throw result === 'transientFailure' && isSameSession() ? notRenewed() : failure
    }
  }

  private async commonHeaders(): Promise<Record<string, string>> {
    const locale = (await this.local.getLocaleCode()) === 'en' ? 'en' : 'ar'
    return {
      Accept: 'application/json',
      'Content-Type': 'application/json',
      'X-Locale': locale,
      'Accept-Language': locale,
      ...(AppConfig.isNgrokEndpoint && { 'ngrok-skip-browser-warning': 'true' }),
    }
  }

  private needsRefresh(failure: TransportFailure, token: string | null) {
    if (failure.response?.status !== 401) return false
    const { code, message } = refusalOf(failure)
    if (token) {
      return code
        ? expired.has(code)
        : /authentication token is invalid|authentication token expired|session expired/.test(message)
    }
    return (
      missing.has(code) ||
      /authentication token is missing|missing authentication token|authorization header is missing|token is missing/.test(
        message,
      )
    )
  }

  private async repeat(request: TransportRequest, isSameSession: () => boolean) {
    const token = await this.secure.getAccessToken()
    if (!isSameSession()) throw sessionChanged()
    try {
      return await this.send(withToken(request, token))
    } catch (failure) {
      if (failure instanceof TransportFailure && sessionOver.has(refusalOf(failure).code)) {
        if (failure.response?.status === 401) await this.clearSession(isSameSession)
      }
      throw failure
    }
  }

  private async refreshAccessToken(refused: string | null, isSameSession: () => boolean): Promise<RefreshResult> {
    if (!isSameSession()) return 'transientFailure'
    if (this.refreshing?.isSameSession()) return this.refreshing.result
    const result = withLock('brintova.refresh', () => this.performRefresh(refused, isSameSession)).finally(() => {
      if (this.refreshing?.result === result) this.refreshing = null
    })
    this.refreshing = { result, isSameSession }
    return result
  }

  private async performRefresh(refused: string | null, isSameSession: () => boolean): Promise<RefreshResult> {
    // Another tab, or an earlier request, may have renewed it meanwhile; a refresh token serves only once.
    const current = await this.secure.getAccessToken(true)
    if (current && current !== refused) return 'success'
    const refreshToken = await this.secure.getRefreshToken()
    if (!isSameSession()) return 'transientFailure'
    if (!refreshToken) return 'invalidSession'
    try {
      const reply = await this.send({
        method: 'POST',
        path: refreshPath,
        headers: await this.commonHeaders(),
        data: { refreshToken },
        receiveTimeout: 20_000,
      })
      const tokens = toMap(toMap(reply.data).data)
      const accessToken = toText(tokens.access_token)
      if (!accessToken) return 'invalidSession'
      const isKept = await this.secure.mark.exclusively(async () => {
        if (!isSameSession()) return false
        await this.secure.saveAccessToken(accessToken)
        if (toText(tokens.refresh_token)) await this.secure.saveRefreshToken(toText(tokens.refresh_token))
        if (toText(tokens.device_token)) await this.secure.saveTrustedDeviceToken(toText(tokens.device_token))
        await this.local.clearGuestSession()
        return true
      })
      if (isKept) return 'success'
      // The person signed out meanwhile, with tokens that this refresh had just used up: the new ones must not live on.
      const data = { refreshToken: toText(tokens.refresh_token) || refreshToken }
      const farewell = { method: 'POST', path: logoutPath, headers: {}, data, detached: true }
      this.transport(withToken(farewell, accessToken)).catch(() => {})
      return 'transientFailure'
    } catch (failure) {
      if (!(failure instanceof TransportFailure)) return 'transientFailure'
      if (refreshRefused.has(refusalOf(failure).code)) return 'invalidSession'
      // The session stays, but told as a busy server nobody would ever sign in again.
      return failure.response?.status === 401 ? 'unclearRefusal' : 'transientFailure'
    }
  }

  private async isGuest() {
    const { local } = this
    return Boolean((await local.isGuestMode()) && (await local.getGuestToken()) && (await local.getGuestSessionId()))
  }

  /** Without a token the server has ended nothing: a page that is about to close still asked after a sign-out, say. */
  private async clearSession(isSameSession: () => boolean, byServer = true) {
    const { mark } = this.secure
    if (!isSameSession() || (mark.isExpired && !byServer)) return
    await mark.replace(
      async () => {
        await this.secure.clearTokens()
        await this.local.clearSessionData()
      },
      { byServer },
    )
    this.onSessionCleared()
  }
}

/**
 * The session stands, but its token cannot be renewed just now. Told as the 401 that it began with, people would sign out and
 * in again, and a driver's position would no longer be sent. `sendTimeout`: unlike with a server's own 503, nothing can have
 * been carried out.
 */
const notRenewed = () =>
  new TransportFailure('sendTimeout', 'HTTP 503', { status: 503, headers: new Headers(), data: null })

const sessionChanged = () => new TransportFailure('cancel', 'تغيّر الحساب على هذا الجهاز. حاول مرة أخرى.')

function withToken(request: TransportRequest, token: string | null): TransportRequest {
  return token ? { ...request, headers: { ...request.headers, Authorization: `Bearer ${token}` } } : request
}

function refusalOf(failure: TransportFailure) {
  const body = toMap(failure.response?.data)
  const details = isMap(body.details) ? body.details : {}
  const code = body.errorCode ?? body.error_code ?? body.code ?? details.errorCode ?? details.error_code
  return {
    code: toText(code).trim().toUpperCase(),
    message: toText(body.message ?? body.error)
      .trim()
      .toLowerCase(),
  }
}
