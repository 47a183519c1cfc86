import { expect, test } from 'vitest'
import { sortRows } from './columns'

test.each([
  [[10, null, -2, 0, 9], false, [-2, 0, 9, 10, null]],
  [[10, null, -2, 0, 9], true, [10, 9, 0, -2, null]],
  [['ORD-10', '', 'ORD-9'], false, ['ORD-9', 'ORD-10', '']],
  [[new Date(5), new Date(40)], true, [new Date(40), new Date(5)]],
])('sorting %j, descending: %s', (values, descending, sorted) => {
  expect(sortRows<string | number | Date | null>(values, value => value, descending)).toEqual(sorted)
})
