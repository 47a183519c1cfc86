import { expect, test } from 'vitest'
import { combineSources, type SourceResult } from './sources'

const error = new Error('down')
const idle: SourceResult = { data: undefined, error: null, isFetching: false, isEnabled: true }
const states = {
  loaded: { ...idle, data: [] },
  loading: { ...idle, isFetching: true },
  failed: { ...idle, error },
  stale: { ...idle, data: [], error },
  retried: { ...idle, isFetching: true, error },
  off: { ...idle, isEnabled: false },
}

test.each([
  ['loaded', 'loading', [], { shown: false, error: false, failed: [] }],
  ['loaded', 'failed', ['orders'], { shown: true, error: false, failed: ['stores'] }],
  ['loaded', 'retried', ['orders'], { shown: true, error: false, failed: ['stores'] }],
  ['loaded', 'off', ['orders'], { shown: true, error: false, failed: [] }],
  ['failed', 'loaded', ['orders'], { shown: false, error: true, failed: ['orders'] }],
  ['stale', 'loaded', ['orders'], { shown: true, error: true, failed: ['orders'] }],
  ['failed', 'off', [], { shown: false, error: true, failed: ['orders'] }],
  ['stale', 'failed', [], { shown: true, error: true, failed: ['orders', 'stores'] }],
] as const)('orders %s, stores %s, needing %j', (orders, stores, needs, expected) => {
  const page = combineSources(['orders', 'stores'], [states[orders], states[stores]], needs)
  expect({ shown: Boolean(page.data), error: Boolean(page.error), failed: page.failed }).toEqual(expected)
})
