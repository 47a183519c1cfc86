import { beforeEach, expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { TransportFailure, type TransportRequest } from '@/core/http/transport'
import { LocalStorageService } from '@/core/storage/local-storage-service'
import { SecureStorageService } from '@/core/storage/secure-storage-service'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { DeliveryServiceAreaModel, LookupItem } from './location-models'
import { LocationsRepository } from './locations-repository'

let token = ''
let reply: unknown
let refusal = 0
let requests: TransportRequest[] = []

const secureStore = { get: async () => token } as unknown as ConstructorParameters<typeof SecureStorageService>[0]
const local = new LocalStorageService(memoryKeyValueStore())
const api = new ApiClient(async request => {
  requests.push(request)
  const response = { status: refusal || 200, headers: new Headers(), data: reply }
  if (refusal) throw new TransportFailure('badResponse', `HTTP ${refusal}`, response)
  return response
})
const locations = new LocationsRepository(api, local, new SecureStorageService(secureStore))

beforeEach(() => {
  token = ''
  reply = null
  refusal = 0
  requests = []
  api.forgetReads()
})

const aden = { id: 4, nameAr: 'عدن' }
test.each([
  ['bare', [aden, 'x', null]],
  ['under data, before items', { data: [aden], items: [{ id: 9 }] }],
  ['in rows inside data', { data: { rows: [aden] } }],
])('a list that stands %s', async (_where, body) => {
  reply = body
  expect(await locations.fetchCitiesByState(2)).toEqual([{ id: 4, name: 'عدن' }])
  expect(requests[0]).toMatchObject({ path: '/locations/cities', query: { stateId: 2 } })
})

test('no list is an empty one, but an entry that cannot be chosen breaks it', async () => {
  reply = { data: 'x' }
  expect(await locations.fetchGovernorates()).toEqual([])
  reply = [aden, { id: '5', name: 'تعز' }]
  await expect(locations.fetchAreas(1)).rejects.toThrow(TypeError)
  expect(LookupItem.fromJson({ id: 1, name: 'x', trim_name: 'GX' })).toEqual({ id: 1, name: 'GX' })
})

test('a position becomes an address', async () => {
  reply = { data: { displayName: 'كريتر' } }
  expect(await locations.reverseGeocode(12.77944, 45.036666666)).toEqual({ displayName: 'كريتر' })
  expect(requests[0]?.query).toEqual({ latitude: '12.7794400', longitude: '45.0366667' })
  reply = 'x'
  await expect(locations.reverseGeocode(1, 2)).rejects.toThrow('تعذر معرفة عنوان هذا المكان')
})

const chosen = { cityId: 4, cityName: 'عدن', districtId: 8, districtName: 'صيرة', latitude: 12.7, longitude: 45 }
const onDevice = () =>
  Promise.all([
    local.getSelectedCityId(),
    local.getSelectedCity(),
    local.getSelectedDistrictId(),
    local.getSelectedDistrict(),
    local.getSelectedLatitude(),
  ])

test('the chosen place is kept on the device once the server has it, or has ended the session', async () => {
  await locations.saveLocation(chosen)
  expect(requests).toEqual([])
  expect(await onDevice()).toEqual([4, 'عدن', 8, 'صيرة', 12.7])

  token = 'a'
  refusal = 500
  await expect(locations.saveLocation({ cityId: 5, cityName: 'تعز' })).rejects.toThrow()
  expect(await onDevice()).toEqual([4, 'عدن', 8, 'صيرة', 12.7])

  refusal = 401
  await locations.saveLocation({ cityId: 5, cityName: 'تعز', latitude: 13.5 })
  expect(requests.at(-1)).toMatchObject({ path: '/me/location', data: { cityId: 5, districtId: null } })
  expect(await onDevice()).toEqual([5, 'تعز', null, '', null])
})

test.each([
  [{ fee_amount: 1500, isServiceable: 'true', cityName: 'عدن', area_name: 'كريتر' }, '1500 YER', 'عدن - كريتر'],
  [{ feeAmount: '1500.5', currency: 'SAR', is_serviceable: 1 }, '1500.50 SAR', 'النطاق العام'],
  [{ fee_amount: 900 }, 'غير مخدوم', 'النطاق العام'],
])('the delivery zone %j', (zone, fee, scope) => {
  const area = DeliveryServiceAreaModel.fromApi(zone)
  expect([area.feeLabel, area.scopeLabel]).toEqual([fee, scope])
})
