import { apiClient } from '@/core/http/api-client'
import { writeOrConfirm } from '@/core/http/write-or-confirm'
import type { MerchantPaymentAccountForm, SubscriptionsRepository } from '@/data/subscriptions/subscriptions-repository'

type Repository = Pick<SubscriptionsRepository, 'merchantPaymentAccounts' | 'saveMerchantPaymentAccount'>
type Values = Omit<MerchantPaymentAccountForm, 'id'>

/**
 * Saves an account that customers pay to. Of one that exists, `shown` is what the form began with: what the person left
 * as it was goes back as the server holds it now, so that an old number never takes the place of a colleague's new one.
 */
export async function savePaymentAccount(repository: Repository, values: Values, shown?: Values & { id: number }) {
  apiClient.forgetReads()
  const accounts = await repository.merchantPaymentAccounts()
  if (!shown) {
    const known = new Set(accounts.map(account => account.id))
    await writeOrConfirm(
      () => repository.saveMerchantPaymentAccount(values),
      async () =>
        (await repository.merchantPaymentAccounts()).find(
          ({ id, accountNumber }) => !known.has(id) && accountNumber === values.accountNumber.trim(),
        ),
    )
    return
  }
  const stored = accounts.find(account => account.id === shown.id) ?? shown
  const keep = <Name extends keyof Values>(name: Name) => (values[name] === shown[name] ? stored[name] : values[name])
  await repository.saveMerchantPaymentAccount({
    id: shown.id,
    bankName: keep('bankName'),
    accountName: keep('accountName'),
    accountNumber: keep('accountNumber'),
    providerType: keep('providerType'),
    visibleToCustomer: keep('visibleToCustomer'),
    isActive: keep('isActive'),
    isPrimary: keep('isPrimary'),
  })
}
