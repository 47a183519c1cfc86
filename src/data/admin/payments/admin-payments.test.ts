import { describe, expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import type { Loss } from '@/core/saving/until-answered'
import { FinanceRecord, leftAfterRefund } from '@/data/finance/finance-record'
import { FinanceRepository } from '@/data/finance/finance-repository'
import { FinanceStats } from '@/data/finance/finance-stats'
import { signedInAs } from '@/data/sandbox.fixture'
import { AdminPaymentsRepository } from './admin-payments-repository'
import { buildServerQuery, filtersOn, hidesSomeOfRun, matcherOf, noFilters, periodOf } from './payment-filters'
import { paymentMoney } from './payment-labels'
import { type PaymentList, PaymentRecord } from './payment-record'
import { dueSettlements, FinanceDashboard, financeStats } from './payment-stats'

const record = (map: JsonMap, list: PaymentList = 'payments') =>
  PaymentRecord.fromFinance(FinanceRecord.fromMap(map, list === 'refunds' ? 'refund' : 'payment'), list)

test.each([
  [{ amount: 200_000 }, { commission: 14_000, providerNet: 186_000 }],
  [{ amount: '49,999' }, { commission: 4999.9 }],
  [{ amount: 100_000, commissionAmount: 1000 }, { commission: 7000 }],
  [{ amount: 100_000, commission_rate: 0.12 }, { commission: 12_000 }],
  [{ amount: 100_000, commissionRate: 1, platformFee: 9000 }, { commission: 9000 }],
  [{ amount: 10_000, netAmount: 10_000 }, { providerNet: 9000 }],
  [{ amount: 10_000, netAmount: 6000 }, { providerNet: 9000 }],
  [{ amount: 10_000, netAmount: 8500 }, { providerNet: 8500 }],
  [{ status: 'UNPAID' }, { isConfirmed: false }],
  [{ paidAt: '2026-01-01' }, { isConfirmed: true }],
])('%j', (map, facts) => expect(record(map)).toMatchObject(facts))

test.each([
  ['a cheap part that came far, with a coupon of the platform', 2950, 50, 45, 2955],
  ['a coupon that paid all but the delivery', 2500, 20_000, 0, 22_500],
  ['a store that pays no commission', 180, 0, 0, 180],
])('finance and the office take the stated shares of %s', (_, amount, borne, commission, net) => {
  const shares = { platformCommission: commission, platformCommissionAmount: commission, providerNetAmount: net }
  const map = { amount, discountAmount: borne, platformDiscountShare: borne, platformCommissionRate: 10, ...shares }
  expect(record(map)).toMatchObject({ commission, providerNet: net })
  expect(FinanceRecord.fromMap(map, 'payment').split).toMatchObject({ commission, providerNet: net })
})

test.each([
  [{ status: 'UNPAID' }, { status: 'PAID' }, false],
  [{ status: 'UNPAID' }, { status: 'UNPAID' }, true],
  [{ createdAt: '2026-05-05T23:59:59' }, { from: '2026-05-05', to: '2026-05-05' }, true],
  [{ createdAt: '2026-05-06T00:00:00' }, { to: '2026-05-05' }, false],
  [{}, { from: '2026-05-05', branch: 'بدون فرع' }, true],
  [{ organization: { id: 120 } }, { organizationId: '12' }, false],
])('%j under %j', (map, filters, kept) => expect(matcherOf({ ...noFilters, ...filters })(record(map))).toBe(kept))

test('the query carries only what is set', () => {
  expect(buildServerQuery({ ...noFilters, q: ' ', governorate: 'عدن' })).toEqual({ state: 'عدن', governorate: 'عدن' })
})

test('"today" chosen yesterday is today; days chosen by hand stay', () => {
  const chosen = { ...noFilters, from: '2026-12-31', to: '2026-12-31' }
  const today = filtersOn('2027-01-01', { ...chosen, daysBack: '0' })
  expect(buildServerQuery(today)).toEqual({ from: '2027-01-01', to: '2027-01-01' })
  expect(filtersOn('2027-01-01', chosen)).toEqual(chosen)
})

test.each([
  [{}, '2026-12-01', '2026-12-28'],
  [{ from: '2026-10-05' }, '2026-10-05', '2026-12-28'],
  [{ to: '2026-11-20' }, '2026-11-01', '2026-11-20'],
])('on 28 December a settlement under %j covers %s to %s', (chosen, periodStart, periodEnd) =>
  expect(periodOf({ ...noFilters, ...chosen }, new Date(2026, 11, 28))).toEqual({ periodStart, periodEnd }),
)

test.each([
  [{ organizationId: '12', from: '2026-12-28', to: '2026-12-28', daysBack: '0' }, false],
  [{ governorate: 'عدن' }, true],
  [{ q: 'النور' }, true],
])('%j hides some of those whom an automatic run settles: %s', (chosen, hides) =>
  expect(hidesSomeOfRun({ ...noFilters, ...chosen })).toBe(hides),
)

describe('figures', () => {
  test('of a small store equal the sums by hand', async () => {
    const repository = new AdminPaymentsRepository((await signedInAs('finance')).api)
    const names = ['payments', 'proofs', 'refunds', 'settlements', 'balances', 'transactions'] as const
    const lists = await Promise.all(
      names.map(async name => [name, await repository.list(name, { organizationId: '12' })]),
    )
    expect(financeStats(Object.fromEntries(lists))).toMatchObject({
      totalPaid: 74_900,
      commissions: 7490,
      providerNet: 67_410,
      refunds: 5400,
      settlements: 20_000,
      availableBalances: 42_550,
      confirmedCount: 3,
    })
  })

  test("agree with the finance centre's, which leaves out what was paid without a proof", async () => {
    const { api } = await signedInAs('finance')
    const [repository, finance] = [new AdminPaymentsRepository(api), new FinanceRepository(api)]
    const unread = { settlements: undefined, balances: undefined, transactions: undefined, journalEntries: undefined }
    const paymentProofs = await finance.list('paymentProofs')
    const centre = FinanceStats.fromBundle({ ...unread, paymentProofs, refunds: await finance.list('refunds') })
    const proven = new Set(paymentProofs.filter(one => one.status === 'APPROVED').map(one => one.paymentId))
    const payments = (await repository.list('payments')).filter(one => proven.has(one.paymentId))
    expect(payments.length).toBeGreaterThan(20)
    expect(financeStats({ payments, refunds: await repository.list('refunds') })).toMatchObject({
      totalPaid: centre.totalPayments,
      discounts: centre.totalDiscounts,
      commissions: centre.totalCommission,
      providerNet: centre.totalProviderNet,
      refunds: centre.totalRefunds,
    })
  })

  test('count a payment once, every standing refund of an order, and fractions exactly', () => {
    const paid = (id: number, amount: number) => record({ id, orderId: 1, status: 'PAID', amount })
    const refund = (id: number, status: string) =>
      record({ id, paymentId: 1, orderId: 1, status, amount: 5 }, 'refunds')
    const stats = financeStats({
      payments: [paid(1, 0.1), paid(1, 0.1), paid(2, 0.2)],
      refunds: [refund(1, 'REFUNDED'), refund(2, 'REFUNDED'), refund(3, 'REJECTED')],
    })
    expect(stats).toMatchObject({ totalPaid: 0.3, refunds: 10, settlements: null, pendingCount: null })
  })

  test('never add the proofs to the dashboard, nor take them for payments that were not read', () => {
    const proofs = [record({ id: 1, status: 'APPROVED', amount: 40 }, 'proofs')]
    expect(financeStats({ payments: [], proofs }, FinanceDashboard.fromMap({ totalPayments: 100 })).totalPaid).toBe(100)
    // Only proofs are "approved": under that filter their shares must follow, or nothing would seem earned.
    expect(financeStats({ payments: [], proofs })).toMatchObject({ totalPaid: 40, platformProfit: 4, providerNet: 36 })
    expect(financeStats({ proofs }).totalPaid).toBeNull()
  })
})

test('without suggestions, the balances that reach the least payout are due', () => {
  const balances = [60_000, 50_000, 49_999].map(available => record({ available }, 'balances'))
  expect(dueSettlements({ suggestions: [], balances, settlements: [] }, 50_000)).toEqual(balances.slice(0, 2))
  // Nobody knows then what of them is already on its way.
  expect(dueSettlements({ suggestions: [], balances }, 50_000)).toBeUndefined()
})

test('what an open settlement has claimed of a balance is not due again', () => {
  const balances = [1, 2, 3].map(organizationId => record({ organizationId, available: 90_000 }, 'balances'))
  const settlements = [
    { organizationId: 1, status: 'PENDING', amount: 90_000 },
    { organizationId: 2, status: 'APPROVED', amount: 30_000 },
    { organizationId: 3, status: 'PAID', amount: 90_000 },
  ].map(map => record(map, 'settlements'))
  const due = dueSettlements({ suggestions: [], balances, settlements }, 50_000)
  expect(due?.map(one => one.amountDue)).toEqual([60_000, 90_000])
})

describe('settlements', () => {
  const settlement = { organizationId: '12', amount: 20_000, notes: '', ...periodOf(noFilters) }

  test.each(['loseReply', 'failAfterWrite'])('%s: made once, and told as made', async fault => {
    const { api, control } = await signedInAs('finance')
    const repository = new AdminPaymentsRepository(api)
    await control({ [fault]: { path: '/finance/settlements', method: 'POST' } })
    await api.once(() => repository.createSettlement(settlement))
    expect(await repository.list('settlements', { organizationId: '12' })).toHaveLength(2)
  })

  test('an older one of the same amount does not pass for one that failed', async () => {
    const { api, control } = await signedInAs('finance')
    await control({ fail: { path: '/finance/settlements', method: 'POST', status: 504, times: 5 } })
    await expect(api.once(() => new AdminPaymentsRepository(api).createSettlement(settlement))).rejects.toThrow()
  })

  test('the automatic run settles the chosen provider, or all who are due', async () => {
    const repository = new AdminPaymentsRepository((await signedInAs('finance')).api)
    const due = async () =>
      (await repository.list('suggestions')).filter(one => one.isDue).map(one => one.organizationId)
    const [first, ...others] = await due()
    expect(others.length).toBeGreaterThan(0)
    await repository.runAutoSettlements(periodOf(noFilters), first)
    expect(await due()).toEqual(others)
    await repository.runAutoSettlements(periodOf(noFilters))
    expect(await due()).toEqual([])
  })

  test('a run whose answer is lost is told as made when all who were due are settled', async () => {
    const { api, control } = await signedInAs('finance')
    const repository = new AdminPaymentsRepository(api)
    const due = (await repository.list('suggestions')).filter(one => one.isDue)
    await control({ loseReply: { path: '/finance/settlements/auto-run', method: 'POST' } })
    const made = await api.once(() => repository.runAutoSettlements(periodOf(noFilters), undefined, due))
    expect(made.map(one => one.amount).sort()).toEqual(due.map(one => one.amountDue).sort())
  })

  test.each(['run', 'settlement'])(
    "a colleague's settlement does not pass for one of a %s that never arrived",
    async which => {
      const { api, control, call } = await signedInAs('finance')
      const repository = new AdminPaymentsRepository(api)
      const due = (await repository.list('suggestions')).filter(one => one.isDue)
      const { organizationId = '', amountDue: amount = 0, providerName } = due[0] ?? {}
      await control({ fail: { path: '/finance/settlements*', method: 'POST', status: 504 } })
      let stands: string | undefined
      const press = {
        async waitOut(loss: Loss) {
          stands = loss.stands
          if (loss.count > 1) throw loss.failure
          expect((await call('POST', '/finance/settlements', { organizationId, amount, notes: 'نقدًا' })).status).toBe(
            200,
          )
          return 'waited' as const
        },
      }
      const sent =
        which === 'run'
          ? () => repository.runAutoSettlements(periodOf(noFilters), undefined, due)
          : () => repository.createSettlement({ ...settlement, organizationId, amount })
      await expect(api.once<unknown>(sent, press)).rejects.toMatchObject({ statusCode: 504 })
      expect(stands).toBe(`${providerName}: ${paymentMoney(amount)}`)
    },
  )

  test("the server's dashboard agrees with its payments", async () => {
    const repository = new AdminPaymentsRepository((await signedInAs('finance')).api)
    const { totalPaid, commissions, providerNet } = await repository.dashboard()
    expect(financeStats({ payments: await repository.list('payments') })).toMatchObject({
      totalPaid,
      commissions,
      providerNet,
    })
  })
})

test('finance and the office read the same of what a refund left of a payment', async () => {
  const { api } = await signedInAs('finance')
  const proofs = await new FinanceRepository(api).list('paymentProofs')
  const refunded = (await new AdminPaymentsRepository(api).list('proofs')).filter(one => one.refunded > 0)
  expect(refunded.length).toBeGreaterThan(0)
  for (const one of refunded) expect(proofs.find(proof => proof.id === one.id)?.left).toEqual(leftAfterRefund(one))
})
