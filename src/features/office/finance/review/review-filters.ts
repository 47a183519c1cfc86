import { remembered } from '@/core/search/remembered'
import { lookUp } from '@/core/texts/labels'
import { withinDays } from '@/data/finance/day-range'
import { financeStatusLabel, operationTypeLabels, providerTypeLabels } from '@/data/finance/finance-labels'
import { type FinanceRecord, unknownProvider } from '@/data/finance/finance-record'

export const noFilters = {
  q: '',
  status: 'all',
  providerType: 'all',
  providerName: 'all',
  type: 'all',
  governorate: 'all',
  city: 'all',
  branch: 'all',
  from: '',
  to: '',
}
export type ReviewFilters = typeof noFilters

const selections = ['status', 'providerType', 'providerName', 'type', 'governorate', 'city', 'branch'] as const
type Named = 'providerName' | 'governorate' | 'city' | 'branch'

const normalizeOption = (text: string) => text.trim().toLowerCase().replace(/\s+/g, '_')

/** Every filter but the search text. */
export function matcherOf(filters: ReviewFilters) {
  const chosen = selections.filter(name => filters[name] !== 'all')
  const optionOf = remembered(normalizeOption)
  const isInRange = withinDays(filters)
  return (record: FinanceRecord) =>
    isInRange(record.date) && chosen.every(name => optionOf(record[name]) === optionOf(filters[name]))
}

/** The providers or places that the records name, each once however it is spelt. */
export function optionsOf(records: readonly FinanceRecord[], name: Named) {
  const labels = new Map([...new Set(records.map(record => record[name]))].map(text => [normalizeOption(text), text]))
  return [...labels]
    .filter(([value, label]) => value && value !== 'all' && label !== unknownProvider)
    .map(([value, label]) => ({ value, label }))
    .sort((one, other) => (one.label < other.label ? -1 : 1))
}

export function filterSummary(filters: ReviewFilters) {
  const words: Record<string, string> = { ...providerTypeLabels, ...operationTypeLabels }
  const chosen = selections
    .filter(name => filters[name] !== 'all')
    .map(name => {
      const value = filters[name]
      return name === 'status' ? financeStatusLabel(value) : (lookUp(words, value) ?? value.replaceAll('_', ' '))
    })
  const { q, from, to } = filters
  const parts = [q.trim() && `بحث: ${q}`, ...chosen, from && `من ${from}`, to && `إلى ${to}`]
  return parts.filter(Boolean).join(' • ') || 'كل العمليات المالية بدون فلترة'
}
