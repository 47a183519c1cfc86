import type { JsonMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'

// An edit sends what the person changed, so that what colleagues change meanwhile stands.

const same = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

/** The fields of a body that differ from those of the one `before`. */
export const changedFields = (before: JsonMap, body: JsonMap): JsonMap =>
  Object.fromEntries(Object.entries(body).filter(([name, value]) => !same(value, before[name])))

type Groups<Values> = readonly (readonly (keyof Values)[])[]

/**
 * Where the server wants the whole record: the fields that the person `changed`, over what it holds at this
 * moment. Fields that stand `together`, such as a city and its district, are sent as one.
 */
export function mergeEdit<Values extends object>(
  held: Values,
  edited: Values,
  changed: Iterable<keyof Values>,
  together: Groups<Values> = [],
): Values {
  const merged = { ...held }
  for (const name of changed) {
    for (const one of together.find(names => names.includes(name)) ?? [name]) merged[one] = edited[one]
  }
  return merged
}

/**
 * The body of an edit where the server wants the whole record, for `data`: built anew for each try from what `read` gives.
 * A second try stops where a colleague has meanwhile changed the very fields that the person did.
 *
 *     await this.api.put(path, { data: wholeRecord(() => this.branch(id), edited, changed) })
 */
export function wholeRecord<Values extends object>(
  read: () => Promise<Values>,
  edited: Values,
  changed: readonly (keyof Values)[],
  { together, toBody = values => values }: { together?: Groups<Values>; toBody?: (values: Values) => unknown } = {},
) {
  let old: Values | undefined
  return async () => {
    const held = await read()
    old ??= held
    for (const name of changed) {
      if (!same(held[name], old[name]) && !same(held[name], edited[name])) throw new MovedOn(movedOn)
    }
    return toBody(mergeEdit(held, edited, changed, together))
  }
}

const movedOn = 'غيّر شخص آخر هذه البيانات أثناء الحفظ، وقد يكون بعض ما كتبته حُفظ. راجعها قبل أن تغيّرها.'
