import { type QueryClient, queryOptions } from '@tanstack/react-query'
import { localStorageService } from '@/core/storage/local-storage-service'
import { authController } from '@/data/auth/auth-controller'
import type { CustomerHomeData } from './customer-home'
import { isCustomerVisible } from './listing-summary'
import { marketplaceRepository } from './marketplace-repository'

/** Nobody buys from the home page: the part's own page and the checkout ask for its price anew. */
const toLookAround = { lasts: true }

export function customerHomeQuery() {
  const { canAccessCustomerArea: useSavedPreferences, user } = authController.state
  const isSamePerson = () => authController.state.user?.id === user?.id
  return queryOptions({
    queryKey: ['market', 'home', useSavedPreferences],
    queryFn: async ({ client }) => {
      const load = () => marketplaceRepository.getCustomerHome({ useSavedPreferences, isSamePerson })
      const [home, isCarNew] = await Promise.all([load(), useSavedPreferences && learnsCar(client)])
      return isCarNew ? load() : home
    },
    gcTime: 600_000,
    meta: toLookAround,
  })
}

/** A new device knows no car yet, though the account may have a default one. The page waits a moment for it. */
async function learnsCar(client: QueryClient) {
  if (await localStorageService.getSelectedVehicle()) return false
  const car = import('@/data/vehicles/vehicles-queries').then(file => client.fetchQuery(file.selectedVehicleQuery()))
  const late = new Promise(resolve => setTimeout(resolve, 3000))
  return Boolean(await Promise.race([car.catch(() => null), late]))
}

export const compatibleHomeListingsKey = ['market', 'home', 'compatible']

/** Those of the home page's offers that are registered for the customer's very car: the first four are looked at. */
export function compatibleHomeListingsQuery({ recommendedListings, latestListings }: CustomerHomeData) {
  const visible = [...recommendedListings, ...latestListings].filter(listing => isCustomerVisible(listing))
  const candidates = [...new Map(visible.map(listing => [listing.id, listing])).values()].slice(0, 4)
  return queryOptions({
    queryKey: [...compatibleHomeListingsKey, candidates.map(({ id }) => id)],
    queryFn: async ({ client }) => {
      const { findCompatibleListings } = await import('./listing/compatible-listings')
      return findCompatibleListings(client, candidates)
    },
    gcTime: 180_000,
    meta: toLookAround,
  })
}

export const categoriesQuery = () =>
  queryOptions({
    queryKey: ['market', 'categories'],
    queryFn: () => marketplaceRepository.getCategories(),
    gcTime: Number.POSITIVE_INFINITY,
  })

/** The names of the city and the district that the customer has chosen. */
export const selectedLocationQuery = () =>
  queryOptions({ queryKey: ['market', 'location'], queryFn: () => marketplaceRepository.getSelectedLocation() })
