import { expect, test } from 'vitest'
import { allOf, number, optional, required } from './checks'

test.each([
  ['١٬٥٠٠', { min: 1500, max: 1500, whole: true }, true],
  ['۱۲٫۵', { max: 12.5 }, true],
  ['12.5', { whole: true }, false],
  ['0', { min: 0 }, true],
  ['0', { above: 0 }, false],
  ['-1', { min: 0 }, false],
  ['101', { max: 100 }, false],
  ['1,5', {}, false],
  ['50.000', { above: 0 }, false],
  ['٥٠٫٠٠٠', { whole: true }, false],
  ['15.369', { min: -90, max: 90 }, true],
  ['0.125', {}, true],
  ['', {}, false],
  ['9'.repeat(20), {}, false],
])('%j under %j passes: %s', (typed, rule, passes) => expect(!number(rule)(typed, {})).toBe(passes))

test('blank is missing, zero is not; an optional field is checked only when filled', () => {
  expect([' ', null, [], 0].map(value => Boolean(required()(value, {})))).toEqual([true, true, true, false])
  expect([' ', 'x'].map(typed => Boolean(optional(number())(typed, {})))).toEqual([false, true])
  expect(allOf<string, unknown>(required('أدخل السعر'), number())('', {})).toBe('أدخل السعر')
})
