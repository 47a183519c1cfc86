import { camelKeys, type JsonMap, toTrimmed, toWhole } from '@/core/read/read'
import type { LocalStorageService } from '@/core/storage/local-storage-service'
import type { VehicleModel } from '@/data/vehicles/vehicle-models'

/** What decides whether a part fits a car. Missing names and codes are empty. */
export interface MarketCar {
  makeId: number | null
  modelId: number | null
  variantId: number | null
  year: number | null
  makeName: string
  modelName: string
  variantName: string
  engineCode: string
  transmissionType: string
  fuelType: string
}

/** The car that the customer has chosen, or what the device remembers of it. An unknown number is written as 0 there. */
export function readMarketCar(vehicle: VehicleModel | JsonMap): MarketCar {
  const map = camelKeys(vehicle)
  return {
    makeId: toWhole(map.makeId) || null,
    modelId: toWhole(map.modelId) || null,
    variantId: toWhole(map.variantId) || null,
    year: toWhole(map.yearValue ?? map.year) || null,
    makeName: toTrimmed(map.makeName ?? map.make),
    modelName: toTrimmed(map.modelName ?? map.model),
    variantName: toTrimmed(map.variantName ?? map.variant),
    engineCode: toTrimmed(map.engineCode),
    transmissionType: toTrimmed(map.transmissionType),
    fuelType: toTrimmed(map.fuelType),
  }
}

export const isKnownCar = ({ makeId, modelId, year }: MarketCar) => makeId !== null && modelId !== null && year !== null

/** "تويوتا كورولا 1.8 بترول 2015" */
export const carLabel = ({ makeName, modelName, variantName, year }: MarketCar) =>
  [makeName, modelName, variantName, year].filter(Boolean).join(' ')

/**
 * The car and the place that the customer has chosen, and both as the parameters with which every question to the
 * catalogue names them. Parameters without a value are not sent.
 */
export async function readMarketContext(local: LocalStorageService) {
  const [vehicle, cityId, districtId, latitude, longitude, radius] = await Promise.all([
    local.getSelectedVehicle(),
    local.getSelectedCityId(),
    local.getSelectedDistrictId(),
    local.getSelectedLatitude(),
    local.getSelectedLongitude(),
    local.getMarketplaceRadiusKm(),
  ])
  const car = vehicle && readMarketCar(vehicle)
  const radiusKm = latitude === null || longitude === null ? null : radius
  return {
    car,
    carParameters: car && {
      makeId: car.makeId,
      modelId: car.modelId,
      variantId: car.variantId,
      year: car.year,
      engineCode: car.engineCode || null,
      transmissionType: car.transmissionType || null,
      fuelType: car.fuelType || null,
    },
    placeParameters: { cityId, districtId, latitude, longitude, radiusKm },
  }
}
