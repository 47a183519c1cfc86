import { expect, test } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { ListingSummary } from '@/data/marketplace/listing-summary'
import { shopper } from '../cart/shopper.fixture'
import { CustomerFavoritesData, preferencesFor } from './favorites-models'
import { CustomerFavoritesRepository } from './favorites-repository'

async function customer() {
  const person = shopper()
  await person.signIn()
  const favorites = new CustomerFavoritesRepository(person.api, person.local)
  const savedIds = async () => (await favorites.getFavorites()).listings.map(({ id }) => id)
  const posts = () => person.sent.filter(({ method }) => method === 'POST').map(({ path }) => path)
  /** From here on there is no line. */
  const cutOff = () => {
    person.api.get =
      person.api.post =
      person.api.delete =
        async () => {
          throw new ApiException('Connection error', { errorCode: 'connectionError' })
        }
  }
  return { ...person, favorites, savedIds, posts, cutOff }
}

const belt = ListingSummary.fromMap({ id: 124, title: 'سير مكينة', price: 7400, supportsDelivery: true })

test('what only the device knows is uploaded once, and what no longer exists is passed over', async () => {
  const { favorites, local, savedIds, posts } = await customer()
  await local.setFavoriteListings([{ id: ' 124 ' }, { title: 'x' }, { id: 1 }])
  await local.setFollowedProviderIds(['org-12'])
  const [first] = await Promise.all([favorites.getFavorites(), favorites.getFavorites()])
  expect(first.listings.map(({ id }) => id)).toContain('124')
  expect(first.providers.map(({ name }) => name)).toContain('مؤسسة سبأ للزيوت والفلاتر')
  await savedIds()
  expect(posts()).toEqual(['/me/favorites/listings/124', '/me/favorites/listings/1', '/me/followed-providers/org-12'])
})

test('an upload that the server cannot take now is tried again the next time', async () => {
  const { control, local, savedIds } = await customer()
  await local.setFavoriteListings([{ id: 124 }])
  await control({ fail: { path: '/me/favorites/listings/*', method: 'POST', status: 500 } })
  await expect(savedIds()).rejects.toThrow(ApiException)
  expect(await savedIds()).toContain('124')
})

test('what another device has saved or followed already stays so', async () => {
  const { favorites, savedIds } = await customer()
  for (const _device of ['this one', 'another']) {
    await favorites.addListingFavorite(belt)
    await favorites.followProvider('org-12')
  }
  expect(await savedIds()).toContain(belt.id)
  expect(await favorites.isProviderFollowed('org-12')).toBe(true)
})

test('removing what is gone already is done; wishes are kept', async () => {
  const { favorites, savedIds } = await customer()
  await favorites.removeListingFavorite('122')
  await favorites.removeListingFavorite('122')
  await favorites.unfollowProvider('org-13')
  expect(await savedIds()).not.toContain('122')
  const shown = preferencesFor(await favorites.getFavorites(), '101')
  const wishes = { notifyPriceDrop: false, notifyBackInStock: true, targetPrice: null }
  await favorites.updateListingFavoritePreferences('101', { ...shown, targetPrice: null }, ['targetPrice'])
  // From a second device, which still shows the old price.
  await favorites.updateListingFavoritePreferences('101', { ...shown, notifyPriceDrop: false }, ['notifyPriceDrop'])
  const saved = await favorites.getFavorites()
  expect(preferencesFor(saved, '101')).toEqual(wishes)
  expect(preferencesFor(saved, '999')).toMatchObject({ notifyPriceDrop: true, notifyBackInStock: true })
})

test('without a line the device answers, and a press fails aloud', async () => {
  const { favorites, cutOff } = await customer()
  await favorites.addListingFavorite(belt)
  const online = await favorites.getFavorites()
  cutOff()
  const copy = await favorites.getFavorites()
  expect(copy).toMatchObject({ listings: online.listings, providers: [], alerts: [], isOffline: true })
  expect(preferencesFor(copy, '101').targetPrice).toBe(15000)
  expect([await favorites.isListingFavorite('124'), await favorites.isProviderFollowed('org-21')]).toEqual([true, true])
  await expect(favorites.removeListingFavorite(belt.id)).rejects.toThrow(ApiException)
  expect(await favorites.isListingFavorite('124')).toBe(true)
})

test('a followed workshop is told from its organisation; a broken reply is no empty list', () => {
  const { providers } = CustomerFavoritesData.fromMap({
    providers: [{ organization: { organization_type: 'workshop' } }, 5],
  })
  expect(providers).toMatchObject([{ id: '', name: 'مزود', providerTypeLabel: 'ورشة', supportsInstallation: true }])
  expect(() => CustomerFavoritesData.fromMap({ listings: 'x' })).toThrow(TypeError)
})
