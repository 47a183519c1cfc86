import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { isMap, toMap, toMaps } from '@/core/read/read'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { type SecureStorageService, secureStorageService } from '@/core/storage/secure-storage-service'
import { DeliveryServiceAreaModel, LocationItem } from './location-models'

export interface ChosenLocation {
  cityId: number
  cityName: string
  districtId?: number | null
  districtName?: string | null
  latitude?: number | null
  longitude?: number | null
}

export class LocationsRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly local: LocalStorageService,
    private readonly secure: SecureStorageService,
  ) {}

  fetchGovernorates = () => this.places(ApiEndpoints.locationStates)
  fetchCities = () => this.places(ApiEndpoints.locationCities)
  fetchCitiesByState = (stateId: number) => this.places(ApiEndpoints.locationCities, { stateId })
  fetchDistricts = (cityId: number) => this.places(ApiEndpoints.locationDistricts, { cityId })
  fetchAreas = (districtId: number) => this.places(ApiEndpoints.locationAreas, { districtId })

  async fetchDeliveryServiceAreas() {
    return listOf((await this.api.get(ApiEndpoints.deliveryZones)).data).map(DeliveryServiceAreaModel.fromApi)
  }

  /** The server's description of a place; its callers know which of the address texts they want. */
  async reverseGeocode(latitude: number, longitude: number) {
    const queryParameters = { latitude: latitude.toFixed(7), longitude: longitude.toFixed(7) }
    const { data: reply } = await this.api.get(ApiEndpoints.reverseGeocode, { queryParameters })
    if (!isMap(reply)) throw new ApiException('تعذر معرفة عنوان هذا المكان. اكتبه بنفسك.')
    return isMap(reply.data) ? reply.data : reply
  }

  /** Guests have it on the device only. For a signed-in customer the server must know it first. */
  async saveLocation({ cityId, cityName, districtId = null, districtName, latitude, longitude }: ChosenLocation) {
    if (await this.secure.getAccessToken()) {
      await this.api.patch(ApiEndpoints.meLocation, { data: { cityId, districtId } }).catch(error => {
        // Whether the session is over is for the client to decide; the choice holds on this device either way.
        if (!(error instanceof ApiException) || error.statusCode !== 401) throw error
      })
    }
    await this.local.setSelectedCityId(cityId)
    await this.local.setSelectedCity(cityName)
    await this.local.setSelectedDistrictId(districtId)
    await this.local.setSelectedDistrict(districtName ?? '')
    await this.local.setSelectedLocationCoordinates(latitude ?? null, longitude ?? null)
  }

  private async places(path: string, queryParameters?: Record<string, number>) {
    return listOf((await this.api.get(path, { queryParameters })).data).map(LocationItem.fromJson)
  }
}

/** The list of a reply, which stands bare, under one of four names, or a level deeper. */
function listOf(reply: unknown) {
  const outer = toMap(reply)
  const inner = toMap(outer.data)
  const { data, items, results, rows } = outer
  return toMaps([reply, data, items, results, rows, inner.items, inner.results, inner.rows].find(Array.isArray))
}

export const locationsRepository = new LocationsRepository(apiClient, localStorageService, secureStorageService)
