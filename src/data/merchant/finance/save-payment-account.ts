import { apiClient } from '@/core/http/api-client'
import { createNew } from '@/core/saving/write-or-confirm'
import type { PaymentAccountModel } from '@/data/subscriptions/subscription-models'
import type { MerchantPaymentAccountForm, SubscriptionsRepository } from '@/data/subscriptions/subscriptions-repository'

type Repository = Pick<SubscriptionsRepository, 'merchantPaymentAccounts' | 'saveMerchantPaymentAccount'>
type Values = Omit<MerchantPaymentAccountForm, 'id'>

/** Makes an account that customers pay to. */
export const createPaymentAccount = (repository: Repository, values: Values) =>
  createNew(
    () => repository.saveMerchantPaymentAccount(values),
    async () =>
      (await repository.merchantPaymentAccounts()).filter(one => one.accountNumber === values.accountNumber.trim()),
  )

/**
 * The server wants all fields. What the person left as it was goes back as it is held now, so that an old number never
 * takes the place of a colleague's new one.
 */
export async function editPaymentAccount(
  repository: Repository,
  account: PaymentAccountModel,
  changes: Partial<Values>,
) {
  apiClient.forgetReads()
  const held = (await repository.merchantPaymentAccounts()).find(one => one.id === account.id) ?? account
  return repository.saveMerchantPaymentAccount({ ...held, ...changes })
}
