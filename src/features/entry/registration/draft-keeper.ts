import type { JsonMap } from '@/core/read/read'
import type { LocalStorageService } from '@/core/storage/local-storage-service'
import { announce, onAnnounce } from '@/platform/cross-tab'
import { type Registration, writeDraft } from './registration-draft'

export type DraftStorage = Pick<LocalStorageService, 'getProviderRegistrationDraft' | 'setProviderRegistrationDraft'>

/** Told to the other tabs, which may have the same form open. */
const applicationSent = 'application-sent'

/** Keeps a provider's registration on the device while it is filled in. */
export class DraftKeeper {
  /** What is stored has been read, and is no application that the server has: a mere draft must not replace that. */
  private mayWrite = false
  private unsaved = false
  private timer?: ReturnType<typeof setTimeout>
  private writing = Promise.resolve()
  private readonly stopListening = onAnnounce(applicationSent, () => {
    this.mayWrite = false
  })

  constructor(
    private readonly storage: DraftStorage,
    private readonly current: () => Registration,
  ) {}

  async read(): Promise<JsonMap | null> {
    try {
      const stored = await this.storage.getProviderRegistrationDraft()
      this.mayWrite = !stored?.stage
      return stored
    } catch {
      // It may be there all the same, so it is not written over either.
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

  private async write() {
    const registration = this.current()
    const { accountType, step } = registration
    const accepted = step === 'submitted'
    if (!this.unsaved || !accountType || accountType === 'customer' || !(this.mayWrite || accepted)) return
    this.unsaved = false
    try {
      await this.storage.setProviderRegistrationDraft(writeDraft(registration))
      if (accepted) announce(applicationSent)
    } catch (error) {
      this.unsaved = true
      throw error
    }
  }
}
