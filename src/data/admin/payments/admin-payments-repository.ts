import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstText, toWhole } from '@/core/read/read'
import { OnlyAlike } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { mapInSlices } from '@/core/time/slices'
import { FinanceRecord } from '@/data/finance/finance-record'
import { type FinanceQuery, FinanceRepository } from '@/data/finance/finance-repository'
import type { Period } from './payment-filters'
import { paymentMoney } from './payment-labels'
import { type PaymentList, PaymentRecord } from './payment-record'
import { FinanceDashboard } from './payment-stats'

export interface NewSettlement extends Period {
  organizationId: string
  amount: number
  notes: string
}

const nameOf = ({ providerName, amount }: FinanceRecord) => `${providerName}: ${paymentMoney(amount)}`

const sentId = (id: string) => toWhole(id) ?? id

export class AdminPaymentsRepository {
  private readonly finance: FinanceRepository

  constructor(private readonly api: ApiClient) {
    this.finance = new FinanceRepository(api)
  }

  async list(name: PaymentList, query: FinanceQuery = {}) {
    return mapInSlices(await this.records(name, query), (record, at) => PaymentRecord.fromFinance(record, name, at))
  }

  async dashboard() {
    return FinanceDashboard.fromMap(dataOf(await this.api.get(ApiEndpoints.financeDashboard)))
  }

  async createSettlement({ organizationId, ...settlement }: NewSettlement) {
    const { amount, notes, periodStart, periodEnd } = settlement
    const data = { organizationId: sentId(organizationId), currency: 'YER', ...settlement }
    const period = [periodStart, periodEnd].join()
    await createNew(
      () => this.api.post(ApiEndpoints.financeSettlements, { data }),
      async () =>
        (await this.finance.list('settlements', { organizationId })).filter(
          one => one.organizationId === organizationId,
        ),
      ({ raw, amount: held }) =>
        held === amount &&
        firstText(raw, 'notes') === notes &&
        [firstText(raw, 'periodStart'), firstText(raw, 'periodEnd')].join() === period,
      nameOf,
    )
  }

  /**
   * Lets the server settle all who are due, and gives the settlements made meanwhile; none when they cannot be read. After a
   * lost answer it has run if all of `due`, whom the page has shown, are settled.
   */
  async runAutoSettlements(period: Period, organizationId?: string, due: PaymentRecord[] = []) {
    const notes = 'إنشاء تسويات حسب سياسة المنصة'
    const data = { ...(organizationId && { organizationId: sentId(organizationId) }), ...period, notes }

    const settlements = () => this.finance.list('settlements', {}, true)
    const known = new Set((await settlements()).map(({ id }) => id))
    const added = async () => (await settlements()).filter(({ id }) => !known.has(id))

    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.financeSettlementsAutoRun, { data }),
      async () => {
        const made = await added()
        const isSettled = (one: PaymentRecord) =>
          made.some(({ organizationId, amount }) => organizationId === one.organizationId && amount === one.amountDue)
        if (due.length && due.every(isSettled)) return true
        // One or two may be a colleague's.
        if (made.length) throw new OnlyAlike(made.map(nameOf).join('، '))
      },
    )
    return added().catch(() => [])
  }

  private async records(name: PaymentList, queryParameters: FinanceQuery) {
    if (name !== 'payments' && name !== 'suggestions')
      return this.finance.list(name === 'proofs' ? 'paymentProofs' : name, queryParameters)
    const path = name === 'payments' ? ApiEndpoints.financePayments : ApiEndpoints.financeSettlementSuggestions
    const rows = rowsOf(await this.api.get(path, { queryParameters }), name)
    return mapInSlices(rows, row => FinanceRecord.fromMap(row, name === 'payments' ? 'payment' : 'balance'))
  }
}

export const adminPaymentsRepository = new AdminPaymentsRepository(apiClient)
