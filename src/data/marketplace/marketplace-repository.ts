import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { isMap, toMap, toMaps } from '@/core/read/read'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { CatalogCategory } from './catalog-category'
import { type CustomerHomeContext, CustomerHomeData } from './customer-home'
import { carLabel, isKnownCar, readMarketContext } from './market-context'

interface HomeOptions {
  useSavedPreferences: boolean
  isSamePerson?: () => boolean
}

/** The market's front pages. Offers one by one are the business of the other repositories beside this one. */
export class MarketplaceRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly local: LocalStorageService,
  ) {}

  /**
   * Without a line it is the copy of the last visit, marked so. Only a customer's car and place are named to the server.
   * An answer that comes after somebody else has taken the phone is not kept.
   */
  async getCustomerHome({ useSavedPreferences, isSamePerson = () => true }: HomeOptions) {
    const own = useSavedPreferences ? await this.savedPreferences() : null
    try {
      // The page keeps what it needs of this long reply; the reply itself would only fill the memory.
      const request = { queryParameters: own?.parameters, cacheTtl: 0 }
      const { data: body } = await this.api.get(ApiEndpoints.listingsCustomerHome, request)
      const { data } = toMap(body)
      if (!isMap(data)) throw new Error('Invalid customer home response')
      const home = withContext(CustomerHomeData.fromMap(data), own?.context)
      // A full store only means that there will be no copy.
      if (isSamePerson()) this.local.setCustomerHomeCache(data).catch(() => {})
      return home
    } catch (error) {
      const copy = await this.local.getCustomerHomeCache()
      if (!copy) throw error
      return { ...withContext(CustomerHomeData.fromMap(copy), own?.context), isOffline: true }
    }
  }

  async getCategories(): Promise<CatalogCategory[]> {
    const { carParameters, placeParameters } = await readMarketContext(this.local)
    const queryParameters = { cityId: placeParameters.cityId, ...carParameters }
    const { data } = toMap((await this.api.get(ApiEndpoints.catalogCategories, { queryParameters })).data)
    return toMaps(isMap(data) ? data.items : data).map(CatalogCategory.fromMap)
  }

  /** The names of the chosen place, for pages that say where they look. */
  async getSelectedLocation() {
    const [cityName, districtName] = await Promise.all([this.local.getSelectedCity(), this.local.getSelectedDistrict()])
    return { cityName, districtName }
  }

  private async savedPreferences() {
    const [{ car, carParameters, placeParameters }, { cityName, districtName }] = await Promise.all([
      readMarketContext(this.local),
      this.getSelectedLocation(),
    ])
    const vehicleLabel = car ? carLabel(car) : ''
    const names = { cityName: cityName || null, districtName: districtName || null, vehicleLabel: vehicleLabel || null }
    const { cityId, latitude } = placeParameters
    const context: CustomerHomeContext = {
      cityName,
      districtName,
      vehicleLabel,
      hasVehicle: car !== null && isKnownCar(car),
      hasLocation: cityId !== null || latitude !== null || Boolean(cityName),
    }
    return { parameters: { ...placeParameters, ...names, ...carParameters }, context }
  }
}

/** What the device knows wins over what the server made of it. City and district go together. */
function withContext(home: CustomerHomeData, own?: CustomerHomeContext): CustomerHomeData {
  if (!own) return home
  const { context } = home
  const { cityName, districtName } = own.cityName ? own : context
  return {
    ...home,
    context: {
      cityName,
      districtName,
      vehicleLabel: own.vehicleLabel || context.vehicleLabel,
      hasVehicle: own.hasVehicle || context.hasVehicle,
      hasLocation: own.hasLocation || context.hasLocation,
    },
  }
}

export const marketplaceRepository = new MarketplaceRepository(apiClient, localStorageService)
