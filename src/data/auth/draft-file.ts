import { randomKey } from '@/core/http/api-client'
import { draftFileKey } from '@/core/storage/local-storage-service'
import { deviceStore } from '@/platform/key-value-store'
import type { PickedFile } from '@/platform/pick-files'

const store = deviceStore<{ id: string; file: PickedFile }>('values')

/**
 * A photo that was chosen and not sent yet is too large for a draft, so the draft holds only its id. The device keeps the
 * last one, until the sign-out.
 */
export const draftFile = {
  /** Gives the id for the draft; blank for no file. */
  keep(file: PickedFile | null) {
    const id = file ? randomKey() : ''
    // A full phone does without.
    void (file ? store.set(draftFileKey, { id, file }) : store.remove(draftFileKey)).catch(() => {})
    return id
  },
  async read(id: string | undefined) {
    const kept = id ? await store.get(draftFileKey).catch(() => undefined) : undefined
    return kept && kept.id === id ? kept.file : null
  },
}
