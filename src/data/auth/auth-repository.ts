import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { filled, present } from '@/core/http/body'
import { refreshPath } from '@/core/http/session-keeper'
import { TransportFailure } from '@/core/http/transport'
import { normalizeDigits, YemenPhoneValidator } from '@/core/phone/yemen-phone'
import { first, firstText, isMap, type JsonMap, toMap, toText } from '@/core/read/read'
import { type DeviceIdentityService, deviceIdentityService } from '@/core/storage/device-identity'
import { type SessionStore, type SessionTokens, sessionStore } from './session-store'
import { SignInPress } from './sign-in-press'
import { UserModel } from './user-model'

export interface LoginStartResult {
  phone: string
  /** The server wants a one-time code. */
  otpRequired: boolean
  /** The code itself, which only a development server returns. */
  ifDevModeOtp: string | null
  /** Set when the server knew the device and signed it in at once. */
  user: UserModel | null
}

export interface OtpRequestResult {
  phone: string
  ifDevModeOtp: string | null
}

export interface BusinessRegistration {
  accountType: 'MERCHANT' | 'WORKSHOP'
  phone: string
  otpCode: string
  fullName: string
  email: string
  cityId: number
  districtId?: number | null
  areaId?: number | null
  branchName: string
  address: string
  businessName: string
  businessDescription: string
  latitude?: number | null
  longitude?: number | null
  mapUrl: string
  documents: readonly JsonMap[]
}

export interface BusinessRegistrationResult {
  /** The account as the server told it; it may be told without a session. */
  user: UserModel | null
  signedIn: boolean
}

const organizationKeys = [
  'organization',
  'provider_organization',
  'providerOrganization',
  'merchantOrganization',
  'merchant_organization',
]
const besideUser = [
  'session',
  'profile',
  'permissions',
  'permissionKeys',
  'permission_keys',
  'merchantMembership',
  'merchant_membership',
  'employee',
  'organizationMember',
  'organization_member',
]
const besideMe = [
  'organizations',
  'provider_organizations',
  'providerOrganizations',
  ...organizationKeys.slice(0, 3),
  'verificationRequest',
  'verification_request',
]

/** Signs people in and out at the server, and keeps what it answers. */
export class AuthRepository {
  /** Of two sign-ins on one device the later one counts: the answer to the other comes after its person has gone on. */
  private latest = {}
  private readonly press: SignInPress

  constructor(
    private readonly api: ApiClient,
    private readonly session: SessionStore,
    private readonly device: DeviceIdentityService,
  ) {
    this.press = new SignInPress(api)
  }

  async startPhoneLogin(typedPhone: string): Promise<LoginStartResult> {
    const phone = YemenPhoneValidator.toE164(typedPhone)
    const isLatest = this.beginSignIn()
    const reply = await this.api.post(ApiEndpoints.authLoginStart, {
      data: { phone, ...(await this.devicePayload(phone)) },
      receiveTimeout: 45_000,
      retryOnConnectFailure: true,
    })
    const payload = payloadOf(reply.data)
    if (hasToken(payload)) {
      return { phone, otpRequired: false, ifDevModeOtp: null, user: await this.saveSession(payload, isLatest) }
    }
    return { phone, otpRequired: payload.otp_required !== false, ifDevModeOtp: developmentCode(payload), user: null }
  }

  async requestOtp(typedPhone: string): Promise<OtpRequestResult> {
    const phone = YemenPhoneValidator.toE164(typedPhone)
    const reply = await this.api.post(ApiEndpoints.authRequestOtp, {
      data: { phone, channel: 'SMS', purpose: 'REGISTER' },
    })
    return { phone, ifDevModeOtp: developmentCode(payloadOf(reply.data)) }
  }

  verifyOtp({ phone, otpCode, displayName = '', purpose }: VerifyOtp) {
    return this.verify(ApiEndpoints.authVerifyOtp, { phone, otpCode, purpose, ...filled({ displayName }) })
  }

  async verifyTrustedDeviceOtp({ phone, otpCode }: { phone: string; otpCode: string }) {
    return this.verify(ApiEndpoints.authVerifyDeviceOtp, { phone, otpCode, ...(await this.devicePayload()) })
  }

  async registerCustomer({ phone, otpCode, fullName, email }: CustomerRegistration) {
    const device = await this.devicePayload()
    return this.signIn(ApiEndpoints.authRegisterCustomer, { phone, otpCode, ...filled({ fullName, email }), ...device })
  }

  async registerBusiness(registration: BusinessRegistration): Promise<BusinessRegistrationResult> {
    const { districtId, areaId, latitude, longitude, branchName, mapUrl, documents, ...rest } = registration
    const { address, businessName, businessDescription, ...account } = rest
    const isLatest = this.beginSignIn()
    const reply = await this.api.post(ApiEndpoints.authRegisterBusiness, {
      data: {
        ...account,
        otpCode: normalizeDigits(account.otpCode),
        ...present({ districtId, areaId }),
        ...filled({ branchName }),
        address,
        businessName,
        businessDescription,
        ...present({ latitude, longitude }),
        ...filled({ mapUrl }),
        documents,
        ...(await this.devicePayload()),
      },
      // The photographs travel inside this one request.
      receiveTimeout: 120_000,
    })
    const payload = payloadOf(reply.data)
    const nested = first(payload, 'auth', 'authentication', 'session')
    const session = isMap(nested) ? nested : payload
    // The application is in; whatever fails from here on costs the session, not the registration.
    try {
      if (hasToken(session)) return { user: await this.saveSession(session, isLatest), signedIn: true }
    } catch {}
    const told = isMap(payload.user) ? { ...payload.user, ...payload } : payload
    return { user: Object.keys(told).length ? UserModel.fromJson(told) : null, signedIn: false }
  }

  async continueAsGuest() {
    const isLatest = this.beginSignIn()
    const payload = payloadOf((await this.api.post(ApiEndpoints.authGuestSessions, { data: {} })).data)
    if (!isLatest()) throw overtaken()
    const token = toText(payload.guest_token)
    const id = toText(payload.id)
    if (!token || !id) throw new Error('تعذر الدخول كزائر. حاول مرة أخرى.')
    await this.session.startGuest(token, id)
  }

  /** Asks the server who is signed in. An answer without a person in it is a failure and changes nothing here. */
  async getCurrentUser(): Promise<UserModel> {
    const isSameSession = this.session.mark.watch()
    if (!isSameSession() || !(await this.session.isAuthenticated())) throw new Error('Authentication token is missing')
    const data = toMap(toMap((await this.api.get(ApiEndpoints.me)).data).data)
    const user = UserModel.fromJson(isMap(data.user) ? overlay(data.user, data, [...besideMe, ...besideUser]) : data)
    if (!user.id.trim()) throw new Error('The reply names no user')
    await this.session.remember(user, isSameSession)
    if (!isSameSession()) throw new Error('The session has ended')
    return user
  }

  /** Signed out here at once; the server is told in passing, and nothing waits for its answer. */
  async logout(clearing = this.session.clear()) {
    this.revoke(await clearing).catch(() => {})
  }

  /** The server takes a sign-out only with a valid access token, so an expired one is renewed for this one request. */
  private async revoke({ accessToken, refreshToken, pushToken }: SessionTokens) {
    // Push ends first, while the session still lets us say so; its failure does not hold up the sign-out.
    const signOut = async (token: string, data: JsonMap) => {
      if (pushToken) {
        const device = { fcmToken: pushToken, token: pushToken }
        await this.api.sendDetached(ApiEndpoints.notificationDevicesCurrent, token, device, 'DELETE').catch(() => {})
      }
      await this.api.sendDetached(ApiEndpoints.authLogout, token, data)
    }
    if (accessToken && !isJwtExpired(accessToken)) {
      try {
        return await signOut(accessToken, refreshToken ? { refreshToken } : {})
      } catch (failure) {
        if (!(failure instanceof TransportFailure) || failure.response?.status !== 401) throw failure
      }
    }
    if (!refreshToken) return
    const renewed = payloadOf((await this.api.sendDetached(refreshPath, '', { refreshToken })).data)
    const data = { refreshToken: toText(renewed.refresh_token) || refreshToken }
    await signOut(toText(renewed.access_token), data)
  }

  private async verify(path: string, sent: JsonMap & { otpCode: string }) {
    return (await this.press.run(JSON.stringify([path, sent]), () => this.signIn(path, sent))).answer
  }

  private async signIn(path: string, sent: JsonMap & { otpCode: string }) {
    const data = { ...sent, otpCode: normalizeDigits(sent.otpCode) }
    const isLatest = this.beginSignIn()
    return this.saveSession(payloadOf((await this.api.post(path, { data })).data), isLatest)
  }

  private beginSignIn() {
    const own = {}
    this.latest = own
    return () => own === this.latest
  }

  private async saveSession(payload: JsonMap, isLatest: () => boolean): Promise<UserModel> {
    if (!isLatest()) throw overtaken()
    const accessToken = firstText(payload, 'access_token', 'accessToken')
    if (!accessToken) throw new Error('Access token was not returned by the server')
    const named = userOf(payload)
    await this.session.open(accessToken, firstText(payload, 'refresh_token', 'refreshToken'), named)

    const user = named ?? (await this.fetchNewUser())
    const deviceToken = firstText(payload, 'device_token', 'deviceToken')
    if (deviceToken) await this.device.saveTrustedDeviceToken(deviceToken, canonicalPhone(user.phone))
    await this.session.dropWorkOfOthers(user, phone => canonicalPhone(phone) === canonicalPhone(user.phone))
    return user
  }

  /** The code is used up by now, so a session whose person cannot be learnt is taken back whole. */
  private async fetchNewUser() {
    const isSameSession = this.session.mark.watch()
    try {
      return await this.getCurrentUser()
    } catch (error) {
      if (isSameSession()) await this.session.clear()
      throw error
    }
  }

  /** With the phone that signs in, the device's token goes along, unless it was issued for another phone. */
  private async devicePayload(loginPhone?: string) {
    const identity = await this.device.load()
    const trusted = canonicalPhone((await this.device.getTrustedDevicePhone()) ?? '')
    return identity.toJson({ includeDeviceToken: loginPhone !== undefined && (!trusted || trusted === loginPhone) })
  }
}

export interface VerifyOtp {
  phone: string
  otpCode: string
  displayName?: string
  purpose: 'LOGIN' | 'REGISTER'
}

export interface CustomerRegistration {
  phone: string
  otpCode: string
  fullName: string
  email: string
}

const overtaken = () => new ApiException('بدأ تسجيل دخول آخر على هذا الجهاز.', { errorCode: 'cancel' })
const payloadOf = (body: unknown) => toMap(toMap(body).data)
const hasToken = (payload: JsonMap) => firstText(payload, 'access_token', 'accessToken') !== ''
const developmentCode = (payload: JsonMap) => toText(payload.if_dev_mode_otp) || null
const canonicalPhone = (phone: string) => YemenPhoneValidator.tryParse(phone)?.e164 ?? phone.trim()

function overlay(user: JsonMap, payload: JsonMap, keys: string[]): JsonMap {
  return { ...user, ...present(Object.fromEntries(keys.map(key => [key, payload[key]]))) }
}

function userOf(payload: JsonMap) {
  if (!isMap(payload.user)) return null
  const list = first(payload, 'organizations', 'provider_organizations', 'providerOrganizations')
  const single = first(payload, ...organizationKeys)
  const organizations = Array.isArray(list) ? list : isMap(single) ? [single] : null
  return UserModel.fromJson(overlay({ ...payload.user, ...(organizations && { organizations }) }, payload, besideUser))
}

/** True unless the token says that it still holds for more than half a minute. */
export function isJwtExpired(token: string, now = Date.now()) {
  const parts = token.split('.')
  try {
    const bytes = atob((parts[1] ?? '').replace(/-/g, '+').replace(/_/g, '/'))
    const exp = toText(JSON.parse(bytes).exp)
    return parts.length !== 3 || !/^\d+$/.test(exp) || Number(exp) <= Math.floor(now / 1000) + 30
  } catch {
    return true
  }
}

export const authRepository = new AuthRepository(apiClient, sessionStore, deviceIdentityService)
