/** Records as the choices of a dropdown; `noneLabel` puts "no choice", the empty text, before them. */
export const choicesOf = (records: readonly { id: string; name: string }[] = [], noneLabel?: string) => [
  ...(noneLabel ? [{ value: '', label: noneLabel }] : []),
  ...records.map(({ id, name }) => ({ value: id, label: name })),
]
