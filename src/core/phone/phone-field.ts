import '@/core/texts/sign-in-texts'
import { tr } from '@/core/texts/texts'
import { YemenPhoneValidator } from './yemen-phone'

/** What may be typed into a phone field. */
export const phoneCharacters = /[0-9٠-٩۰-۹+\s-]/

export function checkYemeniPhone(phone: string) {
  if (!phone.trim()) return tr('auth.validation.phone_required')
  return YemenPhoneValidator.isValid(phone) ? null : tr('auth.validation.yemeni_phone_companies')
}

/** An Arabic sentence in a field that reads from left to right, and in it a number whose plus stays in front. */
export const phoneHint = () => `\u2067${tr('auth.phone_hint_yemen').replace('+', '\u200e+')}\u2069`
