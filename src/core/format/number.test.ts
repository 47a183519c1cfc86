import { expect, test } from 'vitest'
import { formatMoney, formatNumber, parseTypedNumber } from './number'

test.each([
  [1500, '1500', '1500', '1,500'],
  [2.5, '3', '2.50', '3'],
  [-2.5, '-3', '-2.50', '-3'],
  [-0.4, '0', '-0.40', '0'],
  [0.999, '1', '1', '1'],
  [1234567.6, '1234568', '1234567.60', '1,234,568'],
  [-999999.5, '-1000000', '-999999.50', '-1,000,000'],
])('%d whole, with two decimals, and grouped', (value, whole, exact, grouped) => {
  expect(formatNumber(value)).toBe(whole)
  expect(formatNumber(value, { decimals: 2 })).toBe(exact)
  expect(formatNumber(value, { grouped: true })).toBe(grouped)
})

test('money is the amount and its currency', () => {
  expect(formatMoney(1500.4)).toBe('1500 YER')
  expect(formatMoney(12500.5, 'ر.ي', { decimals: 2, grouped: true })).toBe('12,500.50 ر.ي')
})

test.each([
  [' ١٬٥٠٠٫٥ ', 1500.5],
  ['۱۲۳', 123],
  ['1,234,567', 1234567],
  ['12،500', 12500],
  ['١٢٬٥٠٠', 12500],
  ['-3', -3],
  ['.5', 0.5],
  ['1,5', null],
  ['١٬٥', null],
  ['1،5', null],
  ['0,500', null],
  ['12,34,567', null],
  ['1 500', null],
  ['1e3', null],
  ['0x10', null],
  ['.', null],
  ['-', null],
  ['', null],
  ['٥ ريال', null],
])('typed %j is %j', (typed, value) => expect(parseTypedNumber(typed)).toBe(value))
