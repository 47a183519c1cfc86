/*
 * Renames a payment account's fields to the snake-case keys of the replies; an empty IBAN becomes
 * null, and other values pass through unchanged.
 */
import type { PaymentAccount } from '../../seed/providers/bank-accounts'

export const accountView = (account: PaymentAccount) => ({
  id: account.id,
  bank_name: account.bankName,
  account_name: account.accountName,
  account_number: account.accountNumber,
  iban: account.iban || null,
  provider_key: account.providerKey,
  provider_type: account.providerType,
  governorate: account.governorate,
  visible_to_customer: account.visibleToCustomer,
  is_active: account.isActive,
  is_primary: account.isPrimary,
})
