import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { rowsOf } from '@/core/http/reply'
import { firstText } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import { type AccountForm, accountBody, formOf } from './account-form'
import { type AccountOwner, type BankAccount, readAccount } from './bank-account'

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
    await createNew(
      () => this.api.post(path, { data }),
      async () =>
        rowsOf(await this.api.get(path), 'bankAccounts')
          .filter(row => firstText(row, 'accountNumber') === data.accountNumber)
          .map(row => ({ id: firstText(row, 'id') })),
    )
  }

  /**
   * The server wants all fields. What the person left as it was goes back as it is held now, so that an old number never
   * takes the place of a colleague's new one. Gives what was sent.
   */
  async edit(account: BankAccount, changes: Partial<AccountForm>) {
    const { id, isPlatform, owner } = account
    this.api.forgetReads()
    const rows = await (isPlatform ? this.all() : this.ofOrganization(owner.publicId))
    const held = rows.map(row => readAccount(row, owner)).find(one => one.id === id) ?? account
    const path = isPlatform
      ? ApiEndpoints.adminBankAccount(id)
      : ApiEndpoints.adminOrganizationBankAccount(owner.publicId, id)
    const data = accountBody({ ...formOf(held), ...changes }, held)
    await this.api.patch(path, { data })
    return data
  }
}

export const bankAccountsRepository = new BankAccountsRepository(apiClient)
