import { ApiException } from '@/core/http/api-exception'
import { isMap, type JsonMap, toMap } from '@/core/read/read'
import { OpenTries } from './open-tries'

interface Writes<Saved> {
  create(data: JsonMap, idempotencyKey: string): Promise<Saved>
  /**
   * Edits the record that one of the `earlier` tries may have made. What was emptied since is null in `data`.
   * When it gives nothing (`.catch(unlessDeleted)`), the record is made anew.
   */
  correct(saved: Saved, data: JsonMap, earlier: readonly JsonMap[]): Promise<Saved | undefined>
}

/**
 * The saving of one opened form, which makes one record however often it is tried. All tries share an idempotency key,
 * so after a lost reply the server answers with the first try's record; what was corrected since follows as an edit.
 * A form whose draft outlives a reload passes the `tries` of its `creationDraft`.
 */
export function createOnce<Saved extends { id: string }>(
  { create, correct }: Writes<Saved>,
  tries = new OpenTries<JsonMap>(),
) {
  // Their record may have been changed or deleted since, which a repeated reply does not show: an edit always follows.
  const restored = tries.sent

  return async function save(data: JsonMap): Promise<Saved> {
    const earlier = tries.sent.filter(sent => restored.includes(sent) || JSON.stringify(sent) !== JSON.stringify(data))
    const saved = await tries.send(data, () => create(data, tries.key))
    if (!earlier.length) return saved
    if (!saved.id) throw new Error('تم الحفظ، لكن ربما بقيم محاولتك الأولى. أغلق النموذج وراجع السجل في القائمة.')
    const corrected = await correct(saved, earlier.reduce(withEmptied, data), earlier)
    if (corrected) return corrected
    tries.startAnew()
    return save(data)
  }
}

/** The person may have found the first try's record in the list and deleted it. */
export function unlessDeleted(error: unknown): undefined {
  if (!(error instanceof ApiException && error.statusCode === 404)) throw error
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
