import { normalizeDigits } from '@/core/phone/yemen-phone'
import type { JsonMap } from '@/core/read/read'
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
  const { odometerValue } = input
  const detail = (key: keyof VehicleInput & keyof VehicleModel, value: unknown = input[key]) => {
    const sent = (typeof value === 'string' ? value.trim() : value) || null
    return sent || before?.[key] ? { [key]: sent } : {}
  }
  return {
    makeId: input.makeId,
    modelId: input.modelId,
    ...detail('variantId'),
    yearValue: input.yearValue,
    ...detail('nickname'),
    ...detail('plateNumber'),
    ...detail('vin', normalizeVin(input.vin)),
    ...detail('color'),
    ...(typeof odometerValue === 'number' && { odometerValue }),
    ...detail('engineSize', input.engineSize?.replace('٫', '.')),
    ...detail('engineCode', normalizeEngineCode(input.engineCode)),
    ...detail('fuelType'),
    ...detail('transmissionType'),
    ...detail('notes'),
    isDefault: input.isDefault,
  }
}

/** The car of somebody who is not signed in: it stands on the device only. */
export const vehicleOnDevice = (input: VehicleInput) =>
  VehicleModel.fromLocal({
    ...input,
    vin: normalizeVin(input.vin),
    engineCode: normalizeEngineCode(input.engineCode),
  })

/** Whether the server's car can be the new one that was sent. */
export function isSameCar(vehicle: VehicleModel, { makeId, modelId, yearValue, vin, plateNumber }: JsonMap) {
  if (vehicle.makeId !== makeId || vehicle.modelId !== modelId || vehicle.yearValue !== yearValue) return false
  return (!vin || normalizeVin(vehicle.vin) === vin) && (!plateNumber || vehicle.plateNumber === plateNumber)
}
