import { invalid, textOf } from '../../server/reply'

export type Sent = Record<string, unknown>

/** Takes over the fields that were sent; an empty text or null clears one. */
export function copyTexts<Field extends string>(
  record: Record<NoInfer<Field>, string>,
  sent: Sent,
  ...fields: Field[]
) {
  for (const field of fields) if (field in sent) record[field] = textOf(sent[field])
}

export function copyFlags<Field extends string>(
  record: Record<NoInfer<Field>, boolean>,
  sent: Sent,
  ...fields: Field[]
) {
  for (const field of fields) if (typeof sent[field] === 'boolean') record[field] = sent[field]
}

/** The amount that was sent: the old one when the field is missing, 0 when it was cleared. */
export function amountIn(sent: Sent, field: string, old: number) {
  if (!(field in sent)) return old
  const amount = sent[field] ?? 0
  return typeof amount === 'number' && amount >= 0 ? amount : invalid('أدخل رقمًا صحيحًا لا يقل عن صفر')
}
