/*
 * Carries the office's places to and from the server: a list for each level, writes to single
 * places, and a city's delivery terms, which go as a request of their own. Reads pass through
 * list, which turns rows into AdminPlace. Creates pass through create, which also hands on a way
 * to read the list again and to recognise the new row in it. Updates take a Latest body, which
 * place-writes hands over as a function.
 */
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints as to } from '@/core/http/api-endpoints'
import type { Latest } from '@/core/http/body'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstWhole, type JsonMap } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import { hasAllSent } from '@/data/edits'
import { readWithin } from '../admin-requests'
import { AdminPlace } from './admin-place'

/**
 * The calls are arrow fields, so they keep `this` when handed over alone, as this.states is to
 * create and updateCity is to saveWhole. Ordinary methods would lose api there.
 */
export class AdminLocationsRepository {
  constructor(private readonly api: ApiClient) {}

  /**
   * Whatever makes the office's list fail, the public one is asked next; if that fails too, its
   * error reaches the caller.
   */
  states = () => this.list(to.adminLocationStates).catch(() => this.list(to.locationStates))
  cities = () => this.list(to.adminLocationCities)
  districts = () => this.list(to.locationDistricts)
  areas = () => this.list(to.locationAreas)
  deliveryZones = () => this.list(to.adminDeliveryZones)

  createState = (data: JsonMap) => this.create(to.adminLocationStates, data, this.states)
  updateState = (id: number, data: Latest<JsonMap>) => this.api.patch(to.adminLocationState(id), { data })
  deleteState = (id: number) => this.api.delete(to.adminLocationState(id))

  createCity = (data: JsonMap) => this.create(to.adminLocationCities, data, this.cities)
  updateCity = (id: number, data: Latest<JsonMap>) => this.api.patch(to.adminLocationCity(id), { data })
  deleteCity = (id: number) => this.api.delete(to.adminLocationCity(id))

  /**
   * The city goes in the path and not in the data, so comparing the data alone could take a
   * namesake in another city for the new district. Narrowing the list to this city prevents that.
   */
  createDistrict = (cityId: number, data: JsonMap) =>
    // Nobody can move a district or an area.
    this.create(to.adminLocationCityDistricts(cityId), data, async () =>
      (await this.districts()).filter(one => one.cityId === cityId),
    )
  updateDistrict = (id: number, data: Latest<JsonMap>) => this.api.patch(to.adminLocationDistrict(id), { data })
  deleteDistrict = (id: number) => this.api.delete(to.adminLocationDistrict(id))

  createArea = (districtId: number, data: JsonMap) =>
    this.create(to.adminLocationDistrictAreas(districtId), data, async () =>
      (await this.areas()).filter(one => one.districtId === districtId),
    )
  updateArea = (id: number, data: Latest<JsonMap>) => this.api.patch(to.adminLocationArea(id), { data })
  deleteArea = (id: number) => this.api.delete(to.adminLocationArea(id))

  createDeliveryZone = (data: JsonMap) => this.create(to.adminDeliveryZones, data, this.deliveryZones)
  updateDeliveryZone = (id: number, data: Latest<JsonMap>) => this.api.patch(to.adminDeliveryZone(id), { data })
  deleteDeliveryZone = (id: number) => this.api.delete(to.adminDeliveryZone(id))

  /**
   * Sends the full terms each time: a call with only a fee also sends delivery as available within
   * 1 to 3 days.
   */
  async saveCityDeliveryFee(
    cityId: number,
    deliveryFee: number,
    { isDeliveryAvailable = true, estimatedMinDays = 1, estimatedMaxDays = 3 } = {},
  ) {
    await this.putCityFee(cityId, {
      deliveryFee,
      currency: 'YER',
      isDeliveryAvailable,
      estimatedMinDays,
      estimatedMaxDays,
    })
  }

  putCityFee = (cityId: number, data: Latest<JsonMap>) =>
    this.api.put(to.adminLocationCityDeliveryFee(cityId), { data })

  private async list(path: string) {
    const reply = await readWithin(this.api, path)
    return rowsOf(reply, 'items', 'rows', 'states', 'cities', 'districts', 'areas', 'zones').map(AdminPlace.fromMap)
  }

  /** The id of the new place, where the server tells it. */
  private async create(path: string, data: JsonMap, list: () => Promise<AdminPlace[]>) {
    // A listed place has to be put back under the sent names before it can be compared: a fee of
    // 1500 is matched as deliveryFee 1500.
    const made = await createNew(
      async () => dataOf(await this.api.post(path, { data })),
      list,
      place => hasAllSent(fieldsOf(place), data),
      ({ name }) => name,
    )
    // Null when the reply has no whole id, which addPlace has to reckon with.
    return firstWhole(made, 'id')
  }
}

/** A place under the names by which it is sent. */
const fieldsOf = ({ name, fee, minDays, maxDays, ...place }: AdminPlace) => ({
  ...place,
  nameAr: name,
  deliveryFee: fee,
  estimatedMinDays: minDays,
  estimatedMaxDays: maxDays,
})

export const adminLocationsRepository = new AdminLocationsRepository(apiClient)
