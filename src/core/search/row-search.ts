import { normalizeDigits } from '@/core/phone/yemen-phone'
import { SmartSearch } from './smart-search'

export type SearchFields = readonly (string | number | null | undefined)[]

const alike: Record<string, string> = { ة: 'ه', ک: 'ك', ی: 'ي', '،': ' ', '؛': ' ', '؟': ' ' }

const fold = (text: string) =>
  SmartSearch.normalize(normalizeDigits(text).replace(/[ةکی،؛؟]/g, letter => alike[letter] ?? letter))

/**
 * What a row is searched in. Numbers and compound names are closed up, so that 90915-YZZE1, 771 000 001 and عبد الله are
 * found however they are typed.
 */
export const searchTextOf = (fields: SearchFields) =>
  fields.map(field => (field ? fold(String(field)).replace(/(\d|عبد|ابو) | (?=\d)/g, '$1') : '')).join('|')

/** Tells whether a search text holds every word of the query. Nothing for a query that asks for nothing. */
export function searchFor(query: string): ((text: string) => boolean) | null {
  const wanted = fold(query)
  if (!wanted) return null
  // A phone is the same with +967, 00967, 0 or nothing before it, and its groups of digits are not separate words.
  const digits = wanted.replaceAll(' ', '')
  const phone = /^(?:00967|967|0)?(7\d{1,8})$/.exec(digits)?.[1]
  const words = phone ? [phone] : wanted.split(' ')
  return text => words.every(word => text.includes(word))
}

/** For comparing phone numbers, however they were typed. */
export const digitsOf = (text: string) => normalizeDigits(text).replace(/\D/g, '')

/** Whether a row's code passes a filter that names one code, or 'ALL'. */
export const passes = (filter: string, code: string) => filter === 'ALL' || filter === code
