import { type TestClient, testMarket } from './sandbox.fixture'

// biome-ignore lint/suspicious/noExplicitAny: a reply as it comes
export type Row = Record<string, any>

const cast = { customer: 'customer', store: 'adenStoreOwner', office: 'admin', finance: 'finance' } as const
type Who = keyof typeof cast

/** A store that has named no account for its settlements, and one of its parts. */
const [storeId, orderAccount, listingId, price, shelf] = [13, 814, 160, 1000, 40]
const coupon = { code: 'DAY', discountType: 'FIXED', discountValue: 301 }

/** What truly became of an order, whoever says what of it. */
interface Deal {
  id: number
  how: 'CASH_ON_PICKUP' | 'BRN_WALLET' | 'BANK_TRANSFER'
  /** Cash was agreed on, at least at first. */
  wasCash: boolean
  /** By transfer or from the wallet. Cash comes when the parts are handed over. */
  paid: number
  /** How many parts have left for good, and how many came back whole, as the store says. */
  left: number
  whole: number
  shipment: string
  neverCame: boolean
  /** The complaint in which the store has refused to believe that. */
  refusedClaim: string
  /** A complaint has ended with all the money back; the other, since nothing ever came. */
  isGranted: boolean
  isLost: boolean
}

const newDeal = { left: 0, whole: 0, shipment: '', neverCame: false, refusedClaim: '', isGranted: false, isLost: false }

/** One market serves many days, for opening it takes longer than a day in it. */
async function openMarket() {
  const { signIn, control } = testMarket()
  await control({ selfWalking: { on: false }, guardHandOver: { on: true } })
  const people = {} as Record<Who, TestClient>
  for (const who of Object.keys(cast) as Who[]) people[who] = await signIn(cast[who])
  /** What stands under "data"; nothing when the server refuses. */
  async function ask(who: Who, call: string, body?: object): Promise<Row | null> {
    const [method = '', path = ''] = call.split(' ')
    const { status, data } = await people[who].call(method, path, body, { 'cache-control': 'no-store' })
    if (status >= 500) throw new Error(`${who}, ${call}: ${status}`)
    return status < 400 ? data : null
  }
  const receipt = { fileName: 'receipt.png', fileContentBase64: 'AAEC', purpose: 'PAYMENT_RECEIPT' }
  const proofFileId = (await ask('customer', 'POST /files', receipt))?.id
  const addressId = (await ask('customer', 'GET /locations/addresses/my'))?.addresses[0].id
  await ask('store', 'POST /merchant/coupons', coupon)
  return { control, ask, proofFileId, addressId, daysLeft: 100 }
}
type Market = Awaited<ReturnType<typeof openMarket>>
let market: Market | undefined

export const sum = <One>(list: readonly One[], amountOf: (one: One) => number) =>
  list.reduce((all, one) => all + amountOf(one), 0)

/** The lists that people's pages show. */
const pages = {
  customer: '/orders/my',
  store: '/merchant/orders',
  office: '/admin/orders',
  finance: '/finance/payments',
  proofs: '/finance/payment-proofs',
  refunds: '/finance/refunds',
  settlements: '/finance/settlements',
  returns: '/me/returns',
  disputes: '/me/disputes',
}
type Lists = Record<keyof typeof pages, Row[]> & { part?: Row; report?: Row }
export type Seen = Awaited<ReturnType<Day['read']>>

export class Day {
  readonly diary: string[] = []
  readonly deals: Deal[] = []
  orders: Seen[] = []
  /** Refunds that finance has said to have transferred. */
  readonly transferred = new Set<number>()
  isSuspended = false
  counted = shelf
  wallet = 0

  private constructor(readonly market: Market) {}

  static async begin() {
    market = market?.daysLeft ? market : await openMarket()
    market.daysLeft -= 1
    const { ask, control } = market
    const day = new Day(market)
    await control({ emptyBooks: {}, listing: { id: listingId, price, stock: shelf } })
    await ask('customer', 'POST /wallet/me/topups', { amount: 20_000 })
    await control({ decideTopUp: { phone: '+967771000001', approve: true } })
    await ask('office', `PATCH /admin/stores/${storeId}/status`, { status: 'ACTIVE' })
    day.wallet = (await ask('customer', 'GET /wallet/me'))?.balance
    return day
  }

  /** Somebody does something, with this order if it can be done with it; false when it cannot, or is refused. */
  async live(step: string, place: number, n: number) {
    const pressFor = (order?: Seen) => order && steps[step]?.(order, n, this)
    const order = [this.orders[place], ...this.orders].find(pressFor)
    const [call, body, then] = pressFor(order) || []
    const reply = call
      ? await this.market.ask(step.split(' ')[0] as Who, call, body)
      : step === 'customer buys' && this.deals.length < 2 && (await this.buy(n))
    if (!reply) return false
    then?.(reply)
    await this.look()
    this.diary.push(
      `${step} (order ${order ? this.orders.findIndex(one => one.deal === order.deal) + 1 : 'new'}, ${n})`,
    )
    return true
  }

  private async buy(n: number) {
    const { ask, addressId } = this.market
    const how = (['CASH_ON_PICKUP', 'BRN_WALLET', 'BANK_TRANSFER'] as const)[n % 3] as Deal['how']
    const couponCode = n % 4 > 1 ? coupon.code : undefined
    await ask('customer', 'DELETE /cart', {})
    await ask('customer', 'POST /cart/items', { listingId, quantity: 2 })
    const wish = { fulfillmentMethod: n % 2 ? 'DELIVERY' : 'PICKUP', addressId, couponCode }
    const quote = await ask('customer', 'POST /checkout/preview', wish)
    const paymentOptionCode = how === 'BANK_TRANSFER' ? `MERCHANT_ACCOUNT_${orderAccount}` : how
    const choice = { checkoutToken: quote?.checkout_token, paymentMethod: how, paymentOptionCode, couponCode }
    const made = await ask('customer', 'POST /orders', { ...choice, acceptedTerms: true })
    const paid = how === 'BRN_WALLET' ? quote?.total : 0
    if (made) this.deals.push({ ...newDeal, id: made.orders[0].id, how, paid, wasCash: how === 'CASH_ON_PICKUP' })
    return made
  }

  /** Everybody looks at their pages anew. A suspended store sees nothing. */
  private async look() {
    const { ask } = this.market
    const readers = ['customer', 'store', 'office', 'finance'] as const
    const lists = await Promise.all(
      Object.entries(pages).map(async ([name, path]) => {
        const who = readers.find(one => one === name) ?? (path.startsWith('/me/') ? 'customer' : 'finance')
        return [name, (await ask(who, `GET ${path}`)) ?? []]
      }),
    )
    const stock = await ask('store', 'GET /merchant/inventory')
    const part = stock?.items.find((row: Row) => row.listingId === listingId)
    const report = (await ask('store', 'GET /merchant/reports'))?.summary
    const seen = { ...Object.fromEntries(lists), part, report } as Lists
    this.orders = await Promise.all(this.deals.map(deal => this.read(deal, seen)))
  }

  /** What they read of one order. */
  async read(deal: Deal, lists: Lists) {
    const rowIn = (list: Row[]) => list.find(row => row.id === deal.id) as Row
    const rowsIn = (list: Row[]) => list.filter(row => row.orderId === deal.id)
    const [customer, finance, refunds] = [rowIn(lists.customer), rowIn(lists.finance), rowsIn(lists.refunds)]
    const total: number = customer.totalAmount
    const parts = sum(customer.items as Row[], item => item.quantity)
    const isSold = ['DELIVERED', 'COMPLETED'].includes(customer.status)
    if (isSold) deal.left = parts
    return {
      ...{ deal, customer, finance, refunds, total, parts, isSold, lists },
      store: rowIn(lists.store) as Row | undefined,
      office: rowIn(lists.office),
      proofs: rowsIn(lists.proofs),
      returns: rowsIn(lists.returns),
      disputes: rowsIn(lists.disputes),
      page: (await this.market.ask('customer', `GET /orders/${deal.id}/payment`)) as Row,
      isCalledOff: ['CANCELLED', 'REJECTED'].includes(customer.status),
      /** The money that came, and that went back. */
      came: deal.how !== 'CASH_ON_PICKUP' ? deal.paid : finance.paidAt ? total : 0,
      back: sum(refunds, row => (row.status === 'REFUNDED' ? row.amount : 0)),
    }
  }
}

const withStatus = (list: Row[], ...statuses: string[]) => list.find(row => statuses.includes(row.status))

/** A call, its body, and what is true once the server has taken it. */
type Press = [call: string, body?: object, then?: (reply: Row) => void]
type Step = (order: Seen, n: number, day: Day) => Press | undefined | false

/** Who may press what. What does not fit, the server refuses. */
export const steps: Record<string, Step> = {
  'customer sends a receipt': ({ deal, total }, n, { market }) => {
    const { proofFileId } = market
    const declaredAmount = n % 4 ? total : 1000
    const sent = { reference: `TR-${n % 2}`, senderName: 'أحمد', declaredAmount, currency: 'YER', proofFileId }
    return [`POST /orders/${deal.id}/payment/proof`, sent]
  },
  'customer pays from the wallet': ({ deal, total }) => [
    `POST /orders/${deal.id}/payment/retry`,
    { paymentOptionCode: 'BRN_WALLET' },
    () => Object.assign(deal, { how: 'BRN_WALLET', paid: deal.paid + total }),
  ],
  'customer chooses another way to pay': ({ deal }, n) => [
    `POST /payments/orders/${deal.id}/intents`,
    { paymentMethodCode: n % 2 ? 'BANK_TRANSFER' : 'CASH_ON_DELIVERY' },
    () => Object.assign(deal, n % 2 ? { how: 'BANK_TRANSFER' } : { how: 'CASH_ON_PICKUP', wasCash: true }),
  ],
  'customer cancels': ({ deal }, n) =>
    !(n % 4) && [`PATCH /orders/${deal.id}/cancel`, { reason: 'لا أحتاجها', acknowledged: true }],
  'customer answers an offer of fewer parts': ({ deal }, n) => [
    `POST /orders/${deal.id}/partial-proposals/pp-${deal.id}-1/decision`,
    { decision: n % 4 ? 'APPROVE' : 'REJECT' },
  ],
  'customer says whether it came': ({ deal }, n) => [
    `POST /orders/${deal.id}/delivery-confirmation`,
    { confirmed: n % 2 === 0 },
    () => Object.assign(deal, { neverCame: n % 2 === 1 }),
  ],
  'customer gives one part back': ({ deal, customer }, n) => {
    const items = [{ orderItemId: customer.items[0].id, quantity: 1 }]
    const reason = n % 2 ? 'لا يوجد بها كسر' : 'خربانة ولا تشتغل'
    const toBank = n % 3 === 0 && { refundMethod: 'BANK_TRANSFER', contactNote: 'بنك عدن 3001' }
    return [`POST /orders/${deal.id}/return-request`, { reason, items, ...toBank }]
  },
  'customer complains': ({ deal }) => [
    `POST /orders/${deal.id}/dispute-request`,
    { reasonCode: 'DAMAGED_ITEM', description: 'واحدة منها مكسورة' },
  ],
  'customer complains again': ({ deal, disputes }) =>
    disputes[0] && [
      `POST /me/disputes/${disputes[0].publicId}/reopen`,
      { reason: 'لم تُحل' },
      () => {
        if (disputes[0]?.publicId === deal.refusedClaim) deal.neverCame = true
      },
    ],

  'store goes on': ({ deal, customer }) => {
    const next = { PENDING: 'CONFIRMED', CONFIRMED: 'PROCESSING', PREPARING: 'READY_FOR_PICKUP' } as Row
    return [`PATCH /merchant/orders/${deal.id}/status`, { status: next[customer.status] ?? 'DELIVERED' }]
  },
  'store refuses': ({ deal }, n) =>
    !(n % 4) && [`PATCH /merchant/orders/${deal.id}/status`, { status: 'REJECTED', note: 'نفدت' }],
  'store has fewer parts': ({ deal }) => ['POST /sandbox/control', { order: { id: deal.id, to: 'PARTIAL' } }],
  'store hands over to a carrier': ({ deal }) => [
    `POST /delivery/orders/${deal.id}/shipments`,
    { shippingCompanyId: 1 },
    ({ publicId }) => Object.assign(deal, { shipment: publicId }),
  ],
  'store decides on a return': ({ returns }, n) => {
    const one = withStatus(returns, 'PENDING_MERCHANT')
    return one && [`PATCH /merchant/returns/${one.publicId}/decision`, { decision: n % 4 ? 'APPROVED' : 'REJECTED' }]
  },
  'store receives a return': ({ deal, returns }, n) => {
    const one = withStatus(returns, 'MERCHANT_APPROVED')
    const then = () => {
      if (n % 2) deal.whole += sum(one?.items as Row[], item => item.quantity)
    }
    return one && [`PATCH /merchant/returns/${one.publicId}/receive`, { restock: n % 2 === 1 }, then]
  },
  'store pays a return back': ({ returns }) => {
    const one = withStatus(returns, 'MERCHANT_APPROVED', 'RECEIVED')
    return one && [`PATCH /merchant/returns/${one.publicId}/refund`, {}]
  },
  'store ends a complaint': ({ deal, disputes }, n) => {
    const one = withStatus(disputes, 'WAITING_MERCHANT', 'MERCHANT_RESPONDED', 'UNDER_REVIEW')
    const resolution = n % 3 ? 'MERCHANT_ACCEPTED' : 'MERCHANT_REJECTED'
    const then = () => {
      if (n % 3) Object.assign(deal, { isGranted: true, isLost: deal.neverCame })
      else if (deal.neverCame) Object.assign(deal, { neverCame: false, refusedClaim: one?.publicId })
    }
    return one && [`PATCH /merchant/disputes/${one.publicId}/resolve`, { resolution, note: 'القرار' }, then]
  },
  'store counts its stock': (_order, n, day) =>
    n < 3 && [
      `POST /merchant/organizations/${storeId}/inventory/adjust`,
      { listingId, type: n ? 'IN' : 'DAMAGED', quantity: 1 },
      () => Object.assign(day, { counted: day.counted + (n ? 1 : -1) }),
    ],

  'office moves the order': ({ deal }, n) => {
    const words = ['CONFIRMED', 'OUT_FOR_DELIVERY', 'DELIVERED', 'RETURN_REQUESTED', 'REFUNDED', 'CANCELLED']
    return [`PATCH /admin/orders/${deal.id}/status`, { status: words[n % 6] }]
  },
  'office moves the shipment': ({ deal }, n) => {
    const words = ['OUT_FOR_DELIVERY', 'DELIVERED', 'FAILED']
    return !!deal.shipment && [`PATCH /delivery/shipments/${deal.shipment}/status`, { status: words[n % 3] }]
  },
  'office suspends the store, or no more': (_order, n, day) =>
    (day.isSuspended || !(n % 4)) && [
      `PATCH /admin/stores/${storeId}/status`,
      { status: day.isSuspended ? 'ACTIVE' : 'SUSPENDED' },
      () => Object.assign(day, { isSuspended: !day.isSuspended }),
    ],

  // It sees both sums, and approves only what covers the order.
  'finance decides on a receipt': ({ deal, proofs }, n) => {
    const one = withStatus(proofs, 'PENDING_REVIEW')
    const isRight = n % 4 && one?.declaredAmount === one?.orderTotal
    const then = () => {
      if (isRight) deal.paid += one?.declaredAmount
    }
    return one && [`POST /finance/payment-proofs/${one.id}/${isRight ? 'approve' : 'reject'}`, {}, then]
  },
  'finance decides on a refund': ({ refunds }, n) => {
    const one = withStatus(refunds, 'REQUESTED')
    return one && [`POST /finance/refunds/${one.id}/${n % 4 ? 'approve' : 'reject'}`, {}]
  },
  'finance pays a refund': ({ refunds }, _n, { transferred }) => {
    const one = withStatus(refunds, 'APPROVED')
    return one && [`POST /finance/refunds/${one.id}/mark-refunded`, {}, () => transferred.add(one.id)]
  },
  'finance settles': ({ lists }) => {
    const one = withStatus(lists.settlements, 'PENDING', 'APPROVED')
    if (!one) return ['POST /finance/settlements', { organizationId: storeId, amount: 500 }]
    if (one.status === 'PENDING') return [`POST /finance/settlements/${one.id}/approve`]
    if (one.payoutAccount) return [`POST /finance/settlements/${one.id}/mark-paid`]
    const account = { bankName: 'بنك عدن', accountName: 'المتجر', accountNumber: '4002' }
    return [`POST /admin/organizations/${storeId}/bank-accounts`, account]
  },
}
