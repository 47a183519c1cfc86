/*
 * Checks the reading, writing and arranging of places, largely by asking a sandbox market again
 * after each write instead of relying on what the write returned. The office helper signs a clerk
 * in and gives the tests a repository with shortcuts for finding and editing places by name. Other
 * users of the same market, a customer or a guest, then show what a write did to the public lists,
 * to saved addresses and to the checkout. The table of maps and the test of filters need no market
 * and build their rows by hand.
 */
import { expect, test } from 'vitest'
import { toMap, toMaps } from '@/core/read/read'
import { CustomerAddressModel } from '@/data/profile/customer-address'
import { testMarket } from '@/data/sandbox.fixture'
import { AdminStoresRepository } from '../stores/admin-stores-repository'
import { AdminLocationsRepository } from './admin-locations-repository'
import { AdminPlace, type PlaceLevel } from './admin-place'
import { deliveryLoss, storesIn } from './delivery-loss'
import { liesWithin, noParents, placeTree, withUpperParents } from './place-tree'
import { addPlace, editCityFee, editPlace, type PlaceForm, placeForm, removePlace, togglePlace } from './place-writes'

const zoneName = 'معين'

/**
 * Each call makes its own market, so a test starts from testMarket() and not from what another one
 * wrote.
 */
async function office() {
  const market = testMarket()
  const client = await market.signIn('placesClerk')
  const places = new AdminLocationsRepository(client.api)
  const list = (level: PlaceLevel) => places[level === 'zones' ? 'deliveryZones' : level]()
  // Reads the list anew at each call, so the place is as the server holds it now; a copy taken
  // before a write stays as it was.
  const named = async (level: PlaceLevel, name: string) => {
    const place = (await list(level)).find(one => one.name === name)
    if (!place) throw new Error(`No such place: ${name}`)
    return place
  }
  // Also checks that the place editPlace gives back equals the one read afterwards. The days are
  // left out of that comparison, since the form shows 1 and 3 where the server has null, but they
  // must not be null in what is shown.
  const edit = async (level: PlaceLevel, name: string, changes: Partial<PlaceForm>) => {
    const { place: shown } = await editPlace(places, level, await named(level, name), changes)
    const stored = await named(level, changes.name ?? name)
    expect(shown).toEqual({ ...stored, minDays: expect.anything(), maxDays: expect.anything() })
    return stored
  }
  return { market, client, places, list, named, edit }
}

// Text such as '12' reads as a whole number, while 7.5 is not whole and leaves the id at 0.
// Without a fee record delivery counts as available; with one, the record decides.
test.each([
  [
    { id: '12', name_ar: 'عدن', state: { id: '3' } },
    { id: 12, name: 'عدن', stateId: 3, isActive: false, fee: 0 },
  ],
  [
    { id: 7.5, deliveryFee: '1500.5' },
    { id: 0, fee: 1500.5, isDeliveryAvailable: true, minDays: null },
  ],
  [{ deliveryFee: { delivery_fee: 9, is_delivery_available: false } }, { fee: 9, isDeliveryAvailable: false }],
])('reads %j', (map, place) => expect(AdminPlace.fromMap(map)).toMatchObject(place))

test('editing a city or its fee never switches its delivery back on', async () => {
  const { places, named, edit } = await office()
  const city = await named('cities', 'عدن')
  // The Arabic digit ٧ must be read as 7. Switching delivery off here gives the two later edits
  // something to break: one writes the city alone, the other its fee too.
  await editCityFee(places, city, { maxDays: '٧', isDeliveryAvailable: false })
  const terms = { isDeliveryAvailable: false, maxDays: 7 }
  expect(await edit('cities', 'عدن', { nameEn: 'Aden' })).toMatchObject({ ...terms, fee: city.fee, nameEn: 'Aden' })
  // The fee's request carries the availability along, so it has to come from the stored city. The
  // emptied English name must be sent as empty text, or the server would keep 'Aden'.
  const changed = await edit('cities', 'عدن', { fee: '١٥٠٠٫٥', nameEn: '' })
  expect(changed).toMatchObject({ ...terms, fee: 1500.5, nameEn: '' })
})

test.each([true, false])('a new city gets its fee, or comes back with the reason (id told: %s)', async tellsId => {
  const { market, places, list, named } = await office()
  const { createCity } = places
  // Hides the id that the server told, so that addPlace has to find the city by its governorate
  // and name. The real createCity is taken out beforehand because the replacement calls it.
  if (!tellsId) places.createCity = body => createCity(body).then(() => null)
  const form = { ...placeForm(), stateId: 3, name: ' الشعب ', fee: '1500' }
  expect(await addPlace(places, 'cities', await list('cities'), form)).toBeUndefined()
  expect(await named('cities', 'الشعب')).toMatchObject({ stateId: 3, fee: 1500, minDays: 1, maxDays: 3 })
  // Only the fee's path fails from here on: the city gets created, and addPlace must return it
  // with the reason instead of throwing.
  await market.control({ fail: { path: '/locations/admin/cities/*/delivery-fee', status: 422 } })
  const left = await addPlace(places, 'cities', await list('cities'), { ...form, name: 'الحسوة' })
  expect(left?.city).toEqual(await named('cities', 'الحسوة'))
})

// No fee and a fee of 0 are different things. The first gives an empty text in the form and is not
// sent with a new name; a typed '0' is written and sets hasFee.
test('a city without a fee shows none, keeps none through an edit, and can be given free delivery', async () => {
  const { edit } = await office()
  expect(placeForm(await edit('cities', 'التربة', { nameEn: 'Turbah' })).fee).toBe('')
  expect(await edit('cities', 'التربة', { fee: '0' })).toMatchObject({ hasFee: true, fee: 0 })
})

test("a colleague's new fee stands while a city is renamed", async () => {
  const { places, named } = await office()
  const city = await named('cities', 'عدن')
  // The city in hand was read before this write and still has the old fee, so sending that copy
  // back would undo the 9000.
  await places.saveCityDeliveryFee(city.id, 9000)
  await editPlace(places, 'cities', city, { nameEn: 'Aden' })
  expect(await named('cities', 'عدن')).toMatchObject({ fee: 9000, nameEn: 'Aden' })
})

test("the address editor, the saved address and the checkout all ask a zone's fee, or else the city's", async () => {
  const { market, places, named } = await office()
  const customer = await market.signIn('customer')
  // Gives the same fee from three sources, in the order of the title. The customer's first address
  // is taken to lie in the district looked up here; otherwise the figures could not agree.
  const figures = async () => {
    const { cityId, id: districtId } = await named('districts', 'السبعين')
    const zones = toMaps((await customer.call('GET', `/locations/delivery-zones?cityId=${cityId}`)).data)
    const [home = {}] = toMaps(toMap((await customer.call('GET', '/locations/addresses/my')).data).addresses)
    const quote = await customer.call('POST', '/checkout/preview', {
      addressId: home.id,
      fulfillmentMethod: 'DELIVERY',
    })
    return [
      zones.find(zone => zone.districtId === districtId)?.fee_amount,
      CustomerAddressModel.fromApi(home).coverage.feeAmount,
      toMaps(toMap(quote.data).merchants)[0]?.delivery_fee,
    ]
  }
  const district = await named('districts', 'السبعين')
  await places.saveCityDeliveryFee(district.cityId ?? 0, 8000)
  // The form is filled from the district, so the new zone bears the district's name, by which it
  // is found again below. The list of known places may be empty because only a new city is looked
  // up in it.
  await addPlace(places, 'zones', [], { ...placeForm(district), districtId: district.id, fee: '9000' })
  expect(await figures()).toEqual([9000, 9000, 9000])
  // With its zone switched off, the district falls back to the city's 8000.
  await togglePlace(places, 'zones', await named('zones', 'السبعين'))
  expect(await figures()).toEqual([8000, 8000, 8000])
})

test('a zone keeps its days through a toggle, and can be widened to its whole city', async () => {
  const { places, named, edit } = await office()
  const zone = await named('zones', zoneName)
  await togglePlace(places, 'zones', zone)
  // Comparing the whole zone shows that neither write touched its days, fee or names. A null
  // district must really be sent, since a key left out would leave the zone where it was.
  expect(await edit('zones', zoneName, { districtId: null })).toEqual({ ...zone, isActive: false, districtId: null })
})

test('days that a zone does not tell are not made up', async () => {
  const { client, places, named } = await office()
  const zone = { ...(await named('zones', zoneName)), minDays: null, maxDays: null }
  // Each try reads the list again, so the null days have to come from there too and not just from
  // the copy in hand.
  places.deliveryZones = async () => [zone]
  await editPlace(places, 'zones', zone, { maxDays: '5' })
  // The typed 5 is sent. The minimum stands in the form as '1' only because the form starts so,
  // and must stay out of the body.
  expect(client.sent.at(-1)).toHaveProperty('estimatedMaxDays', 5)
  expect(client.sent.at(-1)).not.toHaveProperty('estimatedMinDays')
})

test('a deleted district leaves the public list, and the office can enable it again', async () => {
  const { market, places, named } = await office()
  const offered = async () => JSON.stringify((await market.guest().call('GET', '/locations/districts?cityId=1')).data)
  // Deleting leaves the district in the office's list as a disabled row; that is why it can still
  // be found by name and toggled back on.
  await removePlace(places, 'districts', (await named('districts', 'السبعين')).id)
  expect(await offered()).not.toContain('السبعين')
  await togglePlace(places, 'districts', await named('districts', 'السبعين'))
  expect(await offered()).toContain('السبعين')
})

// The clerk's list is refused to a customer, so the 22 governorates show that states fell back to
// the public one. Writes have no such fallback and fail with 403.
test('without the right, governorates come from the public list and writes are refused', async () => {
  const places = new AdminLocationsRepository((await testMarket().signIn('customer')).api)
  expect(await places.states()).toHaveLength(22)
  await expect(places.saveCityDeliveryFee(1, 0)).rejects.toMatchObject({ statusCode: 403 })
})

// Area 8 reaches state 1 through district 7 and city 5. Area 9 names district 99, which is in no
// list, so it has no state and drops out of the filter. Zone 10 has no district and is not found
// under district 7.
test('filters follow the chain of parents, and a whole-city zone lies in no district', () => {
  const rows = (...maps: Record<string, unknown>[]) => maps.map(AdminPlace.fromMap)
  const tree = placeTree({
    states: rows({ id: 1 }, { id: 2 }),
    cities: rows({ id: 5, stateId: 1 }, { id: 6, stateId: 2 }),
    districts: rows({ id: 7, cityId: 5 }),
    areas: rows({ id: 8, districtId: 7 }, { id: 9, districtId: 99 }),
    zones: rows({ id: 10, cityId: 5 }, { id: 11, cityId: 5, districtId: 7 }),
  })
  const ids = (level: PlaceLevel, chosen: object) =>
    tree[level].filter(row => liesWithin(level, row, { ...noParents, ...chosen })).map(row => row.id)
  // A choice on the level itself narrows nothing, so both states and both cities remain.
  expect([ids('states', { stateId: 1 }), ids('cities', { cityId: 5 })].flat()).toEqual([1, 2, 5, 6])
  expect([ids('areas', { stateId: 1 }), ids('zones', { districtId: 7 })].flat()).toEqual([8, 11])
  expect(withUpperParents(tree, { ...noParents, districtId: 7 })).toEqual({ stateId: 1, cityId: 5, districtId: 7 })
})

test('what a change of a place does to deliveries is what the checkout then asks', async () => {
  const { market, places, list, named } = await office()
  const tree = placeTree({
    states: await list('states'),
    cities: await list('cities'),
    districts: await list('districts'),
    areas: await list('areas'),
    zones: await list('zones'),
  })
  const zone = await named('zones', zoneName)
  const city = tree.cities.find(one => one.id === zone.cityId)
  const district = tree.districts.find(one => one.id === zone.districtId)
  if (!city || !district) throw new Error('The zone lies nowhere')
  const off = { isActive: false }
  const cutOffBy = (level: PlaceLevel, place: AdminPlace, change: object) =>
    deliveryLoss(tree, level, place, change).cities.map(one => one.name)
  expect(cutOffBy('cities', city, off)).toEqual([city.name])
  expect(cutOffBy('cities', city, { isDeliveryAvailable: false })).toEqual([city.name])
  // This city has no fee and so delivered nothing before; switching it off takes nothing away.
  expect(cutOffBy('cities', await named('cities', 'التربة'), off)).toEqual([])
  const state = tree.states.find(one => one.id === city.stateId)
  expect(state && cutOffBy('states', state, off)).toContain(city.name)

  // What a guest is told for the district, to hold the forecast against the server's own answer.
  const asked = async () => {
    const zones = toMaps((await market.guest().call('GET', `/locations/delivery-zones?cityId=${city.id}`)).data)
    return zones.find(one => one.districtId === district.id)?.fee_amount
  }
  const fee = { before: await asked(), now: city.fee }
  // With equal fees deliveryLoss reports no change, and the checks below would prove nothing.
  expect(fee.before).not.toBe(fee.now)
  // Moving the zone to another district of the city leaves its old district with the city's fee,
  // just as switching that district off does.
  const elsewhere = { districtId: tree.districts.find(one => one.cityId === city.id && one !== district)?.id }
  expect(deliveryLoss(tree, 'districts', district, off)).toEqual({ cities: [], fee })
  expect(deliveryLoss(tree, 'zones', zone, elsewhere)).toEqual({ cities: [], fee })
  expect(deliveryLoss(tree, 'zones', zone, { isActive: true }).fee).toBeNull()
  // Until here the changes were only calculated. Now the zone really goes, and the server must
  // come to the same fee.
  await removePlace(places, 'zones', zone.id)
  expect(await asked()).toBe(fee.now)

  const stores = await new AdminStoresRepository((await market.signIn('placesClerk')).api).stores()
  expect(storesIn(stores, [city]).map(one => one.name)).toContain('متجر النور لقطع الغيار')
  expect(storesIn(stores, [])).toEqual([])
})
