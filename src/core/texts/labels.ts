// Pages have words of their own for the same code, on purpose. The tables stay with them; only the looking up is here.

export type Labels = Readonly<Record<string, string>>

/** A table's own entry. Codes come from outside, and `table[code]` would answer "constructor" with a function. */
export const lookUp = <Entry>(table: Readonly<Record<string, Entry>>, code: string) =>
  Object.hasOwn(table, code) ? table[code] : undefined

/** A code, in either letter case, in a table's words. One that the table lacks stays as it came; an empty one is `none`. */
export const labelIn = (labels: Labels, code: string, none = 'غير محدد') =>
  lookUp(labels, code.toUpperCase()) ?? (code || none)

/** `labelIn` for one table: a page's own words first, then those it shares. */
export const teller =
  (own: Labels, none: string, shared: Labels = {}) =>
  (code: string) =>
    lookUp(own, code.toUpperCase()) ?? labelIn(shared, code, none)

/** A table as the choices of a dropdown or a row of chips. */
export const choicesOf = (labels: Labels) => Object.entries(labels).map(([value, label]) => ({ value, label }))

/** Records as choices; `noneLabel` puts "no choice", the empty text, before them. */
export const recordChoices = (records: readonly { id: string; name: string }[] = [], noneLabel?: string) => [
  ...(noneLabel ? [{ value: '', label: noneLabel }] : []),
  ...records.map(({ id, name }) => ({ value: id, label: name })),
]

/** Texts that are their own labels, such as the cities of loaded records: each once, and no blank ones. */
export const textChoices = (texts: readonly string[]) =>
  [...new Set(texts)].filter(text => text.trim()).map(text => ({ value: text, label: text }))
