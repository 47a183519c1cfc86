import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { rowsOf } from '@/core/http/reply'
import { firstText, firstTruth, type JsonMap } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { lookUp } from '@/core/texts/labels'
import { mapInSlices } from '@/core/time/slices'
import { FinanceRecord, type OperationType } from './finance-record'

export type FinanceQuery = Readonly<Record<string, string>>

const lists = {
  paymentProofs: [ApiEndpoints.financePaymentProofs, 'payment'],
  refunds: [ApiEndpoints.financeRefunds, 'refund'],
  settlements: [ApiEndpoints.financeSettlements, 'settlement'],
  balances: [ApiEndpoints.financeMerchantBalances, 'balance'],
  transactions: [ApiEndpoints.financeTransactions, 'ledger'],
  journalEntries: [ApiEndpoints.financeJournalEntries, 'ledger'],
} as const satisfies Record<string, readonly [string, OperationType]>

export type FinanceList = keyof typeof lists

const isPrimary = (account: JsonMap) => firstTruth(account, 'isPrimary') === true

const accepted = ['APPROVED', 'REFUNDED', 'PAID']

// It may have been the reader's own earlier press, whose answer was lost.
const paid = 'هذا المبلغ مسجّل مدفوعًا. إن لم تسجّله أنت فلا تحوّله، وإن كنت قد حوّلته فأخبر زملاءك الآن.'
const ended: Record<string, string> = { PAID: paid, REFUNDED: paid, REJECTED: 'هذا الطلب مرفوض من قبل.' }

/** The record as it stands leaves nothing to decide. */
class AlreadyDecided extends MovedOn {
  constructor(status: string) {
    super(lookUp(ended, status) ?? 'هذا الطلب معتمد من قبل.')
  }
}

/** Whoever is told so may have transferred the money a second time. */
export const isAlreadyPaid = (error: unknown) => error instanceof AlreadyDecided && error.message === paid

/** Somebody else has decided the record since the page was loaded. */
export const isAlreadyReviewed = (error: unknown) =>
  error instanceof AlreadyDecided ||
  (error instanceof ApiException &&
    (/مسبق|ALREADY_REVIEWED/i.test(error.message) || error.errorCode === 'ALREADY_REVIEWED'))

/** The platform's books, and the decisions that finance takes on them. */
export class FinanceRepository {
  constructor(private readonly api: ApiClient) {}

  async list(name: FinanceList, queryParameters: FinanceQuery = {}, forceRefresh = false) {
    const [path, type] = lists[name]
    const reply = await this.api.get(path, { queryParameters, forceRefresh })
    return mapInSlices(rowsOf(reply, 'transactions'), row => FinanceRecord.fromMap(row, type))
  }

  async accountingAccounts() {
    return rowsOf(await this.api.get(ApiEndpoints.financeAccounts)).map(row => ({
      code: firstText(row, 'code'),
      name: firstText(row, 'nameAr', 'nameEn'),
    }))
  }

  /** In words, the account that each provider is paid out to, under either of the provider's identifiers. */
  async payoutAccounts() {
    const rows = rowsOf(await this.api.get(ApiEndpoints.adminBankAccounts), 'bankAccounts')
    const usable = rows.filter(row => firstTruth(row, 'isActive') !== false)
    // The last one that is set stands.
    usable.sort((one, other) => Number(isPrimary(one)) - Number(isPrimary(other)))
    return new Map(
      usable.flatMap(row => {
        const parts = ['bankName', 'accountNumber', 'accountName'].map(key => firstText(row, key))
        const ids = ['organizationId', 'organization.id', 'organization.publicId'].map(key => firstText(row, key))
        return ids.filter(Boolean).map(id => [id, parts.filter(Boolean).join('، ')] as const)
      }),
    )
  }

  /**
   * Fails where it has been paid or refused meanwhile, or taken where the decision leads. Not every server refuses to have a
   * thing done twice, so nothing is sent either while the record cannot be read.
   */
  async expectOpen(list: FinanceList, id: string, reached: readonly string[] = []) {
    // An approved refund can still be refused; an approved proof cannot, since its order is paid.
    const closed = list === 'paymentProofs' ? accepted : reached
    // A poll that is under way may have left before a colleague paid.
    this.api.forgetReads()
    const status = (await this.list(list)).find(one => one.id === id)?.status ?? ''
    if (status in ended || closed.includes(status)) throw new AlreadyDecided(status)
  }

  approvePaymentProof(id: string, note = 'تم الاعتماد من المركز المالي') {
    return this.decide(ApiEndpoints.financeApprovePaymentProof(id), 'paymentProofs', id, accepted, note)
  }

  rejectPaymentProof(id: string, note = 'الإثبات غير واضح أو غير مطابق') {
    return this.decide(ApiEndpoints.financeRejectPaymentProof(id), 'paymentProofs', id, ['REJECTED'], note)
  }

  approveRefund(id: string) {
    return this.decide(ApiEndpoints.financeApproveRefund(id), 'refunds', id, accepted)
  }

  rejectRefund(id: string, note = 'تم الرفض من المركز المالي') {
    return this.decide(ApiEndpoints.financeRejectRefund(id), 'refunds', id, ['REJECTED'], note)
  }

  markRefunded(id: string) {
    return this.decide(ApiEndpoints.financeMarkRefunded(id), 'refunds', id, ['REFUNDED', 'PAID'])
  }

  approveSettlement(id: string) {
    return this.decide(ApiEndpoints.financeApproveSettlement(id), 'settlements', id, accepted)
  }

  markSettlementPaid(id: string) {
    return this.decide(ApiEndpoints.financeMarkSettlementPaid(id), 'settlements', id, ['PAID'])
  }

  /** When the answer is lost, the record's status tells whether the decision was carried out. */
  private async decide(path: string, list: FinanceList, id: string, reached: string[], note?: string) {
    await this.expectOpen(list, id, reached)
    await writeOrConfirm(
      () => this.api.post(path, note ? { data: { note } } : {}),
      async () => {
        const record = (await this.list(list, {}, true)).find(one => one.id === id)
        if (!record) throw unreadable()
        const { status } = record
        if (reached.includes(status)) return true
        const isRefusal = reached.includes('REJECTED')
        if (isRefusal ? accepted.includes(status) : status === 'REJECTED')
          throw new MovedOn(isRefusal ? 'اعتُمد هذا الطلب أثناء ذلك.' : 'رُفض هذا الطلب أثناء ذلك.')
      },
    )
  }
}

export const financeRepository = new FinanceRepository(apiClient)
