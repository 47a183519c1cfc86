import { normalizeDigits } from '@/core/phone/yemen-phone'

/** The same number may be written in other digits, with blanks, dashes or small letters. */
export const transferIn = (reference: string) =>
  normalizeDigits(reference)
    .replace(/[^\p{L}\d]/gu, '')
    .toUpperCase()
