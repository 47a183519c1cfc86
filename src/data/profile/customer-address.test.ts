import { expect, test } from 'vitest'
import { CustomerAddressModel, CustomerAddressPayload } from './customer-address'
import { coverageFromRules, DeliveryCoverageModel } from './delivery-coverage'

const typed: CustomerAddressPayload = {
  label: ' ',
  recipientName: 'علي',
  phone: '770000003',
  alternativePhone: ' 733000004 ',
  cityId: 1,
  districtId: null,
  areaId: null,
  addressLine1: 'شارع الستين',
  addressLine2: 'عمارة 5\nشقة 2',
  landmark: 'جامع النور',
  deliveryNotes: 'اتصل أولًا\nمركبة العميل: هايلكس',
  latitude: 15.3,
  longitude: 44.2,
  isDefault: false,
}

test('landmark, notes and second number travel as lines of one text, and come back as they were', () => {
  const sent = CustomerAddressPayload.toApi(typed)
  expect(sent.label).toBe('عنوان')
  expect(sent.addressLine2?.split('\n')).toEqual([
    'عمارة 5',
    'شقة 2',
    'أقرب معلم: جامع النور',
    'اتصل أولًا',
    'مركبة العميل: هايلكس',
    'رقم بديل: 733000004',
  ])
  const { addressLine2, landmark, deliveryNotes, alternativePhone } = typed
  const back = CustomerAddressModel.fromApi({ ...sent, id: 42, public_id: ' ' })
  expect(back).toMatchObject({ addressLine2, landmark, deliveryNotes, alternativePhone: alternativePhone.trim() })
  expect(back).toMatchObject({
    id: '42',
    checkoutAddressId: 42,
    fullAddress: 'شارع الستين، عمارة 5\nشقة 2، جامع النور',
  })
  const blank = { addressLine2: '', landmark: ' ', deliveryNotes: '', alternativePhone: '' }
  expect(CustomerAddressPayload.toApi({ ...typed, ...blank }).addressLine2).toBeNull()
})

test.each([
  ['اتصل أولًا', 'ملاحظات للسائق: اتصل أولًا'],
  ['اتصل أولًا\nمركبة العميل: هايلكس', 'ملاحظات للسائق: اتصل أولًا\nمركبة العميل: هايلكس'],
  ['مركبة العميل: هايلكس', 'مركبة العميل: هايلكس'],
  ['تم اختيار عنوان الشحن من الخريطة.', 'تم اختيار عنوان الشحن من الخريطة.'],
])('without a landmark, the notes %j stay notes', (deliveryNotes, line) => {
  for (const addressLine2 of ['شقة 2', '']) {
    const sent = CustomerAddressPayload.toApi({ ...typed, addressLine2, landmark: '', deliveryNotes })
    expect(sent.addressLine2).toContain(line)
    expect(CustomerAddressModel.fromApi(sent)).toMatchObject({ addressLine2, deliveryNotes, landmark: '' })
  }
})

const rule = { deliveryFee: 1500, currency: 'YER', estimatedMinDays: 1 }
test.each([
  [{}, { available: true, refused: false, status: 'AVAILABLE', reasonLabel: 'متاح ضمن المحافظة' }],
  [
    { isDeliveryAvailable: null },
    { available: false, refused: false, status: 'NEEDS_REVIEW', reasonCode: 'NOT_CHECKED' },
  ],
  [{ isDeliveryAvailable: false }, { available: false, refused: true, reasonLabel: 'التوصيل غير متاح' }],
  [{ city: { deliveryFee: rule } }, { available: true, feeLabel: '1500 YER', estimateLabel: '1 يوم تقريبًا' }],
])('the coverage of an address with %j', (address, coverage) =>
  expect(CustomerAddressModel.fromApi(address).coverage).toMatchObject(coverage),
)

test.each([
  [{ estimatedMinMinutes: 30, estimated_max_minutes: '45' }, '30–45 دقيقة'],
  [{ estimatedMaxMinutes: 45 }, '45 دقيقة تقريبًا'],
  [{ estimatedMinDays: 1, estimatedMaxDays: 3 }, '1–3 يوم'],
  [{ estimatedMinMinutes: 30, estimatedMaxDays: 3 }, '30 دقيقة تقريبًا'],
  [{}, ''],
])('the estimate of %j', (map, label) => expect(DeliveryCoverageModel.fromApi(map).estimateLabel).toBe(label))

const wholeCity = { cityId: '1', fee_amount: 900, is_serviceable: true }
const district = { city_id: 1, districtId: 12, fee_amount: 500, is_serviceable: true }
const closed = { ...district, is_serviceable: false }
test.each([
  ['the district’s own zone before that of the city', [wholeCity, district], 12, 500, 'DISTRICT_RULE'],
  ['a district that is left out', [wholeCity, closed], 12, 500, 'EXPLICITLY_UNSERVICEABLE'],
  ['a quarter that is served in it', [closed, district], 12, 500, 'DISTRICT_RULE'],
  ['another district', [wholeCity, closed], 13, 900, 'DISTRICT_RULE'],
  ['no district chosen', [closed, wholeCity], null, 900, 'GOVERNORATE_RULE'],
  ['a zone that is switched off', [{ ...district, isActive: false }], 12, 1500, 'GOVERNORATE_RULE'],
])('coverage of %s', (_case, zones, districtId, feeAmount, reasonCode) => {
  const fees = [
    { cityId: 2, isDeliveryAvailable: false },
    { cityId: 1, ...rule },
  ]
  expect(coverageFromRules({ fees, zones }, 1, districtId)).toMatchObject({ feeAmount, reasonCode })
})

test('a city without delivery has none in its districts, and one without rules has none at all', () => {
  const fees = [{ cityId: 1, isDeliveryAvailable: false }]
  expect(coverageFromRules({ fees, zones: [district] }, 1, 12).available).toBe(false)
  expect(coverageFromRules({ fees: [], zones: [] }, 1, 12).reasonCode).toBe('NO_SERVICE_RULE')
})
