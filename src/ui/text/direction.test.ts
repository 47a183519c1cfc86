import { expect, test } from 'vitest'
import { splitByDirection } from './direction'

test.each([
  ['رقم القطعة 90915-YZZE1.', ['90915-YZZE1']],
  ['خصم 4500 YER حتى 2026-12-31', ['4500 YER', '2026-12-31']],
  ['أُنشئ 2026/01/05 14:30 • هايلوكس 2014-2019', ['2026/01/05 14:30', '2014-2019']],
  ['في 2026/01/05 02:30 م', ['2026/01/05', '02:30']],
  ['اتصل على +967 777 123 456 أو 777 123 456', ['+967 777 123 456', '777 123 456']],
  ['الرصيد -1,500 ر.ي', ['-1,500']],
  ['لاندكروزر 200 2018، 3 × 4,500 ر.ي', []],
])('what reads left to right in "%s"', (text, runs) => {
  const pieces = splitByDirection(text)
  expect(pieces.filter((_, index) => index % 2)).toEqual(runs)
  expect(pieces.join('')).toBe(text)
})
