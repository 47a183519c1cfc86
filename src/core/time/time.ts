import { counted } from '@/core/format/counted'
import { toDate } from '@/core/read/read'
import { serverNow } from '@/core/time/server-now'

const second = 1000
const minute = 60 * second
const hour = 60 * minute
const day = 24 * hour

const unknownTime = 'الوقت غير متاح'

export function arabicDigits(value: unknown) {
  return String(value).replace(/\d/g, digit => String.fromCharCode(0x660 + Number(digit)))
}

/** A time as the server writes it, or null. */
export const parseAppDateTime = (text: string) => toDate(text)

/** In milliseconds; a time that is missing or still to come has no age. */
export function appAge(time: Date | null, now = serverNow()) {
  return time ? Math.max(0, now.getTime() - time.getTime()) : 0
}

export function relativeTimeAr(time: Date | null, { now = serverNow() } = {}) {
  if (!time) return unknownTime
  const age = appAge(time, now)
  const ago = (count: number, one: string, many: string) => `منذ ${arabicDigits(counted(Math.floor(count), one, many))}`

  if (age < 45 * second) return 'الآن'
  if (age < 2 * minute) return 'منذ دقيقة'
  if (age < hour) return ago(age / minute, 'دقيقة', 'دقائق')
  if (age < 2 * hour) return 'منذ ساعة'
  if (age < day) return ago(age / hour, 'ساعة', 'ساعات')
  if (age < 2 * day) return 'منذ يوم'
  if (age < 7 * day) return ago(age / day, 'يوم', 'أيام')
  if (age < 14 * day) return 'منذ أسبوع'
  if (age < 35 * day) return ago(age / day / 7, 'أسبوع', 'أسابيع')
  if (age < 60 * day) return 'منذ شهر'
  if (age < 360 * day) return ago(age / day / 30, 'شهر', 'أشهر')
  if (age < 730 * day) return 'منذ سنة'
  return ago(age / day / 365, 'سنة', 'سنوات')
}

/** ٠٥/٠٣/٢٠٢٤ — ١٢:٠٧ ص */
export function exactDateTimeAr(time: Date | null) {
  if (!time) return unknownTime
  const two = (number: number) => String(number).padStart(2, '0')
  const date = `${two(time.getDate())}/${two(time.getMonth() + 1)}/${time.getFullYear()}`
  const hours = time.getHours()
  return arabicDigits(`${date} — ${two(hours % 12 || 12)}:${two(time.getMinutes())} ${hours < 12 ? 'ص' : 'م'}`)
}

export function isSameLocalDay(time: Date | null, other: Date) {
  return (
    time?.getDate() === other.getDate() &&
    time.getMonth() === other.getMonth() &&
    time.getFullYear() === other.getFullYear()
  )
}

/** A time by pattern, with Western digits: "yyyy/MM/dd – HH:mm". A missing time is a dash. */
export function formatDate(time: Date | null, pattern: string) {
  if (!time) return '-'
  const parts: Record<string, number> = {
    yyyy: time.getFullYear(),
    MM: time.getMonth() + 1,
    dd: time.getDate(),
    HH: time.getHours(),
    mm: time.getMinutes(),
    ss: time.getSeconds(),
  }
  return pattern.replace(/yyyy|MM|dd|HH|mm|ss/g, part => String(parts[part]).padStart(part.length, '0'))
}
