import { expect, test } from 'vitest'
import { toMap, toMaps } from '@/core/read/read'
import { LocationItem } from '@/data/locations/location-models'
import { geocodedPlace } from '@/data/locations/reverse-geocoding'
import { createSandbox } from '../../../../sandbox/app'
import { cityAt, districtAt } from './detect-place'

const listed = (...names: string[]) => names.map((name, index) => new LocationItem(index + 1, name))
const cities = listed('صنعاء', 'إب', 'أبين', 'عدن', 'تعز')
const nowhere = { latitude: 0, longitude: 0 }

test.each([
  ['a street called after another city', { city: 'عدن', street: 'شارع صنعاء' }, nowhere, 'عدن'],
  ['a street, when nothing else is known', { street: 'شارع تعز' }, nowhere, 'تعز'],
  ['a country that has a city in its name', { country: 'عدن' }, nowhere, undefined],
  ['two letters inside another name', { state: 'محافظة أبين' }, nowhere, 'أبين'],
  ['the nearest centre', {}, { latitude: 13.9, longitude: 44.2 }, 'إب'],
  ['a centre too far off', {}, { latitude: 18.5, longitude: 51 }, undefined],
])('the city by %s', (_what, reply, point, city) =>
  expect(cityAt(cities, geocodedPlace(reply), point)?.name).toBe(city),
)

test('the capital is found near its centre under its other name', () => {
  const found = cityAt(listed('عدن', 'أمانة العاصمة'), geocodedPlace({}), { latitude: 15.35, longitude: 44.2 })
  expect(found?.name).toBe('أمانة العاصمة')
})

test('every town of the market is found from its own middle, with one of its districts', async () => {
  const { request } = createSandbox()
  const get = async (path: string) => toMap(await (await request(`/api/v1/locations/${path}`)).json()).data
  const towns = toMaps(await get('cities'))
  const items = towns.map(LocationItem.fromJson)
  const missed: string[] = []
  for (const { id, nameAr, latitude, longitude } of towns) {
    const point = { latitude: Number(latitude), longitude: Number(longitude) }
    const around = geocodedPlace(toMap(await get(`reverse-geocode?latitude=${latitude}&longitude=${longitude}`)))
    const districts = toMaps(await get(`districts?cityId=${id}`)).map(LocationItem.fromJson)
    if (cityAt(items, around, point)?.id !== id || !districtAt(districts, around)) missed.push(String(nameAr))
  }
  expect(missed).toEqual([])
})
