import { expect, test } from 'vitest'
import { searchFor, searchTextOf } from './row-search'

const row = searchTextOf(['مؤسسة عبد الله الأمانة', null, '+967 771 000 012', '90915-YZZE1', 2041])

test.each([
  ['الامانه موسسه', true],
  ['عبدالله', true],
  ['عبد الله، الأمانة', true],
  ['0771000012', true],
  ['٧٧١ ٠٠٠', true],
  ['00967771000012', true],
  ['۲۰۴۱', true],
  ['90915yzze1', true],
  ['90915-YZZE1', true],
  ['771 000 001', false],
  ['12041', false],
  ['الامانة عدن', false],
])('%j finds the store: %s', (query, found) => expect(searchFor(query)?.(row)).toBe(found))

test('a phone stored without the country is found with it, and marks alone ask for nothing', () => {
  expect(searchFor('+967771000012')?.(searchTextOf(['0771000012']))).toBe(true)
  expect(searchFor(' - ')).toBeNull()
})
