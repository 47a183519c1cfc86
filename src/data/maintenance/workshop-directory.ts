import { queryOptions } from '@tanstack/react-query'
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstMaps, firstText, type JsonMap, toNumber } from '@/core/read/read'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { readMarketContext } from '@/data/marketplace/market-context'
import { priceLabel } from './appointments/booking-offer'
import { unlessBlank } from './versioned'

export function distanceText(value: unknown) {
  const km = toNumber(value)
  if (km === null) return ''
  return km < 1 ? `${Math.round(km * 1000)} م` : `${km.toFixed(km < 10 ? 1 : 0)} كم`
}

const readEntry = (workshop: JsonMap) => ({
  id: firstText(workshop, 'publicId', 'id'),
  name: firstText(workshop, 'name', 'displayName', 'legalName') || 'ورشة',
  /** Empty for a workshop that nobody has rated yet. */
  rating: toNumber(workshop.rating) ? firstText(workshop, 'rating') : '',
  distance: distanceText(workshop.distanceKm),
  branchCount: firstMaps(workshop, 'branches').length,
})

const readDetails = (workshop: JsonMap) => ({
  name: firstText(workshop, 'displayName', 'legalName') || 'ورشة',
  description: firstText(workshop, 'profile.description') || 'ورشة معتمدة في برنتوفا',
  branches: firstMaps(workshop, 'branches').map((branch, position) => ({
    position,
    name: firstText(branch, 'name') || 'فرع',
    contact: firstText(branch, 'phone', 'email'),
    distance: distanceText(branch.distanceKm),
  })),
  services: firstMaps(workshop, 'workshopServices').map((service, position) => ({
    position,
    name: firstText(service, 'nameOverride', 'name') || 'خدمة ورشة',
    price: priceLabel(service),
    durationMinutes: firstText(service, 'durationMinutes') || '0',
  })),
})

/** The workshops around the place that the customer has chosen. */
export class WorkshopDirectoryRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly local: LocalStorageService,
  ) {}

  async directory(q = '') {
    return rowsOf(await this.nearby(ApiEndpoints.workshopsDirectory, { q: unlessBlank(q) })).map(readEntry)
  }

  async directoryDetails(id: string) {
    return readDetails(dataOf(await this.nearby(ApiEndpoints.workshopDirectoryDetails(id))))
  }

  private async nearby(path: string, query: object = {}) {
    const { placeParameters } = await readMarketContext(this.local)
    return this.api.get(path, { queryParameters: { ...query, ...placeParameters } })
  }
}

const repository = new WorkshopDirectoryRepository(apiClient, localStorageService)

// Under "market", so that a change of place drops them.
export const workshopDirectoryQuery = (q: string) =>
  queryOptions({ queryKey: ['market', 'workshops', q], queryFn: () => repository.directory(q) })

export const workshopDirectoryDetailQuery = (id: string) =>
  queryOptions({ queryKey: ['market', 'workshop', id], queryFn: () => repository.directoryDetails(id) })
