/*
 * Finds, adds, changes and shows payment accounts, each belonging to an organisation's id or to
 * null. Adding puts a blank account into the world's list and then runs the same change step as an
 * edit, so one set of rules covers both.
 */
import { type PaymentAccount, paymentAccounts } from '../seed/subscriptions'
import { refuse, textOf } from '../server/reply'
import { nextId, type World } from '../server/world'

/** An organisation's accounts, or the platform's own. */
export const accountsOf = (world: World, organizationId: number | null) =>
  paymentAccounts(world).filter(one => one.organizationId === organizationId)

/**
 * Ids are compared as text. Another owner's account is refused with the same 404 as an id that
 * does not exist.
 */
export const accountWithId = (world: World, organizationId: number | null, id: string) =>
  accountsOf(world, organizationId).find(one => String(one.id) === id) ??
  refuse(404, 'ACCOUNT_NOT_FOUND', 'حساب الدفع غير موجود')

export const accountFields = {
  bankName: 'أدخل اسم البنك أو المحفظة',
  accountName: 'أدخل اسم الحساب',
  accountNumber: 'أدخل رقم الحساب',
}

export function addAccount(world: World, organizationId: number | null, sent: Record<string, unknown>) {
  const account: PaymentAccount = {
    id: nextId(world),
    organizationId,
    bankName: '',
    accountName: '',
    accountNumber: '',
    providerType: 'BANK',
    governorate: '',
    visibleToCustomer: true,
    isActive: true,
    isPrimary: false,
  }
  paymentAccounts(world).push(account)
  return changeAccount(world, account, sent)
}

export function changeAccount(world: World, account: PaymentAccount, sent: Record<string, unknown>) {
  // A text that comes out empty keeps the old value, so these fields can be replaced but not
  // cleared.
  for (const field of ['bankName', 'accountName', 'accountNumber', 'providerType'] as const)
    account[field] = textOf(sent[field]) || account[field]
  // Only real booleans count: false is a change, while 'true' or 1 is ignored.
  for (const field of ['visibleToCustomer', 'isActive', 'isPrimary'] as const)
    if (typeof sent[field] === 'boolean') account[field] = sent[field]
  // Leaves the owner with no second primary account. Taking the flag off an account appoints no
  // other, so there may be none.
  if (account.isPrimary) {
    for (const other of accountsOf(world, account.organizationId)) other.isPrimary = other === account
  }
  return account
}

export const accountView = (account: PaymentAccount) => ({
  id: account.id,
  bank_name: account.bankName,
  account_name: account.accountName,
  account_number: account.accountNumber,
  provider_type: account.providerType,
  governorate: account.governorate,
  visible_to_customer: account.visibleToCustomer,
  is_active: account.isActive,
  is_primary: account.isPrimary,
})
