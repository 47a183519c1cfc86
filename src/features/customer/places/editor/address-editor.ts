import { createStore } from 'zustand/vanilla'
import { writeMayHaveReachedServer } from '@/core/http/write-or-confirm'
import { uniqueNames } from '@/core/places/place-names'
import type { JsonMap } from '@/core/read/read'
import { authController } from '@/data/auth/auth-controller'
import { locateDevice, type PositionProblem } from '@/data/locations/device-position'
import { addressText, describePoint, geocodedPlace } from '@/data/locations/reverse-geocoding'
import { OpenTries } from '@/data/open-tries'
import type { CustomerAddressModel } from '@/data/profile/customer-address'
import type { DeliveryCoverageModel } from '@/data/profile/delivery-coverage'
import { addressCoverageQuery, customerProfileQuery } from '@/data/profile/profile-queries'
import { profileRepository } from '@/data/profile/profile-repository'
import { afterWrite, queryClient } from '@/data/query/query-client'
import type { Coordinates } from '@/platform/position'
import type { Place } from '@/shell/places/place'
import { matchPlace, placeLists, placeOfProfile } from '../match-place'
import { addressDraft, type KeptAddress } from './address-draft'
import { type AddressForm, type AddressTexts, formOf, payloadOf, placeLabel, withType } from './address-form'

const problems: Record<PositionProblem, string> = {
  off: 'فعّل خدمة الموقع من الجهاز ثم اضغط تحديد موقعي.',
  denied: 'لم يتم منح إذن الموقع. اسمح للتطبيق بالوصول للموقع.',
  deniedForever: 'إذن الموقع مرفوض نهائيًا. افتح إعدادات التطبيق وفعّل إذن الموقع.',
  slow: 'تعذر تحديد الموقع تلقائيًا. استخدم الخريطة وحدد الموقع يدويًا.',
}

/** A check that failed says nothing about the place, and must not hold up the saving. */
async function coverageOf(cityId: number, districtId: number | null) {
  const query = addressCoverageQuery(cityId, districtId)
  if (queryClient.getQueryState(query.queryKey)?.status === 'error') return
  return queryClient.fetchQuery(query).catch(() => undefined)
}

const usualServices = {
  repository: profileRepository as Pick<typeof profileRepository, 'createCustomerAddress' | 'updateCustomerAddress'>,
  profile: () => queryClient.fetchQuery(customerProfileQuery()),
  signedIn: () => authController.state,
  lists: placeLists,
  locate: locateDevice,
  describe: describePoint,
  coverage: coverageOf,
  draft: addressDraft as Pick<typeof addressDraft, 'keep' | 'clear'>,
  afterWrite,
}
export type EditorServices = typeof usualServices

export interface EditorState {
  form: AddressForm
  /** The form is what was left unsaved an earlier time. */
  restored: boolean
  /** It was restored after a try whose outcome nobody saw. */
  mayBeSaved: boolean
  filling: boolean
  locating: boolean
  saving: boolean
  profileMessage: string
  locationMessage: string
}

/**
 * Writes one address, together with the person: what the account, the device and the map know fills the blanks, and
 * never takes the place of what the person typed.
 */
export class AddressEditor {
  readonly store
  private readonly personId
  private readonly tries: OpenTries<JsonMap>
  private triedToLocate = false
  /** What was filled in for the present point, and goes with it. */
  private suggested: Partial<AddressTexts> = {}

  constructor(
    readonly address?: CustomerAddressModel,
    draft?: KeptAddress,
    private readonly services: EditorServices = usualServices,
  ) {
    this.personId = services.signedIn().user?.id
    this.tries = new OpenTries(draft?.tries, () => this.keepDraft())
    this.store = createStore<EditorState>(() => ({
      form: draft?.form ?? formOf(address),
      restored: Boolean(draft),
      mayBeSaved: this.tries.sent.length > 0,
      filling: false,
      locating: false,
      saving: false,
      profileMessage: '',
      locationMessage: '',
    }))
  }

  /** A new address starts with what is known: first the account's own data, then the place where the person is. */
  async start() {
    await this.fillFromAccount()
    if (!this.address && !this.state.restored && !this.form.point) await this.goToDevice({ auto: true })
  }

  async startAnew() {
    this.tries.startAnew()
    await this.services.draft.clear()
    this.set({ form: formOf(this.address), restored: false, mayBeSaved: false })
    await this.start()
  }

  // By the person's hand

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

  async choosePoint(point: Coordinates, source: 'MAP' | 'DEVICE') {
    this.choose({ point, locationSource: source })
    const isDevice = source === 'DEVICE'
    this.set({ locationMessage: isDevice ? 'تم تحديد الموقع من الجهاز.' : 'تم تحديد الموقع من الخريطة.' })
    await this.fillFromPoint(point, this.form.place)
  }

  clearPoint() {
    this.choose({ point: null, locationSource: 'MANUAL' })
    this.set({ locationMessage: 'تم مسح الموقع. يمكنك تحديده تلقائيًا أو من الخريطة.' })
  }

  // From what is known

  async fillFromAccount() {
    if (this.state.filling) return
    this.set({ filling: true, profileMessage: 'جاري تعبئة بيانات العميل والسيارة تلقائيًا...' })
    const filled = this.address ? [] : await this.fillNewAddress()
    const profileMessage = filled.length
      ? `تم تعبئة: ${filled.join('، ')}.`
      : 'لم يتم العثور على بيانات محفوظة كافية. يمكنك إدخال البيانات يدويًا.'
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
    const place = await matchPlace(before, around, this.services.lists)
    // Another point was chosen meanwhile, and has its own names.
    if (this.form.point !== point) return
    if (this.form.place === before) this.change({ place })
    const address = uniqueNames([street, area, district, city, governorate]).join(' - ') || addressText(told)
    this.suggest({
      addressLine1: address,
      addressLine2: street,
      landmark: name === street ? '' : name,
    })
    this.set({ locationMessage: address ? `تم تحويل الموقع تلقائيًا إلى: ${address}` : withoutAddress(told) })
  }

  /** Fills the blanks, and replaces what was suggested for an earlier point: a driver would follow the old text. */
  private suggest(texts: Partial<AddressTexts>) {
    for (const [key, text] of Object.entries(texts)) {
      const name = key as keyof AddressTexts
      if (this.form[name].trim() && this.form[name] !== this.suggested[name]) continue
      this.change({ [name]: text })
      this.suggested[name] = text
    }
  }

  // Saving

  /** Gives the saved address; nothing when it is being saved already, or the person would rather change the place. */
  async save(
    isWanted: (refusal: DeliveryCoverageModel) => Promise<boolean>,
  ): Promise<CustomerAddressModel | undefined> {
    const { form, saving } = this.state
    const { cityId } = form.place
    if (saving || cityId === null) return
    this.set({ saving: true })
    const { repository, coverage, draft, afterWrite } = this.services
    try {
      const found = await coverage(cityId, form.place.districtId)
      if (found && !found.available && !(await isWanted(found))) return
      const payload = payloadOf(form, cityId)
      const saved = this.address
        ? await repository.updateCustomerAddress(this.address.id, payload)
        : await repository.createCustomerAddress(payload, this.tries)
      // The address is saved, whatever becomes of the copy here.
      draft.clear().catch(() => {})
      afterWrite()
      return saved
    } catch (error) {
      if (writeMayHaveReachedServer(error)) afterWrite()
      throw error
    } finally {
      this.set({ saving: false })
    }
  }

  private keepDraft() {
    // A save may be refused after its person has signed out.
    if (this.services.signedIn().user?.id !== this.personId) return
    const { key, sent } = this.tries
    this.services.draft.keep({ form: this.form, tries: { key, sent } }, this.address?.id).catch(() => {})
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

/** Why a point got no address text. A lookup that failed tells nothing at all. */
function withoutAddress(told: JsonMap) {
  if (Object.keys(told).length === 0) {
    return 'تم حفظ الإحداثيات، لكن تعذر تحويلها تلقائيًا إلى مدينة/شارع من خدمة الموقع. اختر المدينة يدويًا أو جرّب من الجوال.'
  }
  return Object.values(geocodedPlace(told)).some(Boolean)
    ? 'تم تحديد الإحداثيات وربطها بعنوان التوصيل.'
    : 'تم حفظ الإحداثيات، لكن خدمة الموقع لم ترجع المدينة أو الشارع. اختر المحافظة/المدينة من القوائم أو جرّب على الجوال للحصول على دقة أعلى.'
}
