import { expect, test } from 'vitest'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { SearchHistoryStore } from './search-history-store'
import { SmartSearch } from './smart-search'

test.each([
  ['  أحمد إحمد آحمد ', 'احمد احمد احمد'],
  ['مستشفى مؤتمر بئر', 'مستشفي موتمر بير'],
  ['كَتَبَ ســيارة', 'كتب سيارة'],
  ['موديل ٢٠٢٤ — Hilux (4×4)', 'موديل 2024 hilux 4 4'],
  ['سياره', 'سياره'],
  [12.5, '12 5'],
  [null, ''],
])('%j is searched as %j', (value, text) => expect(SmartSearch.normalize(value)).toBe(text))

test.each([
  ['', true],
  [' -- ', true],
  ['فلتر زيت', true],
  ['زيت فلتر', true],
  ['تويوتا ٩٠٩١٥', true],
  ['زيت فرامل', false],
])('the query %j finds the oil filter: %s', (query, found) => {
  expect(SmartSearch.matches(query, ['فلتر زيت', null, 'تويوتا', undefined, '90915-YZZE1'])).toBe(found)
})

test('recent searches: newest first, ten, each once whatever its letter case', async () => {
  const history = new SearchHistoryStore(memoryKeyValueStore())
  await Promise.all(Array.from({ length: 11 }, (_, index) => history.add(`filter ${index}`)))
  expect(await history.read()).toHaveLength(10)
  expect((await history.add(' FILTER 5 ')).slice(0, 2)).toEqual(['FILTER 5', 'filter 10'])
  expect(await history.add('  ')).toHaveLength(10)
  expect(await history.remove('Filter 5')).not.toContain('FILTER 5')
  await history.clear()
  expect(await history.read()).toEqual([])
})

test.each([
  ['{"a":1}', []],
  ['broken', []],
  ['["  فحمات ", 42, "", null]', ['فحمات', '42']],
])('stored searches %s read as %j', async (stored, searches) => {
  const store = memoryKeyValueStore()
  await store.set('marketplace_recent_searches_v1', stored)
  expect(await new SearchHistoryStore(store).read()).toEqual(searches)
})
