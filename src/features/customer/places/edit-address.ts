import type { CustomerAddressModel } from '@/data/profile/customer-address'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'

/** Asks for a new address, or for changes to a saved one. Gives the address as saved; nothing when the person backs out. */
export async function editAddress(address?: CustomerAddressModel): Promise<CustomerAddressModel | undefined> {
  try {
    const { AddressEditorSheet } = await import('./editor/address-editor-sheet')
    return await ask(AddressEditorSheet, { address })
  } catch {
    showSnack('تعذر فتح نموذج العنوان. تحقق من الاتصال وحاول مرة أخرى.', { tone: 'danger' })
  }
}
