import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import type { BankAccount } from './bank-account'
import { type AccountType, providerByKey, providerStorageName } from './payment-providers'

export interface AccountForm {
  isPlatform: boolean
  organizationId: string
  /** The owner's, by which its accounts are reached. */
  publicId: string
  type: AccountType
  /** A provider of the catalogue, or `storedProvider`. */
  providerKey: string
  governorate: string
  holder: string
  number: string
  iban: string
  isPrimary: boolean
  isVisible: boolean
}

/** Stands for a stored name that the catalogue does not know. */
export const storedProvider = 'stored'

export function formOf(account: BankAccount): AccountForm {
  const { isPlatform, owner, type, provider, governorate, holder, number, iban, isPrimary, isVisible } = account
  const providerKey = provider?.code ?? storedProvider
  const { organizationId, publicId } = owner
  const place = { isPlatform, organizationId, publicId }
  return { ...place, type, providerKey, governorate, holder, number, iban, isPrimary, isVisible }
}

/** The stored name changes only when the person chose another provider, or another governorate for a known one. */
export function accountBody(form: AccountForm, edited?: BankAccount) {
  // The owner stands in the path.
  const { organizationId: _organizationId, publicId: _publicId, ...values } = form
  const {
    isPlatform,
    type,
    providerKey,
    governorate,
    holder,
    number,
    iban: typedIban,
    isPrimary,
    isVisible,
    ...rest
  } = values
  const provider = providerByKey(providerKey)
  const isMoved = governorate !== edited?.governorate
  const isRenamed = provider && (provider !== edited?.provider || isMoved)
  const iban = type === 'bank' || type === edited?.type ? normalizeDigits(typedIban).trim() : ''
  const scope = isPlatform ? 'PLATFORM' : 'ORGANIZATION'
  return {
    ...nothingLeft(rest),
    bankName: isRenamed ? providerStorageName(provider, governorate) : edited?.storedName,
    accountName: holder.trim(),
    accountNumber: number === edited?.number ? number : normalizeDigits(number).trim(),
    ...(provider && { providerKey: provider.code, providerType: provider.type }),
    accountType: type,
    ...(governorate && (provider || isMoved) && { governorate }),
    ...((iban || edited?.iban) && { iban: iban || null }),
    scope,
    ownerType: scope,
    ...(isPlatform && { isPlatform, visibleToCustomer: isVisible, isReceivingAccount: true }),
    isPrimary: isPlatform || isPrimary,
  }
}
