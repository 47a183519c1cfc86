import { expect, test } from 'vitest'
import { sumOf } from '@/core/format/amounts'
import { signedInAs, testMarket } from '@/data/sandbox.fixture'
import { MerchantAfterSalesRepository } from '../after-sales/merchant-after-sales-repository'
import { MerchantOrderModel } from '../orders/merchant-order'
import { MerchantReportsRepository } from '../reports/merchant-reports-repository'
import { buildFinanceSummaryFromOrders, invoicesFromOrders } from './finance-from-orders'
import { MerchantFinanceSummary, MerchantInvoice } from './finance-models'
import { financeStatement } from './finance-statement'
import { MerchantBankAccountsRepository } from './merchant-bank-accounts-repository'
import { MerchantCouponsRepository } from './merchant-coupons-repository'
import { MerchantFinanceRepository } from './merchant-finance-repository'

const order = (own: object) => MerchantOrderModel.fromMap({ id: 1, status: 'CONFIRMED', total: 100, ...own })

test('the small store: three orders paid with 74,900, two still to be paid with 17,500, one rejected', async () => {
  const finance = new MerchantFinanceRepository((await signedInAs('filterStoreOwner')).api)
  const summary = await finance.getMerchantFinanceSummary()
  expect(summary).toMatchObject({
    collected: 74_900,
    pendingBalance: 17_500,
    invoiceCount: 5,
    financeSummaryFromOrders: true,
  })
  expect([summary.totalSales, summary.invoiceTotal, summary.netSales]).toEqual([92_400, 92_400, 87_000])
  expect(sumOf(summary.ledger, one => one.amount)).toBe(74_900 - 5400)
  expect(await finance.getMerchantFinanceStatement()).toContain('"ملخص"\t"مدفوعات محصلة"\t"74900"\t"YER"\t""\t""')
})

test('money given back is one figure in finance, reports and returns, and grows only once finance has paid', async () => {
  const market = testMarket()
  const [{ api }, office] = [await market.signIn('merchantOwner'), await market.signIn('finance')]
  const returns = new MerchantAfterSalesRepository(api)
  async function figures() {
    api.forgetReads()
    const { paymentStatuses, totalSales, netSales } = await new MerchantFinanceRepository(
      api,
    ).getMerchantFinanceSummary()
    // Not "this year": the seeded refunds are months old.
    const { summary } = await new MerchantReportsRepository(api).getMerchantReport({
      period: 'custom',
      dateFrom: new Date(2000, 0),
      dateTo: new Date(),
    })
    const listed = paymentStatuses.find(one => one.status === 'REFUNDED')?.total
    return [
      listed,
      totalSales - netSales,
      summary.refundsAmount,
      (await returns.getMerchantReturns()).summary.refundedAmount,
    ]
  }
  expect(await figures()).toEqual(Array(4).fill(135_600))

  const [received] = (await returns.getMerchantReturns({ status: 'RECEIVED' })).items
  if (!received) throw new Error('No return was received')
  await returns.refundMerchantReturn(received, '')
  expect(await figures()).toEqual(Array(4).fill(135_600))
  const refunds: { id: string; orderNumber: string }[] = (await office.call('GET', '/finance/refunds')).data
  const asked = refunds.find(one => one.orderNumber === received.orderNumber)
  for (const step of ['approve', 'mark-refunded'])
    await office.call('POST', `/finance/refunds/${asked?.id}/${step}`, {})
  expect(await figures()).toEqual(Array(4).fill(135_600 + (received?.amount ?? 0)))
})

test('without the orders and without a summary of the server it fails, and shows no zeros', async () => {
  const { api, control } = await signedInAs('filterStoreOwner')
  await control({ fail: { path: '/merchant/orders', status: 500, times: 9 } })
  await expect(new MerchantFinanceRepository(api).getMerchantFinanceSummary()).rejects.toMatchObject({
    statusCode: 500,
  })
})

test.each([
  [{ paymentStatus: 'PAID' }, [100, 0, 100]],
  [{ paymentStatus: 'PENDING_COD', paymentMethod: 'CASH_ON_DELIVERY' }, [0, 100, 100]],
  [{ paymentStatus: 'WAITING_PROOF' }, [0, 100, 100]],
  [{ paymentStatus: 'PROCESSING' }, [0, 0, 100]],
  [{ paymentStatus: 'REFUNDED', paymentMethod: 'COD' }, [0, 0, 0]],
  [{ paymentStatus: 'PAID', status: 'CANCELED' }, [0, 0, 0]],
])('collected, pending and net of %j', (own, figures) => {
  const { collected, pendingBalance, netSales } = buildFinanceSummaryFromOrders([order(own)])
  expect([collected, pendingBalance, netSales]).toEqual(figures)
})

test('the price of a part that came back stands beside what was paid, in ledger and statement', () => {
  const summary = buildFinanceSummaryFromOrders([
    order({ paymentStatus: 'PAID', refundedAmount: 40, orderNumber: '42' }),
  ])
  expect([summary.collected, summary.netSales, ...summary.ledger.map(one => one.amount)]).toEqual([100, 60, 100, -40])
  expect(financeStatement(summary)).toContain('"ملخص"\t"أُعيد إلى العملاء"\t"40"')
})

test('every invoice has a number and its branch, also that of an order without one of its own', () => {
  const own = { orderNumber: '42', branchId: 4, branchPublicId: 'br_a' }
  const invoices = invoicesFromOrders([
    order(own),
    order({ ...own, invoices: [{ invoiceNumber: 'A', totalAmount: 60 }, {}] }),
  ])
  expect(invoices.map(one => [one.invoiceNumber, one.total, one.branchId])).toEqual([
    ['INV-42', 100, 'br_a'],
    ['A', 60, 'br_a'],
    ['INV-42', 100, 'br_a'],
  ])
})

test.each([
  [{ data: { summary: { totalSales: 900 } } }, { totalSales: 900, netSales: 900, currency: 'YER' }],
  [{ total_sales: '', totalSales: 500 }, { totalSales: 0 }],
  [{ data: { finance: {}, balances: { available: '1,250.75 YER' } } }, { collected: 1250.75 }],
  [{ recentInvoices: [{ total: 100 }, { total: 250 }] }, { invoiceCount: 2, invoiceTotal: 350 }],
  [
    { paymentStatuses: { paid: 3, refunded: '1,200', failed: null, pending: { count: 2, total: 500 } } },
    {
      paymentStatuses: [
        { status: 'PAID', count: 3, total: 0 },
        { status: 'REFUNDED', count: 0, total: 1200 },
        { status: 'PENDING', count: 2, total: 500 },
      ],
    },
  ],
])("the server's summary %j", (sent, read) => expect(MerchantFinanceSummary.fromMap(sent)).toMatchObject(read))

test('the statement rounds amounts, doubles quotes and runs no formula', () => {
  const recentInvoices = [
    MerchantInvoice.fromMap({ number: '=1', customerName: 'a"b', total: 1234.5, status: 'settled' }),
  ]
  const lines = financeStatement({ ...MerchantFinanceSummary.empty(), recentInvoices }).split('\n')
  expect(lines.slice(7)).toEqual([`"فاتورة"\t"'=1 - a""b"\t"1235"\t"YER"\t"مدفوع / طلب"\t""`])
})

test('the statement holds every invoice and payment with its day, or says that it has the latest', () => {
  const orders = Array.from({ length: 12 }, (_, id) => order({ id, createdAt: '2026-12-26T10:11:12' }))
  const whole = financeStatement(buildFinanceSummaryFromOrders(orders), 'النور')
  for (const kind of ['فاتورة', 'دفعة'])
    expect(whole.match(new RegExp(`^"${kind}".*"2026-12-26 10:11"$`, 'gm'))).toHaveLength(12)
  expect(whole).toContain('المتجر: النور')
  expect(whole).not.toContain('أحدثها')

  const sent = { recentInvoices: [{ total: 100 }, { total: 250 }], invoiceCount: 125 }
  expect(financeStatement(MerchantFinanceSummary.fromMap(sent))).toMatch(/أحدثها.*"2"/)
})

test('coupons and payout accounts are sent trimmed, without their blank fields, and read back', async () => {
  const { api, sent } = await signedInAs('filterStoreOwner')
  const [coupons, accounts] = [new MerchantCouponsRepository(api), new MerchantBankAccountsRepository(api)]
  await coupons.createCoupon({ code: ' save10 ', discountType: 'PERCENT', discountValue: 10, description: ' ' })
  await accounts.createBankAccount({
    bankName: 'بنك',
    accountName: 'خالد',
    accountNumber: ' 778899 ',
    iban: ' ',
    isPrimary: true,
  })
  expect(sent.filter(call => 'description' in call || 'iban' in call)).toEqual([])
  expect(await coupons.getCoupons()).toMatchObject([{ code: 'SAVE10', isActive: true }])
  const added = (await accounts.getBankAccounts()).find(account => account.accountNumber === '778899')
  expect(added).toMatchObject({ iban: null, isPrimary: true })
  // Also where a colleague has deleted it before.
  for (const _ of ['colleague', 'own']) await accounts.deleteBankAccount(added?.id ?? '')
  expect(await accounts.getBankAccounts()).not.toContainEqual(added)
})
