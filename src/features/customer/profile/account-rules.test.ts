import { expect, test } from 'vitest'
import { identityOf, isDeletionPhrase, isStrongPassword } from './account-rules'

test.each([
  ['Abcdefg1', true],
  [' Abcdef1', true],
  ['Abcdef1', false],
  ['abcdefg1', false],
  ['Abcdefg١', false],
  ['Aكلمةسرية1', false],
])('password "%s"', (typed, passes) => expect(isStrongPassword(typed)).toBe(passes))

test.each([
  ['  حذف   الحساب ', true],
  ['Delete ACCOUNT', true],
  ['حذف حساب', false],
  ['delete my account', false],
])('deletion phrase "%s"', (typed, passes) => expect(isDeletionPhrase(typed)).toBe(passes))

test('a phone in Arabic digits goes out in its international form', () => {
  expect(identityOf('PHONE', '٧٧٠ ١٢٣ ٤٥٦')).toEqual({ type: 'PHONE', channel: 'SMS', value: '+967770123456' })
})
