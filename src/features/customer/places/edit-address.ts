import { toJsonMap } from '@/core/read/records'
import { authController } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import type { CustomerAddressModel } from '@/data/profile/customer-address'
import { keyValueStore } from '@/platform/key-value-store'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import type { SentForm } from '@/ui/fields/use-fields'

/** An earlier release kept the address that was being written on the device, where there was room for one. */
async function takeEarlierDraft() {
  const { person, addressId, form, suggested, sent } = toJsonMap(await keyValueStore.get('address_draft'))
  if (!form) return
  await keyValueStore.remove('address_draft')
  if (person !== authController.state.user?.id) return
  const draft = personalDraft(`brintova.address.${addressId || 'new'}`)
  draft.keep({ form, suggested })
  draft.noteSent(sent as SentForm | undefined)
}

/** Asks for a new address, or for changes to a saved one. Gives the address as saved; nothing when the person backs out. */
export async function editAddress(address?: CustomerAddressModel): Promise<CustomerAddressModel | undefined> {
  try {
    const { AddressEditorSheet } = await import('./editor/address-editor-sheet')
    await takeEarlierDraft().catch(() => {})
    return await ask(AddressEditorSheet, { address })
  } catch {
    showSnack('تعذر فتح نموذج العنوان. تحقق من الاتصال وحاول مرة أخرى.', { tone: 'danger' })
  }
}
