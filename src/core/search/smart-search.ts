import { toText } from '@/core/read/read'

const plainLetters: Record<string, string> = { إ: 'ا', أ: 'ا', آ: 'ا', ٱ: 'ا', ى: 'ي', ؤ: 'و', ئ: 'ي', ـ: '' }

function normalize(value: unknown) {
  return toText(value)
    .toLowerCase()
    .replace(/[٠-٩]/g, digit => String(digit.charCodeAt(0) & 0xf))
    .replace(/[\u064B-\u065F\u0670\u06D6-\u06ED]/g, '')
    .replace(/[إأآٱىؤئـ]/g, letter => plainLetters[letter] ?? letter)
    .replace(/[^a-z0-9\u0600-\u06FF]+/g, ' ')
    .trim()
}

/** Search in what is already loaded, forgiving about Arabic spelling, vowel marks and digits. */
export const SmartSearch = {
  normalize,

  /** The whole query stands in the fields, or each of its words does, in any order. */
  matches(query: string, fields: readonly (string | null | undefined)[]) {
    const wanted = normalize(query)
    const text = normalize(fields.filter(field => field != null).join(' '))
    return text.includes(wanted) || wanted.split(' ').every(word => text.includes(word))
  },
}
