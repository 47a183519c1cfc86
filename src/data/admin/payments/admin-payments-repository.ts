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
import { dueSettlements, FinanceDashboard } from './payment-stats'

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

  /** Gives the settlements that it made; none when they cannot be read. */
  async runAutoSettlements(period: Period, organizationId?: string) {
    const notes = 'إنشاء تسويات حسب سياسة المنصة'
    const data = { ...(organizationId && { organizationId: sentId(organizationId) }), ...period, notes }

    const settlements = () => this.finance.list('settlements', {}, true)
    const [before, due] = await Promise.all([settlements(), this.due(organizationId).catch(() => [])])
    const added = async () => (await settlements()).filter(one => !before.some(({ id }) => id === one.id))
    // A colleague's has another note, if the server tells notes at all.
    const isOfRun = ({ raw }: FinanceRecord) => [notes, ''].includes(firstText(raw, 'notes'))

    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.financeSettlementsAutoRun, { data }),
      async () => {
        const all = await added()
        const made = all.filter(isOfRun)
        const isSettled = (one: PaymentRecord) =>
          made.some(({ organizationId, amount }) => organizationId === one.organizationId && amount === one.amountDue)
        if (due.length && due.every(isSettled)) return true
        // One or two of those that are due may have been settled by hand.
        if (all.length) throw new OnlyAlike(all.map(nameOf).join('، '))
      },
    )
    return (await added().catch(() => [])).filter(isOfRun)
  }

  private async due(organizationId?: string) {
    const due = dueSettlements({ suggestions: await this.list('suggestions') }, Infinity) ?? []
    return due.filter(one => !organizationId || one.organizationId === organizationId)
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
