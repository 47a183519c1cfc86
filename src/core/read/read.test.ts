import { expect, test } from 'vitest'
import { first, firstDeep, firstNumber, firstText, toDate, toNumber, toTruth, toWhole } from './read'

test.each([
  ['12.5', 12.5, null],
  [' 7 ', 7, 7],
  ['2.0', 2, null],
  [3, 3, 3],
  ['', null, null],
  ['12abc', null, null],
  ['0x10', null, null],
  ['1,200', null, null],
  ['9'.repeat(400), null, null],
  [Number.NaN, null, null],
  [true, null, null],
  [null, null, null],
])('%j as a number and as a whole number', (value, number, whole) => {
  expect([toNumber(value), toWhole(value)]).toEqual([number, whole])
})

test('the first key that holds a value wins, and inherited names are no keys', () => {
  const reply = { a: null, b: '', c: 'x' }
  expect(first(reply, 'a', 'b', 'c')).toBe('')
  expect(firstText(reply, 'a', 'b', 'c')).toBe('x')
  expect(first(reply, 'constructor')).toBeUndefined()
})

test('a key stands for both its spellings, leads into maps, and passes over what cannot be read', () => {
  const order = { order_number: 'A-1', total: 'غير معروف', totalAmount: '12.5', home_branch: { cityName: ' عدن ' } }
  expect(firstText(order, 'orderNumber')).toBe('A-1')
  expect(firstNumber(order, 'total', 'total_amount')).toBe(12.5)
  expect(firstText(order, 'total.name', 'homeBranch.city_name')).toBe('عدن')
  expect(firstNumber(order, 'fee')).toBeNull()
})

test('a deep read prefers the record itself to what is inside it', () => {
  expect(firstDeep({ store: { name: 'inner' }, title: 'own' }, 'name', 'title')).toBe('own')
  expect(firstDeep({ lines: [{}, { store: { name: 'inner' } }] }, 'name')).toBe('inner')
})

test('a date without a zone is local, one with a zone is that instant', () => {
  expect(toDate('2024-03-05')?.getTime()).toBe(new Date(2024, 2, 5).getTime())
  expect(toDate('2024-03-05 08:30')?.getTime()).toBe(new Date(2024, 2, 5, 8, 30).getTime())
  expect(toDate('2024-03-05T08:30:00Z')?.getTime()).toBe(Date.UTC(2024, 2, 5, 8, 30))
  expect([toDate('2024'), toDate('2024-13-45'), toDate(5), toDate('غدا')]).toEqual([null, null, null, null])
})

test('words for true and false', () => {
  expect(['true', 'YES', 1, true].map(toTruth)).toEqual([true, true, true, true])
  expect(['false', 'no', 0, false].map(toTruth)).toEqual([false, false, false, false])
  expect(['', 'maybe', null, {}].map(toTruth)).toEqual([null, null, null, null])
})
