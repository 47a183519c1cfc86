import { parseTypedNumber } from '@/core/format/number'
import { unlessBlank } from '../versioned'

/** One line of a new estimate, as it is typed. */
export type EstimateLineForm = ReturnType<typeof newEstimateLine>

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

/** What is sent of a checked line. Labour never carries what was typed while it was a part. */
export function estimateLineBody(line: EstimateLineForm) {
  const common = {
    lineType: line.lineType,
    description: line.description.trim(),
    quantity: parseTypedNumber(line.quantity),
    unitPrice: parseTypedNumber(line.unitPrice),
  }
  if (line.lineType !== 'PART') return common
  return {
    ...common,
    partSource: line.partSource,
    sourceReference: line.sourceReference.trim(),
    oemNumber: unlessBlank(line.oemNumber),
    warrantyDays: parseTypedNumber(line.warrantyDays),
    warrantyTerms: line.warrantyTerms.trim(),
  }
}
