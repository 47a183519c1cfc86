import { YemenPhoneValidator } from '@/core/phone/yemen-phone'
import { type JsonMap, toText } from '@/core/read/read'
import type { LocalStorageService } from '@/core/storage/local-storage-service'
import { announce, onAnnounce } from '@/platform/cross-tab'
import { type Registration, writeDraft } from './registration-draft'

export type DraftStorage = Pick<LocalStorageService, 'getProviderRegistrationDraft' | 'setProviderRegistrationDraft'>

/** Told to the other tabs, which may have the same form open. */
const applicationSent = 'application-sent'

/** Keeps a provider's registration on the device while it is filled in. */
export class DraftKeeper {
  private hasRead = false
  /** The phone of a stored application that the server has. Only another applicant's draft may replace that. */
  private sentBy: string | null = null
  private unsaved = false
  private timer?: ReturnType<typeof setTimeout>
  private writing = Promise.resolve()
  private readonly stopListening = onAnnounce(applicationSent, phone => {
    this.sentBy = toText(phone)
  })

  constructor(
    private readonly storage: DraftStorage,
    private readonly current: () => Registration,
  ) {}

  async read(): Promise<JsonMap | null> {
    try {
      const stored = await this.storage.getProviderRegistrationDraft()
      this.hasRead = true
      this.sentBy = stored?.stage ? toText(stored.phone) : null
      return stored
    } catch {
      // A draft that cannot be read may still be there, so it is not overwritten either.
      return null
    }
  }

  /** Typing is saved when it pauses, all else at once. */
  changed(atOnce: boolean) {
    this.unsaved = true
    clearTimeout(this.timer)
    if (atOnce) this.save()
    else this.timer = setTimeout(() => this.save(), 700)
  }

  /** Writes one after the other, and each what holds when its turn comes, so that the newest is written last. */
  save() {
    clearTimeout(this.timer)
    this.writing = this.writing.then(() => this.write()).catch(() => {})
    return this.writing
  }

  close() {
    this.stopListening()
    return this.save()
  }

  private mayReplace(typedPhone: string) {
    if (!this.hasRead || this.sentBy === null) return this.hasRead
    const phone = YemenPhoneValidator.tryParse(typedPhone)?.e164
    return Boolean(phone) && phone !== YemenPhoneValidator.tryParse(this.sentBy)?.e164
  }

  private async write() {
    const registration = this.current()
    const { accountType, step, texts } = registration
    const accepted = step === 'submitted'
    if (!this.unsaved || !accountType || accountType === 'customer' || !(accepted || this.mayReplace(texts.phone)))
      return
    this.unsaved = false
    try {
      await this.storage.setProviderRegistrationDraft(writeDraft(registration))
      if (accepted) announce(applicationSent, texts.phone)
      else this.sentBy = null
    } catch (error) {
      this.unsaved = true
      throw error
    }
  }
}
