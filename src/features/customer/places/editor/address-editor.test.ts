import { beforeEach, expect, test, vi } from 'vitest'
import { AuthState } from '@/data/auth/auth-state'
import { CustomerAddressModel } from '@/data/profile/customer-address'
import { CustomerProfileModel } from '@/data/profile/customer-profile'
import { DeliveryCoverageModel } from '@/data/profile/delivery-coverage'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { AddressDraft } from './address-draft'
import { AddressEditor, type EditorServices } from './address-editor'
import { formOf, fullAddressLine, isComplete, payloadOf, withType } from './address-form'

// The chooser's looks need the build; its rules do not.

const lists = {
  cities: async () => [
    { id: 1, name: 'صنعاء' },
    { id: 2, name: 'عدن' },
  ],
  districts: async (cityId: number) =>
    cityId === 1
      ? [
          { id: 11, name: 'السبعين' },
          { id: 12, name: 'معين' },
        ]
      : [{ id: 21, name: 'صيرة' }],
  areas: async (districtId: number) => (districtId === 11 ? [{ id: 111, name: 'حدة' }] : []),
}
const inSanaa = { governorateName: 'أمانة العاصمة', cityName: 'صنعاء', districtName: 'معين', street: 'شارع الستين' }
const inAden = { governorateName: 'عدن', cityName: 'عدن', districtName: 'صيرة', street: 'شارع أروى' }
const here = { latitude: 15.35, longitude: 44.18 }
const position = { ...here, accuracy: 12.6, speed: null, heading: null, time: new Date(0) }
const profile = CustomerProfileModel.fromApi({
  user: { phone: '+967771000001' },
  profile: { display_name: 'أحمد', city_id: 1, district_name: 'السبعين', area_name: 'حدة' },
  vehicles: [{ make_name: 'تويوتا' }, { make_name: 'نيسان', is_default: true }],
})

let saved: unknown[] = []
const services: EditorServices = {
  repository: {
    createCustomerAddress: async payload => {
      saved.push(payload)
      return CustomerAddressModel.fromApi({ id: 5 })
    },
    updateCustomerAddress: async id => CustomerAddressModel.fromApi({ id }),
  },
  profile: async () => profile,
  signedIn: () => AuthState.initial,
  lists,
  locate: async () => ({ position }),
  describe: async () => inSanaa,
  coverage: async () => undefined,
  draft: { keep: async () => {}, clear: async () => {} },
  afterWrite: () => {},
}
const editorWith = (changes: Partial<EditorServices> = {}) =>
  new AddressEditor(undefined, undefined, { ...services, ...changes })
const stateOf = (editor: AddressEditor) => editor.store.getState()
const formIn = (editor: AddressEditor) => stateOf(editor).form

beforeEach(() => {
  saved = []
})

test('a new address starts with what the account, the device and the map know', async () => {
  const editor = editorWith()
  await editor.start()
  expect(formIn(editor)).toMatchObject({
    recipientName: 'أحمد',
    phone: '+967771000001',
    vehicle: 'نيسان',
    point: here,
    // The device knows better than the profile where this address is.
    place: { cityId: 1, districtId: 12, areaId: null },
    addressLine1: 'شارع الستين - معين - صنعاء - أمانة العاصمة',
  })
  expect(isComplete(formIn(editor))).toBe(true)

  const refused = editorWith({ locate: async () => ({ problem: 'off' }) })
  await refused.start()
  expect(formIn(refused).place).toMatchObject({ cityId: 1, districtId: 11, areaId: 111 })
  expect(stateOf(refused).locationMessage).toBe('فعّل خدمة الموقع من الجهاز ثم اضغط تحديد موقعي.')
})

test('a choice by hand holds against whatever comes late', async () => {
  const aden = { stateId: null, cityId: 2, districtId: null, areaId: null, cityName: 'عدن' }
  const chosenMeanwhile = <Answer>(answer: Answer) =>
    vi.fn(async () => {
      editor.choose({ place: aden })
      return answer
    })
  let editor = editorWith({ locate: chosenMeanwhile({ position }) })
  await editor.start()
  expect(formIn(editor)).toMatchObject({ place: aden, point: null, addressLine1: '' })

  // Who asked for the position gets it, but keeps the city.
  editor = editorWith({ describe: chosenMeanwhile(inSanaa) })
  await editor.goToDevice()
  expect(formIn(editor)).toMatchObject({ place: aden, point: here })
})

test('texts that belong to a point change with it, and typed ones stay', async () => {
  const describe = vi.fn(async () => inSanaa as object as Record<string, unknown>)
  const editor = editorWith({ describe })
  editor.type('landmark', 'جامع النور')
  await editor.choosePoint(here, 'MAP')
  describe.mockResolvedValue(inAden)
  await editor.choosePoint({ latitude: 12.8, longitude: 45 }, 'MAP')
  expect(formIn(editor)).toMatchObject({
    addressLine1: 'شارع أروى - صيرة - عدن',
    addressLine2: 'شارع أروى',
    landmark: 'جامع النور',
    place: { cityId: 2, districtId: 21, areaId: null },
  })
  editor.type('addressLine1', 'بيتنا الجديد')
  describe.mockResolvedValue(inSanaa)
  await editor.choosePoint(here, 'MAP')
  expect(formIn(editor)).toMatchObject({ addressLine1: 'بيتنا الجديد', addressLine2: 'شارع الستين' })
})

test.each([
  [{}, 'تعذر تحويلها'],
  [{ provider: 'MAP' }, 'لم ترجع المدينة أو الشارع'],
  [{ county: 'بني مطر' }, 'وربطها بعنوان التوصيل'],
])('a point described as %j says why it has no address', async (told, words) => {
  const editor = editorWith({ describe: async () => told })
  await editor.choosePoint(here, 'MAP')
  expect(stateOf(editor).locationMessage).toContain(words)
})

test('one press saves once, and asks first where nobody delivers', async () => {
  const refusal = DeliveryCoverageModel.fromApi({ available: false })
  const editor = editorWith({ coverage: async () => refusal })
  await editor.start()
  expect(await editor.save(async () => false)).toBeUndefined()
  expect(saved).toEqual([])
  const answers = await Promise.all([editor.save(async () => true), editor.save(async () => true)])
  expect(answers.map(answer => answer?.id)).toEqual(['5', undefined])
  expect(saved).toHaveLength(1)
})

test('the form says enough for a driver', () => {
  const form = { ...formOf(), place: { stateId: null, cityId: 2, districtId: null, areaId: null, cityName: 'عدن' } }
  expect(withType(form, 'WORK').label).toBe('العمل')
  expect(withType({ ...form, label: 'بيت جدي' }, 'OTHER').label).toBe('بيت جدي')
  expect(fullAddressLine({ ...form, addressLine1: 'قرب', landmark: 'الميناء' })).toBe('قرب - الميناء - عدن')
  expect(fullAddressLine({ ...formOf(), point: here })).toBe('موقع العميل المحدد على الخريطة')
  const notes = (deliveryNotes: string) => payloadOf({ ...form, vehicle: 'هايلكس', deliveryNotes }, 2).deliveryNotes
  expect([notes(''), notes('اتصل'), notes('هايلكس بيضاء')]).toEqual([
    'مركبة العميل: هايلكس',
    'اتصل\nمركبة العميل: هايلكس',
    'هايلكس بيضاء',
  ])
})

test('a draft comes back to its own address and its own person', async () => {
  const store = memoryKeyValueStore()
  let person = 'u-1'
  const draft = new AddressDraft(store, () => person)
  await draft.keep({ form: { ...formOf(), landmark: 'جامع النور' } }, 'adr-7')
  expect(await draft.load('')).toBeUndefined()
  expect(await draft.load('adr-7')).toMatchObject({ form: { landmark: 'جامع النور' } })
  person = 'u-2'
  expect(await draft.load('adr-7')).toBeUndefined()
  person = 'u-1'
  expect(await draft.load('adr-7')).toBeUndefined()
})

test('a point without a name is not described as the profile’s place', async () => {
  const editor = editorWith({ describe: async () => ({}) })
  await editor.start()
  expect(formIn(editor)).toMatchObject({ point: here, addressLine1: '' })
  editor.choose({ place: { stateId: null, cityId: 2, cityName: 'عدن', districtId: null, areaId: null } })
  expect(payloadOf(formIn(editor), 2).addressLine1).not.toContain('صنعاء')
})
