import { expect, test } from 'vitest'
import { appAge, arabicDigits, exactDateTimeAr, isSameLocalDay, relativeTimeAr } from './time'

const now = new Date(2024, 5, 15, 12)
const ago = (amount: number, unit: 's' | 'm' | 'h' | 'd') =>
  new Date(now.getTime() - amount * { s: 1000, m: 60_000, h: 3_600_000, d: 86_400_000 }[unit])

test.each([
  [ago(-5, 'h'), 'الآن'],
  [ago(44, 's'), 'الآن'],
  [ago(45, 's'), 'منذ دقيقة'],
  [ago(2, 'm'), 'منذ ٢ دقيقة'],
  [ago(59, 'm'), 'منذ ٥٩ دقيقة'],
  [ago(60, 'm'), 'منذ ساعة'],
  [ago(23, 'h'), 'منذ ٢٣ ساعة'],
  [ago(24, 'h'), 'منذ يوم'],
  [ago(6, 'd'), 'منذ ٦ أيام'],
  [ago(13, 'd'), 'منذ أسبوع'],
  [ago(20, 'd'), 'منذ ٢ أسبوع'],
  [ago(34, 'd'), 'منذ ٤ أسابيع'],
  [ago(59, 'd'), 'منذ شهر'],
  [ago(60, 'd'), 'منذ ٢ شهر'],
  [ago(359, 'd'), 'منذ ١١ شهر'],
  [ago(364, 'd'), 'منذ سنة'],
  [ago(800, 'd'), 'منذ ٢ سنة'],
  [null, 'الوقت غير متاح'],
])('%s reads as %s', (time, text) => expect(relativeTimeAr(time, { now })).toBe(text))

test('the exact time is on a clock of twelve hours, in Arabic digits', () => {
  expect(exactDateTimeAr(new Date(2024, 2, 5, 0, 7))).toBe('٠٥/٠٣/٢٠٢٤ — ١٢:٠٧ ص')
  expect(exactDateTimeAr(new Date(2024, 2, 5, 12, 30))).toBe('٠٥/٠٣/٢٠٢٤ — ١٢:٣٠ م')
  expect(exactDateTimeAr(new Date(2024, 2, 5, 23, 59))).toBe('٠٥/٠٣/٢٠٢٤ — ١١:٥٩ م')
  expect(arabicDigits(-12)).toBe('-١٢')
})

test('a missing time has no age and is on no day', () => {
  expect([appAge(null, now), appAge(ago(-1, 'd'), now), appAge(ago(2, 's'), now)]).toEqual([0, 0, 2000])
  expect(isSameLocalDay(null, now)).toBe(false)
  expect(isSameLocalDay(new Date(2024, 5, 15), now)).toBe(true)
  expect(isSameLocalDay(new Date(2023, 5, 15), now)).toBe(false)
})
