import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstText, type JsonMap } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import { listOf, MerchantMarketRepository } from '../merchant-market-repository'

/** An account to which the store is paid out; those that customers pay to are `PaymentAccountModel`. */
export type MerchantBankAccountModel = ReturnType<typeof readAccount>

const readAccount = (map: JsonMap) => ({
  id: firstText(map, 'id'),
  bankName: firstText(map, 'bank_name'),
  accountName: firstText(map, 'account_name'),
  accountNumber: firstText(map, 'account_number'),
  iban: firstText(map, 'iban') || null,
  isPrimary: map.is_primary === true || map.isPrimary === true,
})

export const MerchantBankAccountModel = { fromMap: readAccount }

type NewAccount = Omit<MerchantBankAccountModel, 'id'>

export class MerchantBankAccountsRepository extends MerchantMarketRepository {
  async getBankAccounts() {
    return listOf(await this.api.get(await this.path())).map(readAccount)
  }

  async createBankAccount({ bankName, accountName, accountNumber, iban, isPrimary }: NewAccount) {
    const data = {
      bankName: bankName.trim(),
      accountName: accountName.trim(),
      accountNumber: accountNumber.trim(),
      ...(iban?.trim() && { iban: iban.trim() }),
      isPrimary,
    }
    const path = await this.path()
    const fields = ['bankName', 'accountName', 'accountNumber'] as const
    await createNew(
      () => this.api.post(path, { data }),
      async () => (await this.getBankAccounts()).filter(one => fields.every(name => one[name] === data[name])),
    )
  }

  async deleteBankAccount(accountId: string) {
    await this.api.delete(ApiEndpoints.organizationBankAccount(await this.requireMerchantOrganizationId(), accountId))
  }

  private async path() {
    return ApiEndpoints.organizationBankAccounts(await this.requireMerchantOrganizationId())
  }
}

export const merchantBankAccountsRepository = new MerchantBankAccountsRepository(apiClient)
