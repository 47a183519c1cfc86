/*
 * Checks the finance code at two levels. The first tests feed small hand-made maps through
 * `FinanceRecord` and `FinanceStats` and compare the figures. The later ones sign in to a sandbox
 * market and go through `FinanceRepository` or plain calls, to check totals, rights and what
 * happens when a decision is pressed twice or its reply is lost. There the measure is the journal:
 * one decision must add exactly one entry.
 */
import { describe, expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { signedInAs, type TestClient, testMarket } from '@/data/sandbox.fixture'
import { normalizeStatus } from './finance-labels'
import { declaresOther, FinanceRecord, type OperationType } from './finance-record'
import { type FinanceList, FinanceRepository, isAlreadyReviewed } from './finance-repository'
import { FinanceStats } from './finance-stats'
import { fieldsOf, withoutGrouping } from './record-reach'
import { proofOfSameTransfer } from './same-transfer'

const records = (type: OperationType, ...maps: JsonMap[]) => maps.map(map => FinanceRecord.fromMap(map, type))
/**
 * Six lists that were read and found empty, which is not the same as undefined. Its keys also
 * serve below as the names of the lists to load.
 */
const nothing = { paymentProofs: [], refunds: [], settlements: [], balances: [], transactions: [], journalEntries: [] }

test.each([
  ['UNPAID', 'PENDING'],
  ['under_review', 'PENDING_REVIEW'],
  ['CANCELLED', 'FAILED'],
  ['ON_HOLD', 'ON_HOLD'],
  ['', 'UNKNOWN'],
])('status %s', (sent, status) => expect(normalizeStatus(sent)).toBe(status))

// Row by row: 150,000 falls in the 8% tier. With a discount the tier still follows the gross, so
// 8% of 90,000 is 7200. A stated commission of 60 on 100 is neither below half nor adds up with
// the net, so 10% is used. A rate of 1 beside a commission of 10 on 1000 means 1%. In the last row
// the stated 15,000 gives 10%, not the tier's 8%.
test.each([
  [{ amount: 150_000 }, { commission: 12_000, providerNet: 138_000 }],
  [
    { amount: '100,000', discount: 10_000 },
    { commission: 7200, providerNet: 82_800 },
  ],
  [
    { amount: 100, commission: 60, netAmount: 100 },
    { commission: 10, providerNet: 90 },
  ],
  [{ amount: 1000, commission: 10, commissionRate: 1 }, { commissionRate: 0.01 }],
  [{ paidAmount: 0, order: { total_amount: 150_000 }, platform_fee: 15_000 }, { commissionRate: 0.1 }],
])('the split of %j', (map, split) => expect(FinanceRecord.fromMap(map, 'payment').split).toMatchObject(split))

// The order's cost is what is asked for, and the declared sum is only compared with it. The third
// row differs by currency alone, as a record without one is taken to be in YER.
test.each([
  [{ amount: 1000, declaredAmount: 1000, orderTotal: 5600 }, 5600, true],
  [{ amount: 5600, order: { totalAmount: '5,600' } }, 5600, false],
  [{ amount: 5600, declaredCurrency: 'USD', orderTotal: 5600 }, 5600, true],
  // Only one sum is told: nothing to compare.
  [{ amount: 1000, declaredAmount: 1000 }, 1000, false],
])('%j asks for %d', (map, amount, differs) => {
  const proof = FinanceRecord.fromMap(map, 'payment')
  expect([proof.amount, declaresOther(proof)]).toEqual([amount, differs])
})

// Case, spaces, dashes and Arabic digits make no difference to a match. A longer number, a proof
// of the same order, a rejected proof and a reference of mere punctuation are no match.
test.each([
  ['tr ٧٧-١', { orderNumber: 'BR-2' }, true],
  ['TR-772', { orderNumber: 'BR-2' }, false],
  ['TR-771', { orderNumber: 'BR-1' }, false],
  ['TR-771', { orderNumber: 'BR-2', status: 'REJECTED' }, false],
  [' - ', { orderNumber: 'BR-2', referenceNumber: '' }, false],
])('the transfer %j of BR-1 pays for %j too', (referenceNumber, changes, isUsed) => {
  const [own, ...others] = records(
    'payment',
    { orderNumber: 'BR-1', referenceNumber },
    { status: 'APPROVED', referenceNumber: 'TR-771', ...changes },
  )
  // The list includes the proof itself, as a loaded page would, so this also shows that a proof
  // never matches itself.
  if (own) expect(proofOfSameTransfer(own, [own, ...others])).toBe(isUsed ? others[0] : undefined)
})

test('identifiers and review marks are never those of a nested record', () => {
  // The nested organization carries an id and an approval date as bait. Read as a payment, the
  // same map has no id at all, since `paymentId` names the payment and not its proof.
  const map = { refundId: 7, paymentId: 3, status: 'PENDING', organization: { id: 12, approvedAt: '2026-01-01' } }
  expect(FinanceRecord.fromMap(map, 'refund')).toMatchObject({ id: '7', isReviewed: false })
  expect(FinanceRecord.fromMap(map, 'payment').id).toBe('')
})

test('file contents are no fields', () => {
  // Only the balance survives: the raw copy, the encoded file, the image bytes and the text "null"
  // are all dropped.
  const map = { withdrawnBalance: 5, raw: { a: 1 }, fileContentBase64: 'QUJD', image: { bytes: [1] }, note: 'null' }
  expect(fieldsOf(map)).toEqual([['withdrawnBalance', '5']])
})

// A separator goes only where it sets off groups of three digits, so an address and the odd
// "12,3456" stay as typed.
test.each([
  ['16,000', '16000'],
  ['١٬٢٥٠٬٠٠٠', '١٢٥٠٠٠٠'],
  ['عدن، 16', 'عدن، 16'],
  ['12,3456', '12,3456'],
])('the search %s asks for %s', (typed, asked) => expect(withoutGrouping(typed)).toBe(asked))

test('only money that moved is counted, and a payment once', () => {
  const organization = { publicId: 'ORG-1' }
  const stats = FinanceStats.fromBundle({
    ...nothing,
    paymentProofs: records(
      'payment',
      { id: 1, paymentId: 5, status: 'APPROVED', amount: 900, createdAt: '2026-03-05T10:00' },
      { id: 2, paymentId: 5, status: 'APPROVED', amount: 1000.5, createdAt: '2026-03-05T11:00' },
      { id: 3, status: 'CONFIRMED', amount: '200.25', organization },
      { id: 4, status: 'PAID', amount: 99.25, organization },
      { id: 5, status: 'UNPAID', amount: 7000 },
    ),
    refunds: records('refund', { status: 'REJECTED', amount: 500 }, { status: 'REFUNDED', amount: 30 }),
    settlements: records('settlement', { status: 'PENDING', amount: 40 }, { status: 'PAID', amount: 60 }),
  })
  // Proof 2 replaces the earlier proof 1 of payment 5, so 1000.5 + 200.25 + 99.25 = 1300. Proofs 3
  // and 4 share an organization, yet its `publicId` must not merge them. The unpaid proof and the
  // pending settlement are the 2 that wait.
  expect(stats).toMatchObject({ totalPayments: 1300, totalRefunds: 30, totalSettlements: 60, pendingCount: 2 })
  // A commission of 10% on each proof makes 130, less the refund of 30. The parts are fractions,
  // hence the comparison by closeness.
  expect(stats.platformProfit).toBeCloseTo(100)
})

test('a list that failed is neither zero nor balanced', () => {
  const stats = FinanceStats.fromBundle({ ...nothing, refunds: undefined, journalEntries: undefined })
  // The proofs were read and are empty, so their total is a true 0. Profit and pending count need
  // the refunds, and the books need the journal, so these are null.
  expect(stats).toMatchObject({ totalPayments: 0, platformProfit: null, pendingCount: null, books: null })
})

test("the small store's totals are those worked out by hand", async () => {
  const finance = new FinanceRepository((await signedInAs('finance')).api)
  const lists = Object.keys(nothing).map(async name => [
    name,
    await finance.list(name as FinanceList, { organizationId: '12' }),
  ])
  const bundle = Object.fromEntries(await Promise.all(lists))
  expect(FinanceStats.fromBundle(bundle)).toMatchObject({
    totalPayments: 47_300,
    totalCommission: 4730,
    totalRefunds: 5400,
    totalSettlements: 20_000,
    pendingBalance: 0,
    books: { isBalanced: true },
  })
  expect(bundle.balances).toMatchObject([{ availableBalance: 42_550, settledBalance: 20_000 }])
})

test('who may only review is refused whatever pays', async () => {
  const { call } = await signedInAs('paymentReviewer')
  // Reading succeeds first, which shows that the 403s below come from the missing right and not
  // from a failed sign-in.
  expect((await call('GET', '/finance/refunds')).status).toBe(200)
  for (const path of ['refunds/1/mark-refunded', 'settlements/5/mark-paid', 'settlements', 'payment-policy'])
    expect((await call('POST', `/finance/${path}`, {})).status).toBe(403)
})

// Each row names a decision, the list it works on, the status a record must have to wait for it,
// and the path it posts to, where # stands for the id.
describe.each([
  ['approvePaymentProof', 'paymentProofs', 'PENDING_REVIEW', '/finance/payment-proofs/#/approve'],
  ['markRefunded', 'refunds', 'APPROVED', '/finance/refunds/#/mark-refunded'],
  ['markSettlementPaid', 'settlements', 'APPROVED', '/finance/settlements/#/mark-paid'],
] as const)('%s leaves one entry in the books', (decision, list, waitingStatus, pathWithId) => {
  type Tab = Pick<TestClient, 'api'>
  type Scene = { clerk: TestClient; colleague: TestClient; path: string; press: (tab: Tab) => Promise<string> }

  // Each fault plays its presses and returns what they were told, in order. Where two run at once
  // either may win, so those answers are sorted before they are compared.
  const faults: [name: string, play: (scene: Scene) => Promise<string[]>, told: string[]][] = [
    [
      'double press',
      async ({ clerk, press }) => (await Promise.all([press(clerk), press(clerk)])).sort(),
      ['decided already', 'done'],
    ],
    [
      'reply lost, pressed again',
      async ({ clerk, path, press }) => {
        clerk.line.breaksAt = path
        const first = await press(clerk)
        // The line is mended before the second press, which must read the record's status to find
        // that the first one got through.
        Object.assign(clerk.line, { breaksAt: '', isBroken: false })
        return [first, await press(clerk)]
      },
      ['unknown', 'decided already'],
    ],
    [
      '504 after it was carried out',
      async ({ clerk, path, press }) => {
        // The server does the work and then answers 504. The status read afterwards shows the
        // decision as reached, so the clerk is told it is done.
        await clerk.control({ failAfterWrite: { path, status: 504 } })
        return [await press(clerk)]
      },
      ['done'],
    ],
    [
      'reload before the reply',
      async ({ clerk, path, press }) => {
        clerk.line.breaksAt = path
        const first = await press(clerk)
        Object.assign(clerk.line, { breaksAt: '', isBroken: false })
        // The second press comes from a new tab, so the refusal has to rest on the record's status
        // and not on what the first tab remembers.
        return [first, await press(clerk.openTab())]
      },
      ['unknown', 'decided already'],
    ],
    [
      // Its server need not refuse it, so nothing is sent.
      'a colleague was quicker',
      async ({ clerk, colleague, press }) => {
        const told = [await press(colleague), await press(clerk)]
        // Anything but a GET from the clerk would be appended here and break the comparison, which
        // proves that no decision was sent.
        return [...told, ...clerk.sent.map(one => one.method).filter(method => method !== 'GET')]
      },
      ['done', 'decided already'],
    ],
    [
      'two reviewers at once',
      async ({ clerk, colleague, press }) => (await Promise.all([press(clerk), press(colleague)])).sort(),
      ['decided already', 'done'],
    ],
  ]

  test.each(faults)('%s', { timeout: 30_000 }, async (_, play, told) => {
    const market = testMarket()
    const [clerk, colleague] = [await market.signIn('finance'), await market.signIn('admin')]
    const books = new FinanceRepository(colleague.api)
    const id = (await books.list(list)).find(one => one.status === waitingStatus)?.id ?? ''
    const before = await books.list('journalEntries')
    // Reduces an outcome to one word. An unexpected error comes through as its own text, so a
    // failing comparison shows it.
    const press = ({ api }: Tab) =>
      api
        .once(() => new FinanceRepository(api)[decision](id))
        .then(
          () => 'done',
          error => (isAlreadyReviewed(error) ? 'decided already' : error.unknownOutcome ? 'unknown' : String(error)),
        )

    expect(await play({ clerk, colleague, path: pathWithId.replace('#', id), press })).toEqual(told)
    // The read is forced, since the same list was read before the presses and an older reply would
    // hide the new entry. Two more entries would mean the decision was booked twice, none that
    // "done" was untrue.
    expect(await books.list('journalEntries', {}, true)).toHaveLength(before.length + 1)
  })
})
