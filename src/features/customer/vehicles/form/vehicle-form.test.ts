import { expect, test } from 'vitest'
import { VehicleModel, VehicleVariantModel } from '@/data/vehicles/vehicle-models'
import {
  emptyForm,
  errorsIn,
  formOf,
  inputOf,
  odometerReading,
  withCatalogue,
  withMake,
  withModel,
  withVariant,
  withYear,
} from './vehicle-form'

const variant = (id: number, engine: object) => VehicleVariantModel.fromApi({ id, name: `v${id}`, ...engine })
const diesel = variant(1, {
  engine_code: '1GD',
  engine_displacement_cc: 1998,
  fuel_type: 'ديزل',
  transmission_type: 'DCT',
})
const bare = variant(2, { fuel_type: 'PETROL' })
const engineOf = ({ engineCode, engineSize, fuelType, transmissionType }: typeof emptyForm) =>
  [engineCode, engineSize, fuelType, transmissionType].join(' ')

const make = { id: 1, name: 'نمار' }
const car = withYear(withModel(withMake(emptyForm, make), { id: 10, name: 'سدرة' }), 2015)

test('a variant describes the engine, and takes that along when it goes', () => {
  const chosen = withVariant(car, diesel)
  expect(engineOf(chosen)).toBe('1GD 2.0L DIESEL DCT')
  expect(engineOf(withVariant(chosen, bare))).toBe('  GASOLINE ')
  expect(engineOf(withVariant(chosen, null))).toBe('   ')
  for (const next of [
    withYear(chosen, 2016),
    withModel(chosen, { id: 11, name: 'x' }),
    withMake(chosen, { id: 2, name: 'x' }),
  ])
    expect([engineOf(next), next.variant]).toEqual(['   ', null])
  expect(withMake(chosen, make)).toBe(chosen)
})

test('what the person wrote about the engine stays', () => {
  const written = withVariant({ ...car, engineSize: '2.2' }, diesel)
  expect(engineOf(written)).toBe('1GD 2.2 DIESEL DCT')
  expect(engineOf(withVariant({ ...written, engineCode: '1GD-FTV' }, null))).toBe('1GD-FTV 2.2  ')
})

test('a saved car comes back as it was, also where the catalogue or the form does not know it', () => {
  const saved = VehicleModel.fromApi({
    ...{ id: 7, makeId: 1, makeName: 'نمار', modelId: 10, modelName: 'سدرة', yearValue: 2015, variantId: 1 },
    ...{ engineCode: '1GD-FTV', fuelType: 'DIESEL', transmissionType: 'HYBRID_X', odometerValue: 5 },
  })
  const form = formOf(saved)
  expect(inputOf(form, '7', { year: 2015, color: '' })).toMatchObject({
    ...{ id: '7', variantId: 1, transmissionType: 'HYBRID_X', odometerValue: 5, changed: ['yearValue', 'color'] },
  })
  expect(engineOf(withVariant(withCatalogue(form, [diesel]), null))).toBe('1GD-FTV   HYBRID_X')
  expect(inputOf(formOf(VehicleModel.fromApi({ id: 7, makeId: 1, modelId: 10 })))).toBeNull()
})

test.each([
  ['1hgcm-82633 a004352', '', undefined, undefined],
  ['١HGCM82633A004352', '١٤٦٬٢٠٠', undefined, undefined],
  ['1HGCM82633A00435O', 'abc', 'vin', 'odometer'],
  ['1HGCM8263', '-5', 'vin', 'odometer'],
  [' ', '12.5', undefined, 'odometer'],
  ['', '150.000', undefined, 'odometer'],
])('VIN %j and odometer %j', (vin, odometer, ...wrong) => {
  const errors = errorsIn({ ...car, vin, odometer })
  expect([errors.vin && 'vin', errors.odometer && 'odometer']).toEqual(wrong)
})

test('a car must be chosen, a reading may be left out', () => {
  expect(Object.values(errorsIn(emptyForm)).filter(Boolean)).toHaveLength(3)
  expect([odometerReading(''), odometerReading('0'), odometerReading('146,200')]).toEqual([null, 0, 146200])
})
