import { expect, test } from 'vitest'
import { normalizeDigits, YemenPhoneValidator } from './yemen-phone'

test.each([
  ['770123456', '+967770123456'],
  ['0770123456', '+967770123456'],
  ['00967 77-012.3456', '+967770123456'],
  ['+967 (77) 0123456', '+967770123456'],
  ['٧٧٠ ١٢٣-٤٥٦', '+967770123456'],
  ['۷۷۰۱۲۳۴۵۶', '+967770123456'],
  ['700000001', '+967700000001'],
  ['721234567', null],
  ['77012345', null],
  ['7701234567', null],
  ['+9670770123456', null],
  ['', null],
])('phone %s', (typed, e164) => {
  expect(YemenPhoneValidator.tryParse(typed)?.e164 ?? null).toBe(e164)
})

test('a number that was copied comes without its invisible marks', () => {
  expect(normalizeDigits('\u200f \u202aBR-١٧\u202c \u2069')).toBe('BR-17')
})
