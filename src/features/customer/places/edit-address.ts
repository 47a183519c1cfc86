import type { CustomerAddressModel } from '@/data/profile/customer-address'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'

/** Asks for a new address, or for changes to a saved one. Gives the address as saved; nothing when the person backs out. */
export async function editAddress(address?: CustomerAddressModel): Promise<CustomerAddressModel | undefined> {
  try {
    const [{ AddressEditorSheet }, { addressDraft }] = await Promise.all([
      import('./editor/address-editor-sheet'),
      import('./editor/address-draft'),
    ])
    const draft = await addressDraft.load(address?.id).catch(() => undefined)
    return await ask(AddressEditorSheet, { address, draft })
  } catch {
    showSnack('تعذر فتح نموذج العنوان. تحقق من الاتصال وحاول مرة أخرى.', { tone: 'danger' })
  }
}
