import { expect, test } from 'vitest'
import { withoutOldVisits } from './use-filters'

test('after a day of searches somebody is still in the branch that they chose in the morning', () => {
  const branch = { branch: 'b-2' }
  const visits = Array.from({ length: 60 }, (_, at) => [`visit${at} merchant-orders`, { q: `${at}` }] as const)
  const kept = withoutOldVisits({ 'merchant-orders-branch': branch, ...Object.fromEntries(visits) })
  expect(kept).toEqual({ 'merchant-orders-branch': branch, ...Object.fromEntries(visits.slice(10)) })
})
