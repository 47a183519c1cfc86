import { camelKeys, isMap, type JsonMap, toCode, toMap, toMaps, toNumber, toTrimmed, toWhole } from '@/core/read/read'
import { ListingSummary } from '@/data/marketplace/listing-summary'

/** When the customer wants to hear of a saved listing. */
export interface FavoriteListingPreferences {
  notifyPriceDrop: boolean
  notifyBackInStock: boolean
  targetPrice: number | null
}

export const FavoriteListingPreferences = {
  /** What was never said is wanted. */
  fromMap(sent: JsonMap): FavoriteListingPreferences {
    const { notifyPriceDrop, notifyBackInStock, targetPrice } = camelKeys(sent)
    return {
      notifyPriceDrop: (notifyPriceDrop ?? true) === true,
      notifyBackInStock: (notifyBackInStock ?? true) === true,
      targetPrice: toNumber(targetPrice),
    }
  },
}

export interface FollowedProviderSummary {
  /** The public id of the organisation. */
  id: string
  name: string
  /** "WORKSHOP" or "MERCHANT" */
  organizationType: string
  providerTypeLabel: string
  cityName: string
  isVerified: boolean
  supportsDelivery: boolean
  supportsInstallation: boolean
  activeListings: number
  followersCount: number | null
}

export const FollowedProviderSummary = {
  fromMap(sent: JsonMap): FollowedProviderSummary {
    const map = camelKeys(sent)
    const organization = isMap(map.organization) ? camelKeys(map.organization) : map
    const organizationType = toCode(organization.organizationType ?? map.type)
    const isWorkshop = organizationType === 'WORKSHOP'
    return {
      id: toTrimmed(organization.publicId ?? organization.id ?? map.providerId),
      name: toTrimmed(organization.displayName) || toTrimmed(organization.legalName) || toTrimmed(map.name) || 'مزود',
      organizationType,
      providerTypeLabel: isWorkshop ? 'ورشة' : 'تاجر',
      cityName: toTrimmed(map.cityName) || toTrimmed(organization.cityName),
      isVerified: organization.isVerified === true,
      supportsDelivery: map.supportsDelivery === true,
      supportsInstallation: isWorkshop || map.supportsInstallation === true,
      activeListings: toWhole(map.activeListings) ?? 0,
      followersCount: toWhole(map.followersCount),
    }
  },
}

/** News about a saved listing. */
export interface FavoriteAlertItem {
  id: string
  title: string
  message: string
  type: string
  listingId: string
}

export const FavoriteAlertItem = {
  fromMap(sent: JsonMap): FavoriteAlertItem {
    const { id, publicId, title, message, type, listingId } = camelKeys(sent)
    return {
      id: toTrimmed(id ?? publicId),
      title: toTrimmed(title) || 'تنبيه مفضلة',
      message: toTrimmed(message),
      type: toTrimmed(type),
      listingId: toTrimmed(listingId),
    }
  },
}

export interface CustomerFavoritesData {
  listings: readonly ListingSummary[]
  providers: readonly FollowedProviderSummary[]
  alerts: readonly FavoriteAlertItem[]
  /** By the listing's id. */
  preferences: Readonly<Record<string, FavoriteListingPreferences>>
  /** From the copy on the device, which knows the saved listings alone. */
  isOffline: boolean
}

export const CustomerFavoritesData = {
  fromMap(map: JsonMap): CustomerFavoritesData {
    return {
      listings: listOf(map.listings).map(ListingSummary.fromMap),
      providers: listOf(map.providers).map(FollowedProviderSummary.fromMap),
      alerts: listOf(map.alerts).map(FavoriteAlertItem.fromMap),
      preferences: Object.fromEntries(
        Object.entries(toMap(map.preferences)).map(([id, own]) => [id, FavoriteListingPreferences.fromMap(toMap(own))]),
      ),
      isOffline: false,
    }
  },

  /** From the copies on the device; each holds its preferences beside the listing. */
  fromLocal(copies: readonly JsonMap[]): CustomerFavoritesData {
    const listings = copies.map(ListingSummary.fromMap)
    const preferences = listings.map(({ id }, index) => [id, FavoriteListingPreferences.fromMap(copies[index] ?? {})])
    return { listings, providers: [], alerts: [], preferences: Object.fromEntries(preferences), isOffline: true }
  },
}

export const preferencesFor = ({ preferences }: CustomerFavoritesData, listingId: string) =>
  preferences[listingId] ?? FavoriteListingPreferences.fromMap({})

/** A broken reply must not pass for "you have saved nothing". */
function listOf(value: unknown) {
  if (value && !Array.isArray(value)) throw new TypeError('Not a list')
  return toMaps(value)
}
