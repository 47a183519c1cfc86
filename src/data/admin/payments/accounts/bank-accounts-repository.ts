import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { rowsOf } from '@/core/http/reply'
import type { JsonMap } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import { wholeRecord } from '@/data/edits'
import { type AccountForm, accountBody, formOf } from './account-form'
import { type BankAccount, gatherAccounts, readAccount } from './bank-account'

/** The lists are the server's rows: `gatherAccounts` joins them with their owners. */
export class BankAccountsRepository {
  constructor(private readonly api: ApiClient) {}

  async all() {
    return rowsOf(await this.api.get(ApiEndpoints.adminBankAccounts), 'bankAccounts')
  }

  async ofOrganization(publicId: string) {
    return rowsOf(await this.api.get(ApiEndpoints.adminOrganizationBankAccounts(publicId)), 'bankAccounts')
  }

  async add(form: AccountForm) {
    const { publicId } = form
    if (!form.isPlatform && !publicId) throw new Error('لا يمكن إضافة حساب لهذا المتجر أو الورشة. اختر غيره.')
    const path = form.isPlatform ? ApiEndpoints.adminBankAccounts : ApiEndpoints.adminOrganizationBankAccounts(publicId)
    const data = accountBody(form)
    await createNew(
      () => this.api.post(path, { data }),
      async () =>
        gatherAccounts([], rowsOf(await this.api.get(path), 'bankAccounts')).filter(
          one => one.isPlatform === form.isPlatform,
        ),
      one =>
        one.number === data.accountNumber &&
        one.storedName === data.bankName &&
        one.holder === data.accountName &&
        one.iban === (data.iban ?? ''),
      one => `${one.storedName} ${one.number}`,
    )
  }

  /**
   * The server wants all fields. What the person left as it was goes back as it is held now, so that an old number never
   * takes the place of a colleague's new one. Gives what was sent.
   */
  async edit(account: BankAccount, changes: Partial<AccountForm>) {
    const { id, isPlatform, owner } = account
    let held = account
    const read = async () => {
      const rows = await (isPlatform ? this.all() : this.ofOrganization(owner.publicId))
      held = rows.map(row => readAccount(row, owner)).find(one => one.id === id) ?? account
      return formOf(held)
    }
    let sent: JsonMap = {}
    const toBody = (form: AccountForm) => {
      sent = accountBody(form, held)
      return sent
    }
    const names = Object.keys(changes) as (keyof AccountForm)[]
    const data = wholeRecord(read, { ...formOf(account), ...changes }, names, { toBody })
    const path = isPlatform
      ? ApiEndpoints.adminBankAccount(id)
      : ApiEndpoints.adminOrganizationBankAccount(owner.publicId, id)
    await this.api.patch(path, { data })
    return sent
  }
}

export const bankAccountsRepository = new BankAccountsRepository(apiClient)
