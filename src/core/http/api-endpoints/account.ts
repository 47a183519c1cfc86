import { type Id, path } from '@/core/routes/path'

export const authDevices = '/auth/devices'
export const authDevice = (deviceId: Id) => path`/auth/devices/${deviceId}`
export const authIdentity = '/auth/identity'
export const authChangePassword = '/auth/identity/change-password'
export const authConfirmVerification = '/auth/identity/confirm-verification'
export const authRequestVerification = '/auth/identity/request-verification'
export const addresses = '/locations/addresses'
export const myAddresses = '/locations/addresses/my'
export const meAddress = (addressId: Id) => path`/locations/addresses/${addressId}`
export const loyaltyMe = '/loyalty/me'
export const loyaltyTransactions = '/loyalty/me/transactions'
export const loyaltyRedeemToWallet = '/loyalty/redeem-to-wallet'
export const meDeleteRequest = '/me/delete-request'
export const meDeleteRequestCancel = '/me/delete-request/cancel'
export const meFavorites = '/me/favorites'
export const meFavoriteListing = (listingId: Id) => path`/me/favorites/listings/${listingId}`
export const meFavoriteListingPreferences = (listingId: Id) => path`/me/favorites/listings/${listingId}/preferences`
export const meFavoriteListingStatus = (listingId: Id) => path`/me/favorites/listings/${listingId}/status`
export const meFollowedProvider = (organizationId: Id) => path`/me/followed-providers/${organizationId}`
export const meFollowedProviderStatus = (organizationId: Id) => path`/me/followed-providers/${organizationId}/status`
export const meLocation = '/me/location'
export const mePrivacyPolicy = '/me/privacy-policy'
export const mePrivacyPolicyAccept = '/me/privacy-policy/accept'
export const meProfile = '/me/profile'
export const meSessions = '/me/sessions'
export const meSessionsRevokeAll = '/me/sessions/revoke-all'
export const meSession = (sessionId: Id) => path`/me/sessions/${sessionId}`
export const meSettings = '/me/settings'
export const myVehicles = '/me/vehicles'
export const myVehicle = (vehicleId: Id) => path`/me/vehicles/${vehicleId}`
/** One listing, or the person's whole list when no listing is named. */
export const myVehicleListingCompatibility = (vehicleId: Id, listingId: Id = '') =>
  path`/me/vehicles/${vehicleId}/listing-compatibility` + (listingId === '' ? '' : path`/${listingId}`)
export const myVehicleOdometer = (vehicleId: Id) => path`/me/vehicles/${vehicleId}/odometer`
export const myVehicleOdometerHistory = (vehicleId: Id) => path`/me/vehicles/${vehicleId}/odometer-history`
export const myVehicleSetDefault = (vehicleId: Id) => path`/me/vehicles/${vehicleId}/set-default`
export const referralsApply = '/referrals/apply'
export const referralsMe = '/referrals/me'
export const walletMe = '/wallet/me'
export const walletLedger = '/wallet/me/ledger'
export const walletTopups = '/wallet/me/topups'
