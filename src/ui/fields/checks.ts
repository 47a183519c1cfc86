import { formatNumber, parseTypedNumber } from '@/core/format/number'
import { YemenPhoneValidator } from '@/core/phone/yemen-phone'
import type { Check } from './use-fields'

// Checks for `useFields`. Each takes the page's own sentence in place of the general one.

/** A text that is not blank, a choice that was made, a list with something in it. */
export const required =
  (message = 'هذا الحقل مطلوب'): Check<unknown> =>
  value => {
    const given = typeof value === 'string' ? value.trim() : value
    return (given === '' || given == null || (Array.isArray(given) && !given.length)) && message
  }

export const minLength =
  (length: number, message = `اكتب ${length} أحرف على الأقل`): Check =>
  text =>
    text.trim().length < length && message

interface NumberRule {
  min?: number
  /** The number must be greater: `above: 0` for a price. */
  above?: number
  max?: number
  whole?: boolean
  message?: string
}

/** "50.000" is read as 50, and whoever types it mostly means 50,000. */
const hasThousandsPoint = /^\s*[1-9٠-٩۰-۹][\d٠-٩۰-۹]{0,2}[.٫][\d٠-٩۰-۹]{3}\s*$/

/** A number in Arabic or Western digits, with or without thousands marks. `parseTypedNumber` reads it for sending. */
export const number =
  ({ min, above, max, whole, message }: NumberRule = {}): Check =>
  text => {
    const value = parseTypedNumber(text)
    const shown = (limit: number) => formatNumber(limit, { decimals: 2, grouped: true })
    if (value === null || Math.abs(value) > Number.MAX_SAFE_INTEGER) return message ?? 'أدخل رقمًا صحيحًا'
    if (hasThousandsPoint.test(text) && value * 1000 <= (max ?? Infinity))
      return `هل تقصد ${shown(value * 1000)}؟ اكتب الآلاف بلا نقطة.`
    if (whole && !Number.isInteger(value)) return message ?? 'أدخل عددًا بلا كسور'
    if (above !== undefined && value <= above) return message ?? `أدخل رقمًا أكبر من ${shown(above)}`
    if (min !== undefined && value < min) return message ?? `أقل قيمة هي ${shown(min)}`
    if (max !== undefined && value > max) return message ?? `أكبر قيمة هي ${shown(max)}`
  }

export const mobile =
  (message = 'أدخل رقم جوال يمني صحيح'): Check =>
  text =>
    !YemenPhoneValidator.isValid(text) && message

/** The field may stay empty: `optional(number({ min: 0 }))`. */
export const optional =
  <Values>(check: Check<string, Values>): Check<string, Values> =>
  (text, all) =>
    text.trim() && check(text, all)

/** The first thing that is wrong: `allOf(required('أدخل السعر'), number({ above: 0 }))`. */
export const allOf =
  <Value, Values>(...checks: Check<Value, Values>[]): Check<Value, Values> =>
  (value, all) =>
    checks.map(check => check(value, all)).find(Boolean)
