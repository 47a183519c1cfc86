import { beforeEach, expect, test } from 'vitest'
import { type KeyValueStore, memoryKeyValueStore } from '@/platform/key-value-store'
import { LocalStorageService } from './local-storage-service'

let store: KeyValueStore
let storage: LocalStorageService
/** Seals long texts more slowly than short ones, as a device does. */
const secrets = {
  seal: async (text: string) => {
    await new Promise(resolve => setTimeout(resolve, text.length / 10))
    return btoa(text)
  },
  open: async (sealed: string) => atob(sealed),
}

beforeEach(() => {
  store = memoryKeyValueStore()
  storage = new LocalStorageService(store, secrets)
})

test.each([undefined, '', '  ', '{"a":', '"text"', '7', 12])(
  '%j in place of an object or a list is none',
  async damaged => {
    for (const key of [
      'selected_vehicle',
      'favorite_listings',
      'followed_provider_ids',
      'provider_registration_draft_v2',
    ]) {
      if (damaged !== undefined) await store.set(key, damaged)
    }
    expect(await storage.getSelectedVehicle()).toBeNull()
    expect(await storage.getProviderRegistrationDraft()).toBeNull()
    expect(await storage.getFavoriteListings()).toEqual([])
    expect(await storage.getFollowedProviderIds()).toEqual([])
  },
)

test('what was never stored', async () => {
  expect(await storage.isGuestMode()).toBe(false)
  expect(await storage.getGuestToken()).toBe('')
  expect(await storage.getSelectedCityId()).toBeNull()
  expect(await storage.getSelectedLatitude()).toBeNull()
  expect(await storage.getAppThemeMode()).toBe('system')
})

test.each([
  [undefined, 50],
  [0.5, 1],
  [400, 250],
  [12.5, 12.5],
])('a stored radius of %s km is %s', async (stored, radius) => {
  if (stored) await store.set('marketplace_radius_km', stored)
  expect(await storage.getMarketplaceRadiusKm()).toBe(radius)
})

test.each([
  [' DARK ', 'dark'],
  ['light', 'light'],
  ['darker', 'system'],
])('theme %j', async (mode, stored) => {
  await storage.setAppThemeMode(mode)
  expect(await storage.getAppThemeMode()).toBe(stored)
})

test('a place is whole or not there', async () => {
  await storage.setSelectedLocationCoordinates(15.37, 44.19)
  expect([await storage.getSelectedLatitude(), await storage.getSelectedLongitude()]).toEqual([15.37, 44.19])
  await storage.setSelectedLocationCoordinates(15.37, null)
  expect([await storage.getSelectedLatitude(), await storage.getSelectedLongitude()]).toEqual([null, null])
  await storage.setSelectedDistrictId(4)
  await storage.setSelectedDistrictId(null)
  expect(await storage.getSelectedDistrictId()).toBeNull()
})

test('quick hearts on several listings all count, and a second one takes its own back', async () => {
  await storage.setFavoriteListings([{ id: '5' }, { id: 6 }])
  await Promise.all([5, 7, 8, 9].map(id => storage.toggleFavoriteListing({ id })))
  await storage.toggleFavoriteListing({ title: 'no id' })
  expect((await storage.getFavoriteListings()).map(({ id }) => id)).toEqual([6, 7, 8, 9])
  expect([await storage.isFavoriteListing('6'), await storage.isFavoriteListing('5')]).toEqual([true, false])
})

test('followed providers', async () => {
  await storage.setFollowedProviderIds([' a ', 'a', '', 'b'])
  expect(await storage.getFollowedProviderIds()).toEqual(['a', 'b'])
  expect(await Promise.all([' ', 'a', 'c'].map(storage.isProviderFollowed))).toEqual([false, true, false])
})

test('signing out removes what belongs to the person and keeps what belongs to the device', async () => {
  await storage.setGuestCartItems([{ id: 'guest-1' }])
  await storage.setCustomerHomeCache({ a: 1 })
  await storage.setProfileName('سالم')
  await storage.setLocaleCode('ar')
  await storage.setAppThemeMode('dark')
  await storage.setProviderRegistrationDraft({ step: 1 })
  await storage.clearSessionData()
  expect([
    await storage.getGuestCartItems(),
    await storage.getCustomerHomeCache(),
    await storage.getProfileName(),
  ]).toEqual([[], null, ''])
  expect([await storage.getLocaleCode(), await storage.getAppThemeMode()]).toEqual(['ar', 'dark'])
  expect(await storage.getProviderRegistrationDraft()).toEqual({ step: 1 })
})

test('documents of a registration are sealed, and gone once the server has them', async () => {
  const documents = [{ side: 'FRONT', fileContentBase64: 'identity-card' }]
  await storage.setProviderRegistrationDraft({ version: 2, phone: '770123456', documents })
  expect(await store.get('provider_registration_draft_v2')).not.toContain('identity-card')
  const draft = await storage.getProviderRegistrationDraft()
  expect(draft).toEqual({ version: 2, phone: '770123456', documents })

  await storage.setProviderRegistrationDraft({ ...draft, version: 3, stage: 'subscription' })
  expect(await storage.getProviderRegistrationDraft()).toEqual({
    version: 3,
    phone: '770123456',
    stage: 'subscription',
  })
})

test('of overlapping drafts the newest stays, and a removed one stays away', async () => {
  const draft = (step: number, size: number) =>
    storage.setProviderRegistrationDraft({ step, documents: ['x'.repeat(size)] })
  await Promise.all([draft(1, 300), draft(2, 10)])
  expect(await storage.getProviderRegistrationDraft()).toMatchObject({ step: 2 })
  await Promise.all([draft(3, 100), storage.clearProviderRegistrationDraft()])
  expect(await storage.getProviderRegistrationDraft()).toBeNull()
})
