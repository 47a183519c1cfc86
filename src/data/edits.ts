import { parseTypedNumber } from '@/core/format/number'
import type { JsonMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'

// An edit sends what the person changed, so that what colleagues change meanwhile stands.

const same = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

/** The fields of a body that differ from those of the one `before`. */
export const changedFields = (before: JsonMap, body: JsonMap): JsonMap =>
  Object.fromEntries(Object.entries(body).filter(([name, value]) => !same(value, before[name])))

/** Nothing to send: fields that are undefined stay as they are. */
export const isUnchanged = (changes: object) => Object.values(changes).every(value => value === undefined)

/** A missing key changes nothing, so a text that was emptied goes out as null. */
export const orEmptied = (text?: string) => (text === undefined ? undefined : text.trim() || null)

/** For `createNew`: whether a row holds all that was sent. What the row does not tell is not compared. */
export const hasAllSent = (row: JsonMap, sent: JsonMap) =>
  Object.entries(changedFields(row, sent)).every(([name, value]) => value === undefined || row[name] === undefined)

/**
 * For `writeOrConfirm`: whether the record `now` has the values that were sent. Where it has neither those nor the ones
 * `before`, somebody else has changed it meanwhile: sending again would undo that, so it ends with `movedOn`.
 *
 *     await writeOrConfirm(
 *       () => this.api.patch(path, { data }),
 *       async () => hasTaken(await this.store(id), data, before),
 *     )
 */
export function hasTaken(now: JsonMap, sent: JsonMap, before: JsonMap = now, sentence = movedOn) {
  const open = Object.keys(sent).filter(name => sent[name] !== undefined && !same(now[name], sent[name]))
  if (open.some(name => !same(now[name], before[name]))) throw new MovedOn(sentence)
  return !open.length
}

/**
 * For a step with a note: whether the one in the history can be it. A colleague may have taken the same step with another
 * note. A history without any notes cannot tell, and is believed.
 */
export const tellsNote = (history: readonly { note: string }[], note: string) =>
  !note.trim() || history.every(one => !one.note) || history.some(one => one.note === note.trim())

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

/** A server may store what was typed in Latin digits, in small letters or without the blanks around it. */
function asStored(value: unknown) {
  if (typeof value !== 'string') return value
  return parseTypedNumber(value)?.toString() ?? value.trim().toLowerCase()
}

const hasMoved = (held: unknown, old: unknown, wanted: unknown) =>
  !same(held, old) && !same(asStored(held), asStored(wanted))

interface WholeOptions<Values, Body> {
  together?: Groups<Values>
  toBody?: (values: Values) => Body
}

/**
 * The body of an edit where the server wants the whole record, for `data`: built anew for each try from what `read` gives.
 * A second try stops where a colleague has meanwhile changed the very fields that the person did.
 *
 *     await this.api.put(path, { data: wholeRecord(() => this.branch(id), edited, changed) })
 */
export function wholeRecord<Values extends object, Body = Values>(
  read: () => Promise<Values>,
  edited: Values,
  changed: readonly (keyof Values)[],
  { together, toBody }: WholeOptions<Values, Body> = {},
) {
  let old: Values | undefined
  return async () => {
    const held = await read()
    old ??= held
    for (const name of changed) {
      if (hasMoved(held[name], old[name], edited[name])) throw new MovedOn(movedOn)
    }
    const merged = mergeEdit(held, edited, changed, together)
    return (toBody ? toBody(merged) : merged) as Body
  }
}

/**
 * The body of an edit that sends only its `changes`, for `data`. A second try looks first, and stops where a colleague has
 * meanwhile written something else into the same fields. Only fields that `before` has are compared.
 *
 *     await this.api.patch(path, { data: changesAlone(changes, shown, () => this.coupon(id)) })
 */
export function changesAlone<Held extends object>(
  changes: JsonMap,
  before: Held | undefined,
  read: () => Promise<Held | undefined>,
) {
  const old = before ?? ({} as Held)
  const names = (Object.keys(old) as (keyof Held & string)[]).filter(name => changes[name] !== undefined)
  let isSecond = false
  return async () => {
    const held = isSecond && names.length ? await read() : undefined
    isSecond = true
    if (held && names.some(name => hasMoved(held[name], old[name], changes[name]))) throw new MovedOn(movedOn)
    return changes
  }
}

export const movedOn = 'غيّر شخص آخر هذه البيانات أثناء الحفظ، وقد يكون بعض ما كتبته حُفظ. راجعها قبل أن تغيّرها.'
