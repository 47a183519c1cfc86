import { expect, test, vi } from 'vitest'
import { AuthState } from '@/data/auth/auth-state'
import { CustomerAddressModel } from '@/data/profile/customer-address'
import { CustomerProfileModel } from '@/data/profile/customer-profile'
import { DeliveryCoverageModel } from '@/data/profile/delivery-coverage'
import type { SentForm } from '@/ui/fields/use-fields'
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

const services: EditorServices = {
  repository: {
    createCustomerAddress: async () => CustomerAddressModel.fromApi({ id: 5 }),
    updateCustomerAddress: async id => CustomerAddressModel.fromApi({ id }),
  },
  profile: async () => profile,
  signedIn: () => AuthState.initial,
  lists,
  locate: async () => ({ position }),
  describe: async () => inSanaa,
  coverage: async () => undefined,
  draftOf: () => drafts()(''),
}

type Draft = ReturnType<EditorServices['draftOf']>

/** As a tab keeps them. */
function drafts(): EditorServices['draftOf'] {
  const kept = new Map<string, { draft?: ReturnType<Draft['read']>; sent?: SentForm }>()
  return address => ({
    read: () => kept.get(address)?.draft ?? {},
    keep: draft => void kept.set(address, { ...kept.get(address), draft }),
    sent: () => kept.get(address)?.sent,
    noteSent: sent => void kept.set(address, { ...kept.get(address), sent }),
  })
}
const editorWith = (changes: Partial<EditorServices> = {}, address?: CustomerAddressModel) =>
  new AddressEditor(address, { ...services, ...changes })
const stateOf = (editor: AddressEditor) => editor.store.getState()
const formIn = (editor: AddressEditor) => stateOf(editor).form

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

const aden = { stateId: null, cityId: 2, districtId: null, areaId: null, cityName: 'عدن' }

test('a choice by hand holds against whatever comes late', async () => {
  const chosenMeanwhile = <Answer>(answer: Answer) =>
    vi.fn(async () => {
      editor.choosePlace(aden)
      return answer
    })
  let editor = editorWith({ locate: chosenMeanwhile({ position }) })
  await editor.start()
  expect(formIn(editor)).toMatchObject({ place: aden, point: null, addressLine1: '' })

  // The device is not where this address is.
  editor = editorWith({ describe: chosenMeanwhile(inSanaa) })
  await editor.goToDevice()
  expect(formIn(editor)).toMatchObject({ place: aden, point: null, addressLine1: '' })
})

test('another town chosen by hand takes along what was filled in for the first, and nothing else', async () => {
  const editor = editorWith()
  await editor.start()
  editor.type('landmark', 'جامع النور')
  editor.choosePlace(aden)
  expect(formIn(editor)).toMatchObject({ place: aden, point: null, addressLine1: '', addressLine2: '' })
  expect(formIn(editor)).toMatchObject({ landmark: 'جامع النور', recipientName: 'أحمد' })
  expect(editor.mapStart).toMatchObject({ point: null, near: { name: 'عدن' }, startAtDevice: false })

  // A point that was put on the map is kept while only the name of the place is corrected.
  const suburb = { ...aden, cityId: 3, cityName: 'متنة' }
  const onMap = editorWith()
  await onMap.choosePoint(here, 'MAP')
  onMap.choosePlace(suburb)
  expect(formIn(onMap)).toMatchObject({ point: here, addressLine2: 'شارع الستين' })
  onMap.choosePlace(aden)
  expect(formIn(onMap)).toMatchObject({ point: null, addressLine2: '' })
})

const home = CustomerAddressModel.fromApi({
  ...{ id: 7, city_id: 1, city_name: 'صنعاء', latitude: here.latitude, longitude: here.longitude },
  ...{ address_line_1: 'شارع حدة، عمارة الشميري', address_line_2: 'شقة 6\nملاحظات للسائق: اتصل أولًا' },
})
const unpinned = { ...home, cityId: 2, cityName: 'عدن', latitude: null, longitude: null }
const automatic = { ...home, addressLine1: 'شارع حدة - السبعين - صنعاء', addressLine2: 'شارع حدة' }

test('the map of an address without a pin opens at its town, not where the device is', () => {
  const start = { point: null, near: { name: 'عدن' }, startAtDevice: false }
  expect(editorWith({}, unpinned).mapStart).toMatchObject(start)
})

test('a saved address that moves to another town is offered the texts of its new point', async () => {
  const editor = editorWith({ describe: async () => inAden }, home)
  await editor.choosePoint({ latitude: 12.8, longitude: 45 }, 'MAP')
  expect(formIn(editor)).toMatchObject({ place: { cityId: 2 }, addressLine1: 'شارع حدة، عمارة الشميري' })
  expect(stateOf(editor).locationMessage).not.toContain('تم تحويل')
  editor.takeOffer()
  const written = { addressLine1: 'شارع أروى - صيرة - عدن', addressLine2: 'شارع أروى', deliveryNotes: 'اتصل أولًا' }
  expect(formIn(editor)).toMatchObject(written)
  expect(stateOf(editor).offer).toBeNull()

  const moved = editorWith({}, automatic)
  moved.choosePlace(aden)
  expect(formIn(moved)).toMatchObject({ point: null, addressLine1: '', addressLine2: '', deliveryNotes: 'اتصل أولًا' })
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
  [{}, 'تعذرت معرفة المدينة'],
  [{ provider: 'MAP' }, 'لم نجد اسم مدينته أو شارعه'],
  [{ county: 'بني مطر' }, 'حُدد مكانك على الخريطة.'],
])('a point described as %j says why it has no address', async (told, words) => {
  const editor = editorWith({ describe: async () => told })
  await editor.choosePoint(here, 'MAP')
  expect(stateOf(editor).locationMessage).toContain(words)
})

test('one press asks once, where nobody delivers', async () => {
  const refusal = DeliveryCoverageModel.fromApi({ available: false })
  const editor = editorWith({ coverage: async () => refusal })
  await editor.start()
  expect(await editor.isWanted(async () => false)).toBe(false)
  expect(await Promise.all([editor.isWanted(async () => true), editor.isWanted(async () => true)])).toEqual([
    true,
    false,
  ])
})

test('a saved home that becomes a workplace is called so', () => {
  const home = formOf(CustomerAddressModel.fromApi({ id: 5, label: 'المنزل' }))
  expect([home.addressType, withType(home, 'WORK').label]).toEqual(['HOME', 'العمل'])
})

test('the form says enough for a driver', () => {
  const form = { ...formOf(), place: { stateId: null, cityId: 2, districtId: null, areaId: null, cityName: 'عدن' } }
  expect(withType(form, 'WORK').label).toBe('العمل')
  expect(withType({ ...form, label: 'بيت جدي' }, 'OTHER').label).toBe('بيت جدي')
  expect(fullAddressLine({ ...form, addressLine1: 'قرب', landmark: 'الميناء' })).toBe('قرب - الميناء - عدن')
  expect(fullAddressLine({ ...formOf(), point: here })).toBe('موقع العميل المحدد على الخريطة')
  const notes = (deliveryNotes: string) => payloadOf({ ...form, vehicle: 'هايلكس', deliveryNotes }).deliveryNotes
  expect([notes(''), notes('اتصل'), notes('هايلكس بيضاء')]).toEqual([
    'مركبة العميل: هايلكس',
    'اتصل\nمركبة العميل: هايلكس',
    'هايلكس بيضاء',
  ])
})

test('a draft comes back to its own address; what the server has by now is no change any more', async () => {
  const draftOf = drafts()
  const open = (address?: CustomerAddressModel) => editorWith({ draftOf }, address)
  open(home).type('landmark', 'جامع النور')
  expect(formIn(open(home)).landmark).toBe('جامع النور')
  expect(stateOf(open({ ...home, landmark: 'جامع النور' })).restored).toBe(false)
  expect([formIn(open()).landmark, stateOf(open()).restored]).toEqual(['', false])

  const made = open()
  await made.fillFromAccount()
  made.noteSent({ id: 'press', values: formIn(made), posts: {} })
  expect(formIn(open())).toEqual(formIn(made))
  expect(open().draft.sent()).toMatchObject({ id: 'press' })
  made.markSaved()
  expect([open().draft.sent(), stateOf(open()).restored]).toEqual([undefined, false])
})

test('a point without a name is not described as the profile’s place', async () => {
  const editor = editorWith({ describe: async () => ({}) })
  await editor.start()
  expect(formIn(editor)).toMatchObject({ point: here, addressLine1: '' })
  editor.choose({ place: { stateId: null, cityId: 2, cityName: 'عدن', districtId: null, areaId: null } })
  expect(payloadOf(formIn(editor)).addressLine1).not.toContain('صنعاء')

  const inAdenNow = editorWith({ describe: async () => ({}) })
  await inAdenNow.fillFromAccount()
  await inAdenNow.choosePoint({ latitude: 12.8, longitude: 45 }, 'DEVICE')
  expect(formIn(inAdenNow).place).toMatchObject({ cityId: 2, districtId: null, areaId: null })
})
