import { expect, test } from 'vitest'
import { FinanceRecord } from '@/data/finance/finance-record'
import { matcherOf, noFilters, optionsOf } from './review-filters'

const records = [
  { id: 1, createdAt: '2026-03-05T23:30', city: 'Aden ', method: 'CREDIT_CARD', status: 'UNDER_REVIEW' },
  { id: 2, createdAt: '2026-03-06T00:00', branch: { city: 'aden' }, store: { name: 'متجر النور', type: 'MERCHANT' } },
  { id: 3 },
].map(map => FinanceRecord.fromMap(map, 'payment'))

test.each([
  [{ from: '2026-03-05', to: '2026-03-05' }, '13'],
  [{ from: '2026-03-07', to: '2026-03-01' }, '3'],
  [{ city: 'aden' }, '12'],
  [{ type: 'ledger' }, ''],
  [{ status: 'PENDING_REVIEW' }, '1'],
  [{ providerName: 'متجر_النور', providerType: 'store' }, '2'],
])('%j', (filters, ids) => {
  const kept = records.filter(matcherOf({ ...noFilters, ...filters }))
  expect(kept.map(one => one.id).join('')).toBe(ids)
})

test('a place is offered once, a missing provider never', () => {
  expect(optionsOf(records, 'city')).toEqual([{ value: 'aden', label: 'aden' }])
  expect(optionsOf(records, 'providerName')).toHaveLength(1)
})
