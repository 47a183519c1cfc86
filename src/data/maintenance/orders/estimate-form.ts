import { sumOf, toCents } from '@/core/format/amounts'
import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { unlessBlank } from '../versioned'
import { repairMoney } from './maintenance-labels'
import type { Estimate } from './maintenance-order'

/** One line of a new estimate, as it is typed. */
export type EstimateLineForm = ReturnType<typeof newEstimateLine>

export interface EstimateForm {
  lines: EstimateLineForm[]
  discount: string
  tax: string
  notes: string
}

export const newEstimateLine = (key: number) => ({
  key,
  lineType: 'LABOR',
  description: '',
  quantity: '1',
  unitPrice: '',
  partSource: 'WORKSHOP_INVENTORY',
  sourceReference: '',
  oemNumber: '',
  warrantyDays: '0',
  warrantyTerms: '',
})

function lineAgain(line: Estimate['lines'][number], key: number): EstimateLineForm {
  const { description, sourceReference, oemNumber, warrantyTerms } = line
  const blank = newEstimateLine(key)
  const labor = { ...blank, description, quantity: String(line.quantity), unitPrice: String(line.unitPrice) }
  if (!line.isPart) return labor
  return {
    ...labor,
    lineType: 'PART',
    partSource: line.partSource || blank.partSource,
    sourceReference,
    oemNumber,
    warrantyDays: String(line.warrantyDays),
    warrantyTerms,
  }
}

/** A new version goes on from the one before, since it takes its place as a whole. */
export const estimateForm = (before?: Estimate, notes = ''): EstimateForm => ({
  lines: before?.lines.length ? before.lines.map(lineAgain) : [newEstimateLine(0)],
  discount: String(before?.discountAmount ?? 0),
  tax: String(before?.taxAmount ?? 0),
  notes,
})

/** What is sent of a checked line. Labour never carries what was typed while it was a part. */
function lineBody({ key: _, lineType, description, quantity, unitPrice, ...part }: EstimateLineForm) {
  const { partSource, sourceReference, oemNumber, warrantyDays, warrantyTerms, ...rest } = part
  const common = {
    ...nothingLeft(rest),
    lineType,
    description: description.trim(),
    quantity: parseTypedNumber(quantity),
    unitPrice: parseTypedNumber(unitPrice),
  }
  if (lineType !== 'PART') return common
  return {
    ...common,
    partSource,
    sourceReference: sourceReference.trim(),
    oemNumber: unlessBlank(oemNumber),
    warrantyDays: parseTypedNumber(warrantyDays),
    warrantyTerms: warrantyTerms.trim(),
  }
}

export const estimateBody = ({ lines, discount, tax, notes, ...rest }: EstimateForm) => ({
  ...nothingLeft(rest),
  lines: lines.map(lineBody),
  discountAmount: parseTypedNumber(discount) ?? 0,
  taxAmount: parseTypedNumber(tax) ?? 0,
  notes: unlessBlank(notes),
})

export type EstimateTotals = Pick<
  Estimate,
  'currency' | 'laborTotal' | 'partsTotal' | 'discountAmount' | 'taxAmount' | 'grandTotal'
>

/** What the server will make of it. An amount that is not typed yet adds nothing, one that cannot be read gives NaN. */
export function typedTotals({ lines, discount, tax }: EstimateForm): EstimateTotals {
  const typed = (text: string) => (text.trim() ? (parseTypedNumber(text) ?? Number.NaN) : 0)
  const totalOf = (type: string) =>
    toCents(
      sumOf(
        lines.filter(one => one.lineType === type),
        one => toCents(typed(one.quantity) * typed(one.unitPrice)),
      ),
    )
  const [laborTotal, partsTotal, discountAmount, taxAmount] = [
    totalOf('LABOR'),
    totalOf('PART'),
    typed(discount),
    typed(tax),
  ]
  const grandTotal = toCents(laborTotal + partsTotal - discountAmount + taxAmount)
  return { currency: 'YER', laborTotal, partsTotal, discountAmount, taxAmount, grandTotal }
}

/** A discount or tax that was perhaps meant in percent: on a bill of thousands, a hundred rials are next to nothing. */
export function percentDoubts({ laborTotal, partsTotal, discountAmount, taxAmount, currency }: EstimateTotals) {
  const sum = laborTotal + partsTotal
  const money = (amount: number) => repairMoney(amount, currency)
  return [
    { label: 'الخصم', amount: discountAmount, of: sum },
    { label: 'الضريبة', amount: taxAmount, of: sum - discountAmount },
  ]
    .filter(({ amount }) => amount > 0 && amount <= 100 && sum >= 1000)
    .map(
      ({ label, amount, of }) =>
        `${label} ${money(amount)} فقط. إن قصدت ${amount}% فالمبلغ ${money((of * amount) / 100)}.`,
    )
}
