import { useLayoutEffect, useRef, useState } from 'react'
import type { SentPosts } from '@/core/saving/press'
import { fitting } from '@/core/storage/kept-shape'

/** What is wrong with a value, or nothing. */
export type Check<Value = string, Values = unknown> = (value: Value, all: Values) => string | null | undefined | false

/** Keeps what was changed until it is saved, also when the phone closes the app: `personalDraft('brintova.listing')`. */
export interface FormDraft<Values> {
  read(): Partial<Values>
  keep(changes: Partial<Values>): void
  /** The press that sent it as a new record, as long as nobody has seen how that ended. */
  sent?(): SentForm | undefined
  noteSent?(sent?: SentForm): void
}

export interface SentForm {
  id: string
  /** All values, since what the form begins with may be different the next time. */
  values: object
  posts: SentPosts
  /** Its person waited no longer: what had not left by then stays here. */
  hasLeft?: boolean
}

interface FieldsOptions<Values> {
  draft?: FormDraft<Values>
}

type NamesOf<Values, Kind> = { [Name in keyof Values]-?: Values[Name] extends Kind ? Name : never }[keyof Values]

/**
 * The values of a form and what is wrong with them. Errors show from the first attempt to send on, follow the typing
 * from then, and the first wrong field gets the focus. Numbers are held as typed; ready checks are in `checks.ts`.
 *
 *   const form = useFields({ name: '', city: '', active: true }, { name: required('أدخل الاسم') })
 *   <AppTextField label="الاسم" {...form.field('name')} />
 *   <AppDropdown label="المدينة" choices={cities} {...form.choice('city')} />
 *   <AppSwitchRow label="نشط" {...form.toggle('active')} />
 *   if (form.check()) send(form.values)
 */
export function useFields<Values extends object>(
  initial: Values,
  checks: NoInfer<{ [Name in keyof Values]?: Check<Values[Name], Values> }> = {},
  { draft }: NoInfer<FieldsOptions<Values>> = {},
) {
  const [restored, setRestored] = useState(() => fitting(initial, draft?.read()))
  const [state, setState] = useState(() => ({ saved: initial, values: { ...initial, ...restored } as Values }))
  const [checked, setChecked] = useState(false)
  const tried = useRef(new Set<PropertyKey>()).current
  const { saved, values } = state
  const changes = changesOf(state)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the changes follow from the state
  useLayoutEffect(() => {
    draft?.keep(changes)
  }, [state])

  const set = (changes: Partial<Values>) => setState(now => ({ ...now, values: { ...now.values, ...changes } }))
  const errorOf = (name: keyof Values) => checks[name]?.(values[name], values) || undefined
  const field = <Name extends keyof Values>(name: Name) => ({
    name: String(name),
    value: values[name],
    onChange: (value: Values[Name]) => set({ [name]: value } as object),
    error: checked ? errorOf(name) : undefined,
  })
  const startAgain = (next: (now: typeof state) => Values, rest: Partial<Values> = {}) => {
    // At once: a form that closes now draws no more.
    draft?.keep(rest)
    draft?.noteSent?.()
    tried.clear()
    setRestored({})
    setChecked(false)
    setState(now => {
      const saved = { ...next(now) }
      for (const name of namesOf(rest)) saved[name] = now.saved[name]
      return { saved, values: { ...next(now), ...rest } }
    })
  }

  return {
    values,
    set,
    /** For every control with `value` and `onChange`. */
    field,
    /** For a dropdown of texts; no choice is the empty text. */
    choice: <Name extends NamesOf<Values, string>>(name: Name) => ({
      ...field(name),
      onChange: (value: Values[Name] | null) => set({ [name]: value ?? '' } as object),
    }),
    /** For a switch or a check box. */
    toggle: (name: NamesOf<Values, boolean>) => ({
      name: String(name),
      checked: Boolean(values[name]),
      onChange: (on: boolean) => set({ [name]: on } as object),
    }),
    check() {
      setChecked(true)
      const valid = !namesOf(values).some(errorOf)
      if (!valid) focusFirstError()
      return valid && !reportUnreadableDate()
    },
    /** Only the fields that differ from what the form began with. */
    changes,
    changed: namesOf(changes).length > 0,
    /** It held a text and the person removed it, which most servers must be told in so many words. */
    emptied: (name: NamesOf<Values, string>) => !String(values[name]).trim() && Boolean(String(saved[name]).trim()),
    /** The fields of a try that may have reached the server. Put back since, they are changes all the same. */
    tried,
    /** Newer values of the server, for the fields that the person has not changed. */
    refill: (fresh: Partial<Values>) =>
      setState(now => {
        const next = { ...now.saved, ...fresh }
        const kept = changesOf(now)
        for (const name of namesOf(now.values)) if (tried.has(name)) kept[name] = now.values[name]
        return { saved: next, values: { ...next, ...kept } }
      }),
    /** It opened with what was typed another time, and none of that has been saved or dropped since. */
    isRestored: namesOf(restored).length > 0 && namesOf(changes).length > 0,
    draft,
    /** Puts back what was typed another time. */
    restore(typed: Partial<Values>) {
      const changes = fitting(initial, typed)
      setRestored(changes)
      set(changes)
    },
    /** Drops the changes and the draft. */
    reset: () => startAgain(now => now.saved),
    /** The server has the values: they are changes no longer, and the draft goes. Only the `rest` did not arrive. */
    markSaved: (rest?: Partial<Values>) => startAgain(now => now.values, rest),
  }
}

export type Fields<Values extends object> = ReturnType<typeof useFields<Values>>

const namesOf = <Values extends object>(values: Values) => Object.keys(values) as (keyof Values)[]

/** Equal by content; the bytes of a picked file, and whatever else is no plain data, only by being the same. */
export function same(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (!isPlain(one) || !isPlain(other)) return false
  return namesOf(one).length === namesOf(other).length && namesOf(one).every(name => same(one[name], other[name]))
}

const isPlain = (value: unknown): value is Record<string, unknown> =>
  Array.isArray(value) || (value as object | null)?.constructor === Object

/** The values that differ from what was there before. */
export function changesOf<Values extends object>({ saved, values }: { saved: Values; values: Values }) {
  const changes: Partial<Values> = {}
  for (const name of namesOf(values)) if (!same(values[name], saved[name])) changes[name] = values[name]
  return changes
}

const topForm = (): ParentNode => Array.from(document.querySelectorAll('dialog[open]')).at(-1) ?? document

export function focusFirstError() {
  requestAnimationFrame(() => topForm().querySelector<HTMLElement>('[aria-invalid="true"], [data-invalid]')?.focus())
}

/** The browser gives a half-typed or impossible date as empty, which would be saved as "no date". True when there is one. */
function reportUnreadableDate() {
  const field = Array.from(topForm().querySelectorAll('input')).find(
    // An iPhone's calendar offers days that `min` and `max` leave out.
    ({ type, validity, disabled }) =>
      !disabled &&
      (validity.badInput || (/^(date|time)$/.test(type) && (validity.rangeUnderflow || validity.rangeOverflow))),
  )
  field?.reportValidity()
  return Boolean(field)
}
