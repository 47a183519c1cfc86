import { expect, test } from 'vitest'
import { CustomerProfileModel } from '@/data/profile/customer-profile'
import { isShortCode, shippingPayload } from './shipping-address'

const cities = [
  { id: 1, name: 'إب' },
  { id: 2, name: 'أبين' },
  { id: 3, name: 'عدن' },
]
const home = { city_id: 3, district_id: 31, area_id: 311 }
const customer = { profile: CustomerProfileModel.fromApi({ profile: home }), phone: '+967711000002', cities }
const choice = { point: { latitude: 13, longitude: 45 }, address: 'شارع أروى', details: {}, shortCode: '' }
const atSea = { latitude: 12, longitude: 50 }

test.each([
  ['the customer’s own town', { cityName: 'عدن' }, { cityId: 3, districtId: 31, areaId: 311 }],
  [
    'another town, whose district nobody knows',
    { governorateName: 'أبين' },
    { cityId: 2, districtId: null, areaId: null },
  ],
  ['a place without a name', {}, { cityId: 3, districtId: 31 }],
])('an address in %s', (_place, details, place) =>
  expect(shippingPayload({ ...choice, details }, customer)).toMatchObject(place),
)

test('a point without a name lies in the nearest known town, and only far from all in the customer’s own', () => {
  const inIbb = { latitude: 13.97, longitude: 44.17 }
  expect(shippingPayload({ ...choice, point: inIbb }, customer)).toMatchObject({ cityId: 1, districtId: null })
  expect(shippingPayload({ ...choice, point: atSea }, customer)).toMatchObject({ cityId: 3, districtId: 31 })
})

test('what is missing in the profile is filled in, and without any city nothing is saved', () => {
  const coded = shippingPayload({ ...choice, shortCode: 'ABCD1234' }, customer)
  expect(coded).toMatchObject({ label: 'ABCD1234', addressLine2: 'العنوان المختصر: ABCD1234', phone: customer.phone })
  expect(shippingPayload(choice, customer)).toMatchObject({ label: 'عنوان الشحن', recipientName: 'عميل برنتوفا' })
  const nobody = { ...customer, profile: CustomerProfileModel.fromApi({ profile: { city_id: 0 } }) }
  expect(() => shippingPayload({ ...choice, point: atSea }, nobody)).toThrow('تعذر تحديد المحافظة')
  expect(['', 'ABCD1234', 'ABC12345', 'ABCD١٢٣٤'].map(isShortCode)).toEqual([true, true, false, false])
})
