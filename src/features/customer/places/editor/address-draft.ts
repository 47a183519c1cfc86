import { isMap, type JsonMap } from '@/core/read/read'
import { toJsonMap } from '@/core/read/records'
import { authController } from '@/data/auth/auth-controller'
import type { KeptTries } from '@/data/open-tries'
import { type KeyValueStore, keyValueStore } from '@/platform/key-value-store'
import { type AddressForm, formOf } from './address-form'

const key = 'address_draft'
const personId = () => authController.state.user?.id ?? ''

export interface KeptAddress {
  form: AddressForm
  /** Of a new address that the server may hold already. */
  tries?: KeptTries<JsonMap>
}

/** The address that was being written and is not saved yet. It outlives a closed app, but not the person's sign-out. */
export class AddressDraft {
  constructor(
    private readonly store: KeyValueStore,
    private readonly person = personId,
  ) {}

  /** For the address with this id, or for a new one. */
  async load(addressId = ''): Promise<KeptAddress | undefined> {
    const kept = toJsonMap(await this.store.get(key))
    if (kept.person !== this.person()) await this.clear()
    else if (kept.addressId === addressId && isMap(kept.form)) {
      return { form: { ...formOf(), ...kept.form }, tries: kept.tries as KeptAddress['tries'] }
    }
  }

  keep(draft: KeptAddress, addressId = '') {
    return this.store.set(key, JSON.stringify({ person: this.person(), addressId, ...draft }))
  }

  clear() {
    return this.store.remove(key)
  }
}

export const addressDraft = new AddressDraft(keyValueStore)
authController.onPersonChange(() => addressDraft.clear().catch(() => {}))
