/*
 * Runs the trade of a seeded market from purchase to settlement and checks money, stock and
 * statuses along the way. Each test builds its own world through `market`, buys one kind of part
 * from store 11 and drives the order with the functions that change the books. Most expected sums
 * are differences from a balance read at the start, because the seeded past already fills the
 * accounts. Several tests end in `expectSoundBooks`, which recomputes the books from their entries
 * and so catches errors that the single sums miss.
 */
import { expect, test } from 'vitest'
import { lengthenTrade } from '../seed/trade/long-lists'
import '../seed/trade'
import { listings } from '../seed/catalog/products'
import { cast, castId, personWithId, personWithPhone } from '../seed/people'
import { findOrganization } from '../seed/providers/organizations'
import { openSession } from '../server/sessions'
import type { World } from '../server/world'
import { merchantWords, officeWords } from '../views/trade/trade-words'
import { answerDelivery, resolveDispute } from './after-sales/disputes'
import { decideReturn, moveOrderAsAdmin, openReturn, receiveReturn, refundReturn } from './after-sales/returns'
import { addDriver } from './delivery/drivers'
import { createShipment, moveShipment } from './delivery/shipments'
import { confirmImport, openImport } from './listings/imports'
import { editListing } from './listings/listings'
import { adjustStock, heldOf, movements, reservedOf, transferStock } from './listings/stock'
import { balanceOf, journal } from './money/ledger'
import { changePaymentPolicy } from './money/policy'
import { approveProof, payFromWallet } from './money/proofs'
import { approveRefund, openRefund, payRefund } from './money/refunds'
import { approveSettlement, createSettlement, paySettlement, runSettlements, settlements } from './money/settlements'
import { walletOf } from './money/wallet'
import { inboxOf } from './notifications'
import { commissionOf, isUnderWay, type Order, subtotalOf, totalOf } from './orders/order'
import { moveOrder } from './orders/order-changes'
import { takeStep } from './orders/order-steps'
import { disputes, findIn, orders, proofs, refunds, returns, shippedOrders } from './orders/orders'
import { lineOf, placeOrder } from './orders/place-order'
import { letMove, selfWalking } from './orders/self-walking'
import { type Act, sumOf } from './trade'

/**
 * `map` gives an array of unknown length, so the cast promises the five acts that are unpacked.
 * None has a `by`, as only the capacity matters here.
 */
const [customer, merchant, driver, finance, admin] = (
  ['CUSTOMER', 'MERCHANT', 'DRIVER', 'FINANCE', 'ADMIN'] as const
).map((as): Act => ({ as })) as [Act, Act, Act, Act, Act]
const buyerId = castId('customer')

function market() {
  // Time stands still until a test raises `clock.now`, so no test has to wait.
  const clock = { now: Date.now() }
  const world: World = { name: 'test', now: () => new Date(clock.now) }
  orders(world)
  /** It costs 2,700, and 64 are free. */
  const filter = findIn(listings(world), 110)
  const buy = (quantity: number, own: Partial<Order> = {}) => {
    // The number of orders makes the id, so a second purchase gets a new one once the first is in
    // the list.
    const id = 8000 + orders(world).length
    const buyer = { id: buyerId, name: 'أحمد', phone: cast.customer[0], email: '' }
    const lines = [lineOf(world, id, filter, quantity)]
    return placeOrder(world, buyer, { id, organizationId: 11, branchId: 111, lines, ...own })
  }
  return { world, clock, filter, buy }
}

/** What must hold after any change at all. */
function expectSoundBooks(world: World) {
  const total = (side: Record<string, number>) => sumOf(Object.values(side), amount => amount)
  // Both sides of an entry must add up to its amount. Comparing the filtered list with an empty
  // one shows the faulty entries when this fails.
  expect(journal(world).filter(one => total(one.debits) !== one.amount || total(one.credits) !== one.amount)).toEqual(
    [],
  )

  const openLines = orders(world)
    .filter(isUnderWay)
    .flatMap(order => order.lines)
  // The check below follows a chain from its beginning, so the oldest movement has to come first.
  const oldestFirst = movements(world).reverse()
  for (const listing of listings(world).filter(one => one.hasStockLine)) {
    // Parts in orders under way are recounted line by line and compared below with what the books
    // say is reserved.
    const reserved = sumOf(openLines, line => (line.listingId === listing.id ? line.quantity : 0))
    let held = 0
    for (const { before, after } of oldestFirst.filter(one => one.listingId === listing.id)) {
      // Each movement must begin where the last one ended, starting from 0, and may not go below
      // 0. Movements 0 to 10 and 10 to 7 leave 7 held; a next one that begins at 8 fails. The
      // listing's id stands on both sides only to name it in the failure.
      expect([listing.id, before, after >= 0]).toEqual([listing.id, held, true])
      held = after
    }
    expect([listing.id, reservedOf(world, listing), heldOf(world, listing)]).toEqual([listing.id, reserved, held])
  }
}

test('the seeded market has sound books, every state, and nothing in the future', () => {
  const { world, filter } = market()
  expectSoundBooks(world)
  expect(filter.availableQuantity).toBe(64)
  expect(balanceOf(world, 12)).toEqual({
    pending: 0,
    available: 42_550,
    payable: 42_550,
    settled: 20_000,
    commission: 6950,
    profit: 6950,
  })
  // Counts the different statuses, not the records, so the numbers below change when the seed
  // gains or loses a state.
  const states = (records: readonly { status: string }[]) => new Set(records.map(one => one.status)).size
  const shipments = shippedOrders(world).map(one => one.shipment)
  const lists = [
    orders(world),
    shipments,
    proofs(world),
    refunds(world),
    returns(world),
    disputes(world),
    settlements(world),
  ]
  expect(lists.map(states)).toEqual([9, 7, 3, 4, 7, 5, 3])
  const now = world.now().toISOString()
  // ISO times in UTC sort as text in the order of time, so comparing strings is enough.
  expect([...journal(world), ...movements(world)].filter(one => one.createdAt > now)).toEqual([])
})

test('money goes from pending to available to settled, and refunds take their share of the commission', () => {
  const { world, buy, filter } = market()
  const start = balanceOf(world, 11)
  const gained = () => {
    const { pending, available, commission } = balanceOf(world, 11)
    return [pending - start.pending, available - start.available, commission - start.commission]
  }
  // Three parts cost 8,100, less 100 makes 8,000, and delivery brings the total to 9,001. The
  // commission is 800, a tenth of the 8,000, which leaves the store 8,201.
  const order = buy(3, { discount: 100, deliveryFee: 1001, paymentMethod: 'BANK_TRANSFER', accountId: 811 })
  // The new rate comes after the purchase and must not touch this order: the commission below is
  // still 800.
  changePaymentPolicy(world, { organizationRates: { 'org-11': 50 } })
  takeStep(world, order, 'PROOF')
  const proof = findIn(proofs(world), order.proofs[0]?.publicId)
  expect(() => approveProof(world, proof, merchant)).toThrow('المالية')
  approveProof(world, proof, finance)
  expect(() => approveProof(world, proof, finance)).toThrow('مسبق')
  expect([order.status, gained()]).toEqual(['CONFIRMED', [8201, 0, 800]])

  takeStep(world, order, 'DELIVERED')
  const giveBack = (quantity: number) => {
    const sent = { reason: 'تالفة', items: [{ orderItemId: order.lines[0]?.id, quantity }] }
    const request = openReturn(world, order, sent, customer)
    decideReturn(world, request, true, merchant)
    receiveReturn(world, request, true, merchant)
    const refund = refundReturn(world, request, merchant)
    expect(() => payRefund(world, refund, finance)).toThrow('اعتمد')
    approveRefund(refund)
    payRefund(world, refund, finance)
    expect(() => payRefund(world, refund, finance)).toThrow('مسبق')
  }
  giveBack(1)
  // One part of three is worth a third of 8,000, rounded to 2,667. The commission gives back its
  // share of the total, 800 × 2,667 / 9,001 = 237, and the store the other 2,430: 8,201 becomes
  // 5,771 and 800 becomes 563.
  expect(gained()).toEqual([5771, 0, 563])
  answerDelivery(world, order, true, customer)
  // The customer's confirmation moves the store's money from pending to available without changing
  // its amount.
  expect(gained()).toEqual([0, 5771, 563])

  const settlement = createSettlement(world, { organizationId: 'org-11', amount: balanceOf(world, 11).payable })
  // The settlement above takes up the whole payable sum as soon as it is created, so even 1 more
  // is refused before anything is approved or paid.
  expect(() => createSettlement(world, { organizationId: 11, amount: 1 })).toThrow('الرصيد')
  expect(runSettlements(world, { organizationId: 11 })).toEqual([])
  approveSettlement(world, settlement)
  paySettlement(world, settlement)
  expect(balanceOf(world, 11)).toMatchObject({ payable: 0, settled: start.settled + settlement.amount })

  // One of the three parts is already back, so three more are too many, while the two that remain
  // can still be returned after the settlement is paid.
  expect(() => giveBack(3)).toThrow('الكمية')
  giveBack(2)
  // The returns add up to 8,000, the price without the 1,001 for delivery, and all three parts are
  // on sale again.
  expect([walletOf(world, buyerId), filter.availableQuantity]).toEqual([25_000 + 8000, 64])
  expectSoundBooks(world)
})

test('a coupon of the platform costs the store nothing, and a part that comes back takes its share along', () => {
  const { world, buy } = market()
  const start = balanceOf(world, 11)
  const gained = () => {
    const { pending, profit } = balanceOf(world, 11)
    return [pending - start.pending, profit - start.profit]
  }
  const order = buy(2, { discount: 1000, platformDiscount: 1000, paymentMethod: 'BANK_TRANSFER', accountId: 811 })
  const [price, paid] = [subtotalOf(order), totalOf(order)]
  takeStep(world, order, 'PROOF')
  approveProof(world, findIn(proofs(world), order.proofs[0]?.publicId), finance)
  const commission = commissionOf(order)
  // The two gains add up to what the buyer paid: 5,400 less the coupon's 1,000 is 4,400. The
  // store's part is reckoned from the full price, and the coupon comes out of the platform's
  // profit.
  expect(gained()).toEqual([price - commission, commission - 1000])
  const refund = openRefund(world, order, paid / 2, 'تالفة')
  approveRefund(refund)
  payRefund(world, refund, finance)
  expect(gained()).toEqual([(price - commission) / 2, (commission - 1000) / 2])
  expectSoundBooks(world)
})

test('cancelling frees the parts and gives the money back, once', () => {
  const { world, buy, filter } = market()
  const [before, held] = [balanceOf(world, 11), heldOf(world, filter)]
  expect(() => payFromWallet(world, findIn(orders(world), 7094))).toThrow('لا يكفي')
  const order = buy(2)
  payFromWallet(world, order)
  // A sold part is no longer available but still lies in the branch, so 64 falls to 62 while the
  // held quantity stays. The wallet pays 2 × 2,700 = 5,400 out of 25,000.
  expect([filter.availableQuantity, heldOf(world, filter), walletOf(world, buyerId)]).toEqual([62, held, 19_600])
  moveOrder(world, order, 'REJECTED', merchant)
  // The same forbidden step reads 400 for a merchant and 409 for an admin, as `wrongStepStatus`
  // decides.
  expect(() => moveOrder(world, order, 'CANCELLED', merchant)).toThrow(expect.objectContaining({ status: 400 }))
  expect(() => moveOrder(world, order, 'CANCELLED', admin)).toThrow(expect.objectContaining({ status: 409 }))
  expect([filter.availableQuantity, walletOf(world, buyerId), balanceOf(world, 11)]).toEqual([64, 25_000, before])
  expect(order.paymentStatus).toBe('REFUNDED')

  const lost = buy(2)
  payFromWallet(world, lost)
  takeStep(world, lost, 'DISPUTED')
  resolveDispute(world, findIn(lost.disputes, lost.disputes[0]?.id), true, merchant)
  // Here the buyer gets the money back but the parts are gone: the held quantity drops by 2,
  // unlike after the rejection above.
  expect([heldOf(world, filter), walletOf(world, buyerId), balanceOf(world, 11)]).toEqual([held - 2, 25_000, before])

  const unreviewed = findIn(orders(world), 7098)
  moveOrder(world, unreviewed, 'CANCELLED', customer)
  // Cancelling also closes the proof that was waiting, so finance can't approve it afterwards.
  expect(() => approveProof(world, findIn(unreviewed.proofs, unreviewed.proofs[0]?.id), finance)).toThrow('مسبق')
  expectSoundBooks(world)
})

test('a shipment moves its order, and "not received" opens a dispute', () => {
  const { world, buy } = market()
  const store = findOrganization(world, 11)
  if (!store) throw new Error('No store')
  const hired = addDriver(world, store, { fullName: 'نبيل', phone: '770 555 123' })
  const order = buy(1)
  // A shipment needs an order that is being prepared, hence the moves to CONFIRMED and PROCESSING
  // first.
  expect(() => createShipment(world, order, {}, merchant)).toThrow('غير جاهز')
  moveOrder(world, order, 'CONFIRMED', merchant)
  moveOrder(world, order, 'PROCESSING', merchant)
  expect(() => createShipment(world, order, { driverId: 5 }, merchant)).toThrow('الموصل غير موجود')
  expect(merchantWords.shipment(createShipment(world, order, { driverId: hired.id }, merchant))).toBe('ASSIGNED')
  // The phone was typed as `770 555 123` and is looked up in its international form. The driver
  // hears of the job exactly once.
  expect(inboxOf(world, personWithPhone(world, '+967770555123')?.id ?? '')).toHaveLength(1)

  moveShipment(world, order, 'PICKED_UP', driver)
  expect(order.status).toBe('OUT_FOR_DELIVERY')
  expect(() => moveShipment(world, order, 'PICKED_UP', driver)).toThrow('من PICKED_UP إلى PICKED_UP')
  expect(() => moveOrder(world, order, 'CANCELLED', admin)).toThrow('مع الموصل')
  expect(() => moveShipment(world, order, 'DELIVERED', merchant)).toThrow('يؤكد')
  moveShipment(world, order, 'DELIVERED', driver)
  answerDelivery(world, order, false, customer)
  expect([order.paymentStatus, order.disputes.map(merchantWords.dispute)]).toEqual(['PAID', ['OPEN']])

  for (const status of ['RETURN_REQUESTED', 'REFUNDED']) {
    moveOrderAsAdmin(world, order, status, admin)
    expect(officeWords.order(order)).toBe(status)
  }
  // The REFUNDED step pays the price of one part into the wallet: 25,000 + 2,700.
  expect(walletOf(world, buyerId)).toBe(27_700)
  expectSoundBooks(world)
})

test('stock is written as held, and what is reserved cannot be taken', () => {
  const { world, buy, filter } = market()
  buy(4)
  const { unitPrice } = filter
  const reserved = reservedOf(world, filter)
  // The edit is refused as a whole: the new price sent along must not stay behind, which the
  // unchanged `unitPrice` below proves.
  expect(() => editListing(world, filter, { unitPrice: 9999, availableQuantity: reserved - 1 }, merchant)).toThrow(
    'لا تكفي',
  )
  // The quantity typed in an edit is what the branch holds, so the reserved parts come off it and
  // 10 remain available.
  editListing(world, filter, { availableQuantity: reserved + 10 }, merchant)
  expect(filter).toMatchObject({ availableQuantity: 10, unitPrice })
  expect(() => adjustStock(world, filter, 'DAMAGED', 11, merchant)).toThrow('لا تكفي')
  expect(() => transferStock(world, filter, 121, 1, merchant)).toThrow('الفرع')
  const twin = transferStock(world, filter, 113, 3, merchant)
  // A second transfer to the same branch adds to the listing made by the first. Of the 10 parts, 3
  // and 2 move over, which leaves 5 on each side.
  expect(transferStock(world, filter, 113, 2, merchant)).toBe(twin)
  expect([filter.availableQuantity, twin.availableQuantity]).toEqual([5, 5])

  const csv = 'product_name,price_yer,stock_quantity\nسير,900,7\nبلا سعر,,1'
  const named = 'اسم المنتج,السعر\nسير,900'
  expect(() => openImport(world, { organizationId: 11, branchId: 111 }, 'a.csv', named)).toThrow('product_name')
  const job = openImport(world, { organizationId: 11, branchId: 111 }, 'parts.csv', csv)
  confirmImport(world, job, merchant)
  expect(() => confirmImport(world, job, merchant)).toThrow('مسبق')
  // The row without a price adds no listing after this one, and what is imported starts as a
  // draft.
  expect(listings(world).at(-1)).toMatchObject({ title: 'سير', status: 'DRAFT', availableQuantity: 7 })
  expectSoundBooks(world)
})

test.each([
  ['nothing happens', () => {}, 'DELIVERED'],
  ['it is switched off', (world: World) => Object.assign(selfWalking(world), { isOn: false }), 'CONFIRMED'],
  [
    'somebody of the store signs in',
    (world: World) => {
      // Any member's session should stop the walk, even a viewer's. If the person weren't found,
      // no session would open, the order would walk on and the case would fail.
      const member = personWithId(world, castId('merchantViewer'))
      if (member) openSession(world, member, {})
    },
    'CONFIRMED',
  ],
])('an order walks by itself; after one step %s', (_what, happen, status) => {
  const { world, clock, buy } = market()
  const order = buy(1)
  letMove(world, order)
  // No timer runs in these tests: the clock is moved and reading the orders takes the steps that
  // are due. After 15 seconds that is one step, to CONFIRMED. Ten more minutes suffice for the
  // rest, unless `happen` has stopped the walk.
  clock.now += 15_000
  orders(world)
  happen(world)
  clock.now += 600_000
  expect(findIn(orders(world), order.id).status).toBe(status)
})

test('long lists are long', () => {
  const { world } = market()
  // So many records take a while, hence the limit of 30 seconds at the end of this test.
  lengthenTrade(world)
  for (const list of [orders, shippedOrders, proofs, refunds, returns, disputes, settlements, listings, movements])
    expect(list(world).length).toBeGreaterThan(2000)
  expect(balanceOf(world, 11).payable).toBeGreaterThan(0)
}, 30_000)
