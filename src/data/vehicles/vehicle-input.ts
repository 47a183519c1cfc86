import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import type { JsonMap } from '@/core/read/read'
import { hasAllSent } from '@/data/edits'
import { localVehicleId, VehicleModel } from './vehicle-models'

/** A car as a person describes it. */
export interface VehicleInput {
  /** Missing for a new car. */
  id?: string | null
  makeId: number
  makeName: string
  modelId: number
  modelName: string
  variantId?: number | null
  variantName?: string
  yearValue: number
  nickname?: string
  plateNumber?: string
  vin?: string
  color?: string
  odometerValue?: number | null
  engineSize?: string
  engineCode?: string
  fuelType?: string
  transmissionType?: string
  notes?: string
  isDefault: boolean
  /** Of a saved car: what the person has changed in it. */
  changed?: readonly (keyof VehicleInput)[]
}

export const isOnServer = (id?: string | null): id is string => Boolean(id) && id !== localVehicleId

// Codes are read off papers and typed with whatever keyboard is open.
const normalizeEngineCode = (code = '') => normalizeDigits(code).toUpperCase()
export const normalizeVin = (vin?: string) => normalizeEngineCode(vin).replace(/[\s-]/g, '')

/** What is sent. An empty detail is left out, unless the car had it `before`. */
export function requestBody(input: VehicleInput, before?: VehicleModel): JsonMap {
  const { id: _id, changed: _changed, makeName: _make, modelName: _model, variantName: _variant, ...sent } = input
  const { makeId, modelId, yearValue, odometerValue, isDefault, ...details } = sent
  const { vin, engineSize, engineCode, variantId, nickname, plateNumber, color, ...more } = details
  const { fuelType, transmissionType, notes, ...rest } = more
  const written = {
    ...{ variantId, nickname, plateNumber, color, fuelType, transmissionType, notes },
    vin: normalizeVin(vin),
    engineSize: engineSize?.replace('٫', '.'),
    engineCode: normalizeEngineCode(engineCode),
  }
  const filledIn = Object.entries(written)
    .map(([name, value]) => [name, (typeof value === 'string' ? value.trim() : value) || null] as const)
    .filter(([name, value]) => value || before?.[name as keyof typeof written])
  return {
    ...nothingLeft(rest),
    ...{ makeId, modelId, yearValue, isDefault },
    ...(typeof odometerValue === 'number' && { odometerValue }),
    ...Object.fromEntries(filledIn),
  }
}

/** The car of somebody who is not signed in: it stands on the device only. */
export const vehicleOnDevice = (input: VehicleInput) =>
  VehicleModel.fromLocal({
    ...input,
    vin: normalizeVin(input.vin),
    engineCode: normalizeEngineCode(input.engineCode),
  })

/** Whether the server's car is the new one that was sent. Which one is the default changes with the other cars. */
export const isSameCar = (vehicle: VehicleModel, { isDefault, ...sent }: JsonMap) =>
  hasAllSent({ ...vehicle, vin: normalizeVin(vehicle.vin) }, sent)
