import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { rowsOf } from '@/core/http/reply'
import { createOrFind } from '@/core/http/write-or-confirm'
import { firstText } from '@/core/read/read'
import { type AccountForm, accountBody } from './account-form'
import type { AccountOwner, BankAccount } from './bank-account'

/** The lists are the server's rows: `gatherAccounts` joins them with their owners. */
export class BankAccountsRepository {
  constructor(private readonly api: ApiClient) {}

  async all() {
    return rowsOf(await this.api.get(ApiEndpoints.adminBankAccounts), 'bankAccounts')
  }

  async ofOrganization(publicId: string) {
    return rowsOf(await this.api.get(ApiEndpoints.adminOrganizationBankAccounts(publicId)), 'bankAccounts')
  }

  async add(form: AccountForm, owner?: AccountOwner) {
    const publicId = owner?.publicId ?? ''
    if (!form.isPlatform && !publicId)
      throw new Error('هذا المتجر/الورشة لا يحتوي على Organization ID صالح للحساب البنكي')
    const path = form.isPlatform ? ApiEndpoints.adminBankAccounts : ApiEndpoints.adminOrganizationBankAccounts(publicId)
    const data = accountBody(form)
    await createOrFind(
      () => this.api.post(path, { data }),
      async () =>
        rowsOf(await this.api.get(path), 'bankAccounts')
          .filter(row => firstText(row, 'accountNumber') === data.accountNumber)
          .map(row => ({ id: firstText(row, 'id') })),
    )
  }

  async edit(account: BankAccount, form: AccountForm) {
    const path = account.isPlatform
      ? ApiEndpoints.adminBankAccount(account.id)
      : ApiEndpoints.adminOrganizationBankAccount(account.owner.publicId, account.id)
    await this.api.patch(path, { data: accountBody(form, account) })
  }
}

export const bankAccountsRepository = new BankAccountsRepository(apiClient)
