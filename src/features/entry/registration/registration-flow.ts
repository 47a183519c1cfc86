import { createStore } from 'zustand/vanilla'
import { apiClient } from '@/core/http/api-client'
import { normalizeDigits, YemenPhoneValidator } from '@/core/phone/yemen-phone'
import { toNumber } from '@/core/read/read'
import { tr } from '@/core/texts/texts'
import type { AuthController } from '@/data/auth/auth-controller'
import type { BusinessRegistration } from '@/data/auth/auth-repository'
import { SignInPress } from '@/data/auth/auth-server'
import type { PickedFile } from '@/platform/pick-files'
import type { PickedMapLocation } from '@/shell/map/pick-map-location'
import type { Place } from '@/shell/places/place'
import type { waitWithPerson } from '@/shell/saving/waiting'
import type { showSnack } from '@/ui/feedback/snack'
import { DraftKeeper, type DraftStorage } from './draft-keeper'
import { checkCode, checkDetails, friendlyAuthError, phoneTaken } from './registration-checks'
import {
  type AccountType,
  accountTypes,
  hasUnanswered,
  newRegistration,
  noTexts,
  type Registration,
  type RegistrationStep,
  type RegistrationTexts,
  readDraft,
  type SentRegistration,
  sentNow,
  trimmed,
} from './registration-draft'
import { noteOn } from './registration-note'
import { type DocumentSide, type DocumentType, documentRules, prepareDocument } from './verification-documents'

interface RegistrationState extends Registration {
  /** The stored draft has been looked at, and the form can be shown. */
  ready: boolean
  code: string
  /** The code itself, which a development server returns. */
  developmentCode: string | null
  /** An attempt to go on was made: from now on the errors of this step are shown. */
  checked: boolean
  busy: 'code' | 'registration' | null
}

interface RegistrationServices {
  auth: Pick<AuthController, 'state' | 'requestOtp' | 'registerCustomer' | 'registerBusiness'>
  storage: DraftStorage
  tell: typeof showSnack
  wait: typeof waitWithPerson
  showsDevelopmentCode: boolean
  /** The server has a registration, as the state now tells. Called before a sign-in that came with it takes effect. */
  onAccepted: (registration: Registration, signedIn: boolean) => void
}

/** A registration from the first field to the server's answer. What a provider enters survives a closed app. */
export class RegistrationFlow {
  readonly store = createStore<RegistrationState>(() => ({
    ...newRegistration,
    ready: false,
    code: '',
    developmentCode: null,
    checked: false,
    busy: null,
  }))

  /** A draft that waits, because the page was opened for another account type. */
  private setAside: Registration | null = null
  private closed = false
  private readonly press = new SignInPress(apiClient)
  private waiting?: ReturnType<typeof waitWithPerson>
  private readonly draft: DraftKeeper

  constructor(private readonly outside: RegistrationServices) {
    this.draft = new DraftKeeper(outside.storage, () => this.state)
  }

  get state() {
    return this.store.getState()
  }

  /**
   * Goes on where the stored draft ends, unless another account type is wanted. An application that was sent is not
   * opened again; `submitted` says that the page was reloaded at its last step.
   */
  async open(wantedType: string, submitted = false) {
    const accountType = accountTypes.find(type => type === wantedType.toLowerCase()) ?? ''
    const stored = await this.draft.read()
    const draft = readDraft(stored)
    const isSent = Boolean(stored?.stage)
    if (draft && submitted && isSent) {
      this.set({ ...draft, step: 'submitted', ready: true })
    } else if (draft && submitted && this.outside.auth.state.hasPendingProviderOrganization) {
      // The app was closed before the draft noted that the server has the application.
      this.change({ ...draft, step: 'submitted', ready: true }, true)
    } else if (draft && !isSent && (!accountType || accountType === draft.accountType)) {
      this.set({ ...draft, ready: true })
    } else {
      this.setAside = isSent ? null : draft
      this.set({ accountType, ready: true })
    }
  }

  /** For the moment before the app may be ended. */
  save() {
    return this.draft.save()
  }

  /** The page is left. */
  close() {
    this.closed = true
    this.waiting?.leave()
    return this.draft.close()
  }

  chooseType(accountType: AccountType) {
    const draft = this.setAside
    if (draft?.accountType !== accountType) return this.change({ accountType }, true)
    this.setAside = null
    const typed = Object.entries(this.state.texts).filter(
      ([name, text]) => text !== noTexts[name as keyof typeof noTexts],
    )
    const texts = { ...draft.texts, ...Object.fromEntries(typed) }
    this.change({ ...draft, texts, sent: [...this.state.sent, ...draft.sent], step: 'details' }, true)
  }

  write(texts: Partial<RegistrationTexts>) {
    this.change({ texts: { ...this.state.texts, ...texts } })
  }

  choosePlace(place: Place) {
    this.change({ place }, true)
  }

  /** From the map, which knows the address of every point. */
  takePosition({ latitude, longitude, mapLink, address }: PickedMapLocation) {
    this.write({ latitude: latitude.toFixed(7), longitude: longitude.toFixed(7), mapUrl: mapLink, address })
  }

  typeCode(typed: string) {
    this.set({ code: normalizeDigits(typed).replace(/\D/g, '').slice(0, 6) })
  }

  chooseDocumentType(documentType: DocumentType) {
    this.change({ documentType }, true)
  }

  /** Takes the place of what was held for this side. Fails with a sentence for the person when the file is unfit. */
  async holdDocument(side: DocumentSide, file: PickedFile | null) {
    const { documentType } = this.state
    const prepared = file && (await prepareDocument(documentType, side, file))
    const others = this.state.documents.filter(one => one.documentType !== documentType || one.side !== side)
    this.change({ documents: prepared ? [...others, prepared] : others })
    await this.save()
  }

  /** To an earlier step, unless something is being sent. */
  backTo(step: RegistrationStep) {
    if (!this.state.busy) this.moveTo(step)
  }

  /** True when this step is filled in rightly; otherwise its errors show from now on. */
  check() {
    const errors = this.state.step === 'details' ? checkDetails(this.state) : checkCode(this.state.code)
    this.set({ checked: true })
    return Object.keys(errors).length === 0
  }

  async sendCode() {
    if (await this.once('code', () => this.requestCode())) this.moveTo('code')
  }

  async resendCode() {
    const sent = await this.once('code', () => this.requestCode())
    if (sent) this.outside.tell(tr('auth.otp_resend_success'), { tone: 'success' })
  }

  continueToDocuments() {
    this.moveTo('documents')
  }

  /** Sends the registration, once however often it is pressed. */
  async register() {
    if (this.state.accountType !== 'customer' && !this.isComplete()) return
    await this.once('registration', async () => {
      const { sent } = this.state
      const now = sentNow(this.state)
      // Noted before it leaves, since the app may be closed while it waits.
      this.change({ sent: [...sent.filter(one => one.content !== now.content), now] }, true)
      const { answer, wasLost } = await this.send()
      // Somebody else has signed in on this phone, and neither hears of it nor finds it stored.
      if (!answer?.signedIn && this.outside.auth.state.user) return
      if (!wasLost) this.change({ sent }, true)
      if (answer) this.accept(answer)
      else await this.refused(wasLost)
    })
  }

  private async send() {
    const waiting = this.outside.wait({})
    this.waiting = waiting
    const { body, work } = this.request()
    const outcome = await this.press.run(body, work, waiting)
    waiting.end()
    return outcome
  }

  private request(): { body: string; work: () => Promise<{ signedIn: boolean } | null> } {
    const { auth } = this.outside
    const { accountType, code: otpCode, texts, place, documentType, documents } = this.state
    const phone = YemenPhoneValidator.toE164(texts.phone)
    const { description: businessDescription, latitude, longitude, ...own } = trimmed(texts)
    if (accountType === 'customer') {
      const customer = { phone, otpCode, fullName: own.fullName, email: own.email }
      const work = async () => ((await auth.registerCustomer(customer)) ? { signedIn: true } : null)
      return { body: JSON.stringify(customer), work }
    }
    const business: BusinessRegistration = {
      ...own,
      accountType: accountType === 'merchant' ? 'MERCHANT' : 'WORKSHOP',
      phone,
      otpCode,
      businessDescription,
      cityId: place.cityId ?? 0,
      districtId: place.districtId,
      areaId: place.areaId,
      latitude: toNumber(latitude),
      longitude: toNumber(longitude),
      documents: documents.filter(one => one.documentType === documentType).map(one => ({ ...one })),
    }
    return { body: JSON.stringify(business), work: () => auth.registerBusiness(business) }
  }

  /** A draft may open at the documents, so the details are looked at once more. */
  private isComplete() {
    const { documentType, documents } = this.state
    const isHeld = (side: string) => documents.some(one => one.documentType === documentType && one.side === side)
    if (!documentRules[documentType].sides.every(isHeld)) {
      this.fail(tr('auth.document.required'))
      return false
    }
    const errors = checkDetails(this.state)
    if (!Object.keys(errors).length) return true
    const place = errors.city || errors.district ? tr('auth.location_required') : undefined
    this.fail(place ?? errors.address ?? errors.phone ?? errors.description ?? tr('auth.validation.review_fields'))
    this.moveTo('details', { checked: true })
    return false
  }

  private async requestCode(): Promise<boolean> {
    const { auth, showsDevelopmentCode } = this.outside
    const { phone: wrongPhone } = checkDetails(this.state)
    if (wrongPhone) {
      this.fail(wrongPhone)
      this.moveTo('details', { checked: true })
      return false
    }
    const phone = YemenPhoneValidator.toE164(this.state.texts.phone)
    const sent = await auth.requestOtp(phone)
    if (sent) {
      const developmentCode = showsDevelopmentCode ? sent.ifDevModeOtp : null
      this.set({ developmentCode, code: developmentCode ?? '', checked: false })
      return true
    }
    // Otherwise somebody has signed in meanwhile.
    if (auth.state.status !== 'error') return false
    const reason = friendlyAuthError(auth.state.errorMessage ?? tr('auth.error.otp_failed'))
    if (reason === phoneTaken && this.hasSent()) this.accept()
    else this.fail(reason)
    return false
  }

  /**
   * After an attempt without an answer nobody knows whether the registration arrived. The next one tells: its code is
   * used up then, and the number taken.
   */
  private async refused(wasLost: boolean) {
    // The form says that the answer is missing.
    if (wasLost && this.waiting?.hasLeft()) return
    const { errorMessage } = this.outside.auth.state
    const reason = friendlyAuthError(errorMessage ?? '')
    const isExpired = reason === tr('auth.otp_expired_resend')
    if (this.hasSent()) {
      if (reason === phoneTaken) return this.accept()
      if (isExpired && !this.closed) {
        const { phone } = sentNow(this.state)
        if (await this.requestCode()) this.outside.tell(tr('auth.otp.sent_to', { phone: `\u2066${phone}\u2069` }))
        return
      }
    }
    if (this.state.accountType === 'customer') return this.fail(errorMessage ?? tr('auth.error.otp_verify_failed'))
    this.fail(reason)
    if (isExpired) this.moveTo('code', { code: '' })
  }

  private hasSent() {
    return hasUnanswered(this.state)
  }

  /** Without an answer to what stands in the form, the server has something that was sent before. */
  private accept(answer?: { signedIn: boolean }) {
    const now = sentNow(this.state)
    const isOwn = (one: SentRegistration) => one.phone === now.phone
    const { sent } = this.state
    const held = answer ? [now] : sent.filter(isOwn)
    const others = sent.filter(one => !isOwn(one))
    const { accountType } = held[0] ?? now
    this.change({ accountType, step: 'submitted', note: noteOn(now, held, others) }, true)
    if (!this.closed) this.outside.onAccepted(this.state, Boolean(answer?.signedIn))
  }

  private async once(busy: 'code' | 'registration', task: () => Promise<unknown>) {
    if (this.state.busy) return false
    this.set({ busy })
    try {
      return await task()
    } finally {
      this.set({ busy: null })
    }
  }

  private fail(text: string) {
    this.outside.tell(text, { tone: 'danger' })
  }

  private moveTo(step: RegistrationStep, changes: Partial<RegistrationState> = {}) {
    this.change({ checked: false, ...changes, step }, true)
  }

  private set(changes: Partial<RegistrationState>) {
    this.store.setState(changes)
  }

  /** Something that belongs into the draft. */
  private change(changes: Partial<RegistrationState>, atOnce = false) {
    this.set(changes)
    this.draft.changed(atOnce)
  }
}
