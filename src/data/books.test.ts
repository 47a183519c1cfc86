import fc from 'fast-check'
import { expect, test } from 'vitest'
import { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { earnedNet } from '@/data/merchant/orders/order-rules'
import { needsPayment, OrderSummaryModel } from '@/data/orders/order-summary'
import { Day, type Row, type Seen, steps, sum } from './books.fixture'

// Random days in one store: people do what they may do, in any order. After each step all who read of an order must read
// the same, and these rules must hold. A fault in the books becomes a rule here first, not a test of its own.
//
//   RUNS=10000 SEED=7 npx vitest run data/books

const { RUNS = 60, SEED = 1 } = process.env

const words: Row = { CONFIRMED: 'PAID', WAITING_PROOF: 'PENDING' }
const paymentOf = ({ paymentStatus, status }: Row): string => words[paymentStatus ?? status] ?? paymentStatus ?? status
const isRefused = ({ status }: Row) => status.endsWith('REJECTED')

const rules: Record<string, (order: Seen, day: Day) => boolean> = {
  'nothing is confirmed before its customer pays or sends a receipt, unless cash was agreed on': one =>
    ['PENDING', 'CANCELLED', 'REJECTED'].includes(one.customer.status) ||
    one.deal.wasCash ||
    one.proofs.length > 0 ||
    one.deal.paid > 0,
  'nothing leaves the store unpaid, unless cash was agreed on': one =>
    one.came >= one.total ||
    (one.deal.how === 'CASH_ON_PICKUP' ? !one.isSold : !one.isSold && one.customer.status !== 'OUT_FOR_DELIVERY'),
  'who reads "paid" has the money': one => paymentOf(one.customer) !== 'PAID' || one.came === one.total,
  'finance reads the sum that the customer sent': one =>
    one.proofs.every(
      row => row.amount === one.page.proofs.find((sent: Row) => sent.id === row.publicId).declaredAmount,
    ),
  'one transfer number pays one order': ({ lists }) => {
    const valid = lists.proofs.filter(row => !isRefused(row)).map(row => row.referenceNumber)
    return new Set(valid).size === valid.length
  },
  'no more goes back than was paid, and no more than was promised': one => {
    const promised = sum(one.returns, row => (isRefused(row) || row.status === 'PENDING_MERCHANT' ? 0 : row.amount))
    const asked = sum(one.refunds, row => (isRefused(row) ? 0 : row.amount))
    const most = one.isCalledOff || one.deal.isGranted ? one.total : promised
    return one.back <= one.came && asked <= most
  },
  'whose parts have all come back has all the money that they cost': one => {
    const [items, isBack] = [
      one.returns.flatMap(row => row.items as Row[]),
      one.returns.every(row => row.status === 'REFUNDED'),
    ]
    const cost = one.customer.totalAmount - one.office.deliveryFee
    return !isBack || one.deal.isGranted || sum(items, item => item.quantity) < one.parts || one.back === cost
  },
  'the wallet has what was paid back into it, less what it paid': (one, { wallet, orders }) => {
    const paid = sum(orders, ({ deal }) => (deal.how === 'BRN_WALLET' ? deal.paid : 0))
    const into = (row: Row) => (row.status === 'REFUNDED' && row.refundMethod === 'WALLET' ? row.amount : 0)
    return one.page.walletBalance === wallet - paid + sum(orders, ({ refunds }) => sum(refunds, into))
  },
  '"transferred" is what finance said, and it names the account': ({ refunds, lists }, { transferred }) =>
    refunds.every(row => row.status !== 'REFUNDED' || row.refundMethod === 'WALLET' || transferred.has(row.id)) &&
    lists.settlements.every(row => row.status !== 'PAID' || row.payoutAccount),
  'all read one total, one payment and one refund': one => {
    const readers = [one.customer, one.store, one.office, one.finance].flatMap(row => row ?? [])
    const told = readers.map(row => [row.totalAmount ?? row.amount, paymentOf(row), row.refundedAmount ?? 0].join())
    return told.every(text => text === [one.total, paymentOf(one.customer), one.back].join())
  },
  'all read one state': one => {
    const { status } = one.customer
    const items = one.returns.filter(row => row.status === 'REFUNDED').flatMap(row => row.items as Row[])
    const isOpen = one.returns.some(row => !isRefused(row) && row.status !== 'REFUNDED')
    const isBack = one.parts === sum(items, item => item.quantity)
    const told = isOpen ? 'RETURN_REQUESTED' : isBack ? 'REFUNDED' : status.replace('PREPARING', 'PROCESSING')
    return (!one.store || one.store.status === status) && one.office.status === told
  },
  'the store earns its parts, less what went back': one => {
    if (!one.store) return true
    const parts = one.isCalledOff ? 0 : one.total - one.store.deliveryFee - one.back
    return earnedNet(MerchantOrderModel.fromMap(one.store)) === Math.max(0, parts)
  },
  "the store's report is the sum of its sales": ({ lists: { report } }, { orders }) => {
    const sales = orders.filter(one => one.isSold)
    const [sold, back] = [sum(sales, one => one.total), sum(sales, one => one.back)]
    return !report || (report.total_sales === sold && report.refunds_amount === back)
  },
  'stock is what was counted, less what left, plus what came back whole': (
    { lists: { part } },
    { orders, counted },
  ) => {
    const held = counted - sum(orders, ({ deal }) => deal.left - deal.whole)
    const kept = sum(orders, one => (one.deal.left || one.isCalledOff ? 0 : one.parts))
    return !part || (part.currentStock === held && part.availableQuantity === held - kept)
  },
  'nobody is asked to pay a suspended store': ({ page, customer, came, total }, { isSuspended }) => {
    const asks = page.destination || page.canUploadProof || page.canPayFromWallet || page.canRetry
    return !isSuspended || came >= total || !(asks || needsPayment(OrderSummaryModel.fromMap(customer)))
  },
  'whose order never came, and who has the money back, is asked no more': ({ deal, isCalledOff }) =>
    !deal.isLost || isCalledOff,
}

/** What waits for somebody is usually done, so most orders get far. */
const names = [
  ...['customer buys', ...Object.keys(steps)],
  ...Array(10).fill(['store goes on', 'customer sends a receipt', 'finance decides on a receipt']).flat(),
  ...Array(4).fill(['store decides on a return', 'store receives a return', 'store pays a return back']).flat(),
  ...Array(4).fill(['customer gives one part back', 'finance decides on a refund', 'finance pays a refund']).flat(),
]
const days = fc.array(fc.tuple(fc.constantFrom(...names), fc.nat(1), fc.nat(11)), { minLength: 40, maxLength: 120 })
type Plan = [step: string, order: number, n: number][]

async function live(plan: Plan) {
  const day = await Day.begin()
  for (const [step, place, n] of [['customer buys', 0, plan.length] as const, ...plan]) {
    if (!(await day.live(step, place, n))) continue
    const wrong = Object.keys(rules).find(rule => !day.orders.every(one => rules[rule]?.(one, day)))
    if (wrong) return { day, wrong }
  }
  return { day, wrong: '' }
}

test('whatever people do in a day, the books balance', async () => {
  let done = 0
  const holds = fc.asyncProperty(days, async plan => {
    const { day, wrong } = await live(plan)
    done += day.diary.length
    return !wrong
  })
  const { counterexample, numRuns } = await fc.check(holds, { numRuns: Number(RUNS), seed: Number(SEED) })
  // Nothing goes wrong where nothing happens.
  if (!counterexample) return expect(done / numRuns).toBeGreaterThan(5)
  const { day, wrong } = await live(counterexample[0])
  expect.fail([`Day ${numRuns} of seed ${SEED}: ${wrong}`, '', ...day.diary, ''].join('\n'))
}, 3_600_000)
