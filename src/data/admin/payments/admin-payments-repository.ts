import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf, rowsOf } from '@/core/http/reply'
import { toWhole } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import { mapInSlices } from '@/core/time/slices'
import { FinanceRecord } from '@/data/finance/finance-record'
import { type FinanceQuery, FinanceRepository } from '@/data/finance/finance-repository'
import type { Period } from './payment-filters'
import { type PaymentList, PaymentRecord } from './payment-record'
import { FinanceDashboard } from './payment-stats'

export interface NewSettlement extends Period {
  organizationId: string
  amount: number
  notes: string
}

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

  async createSettlement({ organizationId, amount, periodStart, periodEnd, notes }: NewSettlement) {
    const data = { organizationId: sentId(organizationId), amount, currency: 'YER', periodStart, periodEnd, notes }
    await createNew(
      () => this.api.post(ApiEndpoints.financeSettlements, { data }),
      async () =>
        (await this.finance.list('settlements', { organizationId }, true)).filter(
          one => one.organizationId === organizationId && one.amount === amount,
        ),
    )
  }

  /** Gives the settlements that it made; none when they cannot be read. */
  async runAutoSettlements(period: Period, organizationId?: string) {
    const only = organizationId && { organizationId: sentId(organizationId) }
    const data = { ...only, ...period, notes: 'إنشاء تسويات حسب سياسة المنصة' }
    let before: FinanceRecord[] | undefined
    const all = async () => {
      const now = await this.finance.list('settlements', {}, true)
      before ??= now
      return now
    }
    await createNew(() => this.api.post(ApiEndpoints.financeSettlementsAutoRun, { data }), all)
    const now = await all().catch(() => [])
    return now.filter(one => !before?.some(known => known.id === one.id))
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
