import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException, passWhenGone } from '@/core/http/api-exception'
import { dataOf } from '@/core/http/reply'
import { type JsonMap, toText, toTruth } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { wholeRecord } from '@/data/edits'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { withLock } from '@/platform/cross-tab'
import { CustomerFavoritesData, type FavoriteListingPreferences, preferencesFor } from './favorites-models'

/**
 * The listings a customer has saved and the providers they follow. The server keeps them; a copy on the device answers
 * while there is no line.
 */
export class CustomerFavoritesRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly local: LocalStorageService,
  ) {}

  async getFavorites(): Promise<CustomerFavoritesData> {
    try {
      await this.uploadOnce()
      const favorites = CustomerFavoritesData.fromMap(dataOf(await this.api.get(ApiEndpoints.meFavorites)))
      await this.keepListings(() => favorites.listings.map(one => ({ ...one, ...preferencesFor(favorites, one.id) })))
      await this.keepProviders(() => favorites.providers.map(({ id }) => id))
      return favorites
    } catch (error) {
      if (!isOffline(error)) throw error
      return CustomerFavoritesData.fromLocal(await this.local.getFavoriteListings())
    }
  }

  async isListingFavorite(id: string) {
    const path = ApiEndpoints.meFavoriteListingStatus(id)
    return this.readFlag(path, ['isFavorite', 'is_favorite'], () => this.local.isFavoriteListing(id))
  }

  async isProviderFollowed(id: string) {
    const path = ApiEndpoints.meFollowedProviderStatus(id)
    return this.readFlag(path, ['isFollowed', 'is_followed'], () => this.local.isProviderFollowed(id))
  }

  // A press asks for the opposite of what the page showed, whatever another device did meanwhile: what is there already,
  // or gone already, counts as done.

  async addListingFavorite(listing: ListingSummary) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.meFavoriteListing(listing.id)),
      () => this.isListingFavorite(listing.id),
    )
    await this.keepListings(copies =>
      copies.some(copy => toText(copy.id) === listing.id) ? copies : [...copies, { ...listing }],
    )
  }

  async removeListingFavorite(id: string) {
    await this.api.delete(ApiEndpoints.meFavoriteListing(id)).catch(passWhenGone)
    await this.keepListings(copies => copies.filter(copy => toText(copy.id) !== id))
  }

  /** The server wants every wish. Those that the person `changed` go out; the others go back as it holds them. */
  async updateListingFavoritePreferences(
    id: string,
    wanted: FavoriteListingPreferences,
    changed: readonly (keyof FavoriteListingPreferences)[],
  ) {
    const read = async () => {
      const reply = await this.api.get(ApiEndpoints.meFavorites)
      return preferencesFor(CustomerFavoritesData.fromMap(dataOf(reply)), id)
    }
    const data = wholeRecord(read, wanted, changed)
    await this.api.patch(ApiEndpoints.meFavoriteListingPreferences(id), { data })
    await this.keepListings(copies => copies.map(copy => (toText(copy.id) === id ? { ...copy, ...wanted } : copy)))
  }

  async unfollowProvider(id: string) {
    await this.api.delete(ApiEndpoints.meFollowedProvider(id)).catch(passWhenGone)
    await this.keepProviders(ids => ids.filter(one => one !== id))
  }

  async followProvider(id: string) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.meFollowedProvider(id)),
      () => this.isProviderFollowed(id),
    )
    await this.keepProviders(ids => [...ids, id])
  }

  private async readFlag(path: string, names: string[], onDevice: () => Promise<boolean>) {
    try {
      const reply = dataOf(await this.api.get(path))
      return names.map(name => toTruth(reply[name])).find(flag => flag !== null) ?? false
    } catch (error) {
      if (!isOffline(error)) throw error
      return onDevice()
    }
  }

  /** What only this device knows goes to the server once. A listing that no longer exists is passed over. */
  private async uploadOnce() {
    if (await this.local.favoritesServerSyncDone()) return
    await withLock('favorites-upload', async () => {
      if (await this.local.favoritesServerSyncDone()) return
      const listings = (await this.local.getFavoriteListings()).map(copy => toText(copy.id).trim()).filter(Boolean)
      const providers = await this.local.getFollowedProviderIds()
      const paths = [
        ...listings.map(ApiEndpoints.meFavoriteListing),
        ...providers.map(id => ApiEndpoints.meFollowedProvider(id.trim())),
      ]
      for (const path of paths) await this.api.post(path).catch(passWhenGone)
      await this.local.setFavoritesServerSyncDone()
    })
  }

  private keepListings = (change: (copies: readonly JsonMap[]) => readonly JsonMap[]) =>
    this.keep(async () => this.local.setFavoriteListings(change(await this.local.getFavoriteListings())))

  private keepProviders = (change: (ids: readonly string[]) => readonly string[]) =>
    this.keep(async () => this.local.setFollowedProviderIds(change(await this.local.getFollowedProviderIds())))

  /** The server has it already: a copy that cannot be kept is no failure. */
  private async keep(write: () => Promise<void>) {
    await withLock('favorites-copy', write).catch(() => {})
  }
}

const isOffline = (error: unknown) => error instanceof ApiException && error.statusCode === undefined

export const customerFavoritesRepository = new CustomerFavoritesRepository(apiClient, localStorageService)
