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
  /** Gives the id for the draft; blank for no file. Then the one that it kept `before` goes, but not another draft's. */
  keep(file: PickedFile | null, before: string | undefined) {
    const id = file ? randomKey() : ''
    const keeping = file
      ? store.set(draftFileKey, { id, file })
      : store.change(draftFileKey, kept => (kept?.id === before ? undefined : kept))
    // A full phone does without.
    keeping.catch(() => {})
    return id
  },
  async read(id: string | undefined) {
    const kept = id ? await store.get(draftFileKey).catch(() => undefined) : undefined
    return kept && kept.id === id ? kept.file : null
  },
}
