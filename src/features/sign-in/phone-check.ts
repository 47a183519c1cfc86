import { YemenPhoneValidator } from '@/core/phone/yemen-phone'
import { tr } from '@/core/texts/texts'

/** What may be typed into a phone field. */
export const phoneCharacters = /[0-9٠-٩۰-۹+\s-]/

export function checkYemeniPhone(phone: string) {
  if (!phone.trim()) return tr('auth.validation.phone_required')
  return YemenPhoneValidator.isValid(phone) ? null : tr('auth.validation.yemeni_phone_companies')
}
