import { first, firstCode, firstText, firstWhole, type JsonMap } from '@/core/read/read'
import { isOn } from './subscription-readers'

/** An account that receives money: the platform's for subscriptions, a merchant's for orders. */
export class PaymentAccountModel {
  readonly id: number
  readonly bankName: string
  readonly accountName: string
  readonly accountNumber: string
  readonly providerType: string
  readonly governorate: string
  readonly visibleToCustomer: boolean
  readonly isActive: boolean
  readonly isPrimary: boolean

  private constructor(map: JsonMap) {
    this.id = firstWhole(map, 'id', 'bankAccountId') ?? 0
    this.bankName = firstText(map, 'bank_name', 'provider_name') || 'حساب دفع'
    this.accountName = firstText(map, 'account_name') || '-'
    this.accountNumber = firstText(map, 'account_number', 'account_identifier') || '-'
    this.providerType = firstCode(map, 'provider_type', 'type') || 'BANK'
    this.governorate = firstText(map, 'governorate')
    this.visibleToCustomer = isOn(first(map, 'visible_to_customer'), true)
    this.isActive = isOn(first(map, 'is_active'), true)
    this.isPrimary = isOn(first(map, 'is_primary'))
  }

  static fromMap(map: JsonMap) {
    return new PaymentAccountModel(map)
  }
}

type AccountIdentity = Pick<PaymentAccountModel, 'bankName' | 'accountName' | 'accountNumber' | 'providerType'>

export const isSameAccount = (account: PaymentAccountModel, sent: AccountIdentity) =>
  account.bankName === sent.bankName &&
  account.accountName === sent.accountName &&
  account.accountNumber === sent.accountNumber &&
  account.providerType === sent.providerType.toUpperCase()

export const titleOfAccount = ({ bankName, accountNumber }: PaymentAccountModel) => `${bankName} ${accountNumber}`

/** A proof of payment that a customer sent to the merchant. */
export class MerchantPaymentProofModel {
  readonly id: string

  private constructor(map: JsonMap) {
    this.id = firstText(map, 'id', 'public_id')
  }

  static fromMap(map: JsonMap) {
    return new MerchantPaymentProofModel(map)
  }
}
