import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { type Latest, latest, nothingLeft } from '@/core/http/body'
import { dataOf } from '@/core/http/reply'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { firstText, isMap, type JsonMap, toMap, toMaps } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { type SecureStorageService, secureStorageService } from '@/core/storage/secure-storage-service'
import { hasAllSent, wholeRecord } from '@/data/edits'
import { AccountDeletionStatusModel, CustomerIdentityModel, PrivacyPolicyModel } from './account-models'
import { CustomerAddressModel, CustomerAddressPayload } from './customer-address'
import { CustomerProfileModel } from './customer-profile'
import { CustomerSettingsModel } from './customer-settings'
import { coverageFromRules } from './delivery-coverage'

/** How a person shows that it is them: the password, or a code that was sent. */
interface Proof {
  currentPassword?: string
  otpCode?: string
}

/** What customers change of their own profile. */
export interface ProfileTexts {
  displayName: string
  avatarUrl: string
}

export interface Identity {
  type: 'PHONE' | 'EMAIL'
  value: string
  channel: 'SMS' | 'EMAIL'
}

/** The customer's own account: who they are, where their parts go, what they allow. */
export class ProfileRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly local: LocalStorageService,
    private readonly secure: SecureStorageService,
  ) {}

  // Addresses

  async getCustomerAddresses() {
    const { data } = await this.api.get(ApiEndpoints.myAddresses)
    return listIn(data, 'addresses').map(CustomerAddressModel.fromApi)
  }

  async createCustomerAddress(address: CustomerAddressPayload) {
    const data = CustomerAddressPayload.toApi(address)
    const isSame = (one: CustomerAddressModel) => isSameAddress(one, data)
    const saved = await createNew(
      async () => savedAddress(dataOf(await this.api.post(ApiEndpoints.addresses, { data }))),
      () => this.getCustomerAddresses(),
      isSame,
      one => one.label,
    )
    return this.completed(saved, isSame)
  }

  /** Some servers answer a save with nothing: then the address is read again. */
  private async completed(saved: CustomerAddressModel, isIt: (one: CustomerAddressModel) => boolean) {
    return saved.id ? saved : ((await this.getCustomerAddresses()).findLast(isIt) ?? saved)
  }

  /** The server wants every field. What is not among the `changed` ones goes back as it holds it at this moment. */
  async updateCustomerAddress(
    id: string,
    address: CustomerAddressPayload,
    changed?: readonly (keyof CustomerAddressPayload)[],
  ) {
    // In the server's words, or an earlier try would pass for somebody else's change.
    const edited = inPayload(CustomerAddressModel.fromApi(CustomerAddressPayload.toApi(address)))
    const read = async () => {
      const held = (await this.getCustomerAddresses()).find(one => one.id === id)
      if (!held) return edited
      return inPayload(isNear(held, edited) ? { ...held, ...pointOf(edited) } : held)
    }
    const data = changed
      ? wholeRecord(read, edited, changed, { together, toBody: CustomerAddressPayload.toApi })
      : CustomerAddressPayload.toApi(address)
    const saved = savedAddress(dataOf(await this.api.patch(ApiEndpoints.meAddress(id), { data })))
    return this.completed(saved, one => one.id === id)
  }

  /** `former` is the default one that the person saw. */
  async setDefaultCustomerAddress(id: string, former?: string) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.meAddress(id), { data: { isDefault: true } }),
      async () => {
        const now = (await this.getCustomerAddresses()).find(one => one.isDefault)
        if (now && former && now.id !== former && now.id !== id)
          throw new MovedOn(`عنوانك الافتراضي الآن «${now.label}»، كما عُيّن من جهاز آخر.`)
        return now?.id === id
      },
    )
  }

  async deleteCustomerAddress(id: string) {
    await this.api.delete(ApiEndpoints.meAddress(id)).catch(passWhenGone)
  }

  async checkAddressCoverage(cityId: number, districtId: number | null) {
    const options = { queryParameters: { cityId } }
    const [fees, zones] = await Promise.all([
      this.api.get(ApiEndpoints.deliveryFees, options),
      this.api.get(ApiEndpoints.deliveryZones, options),
    ])
    return coverageFromRules({ fees: listIn(fees.data), zones: listIn(zones.data) }, cityId, districtId)
  }

  // Profile and settings

  async getCustomerProfile() {
    return CustomerProfileModel.fromApi(dataOf(await this.api.get(ApiEndpoints.me)))
  }

  /** The server wants both texts; the one that was not changed goes back as it holds it at this moment. */
  async updateCustomerProfile(changes: Partial<ProfileTexts>) {
    const locale = (await this.local.getLocaleCode()) === 'en' ? 'en' : 'ar'
    const data = wholeRecord(
      this.heldTexts,
      { displayName: changes.displayName?.trim() ?? '', avatarUrl: changes.avatarUrl?.trim() ?? '' },
      Object.keys(changes) as (keyof ProfileTexts)[],
      {
        toBody: ({ displayName, avatarUrl, ...rest }: ProfileTexts) => ({
          ...nothingLeft(rest),
          displayName: displayName.trim(),
          avatarUrl: avatarUrl.trim() || null,
          locale,
        }),
      },
    )
    const reply = dataOf(await this.api.patch(ApiEndpoints.meProfile, { data }))
    const isProfile = 'user' in reply || 'profile' in reply
    const saved = isProfile ? CustomerProfileModel.fromApi(reply) : await this.getCustomerProfile()
    await this.local.setProfileName(saved.displayName)
    return saved
  }

  /** Without a session the name stays on this device. */
  async saveProfileName({ displayName }: { displayName: string }) {
    if (await this.secure.getAccessToken()) {
      const toBody = (texts: { displayName: string }) => ({ displayName: texts.displayName })
      const data = wholeRecord(this.heldTexts, { displayName, avatarUrl: '' }, ['displayName'], { toBody })
      await this.api.patch(ApiEndpoints.meProfile, { data })
    }
    await this.local.setProfileName(displayName)
  }

  async getCustomerSettings() {
    return this.keepSettings(dataOf(await this.api.get(ApiEndpoints.meSettings)))
  }

  async updateCustomerSettings(settings: Latest<CustomerSettingsModel>) {
    const data = async () => CustomerSettingsModel.toApi(await latest(settings))
    return this.keepSettings(dataOf(await this.api.put(ApiEndpoints.meSettings, { data })))
  }

  /** The server stores the record whole and several pages edit it, so changes go onto what it holds at this moment. */
  changeCustomerSettings(changes: Partial<CustomerSettingsModel>) {
    const read = () => this.getCustomerSettings()
    const changed = Object.keys(changes) as (keyof CustomerSettingsModel)[]
    return this.updateCustomerSettings(wholeRecord(read, changes as CustomerSettingsModel, changed))
  }

  async revokeCustomerSession(id: string) {
    await this.api.delete(ApiEndpoints.meSession(id)).catch(passWhenGone)
  }

  // Identity

  async getIdentity() {
    return CustomerIdentityModel.fromApi(dataOf(await this.api.get(ApiEndpoints.authIdentity)))
  }

  /** Sends a one-time code; a development server answers with the code itself. */
  async requestIdentityVerification({
    value,
    operation = 'VERIFY_OR_CHANGE',
    ...rest
  }: Identity & { operation?: 'VERIFY_OR_CHANGE' | 'SENSITIVE_ACTION' }) {
    const data = { ...rest, value: value.trim(), operation }
    return dataOf(await this.api.post(ApiEndpoints.authRequestVerification, { data }))
  }

  /** The server ends every session with it. */
  async confirmIdentityVerification({ value, otpCode, ...rest }: Identity & { otpCode: string }) {
    const data = { ...rest, value: value.trim(), otpCode: normalizeDigits(otpCode).trim() }
    await this.api.post(ApiEndpoints.authConfirmVerification, { data })
  }

  /** The server ends every session with it. */
  async changePassword(change: Proof & { newPassword: string }) {
    await this.api.post(ApiEndpoints.authChangePassword, { data: proofToApi(change) })
  }

  // Deletion and privacy

  async getAccountDeletionStatus() {
    return AccountDeletionStatusModel.fromApi(dataOf(await this.api.get(ApiEndpoints.meDeleteRequest)))
  }

  async requestAccountDeletion({
    reason,
    confirmationText,
    ...more
  }: Proof & { reason: string; confirmationText: string; acknowledgeRetention: boolean }) {
    const data = { ...proofToApi(more), reason: reason.trim(), confirmationText: confirmationText.trim() }
    return unlessDone(
      async () =>
        AccountDeletionStatusModel.fromApi(dataOf(await this.api.post(ApiEndpoints.meDeleteRequest, { data }))),
      async () => {
        const status = await this.getAccountDeletionStatus()
        return status.isPending && status
      },
    )
  }

  async cancelAccountDeletion(proof: Proof) {
    await unlessDone(
      () => this.api.post(ApiEndpoints.meDeleteRequestCancel, { data: proofToApi(proof) }),
      async () => {
        const now = dataOf(await this.api.get(ApiEndpoints.meDeleteRequest))
        if (!firstText(now, 'status')) throw unreadable()
        return !AccountDeletionStatusModel.fromApi(now).isPending
      },
    )
  }

  async getPrivacyPolicy() {
    return PrivacyPolicyModel.fromApi(dataOf(await this.api.get(ApiEndpoints.mePrivacyPolicy)))
  }

  async acceptPrivacyPolicy(version: string) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.mePrivacyPolicyAccept, { data: { version } }),
      async () => {
        const now = await this.getPrivacyPolicy()
        return now.version === version && now.accepted
      },
    )
  }

  private readonly heldTexts = async () => {
    const { displayName, avatarUrl } = await this.getCustomerProfile()
    return { displayName, avatarUrl }
  }

  private async keepSettings(payload: JsonMap) {
    // A copy on the device is worth having, but a full store must not cost the settings themselves.
    await this.local.setCustomerSettingsCache(payload).catch(() => {})
    return CustomerSettingsModel.fromApi(payload)
  }
}

/**
 * A browser may send a request twice when its connection breaks, and the used-up code of the first makes the server
 * refuse the second: so the state that was asked for is read before anything is called refused.
 */
async function unlessDone<Result, Found>(
  write: () => Promise<Result>,
  hasHappened: () => Promise<Found | false>,
): Promise<Result | Found> {
  try {
    return await writeOrConfirm(write, hasHappened)
  } catch (error) {
    const found = await hasHappened().catch(() => false as const)
    if (found) return found
    throw error
  }
}

/** A password goes out as it was typed; blanks around a code are slips of the finger. What else is sent stays as it is. */
function proofToApi({ currentPassword, otpCode, ...rest }: Proof) {
  const code = normalizeDigits(otpCode ?? '').trim()
  return { ...rest, ...(currentPassword && { currentPassword }), ...(code && { otpCode: code }) }
}

function savedAddress(reply: JsonMap) {
  return CustomerAddressModel.fromApi(isMap(reply.address) ? reply.address : reply)
}

const together = [
  ['cityId', 'districtId', 'areaId'],
  ['latitude', 'longitude'],
] as const

const inPayload = (address: CustomerAddressModel): CustomerAddressPayload => ({
  ...address,
  cityId: address.cityId ?? 0,
})

type Point = Pick<CustomerAddressPayload, 'latitude' | 'longitude'>
const pointOf = ({ latitude, longitude }: Point) => ({ latitude, longitude })

/** Within about ten metres: the server may keep fewer decimals. */
const isNear = (one: Point, other: Point) =>
  (['latitude', 'longitude'] as const).every(name => Math.abs((one[name] ?? 0) - (other[name] ?? 0)) < 1e-4)

/** The server settles by itself which address is the default one. */
function isSameAddress(saved: CustomerAddressModel, data: JsonMap) {
  const sent = CustomerAddressModel.fromApi(data)
  const bodyOf = (one: CustomerAddressModel) =>
    CustomerAddressPayload.toApi({ ...inPayload(one), ...pointOf(sent), isDefault: false })
  return isNear(saved, sent) && hasAllSent(bodyOf(saved), bodyOf(sent))
}

const usualKeys = ['items', 'rows', 'results']

/** The maps of the list in a reply, wherever the server put it. */
function listIn(body: unknown, ...preferred: string[]) {
  const outer = toMap(body)
  const inner = toMap(outer.data)
  const at = (map: JsonMap, keys: string[]) => keys.map(key => map[key])
  const places = [body, ...at(outer, preferred), outer.data, ...at(inner, [...preferred, ...usualKeys])]
  return toMaps([...places, ...at(outer, usualKeys)].find(Array.isArray))
}

export const profileRepository = new ProfileRepository(apiClient, localStorageService, secureStorageService)
