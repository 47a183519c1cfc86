import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException, passWhenGone } from '@/core/http/api-exception'
import { first, isMap, type JsonMap, toMap, toMaps, toWhole } from '@/core/read/read'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { type SecureStorageService, secureStorageService } from '@/core/storage/secure-storage-service'
import { wholeRecord } from '@/data/edits'
import { marketplacePreferenceChanged, queryClient } from '@/data/query/query-client'
import { isOnServer, isSameCar, requestBody, type VehicleInput, vehicleOnDevice } from './vehicle-input'
import {
  defaultVehicle,
  readOdometerReading,
  VehicleLookupItem,
  VehicleModel,
  VehicleVariantModel,
} from './vehicle-models'

/**
 * The customer's cars. One of them is the chosen one, by which the market is searched and judged. The device keeps it,
 * and nothing but `choose` writes it there.
 */
export class VehiclesRepository {
  private choices = 0

  constructor(
    private readonly api: ApiClient,
    private readonly local: LocalStorageService,
    private readonly secure: SecureStorageService,
    /** Called when another car is the chosen one, or the same one has changed. */
    private readonly onChosen: (vehicle: VehicleModel | null) => void = () => {},
  ) {}

  /** The person's cars. The chosen one follows what the server says of them. */
  async getVehicles(): Promise<VehicleModel[]> {
    if (!(await this.isSignedIn())) return this.vehiclesOnDevice()
    const { choices } = this
    let reply: ApiResponse
    try {
      reply = await this.api.get(ApiEndpoints.myVehicles)
    } catch (error) {
      // Whether the session is over is for the client to decide; until then the car on the device serves.
      if (error instanceof ApiException && error.statusCode === 401) return this.vehiclesOnDevice()
      throw error
    }
    const vehicles = listIn(toMap(reply.data).data).map(VehicleModel.fromApi)
    // An answer from before the person chose another car, or signed out, must not bring the old one back.
    if (choices === this.choices && (await this.isSignedIn())) await this.followServer(vehicles)
    return vehicles
  }

  /** The chosen car, from the device alone. */
  async getSelectedVehicle(): Promise<VehicleModel | null> {
    const stored = await this.local.getSelectedVehicle()
    return stored && VehicleModel.fromLocal(stored)
  }

  async getVehicle(id: string): Promise<VehicleModel> {
    if (isOnServer(id) && (await this.isSignedIn())) return vehicleIn(await this.api.get(ApiEndpoints.myVehicle(id)))
    const stored = await this.getSelectedVehicle()
    if (!stored) throw new ApiException('لم يتم العثور على السيارة')
    return stored
  }

  async saveVehicle(input: VehicleInput) {
    if (!(await this.isSignedIn())) return this.choose(vehicleOnDevice(input))
    const saved = await (isOnServer(input.id) ? this.change(input.id, input) : this.create(requestBody(input)))
    if (saved && (saved.isDefault || input.isDefault)) await this.choose(saved)
  }

  /** Makes a car the customer's default, and with that the chosen one. */
  async setDefault(vehicle: VehicleModel) {
    const { id } = vehicle
    if (isOnServer(id))
      await writeOrConfirm(
        () => this.api.post(ApiEndpoints.myVehicleSetDefault(id)),
        async () => (await this.getVehicle(id)).isDefault,
      )
    await this.choose(vehicle)
  }

  /** Chooses a car on this device and leaves the customer's default as it is. */
  chooseHere(vehicle: VehicleModel) {
    return this.choose(vehicle, vehicle.isDefault ? {} : { onlyHere: true })
  }

  async deleteVehicle(id: string) {
    if (isOnServer(id)) await this.api.delete(ApiEndpoints.myVehicle(id)).catch(passWhenGone)
    if ((await this.getSelectedVehicle())?.id === id) await this.choose(null)
  }

  async updateOdometer(id: string, reading: { value: number; isCorrection: boolean; correctionReason: string }) {
    const data = { ...reading, correctionReason: reading.correctionReason.trim() || undefined }
    const count = async () => (await this.getOdometerHistory(id)).length
    // Each repeated reading would be another entry in the car's history.
    const vehicle = await writeOrConfirm(
      async () => this.savedIn(await this.api.patch(ApiEndpoints.myVehicleOdometer(id), { data }), id),
      // The reading alone tells nothing when it is the one that stood there before.
      Object.assign(
        async (before?: unknown) => {
          const now = (await count()) !== before && (await this.getVehicle(id))
          return now && now.odometerValue === reading.value && now
        },
        { before: count },
      ),
    )
    if (vehicle.isDefault) await this.choose(vehicle)
    return vehicle
  }

  async getOdometerHistory(id: string) {
    const { data: reply } = await this.api.get(ApiEndpoints.myVehicleOdometerHistory(id))
    return listIn(toMap(reply).data ?? []).map(readOdometerReading)
  }

  /** The server's verdict on a part and one of the customer's cars. */
  async checkStoredVehicleCompatibility(vehicleId: string, listingId: string): Promise<JsonMap> {
    return mapIn(await this.api.get(ApiEndpoints.myVehicleListingCompatibility(vehicleId, listingId)))
  }

  async getMakes() {
    return VehicleLookupItem.listOf(await this.catalogue(ApiEndpoints.vehicleMakes))
  }

  async getModels(makeId: number) {
    return VehicleLookupItem.listOf(await this.catalogue(ApiEndpoints.vehicleModels, { makeId }))
  }

  /** The years in which a model was sold, the newest first; all years when nobody recorded them. */
  async getModelYears(modelId: number) {
    const { data: reply } = await this.api.get(ApiEndpoints.vehicleYears, { queryParameters: { modelId } })
    const latest = new Date().getFullYear() + 2
    const recorded = anyList(reply).map(toWhole)
    const years = recorded.filter(year => year !== null && year >= 1950 && year <= latest) as number[]
    if (years.length) return [...new Set(years)].sort((one, other) => other - one)
    const variants = await this.getVariantsForYear(modelId).catch(() => [])
    const dated = variants.filter(({ yearFrom, yearTo }) => yearFrom || yearTo)
    const sold = fallbackYears().filter(year => dated.some(variant => variant.wasSoldIn(year)))
    return sold.length ? sold : fallbackYears()
  }

  async getVariantsForYear(modelId: number, year?: number) {
    const variants = await this.catalogue(ApiEndpoints.vehicleVariants, { modelId, year })
    return variants
      .map(VehicleVariantModel.fromApi)
      .filter(({ id, name }) => id > 0 && name)
      .filter(variant => year === undefined || variant.wasSoldIn(year))
  }

  private async catalogue(path: string, queryParameters?: Record<string, number | undefined>) {
    return toMaps(anyList((await this.api.get(path, { queryParameters })).data))
  }

  private isSignedIn = async () => Boolean(await this.secure.getAccessToken())

  private async vehiclesOnDevice() {
    const stored = await this.getSelectedVehicle()
    return stored ? [stored] : []
  }

  /** The default car is the chosen one, except while this device has another one of the list chosen for itself. */
  private async followServer(vehicles: VehicleModel[]) {
    const stored = await this.local.getSelectedVehicle()
    const own = stored?.onlyHere === true && vehicles.find(({ id }) => id === stored.id)
    await (own ? this.chooseHere(own) : this.choose(defaultVehicle(vehicles) ?? null))
  }

  private async choose(vehicle: VehicleModel | null, mark: { onlyHere?: true } = {}) {
    this.choices += 1
    const record = vehicle && { ...vehicle.toLocalMap(), ...mark }
    if (JSON.stringify(record) === JSON.stringify(await this.local.getSelectedVehicle())) return
    await (record ? this.local.setSelectedVehicle(record) : this.local.clearSelectedVehicle())
    this.onChosen(record && VehicleModel.fromLocal(record))
  }

  private create(data: JsonMap) {
    const isSame = (one: VehicleModel) => isSameCar(one, data)
    return createNew(
      async () => {
        const reply = await this.api.post(ApiEndpoints.myVehicles, { data })
        return isEmpty(reply) ? (await this.getVehicles()).findLast(isSame) : vehicleIn(reply)
      },
      () => this.getVehicles(),
      isSame,
      one => one.displayName,
    )
  }

  private savedIn(reply: ApiResponse, id: string) {
    return isEmpty(reply) ? this.getVehicle(id) : vehicleIn(reply)
  }

  /** What was not changed goes back as the server holds it at this moment: the counter may have moved on meanwhile. */
  private async change(id: string, input: VehicleInput) {
    const { changed } = input
    let held: VehicleModel | undefined
    const read = async (): Promise<VehicleInput> => {
      held = await this.getVehicle(id)
      return held
    }
    const toBody = (merged: VehicleInput) => requestBody(merged, held)
    const edited = { ...input, ...requestBody(input) }
    const data = changed ? wholeRecord(read, edited, changed, { together: [theCar], toBody }) : requestBody(input)
    return this.savedIn(await this.api.patch(ApiEndpoints.myVehicle(id), { data }), id)
  }
}

/** A variant says nothing without its model and year. */
const theCar = ['makeId', 'makeName', 'modelId', 'modelName', 'variantId', 'variantName', 'yearValue'] as const

/** The maps of a list. Anything else in its place is a broken reply, not an empty list. */
function listIn(value: unknown) {
  if (!Array.isArray(value)) throw new TypeError('Not a list')
  return toMaps(value)
}

function mapIn({ data: reply }: ApiResponse): JsonMap {
  const { data } = toMap(reply)
  if (!isMap(data)) throw new TypeError('Not an object')
  return data
}

/** Some servers answer a save with nothing: then the car is read again. */
const isEmpty = ({ data: reply }: ApiResponse) => !toMap(reply).data

const vehicleIn = (reply: ApiResponse) => VehicleModel.fromApi(mapIn(reply))

/** The list of a reply, bare or under one of its usual names, on whatever level. */
function anyList(reply: unknown): unknown[] {
  if (isMap(reply)) return anyList(first(reply, 'data', 'items', 'results', 'rows', 'records'))
  return Array.isArray(reply) ? reply : []
}

/** From next year's models back to 1980. */
export function fallbackYears(now = new Date()) {
  const newest = now.getFullYear() + 1
  return Array.from({ length: newest - 1980 + 1 }, (_, index) => newest - index)
}

export const selectedVehicleKey = ['vehicles', 'selected'] as const

export const vehiclesRepository = new VehiclesRepository(
  apiClient,
  localStorageService,
  secureStorageService,
  vehicle => {
    queryClient.setQueryData(selectedVehicleKey, vehicle)
    void marketplacePreferenceChanged()
  },
)
