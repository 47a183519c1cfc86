import { type AccountPurpose, type PaymentAccount, paymentAccounts } from '../../seed/providers/bank-accounts'
import { refuse, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import type { Order } from '../orders/order'
import { copyFlags, copyTexts, type Sent } from './sent'

/** An organisation's accounts for one purpose; without an organisation, the platform's own. */
export const accountsOf = (world: World, organizationId: number | null, purpose: AccountPurpose) =>
  paymentAccounts(world).filter(one => one.organizationId === organizationId && one.purpose === purpose)

/** Where an order's transfer goes: a store may have replaced the account that was chosen with it. */
export function receivingAccount(world: World, { accountId, organizationId, paymentStatus }: Order) {
  const chosen = paymentAccounts(world).find(one => one.id === accountId)
  if (accountId === null || !['PENDING', 'REJECTED'].includes(paymentStatus)) return chosen
  const open = accountsOf(world, organizationId, 'ORDERS').filter(one => one.isActive && one.visibleToCustomer)
  return open.find(one => one === chosen) ?? open.find(one => one.isPrimary) ?? open[0]
}

export const accountAmong = (accounts: PaymentAccount[], id: string) =>
  accounts.find(one => String(one.id) === id) ?? refuse(404, 'ACCOUNT_NOT_FOUND', 'حساب الدفع غير موجود')

/** For `readBody`. */
export const accountFields = {
  bankName: 'أدخل اسم البنك أو المحفظة',
  accountName: 'أدخل اسم الحساب',
  accountNumber: 'أدخل رقم الحساب',
}

export function addAccount(world: World, organizationId: number | null, purpose: AccountPurpose, sent: Sent) {
  const account: PaymentAccount = {
    id: nextId(world),
    organizationId,
    purpose,
    bankName: '',
    accountName: '',
    accountNumber: '',
    iban: '',
    providerType: 'BANK',
    providerKey: '',
    governorate: '',
    visibleToCustomer: purpose !== 'PAYOUT',
    isActive: true,
    isPrimary: false,
    createdAt: world.now().toISOString(),
  }
  paymentAccounts(world).push(account)
  return changeAccount(world, account, sent)
}

export function changeAccount(world: World, account: PaymentAccount, sent: Sent) {
  for (const field of ['bankName', 'accountName', 'accountNumber'] as const)
    account[field] = textOf(sent[field]) || account[field]
  copyTexts(account, sent, 'iban', 'providerKey', 'governorate')
  copyFlags(account, sent, 'visibleToCustomer', 'isActive', 'isPrimary')
  account.providerType = typeNamed(sent.accountType) ?? typeNamed(sent.providerType) ?? account.providerType
  account.updatedAt = world.now().toISOString()
  if (account.isPrimary) {
    for (const other of accountsOf(world, account.organizationId, account.purpose)) other.isPrimary = other === account
  }
  return account
}

/** The administration writes "cashPoint" for CASH_POINT. */
function typeNamed(sent: unknown) {
  const name = textOf(sent).toUpperCase().replace('CASHPOINT', 'CASH_POINT')
  return (['BANK', 'WALLET', 'CASH_POINT'] as const).find(type => type === name)
}

export function removeAccount(world: World, account: PaymentAccount) {
  paymentAccounts(world).splice(paymentAccounts(world).indexOf(account), 1)
}
