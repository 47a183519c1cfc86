/*
 * Checks what was typed before it is sent, and words the server's refusals for this page. The
 * small checks give a sentence or null; `onlyErrors` drops the nulls, so an empty object means
 * that all is well.
 */
import { checkYemeniPhone } from '@/core/phone/phone-field'
import { toNumber } from '@/core/read/read'
import { tr } from '@/core/texts/texts'
import type { Registration, RegistrationTexts } from './registration-draft'

type Field = keyof RegistrationTexts | 'state' | 'city' | 'district' | 'code'
export type RegistrationErrors = Partial<Record<Field, string>>

/** What is wrong with the details; nothing when they can be sent. */
export function checkDetails({ accountType, texts, place }: Registration): RegistrationErrors {
  // Compares with null, so an id of 0 would count as chosen.
  const required = (id: number | null) => (id === null ? tr('validation.required') : null)
  const businessLabel = accountType === 'workshop' ? 'auth.workshop_name' : 'auth.store_name'
  // For a customer the spread value is `false`, which adds no keys, so place and business are not
  // checked. A missing map position is reported under `address`.
  return onlyErrors({
    fullName: checkLength(texts.fullName, 3, 80, 'auth.full_name'),
    phone: checkYemeniPhone(texts.phone),
    email: checkEmail(texts.email),
    ...(accountType !== 'customer' && {
      state: required(place.stateId),
      city: required(place.cityId),
      district: required(place.districtId),
      address: hasMapLocation(texts) ? null : tr('auth.map.location_required'),
      branchName: checkLength(texts.branchName, 2, 80, 'auth.branch_name'),
      businessName: checkLength(texts.businessName, 3, 120, businessLabel),
      description: checkLength(texts.description, 10, 500, 'auth.business_description'),
    }),
  })
}

/**
 * Takes exactly six digits from 0 to 9. '12 34' fails, and so would Arabic-Indic digits, which
 * `\d` does not match.
 */
export function checkCode(code: string): RegistrationErrors {
  if (!code) return { code: tr('auth.validation.otp_required') }
  return /^\d{6}$/.test(code) ? {} : { code: tr('auth.validation.otp_exact') }
}

export const hasMapLocation = ({ latitude, longitude, mapUrl }: RegistrationTexts) =>
  toNumber(latitude) !== null && toNumber(longitude) !== null && mapUrl.trim() !== ''

/**
 * Counts without the blanks at the ends, and both limits are allowed: with 3 and 80, a name of 3
 * or of 80 characters passes.
 */
function checkLength(text: string, min: number, max: number, label: string) {
  const { length } = text.trim()
  if (!length) return tr('validation.required')
  if (length < min) return tr('validation.min_length', { field: tr(label), min })
  return length > max ? tr('validation.max_length', { field: tr(label), max }) : null
}

/**
 * Looks at the rough shape only: something, an @, and a domain with a dot inside. 'nada@' fails.
 */
function checkEmail(email: string) {
  if (!email.trim()) return tr('validation.required')
  return /^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(email.trim()) ? null : tr('validation.email')
}

const onlyErrors = (found: Partial<Record<Field, string | null>>) =>
  Object.fromEntries(Object.entries(found).filter(([, error]) => error)) as RegistrationErrors

export const phoneTaken = 'رقم الهاتف مستخدم بالفعل. سجّل الدخول أو استخدم رقمًا آخر.'

/** Why the server refused, in the words of this page. */
export function friendlyAuthError(message: string) {
  const text = message.trim()
  if (!text) return tr('auth.error.registration_failed')
  // The first match wins, so a message that names both an expired code and a validation error asks
  // for a new code. What matches nothing is shown as the server put it, only trimmed.
  if (/انتهت صلاحية|otp_expired/i.test(text)) return tr('auth.otp_expired_resend')
  if (/البيانات المدخلة غير صحيحة|validation/i.test(text)) return tr('auth.validation.review_fields')
  return /phone[_ ]already[_ ]registered/i.test(text) ? phoneTaken : text
}
