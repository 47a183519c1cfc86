import { createStore } from 'zustand/vanilla'
import { centreNamed } from '@/core/places/place-centres'
import { uniqueNames } from '@/core/places/place-names'
import { fitting } from '@/core/storage/kept-shape'
import { authController } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import { locateDevice } from '@/data/locations/device-position'
import { addressText, describePoint, geocodedPlace } from '@/data/locations/reverse-geocoding'
import { type CustomerAddressModel, CustomerAddressPayload } from '@/data/profile/customer-address'
import type { DeliveryCoverageModel } from '@/data/profile/delivery-coverage'
import { addressCoverageQuery, customerProfileQuery } from '@/data/profile/profile-queries'
import { profileRepository } from '@/data/profile/profile-repository'
import { queryClient } from '@/data/query/query-client'
import type { Coordinates } from '@/platform/position'
import type { Place } from '@/shell/places/place'
import { type SentForm, same } from '@/ui/fields/use-fields'
import { mayLieIn } from '../detect-place'
import { matchPlace, placeLists, placeOfProfile } from '../match-place'
import {
  type AddressForm,
  type AddressTexts,
  changedIn,
  formOf,
  payloadOf,
  placeLabel,
  textsFromMap,
  withType,
} from './address-form'
import { movedTo, positionProblems as problems, withoutAddress } from './location-messages'

const bodyOf = (form: AddressForm) => CustomerAddressPayload.toApi(payloadOf(form))

/** A check that failed says nothing about the place, and must not hold up the saving. */
async function coverageOf(cityId: number, districtId: number | null) {
  const query = addressCoverageQuery(cityId, districtId)
  if (queryClient.getQueryState(query.queryKey)?.status === 'error') return
  return queryClient.fetchQuery(query).catch(() => undefined)
}

interface KeptAddress {
  /** Only what differs from the address as it was opened. */
  form: Partial<AddressForm>
  /** What was taken over from the map, and goes with its point. */
  suggested: Partial<AddressTexts>
}

const usualServices = {
  repository: profileRepository as Pick<typeof profileRepository, 'createCustomerAddress' | 'updateCustomerAddress'>,
  profile: () => queryClient.fetchQuery(customerProfileQuery()),
  signedIn: () => authController.state,
  lists: placeLists,
  locate: locateDevice,
  describe: describePoint,
  coverage: coverageOf,
  draftOf: (address: string) => personalDraft<KeptAddress>(`brintova.address.${address}`),
}
export type EditorServices = typeof usualServices

export interface EditorState {
  form: AddressForm
  /** The form is what was left unsaved an earlier time. */
  restored: boolean
  filling: boolean
  locating: boolean
  /** Whether anybody delivers there is being found out, before it is saved. */
  checking: boolean
  profileMessage: string
  locationMessage: string
  /** The texts of a point in another town than the one that the person has described. */
  offer: MapTexts | null
}

type MapTexts = Pick<AddressTexts, 'addressLine1' | 'addressLine2' | 'landmark'>

/**
 * Writes one address, together with the person: what the account, the device and the map know fills the blanks, and
 * never takes the place of what the person typed.
 */
export class AddressEditor {
  readonly store
  readonly draft
  private triedToLocate = false
  private hasChosenTown = false
  /** What was filled in for the present point, and goes with it. */
  private suggested: Partial<AddressTexts>

  constructor(
    readonly address?: CustomerAddressModel,
    private readonly services: EditorServices = usualServices,
  ) {
    this.draft = services.draftOf(address?.id ?? 'new')
    const kept = this.draft.read()
    this.suggested = { ...(address && textsFromMap(address)), ...kept.suggested }
    const form = { ...formOf(address), ...fitting(formOf(address), kept.form) }
    // What the server has by now is no change any more.
    const isSaved = address && same(bodyOf(form), bodyOf(formOf(address)))
    this.store = createStore<EditorState>(() => ({
      form: isSaved ? formOf(address) : form,
      restored: Boolean(kept.form || this.draft.sent()) && !isSaved,
      filling: false,
      locating: false,
      checking: false,
      profileMessage: '',
      locationMessage: '',
      offer: null,
    }))
  }

  /** A new address starts with what is known: first the account's own data, then the place where the person is. */
  async start() {
    await this.fillFromAccount()
    if (!this.address && !this.state.restored && !this.form.point) await this.goToDevice({ auto: true })
  }

  async startAnew() {
    this.suggested = this.address ? textsFromMap(this.address) : {}
    this.set({ form: formOf(this.address), restored: false, offer: null })
    this.draft.keep({})
    this.draft.noteSent()
    await this.start()
  }

  // What the person enters

  type(name: keyof AddressTexts, text: string) {
    this.choose({ [name]: text })
  }

  setType(type: string) {
    this.choose(withType(this.form, type))
  }

  choose(changes: Partial<AddressForm>) {
    this.change(changes)
    this.keepDraft()
  }

  /** What was filled in for one town would send the driver there from any other. */
  choosePlace(place: Place) {
    const { cityId } = this.form.place
    this.change({ place })
    this.hasChosenTown ||= cityId !== place.cityId
    if (cityId !== null && cityId !== place.cityId) this.leavePoint()
    this.keepDraft()
  }

  private leavePoint() {
    const { point, locationSource, place } = this.form
    // Whoever has put the point on the map is only correcting the name of the town.
    if (point && locationSource === 'MAP' && mayLieIn(place.cityName ?? '', point)) return
    const filled = Object.entries(this.suggested).filter(
      ([name, text]) => text && this.form[name as keyof AddressTexts] === text,
    )
    if (!point && !filled.length) return
    this.suggested = {}
    const emptied = Object.fromEntries(filled.map(([name]) => [name, '']))
    this.change({ ...emptied, point: null, locationSource: 'MANUAL' })
    const locationMessage = 'أُزيل الموقع السابق لأنه في مدينة أخرى. حدد موقع هذا العنوان على الخريطة.'
    this.set({ offer: null, locationMessage })
  }

  /** Where the map opens. Whoever is not where the address is would have to drag it across the country. */
  get mapStart() {
    const { point, place } = this.form
    return {
      point,
      near: centreNamed(place.cityName ?? ''),
      startAtDevice: !this.address && !this.hasChosenTown,
    }
  }

  takeOffer() {
    const { offer } = this.state
    if (!offer) return
    this.suggested = offer
    this.choose(offer)
    this.set({ offer: null, locationMessage: movedTo(offer.addressLine1) })
  }

  async choosePoint(point: Coordinates, source: 'MAP' | 'DEVICE') {
    this.choose({ point, locationSource: source })
    const isDevice = source === 'DEVICE'
    this.set({ locationMessage: isDevice ? 'تم تحديد الموقع من الجهاز.' : 'تم تحديد الموقع من الخريطة.' })
    await this.fillFromPoint(point, this.form.place)
  }

  clearPoint() {
    this.choose({ point: null, locationSource: 'MANUAL' })
    this.set({ offer: null, locationMessage: 'تم مسح الموقع. يمكنك تحديده تلقائيًا أو من الخريطة.' })
  }

  // From what is known

  async fillFromAccount() {
    if (this.state.filling) return
    this.set({ filling: true, profileMessage: 'جاري تعبئة بياناتك وسيارتك...' })
    const filled = this.address ? [] : await this.fillNewAddress()
    const profileMessage = filled.length
      ? `تم تعبئة: ${filled.join('، ')}.`
      : 'لم نجد في حسابك ما نعبئ به العنوان. اكتب البيانات بنفسك.'
    this.set({ filling: false, profileMessage })
  }

  private async fillNewAddress() {
    const filled: string[] = []
    const fill = (name: keyof AddressTexts, text: string | undefined, item: string) => {
      if (!text?.trim() || this.form[name].trim()) return
      this.change({ [name]: text.trim() })
      filled.push(item)
    }
    const { user, phone } = this.services.signedIn()
    fill('recipientName', user?.displayName, 'الاسم')
    fill('phone', user?.phone || phone, 'رقم الجوال')
    const profile = await this.services.profile().catch(() => undefined)
    if (profile) {
      const vehicle = profile.vehicles.find(one => one.isDefault) ?? profile.vehicles[0]
      fill('recipientName', profile.displayName, 'الاسم من الملف الشخصي')
      fill('phone', profile.phone, 'الجوال من الملف الشخصي')
      fill('vehicle', vehicle?.label, 'السيارة الافتراضية')
      const { place } = this.form
      const own = place.cityId === null ? await placeOfProfile(profile.location, this.services.lists) : place
      if (this.form.place === place) this.change({ place: own })
    }
    if (placeLabel(this.form.place)) filled.push('المحافظة/المدينة')
    return filled
  }

  /** Gives what stood in the way. What the person chooses while the device is still looking holds against its answer. */
  async goToDevice({ auto = false } = {}): Promise<string | undefined> {
    if (this.state.locating || (auto && this.triedToLocate)) return
    this.triedToLocate = true
    const { point, place } = this.form
    this.set({
      locating: true,
      locationMessage: auto ? 'جاري محاولة تحديد موقعك تلقائيًا...' : 'جاري تحديد موقعك الحالي...',
    })
    const found = await this.services.locate({ timeLimit: 18_000 })
    const overtaken = this.form.point !== point || (auto && this.form.place !== place)
    const problem = 'problem' in found ? problems[found.problem] : undefined
    if (overtaken) {
      this.set({ locating: false, locationMessage: '' })
      return
    }
    if ('position' in found) {
      const { latitude, longitude, accuracy } = found.position
      const here = { latitude, longitude }
      this.change({ point: here, locationSource: 'DEVICE' })
      this.set({ locationMessage: `تم تحديد موقعك من الجهاز بدقة تقريبية ${Math.round(accuracy)} متر.` })
      await this.fillFromPoint(here, place)
    }
    this.set({ locating: false, ...(problem && { locationMessage: problem }) })
    return problem
  }

  private async fillFromPoint(point: Coordinates, before: Place) {
    const told = await this.services.describe(point)
    const around = geocodedPlace(told)
    const { governorate, city, district, area, street, name } = around
    const place = await matchPlace(before, around, point, this.services.lists)
    // Another point was chosen meanwhile, and has its own names.
    if (this.form.point !== point) return
    const chosen = this.form.place
    if (chosen === before) this.change({ place })
    else if (place.cityId !== null && place.cityId !== chosen.cityId) this.leavePoint()
    if (!this.form.point) return
    const address = uniqueNames([street, area, district, city, governorate]).join(' - ') || addressText(told)
    const texts = { addressLine1: address, addressLine2: street, landmark: name === street ? '' : name }
    this.suggest(texts)
    const hasMoved = chosen === before && before.cityId !== null && before.cityId !== place.cityId
    const isOther = (name: keyof MapTexts) => this.form[name].trim() && this.form[name] !== texts[name]
    if (hasMoved && address && (isOther('addressLine1') || isOther('addressLine2') || isOther('landmark'))) {
      const locationMessage = `الموقع الجديد في ${place.cityName}، والعنوان المكتوب ما زال كما هو.`
      return this.set({ offer: texts, locationMessage })
    }
    this.set({ offer: null, locationMessage: address ? movedTo(address) : withoutAddress(told) })
  }

  /** Fills the blanks, and replaces what was suggested for an earlier point: a driver would follow the old text. */
  private suggest(texts: MapTexts) {
    for (const [key, text] of Object.entries(texts)) {
      const name = key as keyof MapTexts
      if (this.form[name].trim() && this.form[name] !== this.suggested[name]) continue
      this.change({ [name]: text })
      this.suggested = { ...this.suggested, [name]: text }
    }
  }

  // Saving

  /** Whether it should be saved as it stands. Asks where nobody delivers, and says no while it is still asking. */
  async isWanted(ask: (refusal: DeliveryCoverageModel) => Promise<boolean>) {
    const { cityId, districtId } = this.form.place
    if (cityId === null || this.state.checking) return false
    this.set({ checking: true })
    try {
      const found = await this.services.coverage(cityId, districtId)
      return !found || found.available || (await ask(found))
    } finally {
      this.set({ checking: false })
    }
  }

  async save(form: AddressForm, changes: Partial<AddressForm>): Promise<CustomerAddressModel> {
    const { address } = this
    const { repository } = this.services
    const payload = payloadOf(form)
    return address
      ? await repository.updateCustomerAddress(address.id, payload, changedIn(changes))
      : await repository.createCustomerAddress(payload)
  }

  /** What differs from the address as it was opened. */
  get changes(): Partial<AddressForm> {
    const before = formOf(this.address)
    const changed = Object.entries(this.form).filter(([name, value]) => !same(value, before[name as keyof AddressForm]))
    return Object.fromEntries(changed)
  }

  /** What was filled in since the last typing was sent too. */
  readonly noteSent = (sent?: SentForm) => {
    if (sent) this.keepDraft()
    this.draft.noteSent(sent)
  }

  markSaved() {
    this.choose(formOf(this.address))
    this.draft.noteSent()
  }

  private keepDraft() {
    const { changes: form, suggested } = this
    this.draft.keep(Object.keys(form).length ? { form, suggested } : {})
  }

  private get state() {
    return this.store.getState()
  }

  private get form() {
    return this.state.form
  }

  private change(changes: Partial<AddressForm>) {
    this.set({ form: { ...this.form, ...changes } })
  }

  private set(changes: Partial<EditorState>) {
    this.store.setState(changes)
  }
}
