import { YemenPhoneValidator } from '@/core/phone/yemen-phone'
import type { CustomerIdentityModel } from '@/data/profile/account-models'
import type { Identity } from '@/data/profile/profile-repository'

export const isStrongPassword = (password: string) =>
  password.length >= 8 && [/[A-Z]/, /[a-z]/, /[0-9]/].every(kind => kind.test(password))

export const isDeletionPhrase = (typed: string) =>
  ['حذف الحساب', 'delete account'].includes(typed.trim().replace(/\s+/g, ' ').toLowerCase())

/** A Yemeni number goes out in its international form, however it was typed. */
export const identityOf = (type: Identity['type'], typed: string): Identity =>
  type === 'EMAIL'
    ? { type, channel: 'EMAIL', value: typed.trim() }
    : { type, channel: 'SMS', value: YemenPhoneValidator.tryParse(typed)?.e164 ?? typed.trim() }

/** Where the code for a sensitive step goes. */
export const proofTarget = ({ isEmailVerified, email, phone }: CustomerIdentityModel): Identity =>
  isEmailVerified ? { type: 'EMAIL', channel: 'EMAIL', value: email } : { type: 'PHONE', channel: 'SMS', value: phone }
