import { randomKey } from '@/core/http/api-client'
import { ApiException } from '@/core/http/api-exception'
import { isMap, type JsonMap, toMap } from '@/core/read/read'

interface Writes<Saved> {
  create(data: JsonMap, idempotencyKey: string): Promise<Saved>
  /** Edits the record that one of the `earlier` tries may have made. What was emptied since is null in `data`. */
  correct(saved: Saved, data: JsonMap, earlier: readonly JsonMap[]): Promise<Saved>
}

/**
 * The saving of one opened form, which makes one record however often it is tried. All tries share an idempotency key,
 * so after a lost reply the server answers with the first try's record; what was corrected since follows as an edit.
 */
export function createOnce<Saved extends { id: string }>({ create, correct }: Writes<Saved>) {
  const key = randomKey()
  const mayBeStored: JsonMap[] = []

  return async (data: JsonMap) => {
    const earlier = mayBeStored.filter(sent => JSON.stringify(sent) !== JSON.stringify(data))
    const saved = await create(data, key).catch(error => {
      if (error instanceof ApiException && error.unknownOutcome) mayBeStored.push(data)
      throw error
    })
    mayBeStored.push(data)
    if (!earlier.length) return saved
    if (!saved.id) throw new Error('تم الحفظ، لكن ربما بقيم محاولتك الأولى. أغلق النموذج وراجع السجل في القائمة.')
    return correct(saved, earlier.reduce(withEmptied, data), earlier)
  }
}

/** A missing key changes nothing in an edit, so what fell away goes out as null. */
function withEmptied(data: JsonMap, before: JsonMap): JsonMap {
  const filled = Object.entries(before).filter(([, value]) => value !== undefined)
  const now = filled.map(([name, value]) => [
    name,
    isMap(data[name]) ? withEmptied(data[name], toMap(value)) : (data[name] ?? null),
  ])
  return { ...data, ...Object.fromEntries(now) }
}
