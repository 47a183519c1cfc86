/*
 * Runs the repository against a simulated market in which one customer can be signed in on several
 * phones, and checks what is sent, what the server then holds and which car each phone has chosen.
 * Most tests begin with customer(), whose phones share one market but keep their own storage and
 * their own list of changes. Failures and lost answers are ordered from the market before the call
 * that should meet them. The last tests use canned replies or plain maps and need no market.
 */
import { expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import type { LocalStorageService } from '@/core/storage/local-storage-service'
import type { SecureStorageService } from '@/core/storage/secure-storage-service'
import { testMarket } from '@/data/sandbox.fixture'
import { transmissionLabel, VehicleModel, VehicleVariantModel } from './vehicle-models'
import { VehiclesRepository } from './vehicles-repository'

/** A customer with a Corolla (701, the default) and a Hilux (702), and as many phones as they like. */
async function customer() {
  const market = testMarket()

  // Each call signs the same customer in again, so what one phone writes can be read by another.
  async function newPhone() {
    const client = await market.signIn('customer')
    const { api, local, secure } = client
    // One entry for each call of onChosen, undefined when no car is left. A choice that alters
    // nothing in storage adds no entry.
    const changes: (string | undefined)[] = []
    const vehicles = new VehiclesRepository(api, local, secure, vehicle => changes.push(vehicle?.id))
    const reload = () => {
      api.forgetReads()
      return vehicles.getVehicles()
    }
    return { ...client, vehicles, changes, reload, chosenId: async () => (await vehicles.getSelectedVehicle())?.id }
  }
  return { ...(await newPhone()), newPhone }
}

const corolla = { makeId: 1, makeName: 'تويوتا', modelId: 2, modelName: 'كورولا', yearValue: 2018, isDefault: false }

test('a new car is sent as it is meant, not as it was typed', async () => {
  const { vehicles, sent, chosenId } = await customer()
  await vehicles.getVehicles()
  // Each value tries one rule: a blank nickname, separators in the VIN, lower case, outer spaces,
  // and a reading of 0 that must not pass for a missing one.
  const typed = { nickname: '  ', vin: '1hg cm8-263', engineCode: ' k20a ', plateNumber: ' 4 / 5 ', odometerValue: 0 }
  await vehicles.saveVehicle({ ...corolla, ...typed })
  const { makeId, modelId, yearValue } = corolla
  // The blank nickname is absent because a new car has no earlier value to empty. The make's name
  // stays behind as well, while the inner spaces of the plate survive.
  expect(sent.at(-1)).toEqual({
    ...{ method: 'POST', path: '/me/vehicles', key: expect.any(String) },
    ...{ makeId, modelId, yearValue, plateNumber: '4 / 5', vin: '1HGCM8263' },
    ...{ odometerValue: 0, engineCode: 'K20A', isDefault: false },
  })
  // The new car is not a default, so saving it leaves the choice that the first list made.
  expect(await chosenId()).toBe('701')
  await vehicles.saveVehicle({ ...corolla, isDefault: true })
  expect(await vehicles.getSelectedVehicle()).toMatchObject({ yearValue: 2018, makeName: 'تويوتا' })
})

test('details that were emptied are emptied on the server', async () => {
  const { vehicles } = await customer()
  const before = await vehicles.getVehicle('701')
  const emptied = { variantId: null, engineCode: '', color: ' ' }
  // Only the fields named in changed are taken from the input. The car held by the server had
  // values for them, so requestBody sends null and does not leave them out.
  await vehicles.saveVehicle({ ...before, ...emptied, changed: ['variantId', 'engineCode', 'color'] })
  const after = await vehicles.getVehicle('701')
  expect(after).toMatchObject({ variantId: null, engineCode: '', color: '', plateNumber: '4 / 18327' })
})

test('there is one chosen car, and it follows what the customer does here and elsewhere', async () => {
  const { vehicles, changes, reload, newPhone } = await customer()
  const [first, second] = (await vehicles.getVehicles()) as [VehicleModel, VehicleModel]
  // The same list again must add no entry to changes, since the record equals the stored one.
  await reload()
  await vehicles.setDefault(second)
  const other = await newPhone()
  await other.vehicles.getVehicles()
  expect(await other.chosenId()).toBe('702')
  await other.vehicles.setDefault(first)
  await reload()
  // The last '701' comes from the other phone: this one had chosen 702 without the onlyHere mark,
  // so it follows the server's new default.
  expect(changes).toEqual(['701', '702', '701'])

  // Looking for parts for the other car changes nothing for the customer's other phones, and lasts.
  await vehicles.chooseHere(second)
  // The car in second was read while it was no default, so chooseHere marked it onlyHere. The
  // reload finds it in the list and keeps it.
  await reload()
  await other.reload()
  expect(changes).toEqual(['701', '702', '701', '702'])
  expect(await other.chosenId()).toBe('701')
  await vehicles.deleteVehicle('702')
  await reload()
  // Deleting the chosen car clears the choice first; the next list then puts the remaining default
  // in its place.
  expect(changes.slice(4)).toEqual([undefined, '701'])
})

test('a list that comes late brings no old car back, nor one to a phone that was signed out', async () => {
  const { vehicles, chosenId, session, line, reload } = await customer()
  const [, second] = (await vehicles.getVehicles()) as [VehicleModel, VehicleModel]
  // Holds back the answer to a reload, does something else meanwhile, and then lets the old answer
  // through.
  const answerLate = async (meanwhile: () => unknown) => {
    let open = () => {}
    line.opens = new Promise<void>(resolve => {
      open = resolve
    })
    const late = reload()
    // The pause gives the reload time to note the current count of choices and send its request.
    // The line is opened for later calls before meanwhile runs, or those would wait too.
    await new Promise(resolve => setTimeout(resolve, 20))
    line.opens = undefined
    await meanwhile()
    open()
    // The late reload may fail after a sign-out; only the chosen car matters here.
    await late.catch(() => {})
  }
  // The new choice raises the count, so the late list no longer matches it and is not followed.
  await answerLate(() => vehicles.setDefault(second))
  expect(await chosenId()).toBe('702')
  // Signing out does not go through choose, so here it is the second look at the access token that
  // keeps the late list from being followed.
  await answerLate(() => session.clear())
  expect(await chosenId()).toBeUndefined()
})

test('a save whose answer was lost counts when the server has it, and only then', async () => {
  const { api, vehicles, chosenId } = await customer()
  const order = (wish: object) => api.post('/sandbox/control', { data: wish })
  const details = {
    vin: '1hg-cm82633a004352',
    engineSize: '2٫5',
    plateNumber: ' 7/12 ',
    notes: 'بحالة جيدة',
    odometerValue: 9,
  }
  const twin = { ...corolla, ...details, yearValue: 2015, isDefault: true }
  // The customer has such a car already, so finding one proves nothing.
  await order({ fail: { path: '/me/vehicles', method: 'POST', status: 503 } })
  // Nothing was stored, so the save must fail although a matching car is in the list.
  await expect(vehicles.saveVehicle(twin)).rejects.toThrow()
  await order({ loseReply: { path: '/me/vehicles' } })
  await vehicles.saveVehicle(twin)
  // Two cars at the start and one from the save whose answer was lost; the failed one added none.
  expect(await vehicles.getVehicles()).toHaveLength(3)
  expect(await chosenId()).not.toBe('701')
})

test('a save that is answered with nothing is read again', async () => {
  const { api, vehicles, chosenId } = await customer()
  for (const verb of ['post', 'patch'] as const) {
    const send = api[verb].bind(api)
    // The real call is still carried out, and only its answer is emptied. The repository must then
    // find the new car in the list, or read the changed one by its id.
    api[verb] = async (...call) => ({ ...(await send(...call)), status: 204, data: null })
  }
  await vehicles.saveVehicle({ ...corolla, isDefault: true })
  const car = await vehicles.getVehicle((await chosenId()) ?? '')
  expect(car).toMatchObject({ yearValue: 2018, isDefault: true })
  await vehicles.saveVehicle({ ...car, color: 'أحمر', changed: ['color'] })
  // The car is the default, so the copy that was read again after the save is also written to the
  // device.
  expect((await vehicles.getSelectedVehicle())?.color).toBe('أحمر')
})

test('a repainted car keeps the reading that was taken meanwhile', async () => {
  const { vehicles } = await customer()
  const before = await vehicles.getVehicle('701')
  const value = (before.odometerValue ?? 0) + 900
  await vehicles.updateOdometer('701', { value, isCorrection: false, correctionReason: '' })
  // The copy in before still has the old reading. As only color is named as changed, the reading
  // is taken from the car as the server holds it now.
  await vehicles.saveVehicle({ ...before, color: 'أحمر', changed: ['color'] })
  expect(await vehicles.getVehicle('701')).toMatchObject({ color: 'أحمر', odometerValue: value })
})

test('a correction to the same reading counts as saved only when it stands in the history', async () => {
  const { vehicles, api, control } = await customer()
  const { odometerValue } = await vehicles.getVehicle('701')
  // The value equals the present one, so the car alone cannot show whether the correction arrived;
  // the number of history entries can.
  const correct = () =>
    vehicles.updateOdometer('701', {
      value: odometerValue ?? 0,
      isCorrection: true,
      correctionReason: 'راجعتها الورشة',
    })
  const count = async () => (await vehicles.getOdometerHistory('701')).length
  const before = await count()
  await control({ fail: { path: '/me/vehicles/*', method: 'PATCH', status: 504 } })
  await expect(correct()).rejects.toThrow()
  await control({ loseReply: { path: '/me/vehicles/*', method: 'PATCH' } })
  await correct()
  api.forgetReads()
  // Exactly one more: the refused correction left no entry, and the one whose answer was lost was
  // not entered twice.
  expect(await count()).toBe(before + 1)
})

test('who is not signed in has one car, on the device', async () => {
  const { vehicles, session, sent } = await customer()
  await session.clear()
  await expect(vehicles.getVehicle('5')).rejects.toThrow('لم يتم العثور على السيارة')
  await vehicles.saveVehicle({ ...corolla, vin: '1hg-cm' })
  const [car] = await vehicles.getVehicles()
  // The car was saved with isDefault false and no id; reading it from the device supplies both.
  expect(car).toMatchObject({ id: 'local-selected-vehicle', vin: '1HGCM', isDefault: true })
  if (car) await vehicles.setDefault(car)
  await vehicles.deleteVehicle('local-selected-vehicle')
  // The local id keeps setDefault and deleteVehicle away from the server, so nothing was sent.
  expect([await vehicles.getVehicles(), sent]).toEqual([[], []])
})

// In the first case '2016' is read as a number, its duplicate goes, 1949 lies below the limit of
// 1950 and 'x' is no year. In the second the empty list of years leads to the variants, where 2015
// to 2016 gives two years.
test.each([
  ['recorded', [{ data: { rows: ['2016', 2018, 2016, 1949, 'x'] } }], [2018, 2016]],
  ['known from the variants', [[], { items: [{ id: 1, name: 'GL', yearFrom: 2015, yearTo: 2016 }] }], [2016, 2015]],
])('years that are %s', async (_how, replies, years) => {
  // Replies are handed out in order, and once they are used up the data is undefined.
  const api = new ApiClient(async () => ({ status: 200, headers: new Headers(), data: replies.shift() }))
  const vehicles = new VehiclesRepository(api, {} as LocalStorageService, {} as SecureStorageService)
  expect(await vehicles.getModelYears(1)).toEqual(years)
  // With neither years nor variants left to read, the full range is offered, which ends at 1980.
  expect((await vehicles.getModelYears(2)).at(-1)).toBe(1980)
})

test('how a car and its variants are written', () => {
  // Both spellings of the keys are mixed on purpose, with numbers as text and spaces around the
  // nickname. The default flag is a text, so it does not count.
  const car = VehicleModel.fromApi({
    ...{
      id: 5,
      make_name: 'نمار',
      modelName: 'سدرة',
      nickname: ' سيارتي ',
      year_value: '2018',
      plateNumber: 'ABC 123',
    },
    ...{ engine_size: '2.0', transmission_type: 'MANUAL', is_default: 'true' },
  })
  expect(car.subtitle).toBe('سنة 2018  •  لوحة: ABC 123  •  محرك: 2.0  •  عادي')
  expect([car.id, car.displayName, car.isDefault]).toEqual(['5', 'سيارتي • نمار سدرة', false])
  // The way through storage turns isDefault from false to true, because the flag is not stored and
  // a local car is the default.
  expect(VehicleModel.fromLocal(car.toLocalMap())).toMatchObject({ id: '5', yearValue: 2018, isDefault: true })
  expect([transmissionLabel('automatic'), transmissionLabel('HYBRID_X')]).toEqual(['أوتوماتيك', 'HYBRID_X'])

  const engine = { engine_code: '4G15', engine_displacement_cc: 1500, transmission_type: 'CVT' }
  const label = (variant: object) => VehicleVariantModel.fromApi({ id: 1, trim_name: 'GL', ...variant }).displayLabel
  expect(label({ year_from: 2015, year_to: 2019, ...engine })).toBe('GL • 2015-2019 • محرك 4G15 • 1500CC • CVT')
  expect([label({ year_from: 2015 }), label({})]).toEqual(['GL • 2015+', 'GL'])
})
