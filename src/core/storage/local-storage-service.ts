import { isMap, type JsonMap, parsed, toMaps, toNumber, toText, toWhole } from '@/core/read/read'
import { withLock } from '@/platform/cross-tab'
import { type KeyValueStore, keyValueStore } from '@/platform/key-value-store'
import { type SecureStore, secureStore } from '@/platform/secure-store'
import { pushKeys } from './push-keys'
import { withSpareMemory } from './spare-memory'

const draftKey = 'provider_registration_draft_v2'
export const draftFileKey = 'draft_file'
const guestKeys = ['guest_mode', 'guest_token', 'guest_session_id']
const onboardingKeys = ['provider_onboarding_org_type', 'provider_onboarding_org_id']
const latitudeKey = 'selected_location_latitude'
const longitudeKey = 'selected_location_longitude'
const sessionKeys = [
  ...guestKeys,
  'profile_name',
  'authenticated_user_cache',
  'selected_city',
  'selected_district',
  'selected_city_id',
  'selected_district_id',
  latitudeKey,
  longitudeKey,
  'setup_complete',
  'customer_vehicles',
  'selected_vehicle',
  'favorite_listings',
  'followed_provider_ids',
  'favorites_server_sync_v1',
  'guest_cart_items',
  'customer_home_cache',
  'customer_settings_cache',
  pushKeys.token,
  pushKeys.user,
  draftFileKey,
  ...onboardingKeys,
]

/** What the app keeps on the device in the open. Damaged values read as missing ones. */
export class LocalStorageService {
  constructor(
    private readonly store: KeyValueStore,
    private readonly secrets: Pick<SecureStore, 'seal' | 'open'> = secureStore,
  ) {}

  setGuestMode = () => this.store.set('guest_mode', true)
  isGuestMode = () => this.flag('guest_mode')
  setGuestToken = (token: string) => this.store.set('guest_token', token)
  getGuestToken = () => this.text('guest_token')
  setGuestSessionId = (id: string) => this.store.set('guest_session_id', id)
  getGuestSessionId = () => this.text('guest_session_id')
  clearGuestSession = () => this.store.remove(...guestKeys)

  setProfileName = (name: string) => this.store.set('profile_name', name)
  getProfileName = () => this.text('profile_name')
  setAuthenticatedUserCache = (user: JsonMap) => this.setJson('authenticated_user_cache', user)
  getAuthenticatedUserCache = () => this.map('authenticated_user_cache')

  getPushToken = () => this.text(pushKeys.token)

  setLocaleCode = (code: string) => this.store.set('locale_code', code)
  getLocaleCode = () => this.text('locale_code')
  setAppLocale = (code: string) => this.store.set('app_locale', code.toLowerCase() === 'en' ? 'en' : 'ar')
  setAppThemeMode = (mode: string) =>
    this.store.set('app_theme_mode', /^\s*(light|dark)\s*$/i.exec(mode)?.[1]?.toLowerCase() ?? 'system')
  getAppThemeMode = async () => (await this.text('app_theme_mode')) || 'system'

  setSelectedCity = (name: string) => this.store.set('selected_city', name)
  getSelectedCity = () => this.text('selected_city')
  setSelectedCityId = (id: number) => this.store.set('selected_city_id', id)
  getSelectedCityId = async () => toWhole(await this.store.get('selected_city_id'))
  setSelectedDistrict = (name: string) => this.store.set('selected_district', name)
  getSelectedDistrict = () => this.text('selected_district')
  setSelectedDistrictId = (id: number | null) => this.store.change('selected_district_id', () => id ?? undefined)
  getSelectedDistrictId = async () => toWhole(await this.store.get('selected_district_id'))
  getSelectedLatitude = () => this.number(latitudeKey)
  getSelectedLongitude = () => this.number(longitudeKey)
  getMarketplaceRadiusKm = async () => Math.min(250, Math.max(1, (await this.number('marketplace_radius_km')) ?? 50))

  async setSelectedLocationCoordinates(latitude: number | null, longitude: number | null) {
    if (latitude === null || longitude === null) return this.store.remove(latitudeKey, longitudeKey)
    await Promise.all([this.store.set(latitudeKey, latitude), this.store.set(longitudeKey, longitude)])
  }

  setSelectedVehicle = (vehicle: JsonMap) => this.setJson('selected_vehicle', vehicle)
  getSelectedVehicle = () => this.map('selected_vehicle')
  clearSelectedVehicle = () => this.store.remove('selected_vehicle')
  setSetupComplete = () => this.store.set('setup_complete', true)

  setGuestCartItems = (items: readonly JsonMap[]) => this.setJson('guest_cart_items', items)
  getGuestCartItems = () => this.maps('guest_cart_items')
  clearGuestCartItems = () => this.store.remove('guest_cart_items', 'customer_home_cache')
  setCustomerHomeCache = (home: JsonMap) => this.setJson('customer_home_cache', home)
  getCustomerHomeCache = () => this.map('customer_home_cache')
  setCustomerSettingsCache = (settings: JsonMap) => this.setJson('customer_settings_cache', settings)

  setFavoriteListings = (listings: readonly JsonMap[]) => this.setJson('favorite_listings', listings)
  getFavoriteListings = () => this.maps('favorite_listings')
  isFavoriteListing = async (id: string) => (await this.getFavoriteListings()).some(one => toText(one.id) === id)
  setFavoritesServerSyncDone = () => this.store.set('favorites_server_sync_v1', true)
  favoritesServerSyncDone = () => this.flag('favorites_server_sync_v1')

  /** Adds the listing, or removes it when it is there: for a list on this device alone, where pages ask the server. */
  async toggleFavoriteListing(listing: JsonMap) {
    const id = toText(listing.id)
    if (!id) return
    await this.store.change('favorite_listings', stored => {
      const listings = toMaps(parsed(stored))
      const at = listings.findIndex(one => toText(one.id) === id)
      return JSON.stringify(at < 0 ? [...listings, listing] : listings.filter((_, index) => index !== at))
    })
  }

  setFollowedProviderIds = (ids: readonly string[]) =>
    this.setJson('followed_provider_ids', [...new Set(ids.map(id => id.trim()).filter(Boolean))])
  isProviderFollowed = async (id: string) => Boolean(id.trim()) && (await this.getFollowedProviderIds()).includes(id)

  async getFollowedProviderIds() {
    const ids = parsed(await this.store.get('followed_provider_ids'))
    return Array.isArray(ids) ? ids.map(toText).filter(id => id.trim()) : []
  }

  setProviderOrganizationType = (type: string) => this.store.set('provider_onboarding_org_type', type)
  getProviderOrganizationType = () => this.text('provider_onboarding_org_type')
  setProviderOrganizationId = (id: string) => this.store.set('provider_onboarding_org_id', id)
  getProviderOrganizationId = () => this.text('provider_onboarding_org_id')
  clearProviderOnboardingDraft = () => this.store.remove(...onboardingKeys)

  /**
   * Identity cards must not lie open on a shared phone: the draft's documents are sealed, and dropped as soon as
   * the draft has a stage, since the server then has them. Saves that overlap end in the order they began.
   */
  setProviderRegistrationDraft = ({ documents, ...draft }: JsonMap) =>
    withLock(draftKey, async () => {
      const sealed = documents && !draft.stage && (await this.sealDocuments(documents))
      await this.setJson(draftKey, sealed ? { ...draft, documents: sealed } : draft)
    })

  /** The photographs are large and change rarely, and the draft is written at every pause in typing. */
  private async sealDocuments(documents: unknown) {
    const { sealed } = this
    if (sealed && sealed.documents === documents) return sealed.text
    const text = await this.secrets.seal(JSON.stringify(documents))
    this.sealed = { documents, text }
    return text
  }
  private sealed?: { documents: unknown; text: string }

  async getProviderRegistrationDraft(): Promise<JsonMap | null> {
    const draft = await this.map(draftKey)
    return draft?.documents ? { ...draft, documents: parsed(await this.secrets.open(toText(draft.documents))) } : draft
  }

  clearProviderRegistrationDraft = () => {
    this.sealed = undefined
    return withLock(draftKey, () => this.store.remove(draftKey))
  }

  /** One that the server has accepted holds no documents any more, and stays. */
  async dropUnfinishedRegistration(isToGo: (phone: string) => boolean) {
    const draft = await this.map(draftKey)
    if (draft && !draft.stage && isToGo(toText(draft.phone))) await this.clearProviderRegistrationDraft()
  }

  /** Signing out. The language, the look and a registration under way belong to the device and stay. */
  clearSessionData = () => this.store.remove(...sessionKeys)

  private flag = async (key: string) => (await this.store.get(key)) === true
  private text = async (key: string) => toText(await this.store.get(key))
  private number = async (key: string) => toNumber(await this.store.get(key))
  private setJson = (key: string, value: object) => this.store.set(key, JSON.stringify(value))
  private maps = async (key: string) => toMaps(parsed(await this.store.get(key)))
  private async map(key: string) {
    const value = parsed(await this.store.get(key))
    return isMap(value) ? value : null
  }
}

export const localStorageService = new LocalStorageService(withSpareMemory(keyValueStore))
