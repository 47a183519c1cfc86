import { isMap } from '@/core/read/read'
import { toJsonMap } from '@/core/read/records'
import { authController } from '@/data/auth/auth-controller'
import { sessionStore } from '@/data/auth/session-store'
import { type KeyValueStore, keyValueStore } from '@/platform/key-value-store'
import type { SentForm } from '@/ui/fields/use-fields'
import type { AddressForm, AddressTexts } from './address-form'

const key = 'address_draft'
const personId = () => authController.state.user?.id ?? ''

export interface KeptAddress {
  /** Only what differs from the address as it was opened. */
  form: Partial<AddressForm>
  /** What was taken over from the map, and goes with its point. */
  suggested?: Partial<AddressTexts>
  /** It was sent as a new address, and nobody has seen what became of it. */
  sent?: SentForm
}

/** The address that was being written and is not saved yet. It outlives a closed app, but not the person's sign-out. */
export class AddressDraft {
  constructor(
    private readonly store: KeyValueStore,
    private readonly person = personId,
  ) {}

  /** For the address with this id, or for a new one. */
  async load(addressId = ''): Promise<KeptAddress | undefined> {
    const { person, addressId: keptFor, form, suggested, sent } = toJsonMap(await this.store.get(key))
    if (person !== this.person()) await this.clear()
    else if (keptFor === addressId && isMap(form))
      return { form, suggested: isMap(suggested) ? suggested : {}, sent: sent as SentForm | undefined }
  }

  keep(draft: KeptAddress, addressId = '') {
    return this.store.set(key, JSON.stringify({ person: this.person(), addressId, ...draft }))
  }

  clear() {
    return this.store.remove(key)
  }
}

export const addressDraft = new AddressDraft(keyValueStore)
// When the server has ended the session, the draft waits for the same person; reading it drops that of another.
authController.onPersonChange(async person => {
  if (person) await addressDraft.load().catch(() => {})
  else if (!sessionStore.mark.isExpired) await addressDraft.clear().catch(() => {})
})
