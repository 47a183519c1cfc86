import { type ReactNode, useState } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { FormDialog } from '@/shell/saving/form-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppDropdown, type Choice } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional } from '@/ui/fields/checks'
import { type Check, useFields } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'

export interface StockInput {
  quantity: number
  /** Trimmed. */
  note: string
  /** The value of `choice`; empty without that field. */
  choice: string
  /** Zero when it was left blank. */
  unitCost: number
}

interface StockQuestion {
  title: string
  /** What is being changed, and how its stock stands. */
  item?: { name: string; stock: string }
  /** Something that must be chosen first: the receiving branch, the order that the parts are for. */
  choice?: { label: string; choices: readonly Choice<string>[]; missing: string; empty?: string }
  /** Unless `check` says otherwise, a whole number above zero. */
  quantity?: { label?: string; help?: string; initial?: number; check?: Check }
  /** With a label the dialog also asks for a unit cost. */
  unitCostLabel?: string
  note: { label: string; initial?: string }
  submitLabel: string
  cancelLabel?: string
  danger?: boolean
  send: (input: StockInput) => Promise<unknown>
  /** Said while the server is asked. */
  sending?: string
  /** Where it shows whether it was saved: "سجل الحركات". */
  lookIn?: string
  done?: string
  failed?: (reason: string, error: unknown) => string
}

function StockDialog(props: StockQuestion & Asked<true>) {
  const { item, choice, quantity = {}, unitCostLabel, note, send, sending, ...dialog } = props
  const [isSending, setSending] = useState(false)
  const form = useFields(
    { choice: '', quantity: String(quantity.initial ?? ''), unitCost: '', note: note.initial ?? '' },
    {
      choice: chosen => !chosen && choice?.missing,
      quantity: quantity.check ?? number({ above: 0, whole: true }),
      unitCost: optional(number({ min: 0 })),
    },
  )

  function sendTyped({ choice, quantity, unitCost, note, ...rest }: typeof form.values) {
    setSending(true)
    return send({
      ...nothingLeft(rest),
      choice,
      quantity: parseTypedNumber(quantity) ?? 0,
      unitCost: parseTypedNumber(unitCost) ?? 0,
      note: note.trim(),
    }).finally(() => setSending(false))
  }

  return (
    <FormDialog {...dialog} about={item && item.name + item.stock} form={form} send={sendTyped}>
      {item && <ItemBox name={item.name}>{item.stock}</ItemBox>}
      {choice && (
        <AppDropdown
          label={choice.label}
          choices={choice.choices}
          help={choice.choices.length ? undefined : choice.empty}
          {...form.choice('choice')}
        />
      )}
      <AppTextField
        label={quantity.label ?? 'الكمية'}
        help={quantity.help}
        keyboard="number"
        {...form.field('quantity')}
      />
      {unitCostLabel && <AppTextField label={unitCostLabel} keyboard="decimal" {...form.field('unitCost')} />}
      <AppTextField label={note.label} lines={2} {...form.field('note')} />
      {isSending && sending && (
        <p role="status" className="text-sm text-muted">
          {sending}
        </p>
      )}
    </FormDialog>
  )
}

function ItemBox({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div className="rounded-field bg-sunken px-3 py-2">
      <div className="font-bold">{isolate(name)}</div>
      <div className="text-sm text-muted">{isolate(children)}</div>
    </div>
  )
}

/** Asks for a movement, a count or a transfer of stock, and stays open until `send` has succeeded. */
export const askStockChange = (question: StockQuestion) => ask<StockQuestion, true>(StockDialog, question)
