import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { filled, nothingLeft } from '@/core/http/body'
import { firstText, type JsonMap } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import { hasTaken } from '@/data/edits'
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

  async createBankAccount({ bankName, accountName, accountNumber, iban, isPrimary, ...rest }: NewAccount) {
    const account = {
      ...nothingLeft(rest),
      bankName: bankName.trim(),
      accountName: accountName.trim(),
      accountNumber: accountNumber.trim(),
      ...filled({ iban }),
    }
    const path = await this.path()
    // Another one may have become the primary account since.
    await createNew(
      () => this.api.post(path, { data: { ...account, isPrimary } }),
      () => this.getBankAccounts(),
      one => hasTaken(one, account),
      one => `${one.bankName} ${one.accountNumber}`,
    )
  }

  async deleteBankAccount(accountId: string) {
    const path = ApiEndpoints.organizationBankAccount(await this.requireMerchantOrganizationId(), accountId)
    await this.api.delete(path).catch(passWhenGone)
  }

  private async path() {
    return ApiEndpoints.organizationBankAccounts(await this.requireMerchantOrganizationId())
  }
}

export const merchantBankAccountsRepository = new MerchantBankAccountsRepository(apiClient)
