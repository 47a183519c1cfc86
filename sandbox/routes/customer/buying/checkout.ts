/*
 * Turns a cart into a priced quote, and the quote into orders. A preview stores a quote and hands
 * out its token; the order request sends that token back, and the lines, prices, discounts and
 * delivery fees are then taken from the quote, not from the request. placeOrders goes through its
 * refusals first, settles the way of payment for the whole quote, and then makes one order for
 * each merchant. Afterwards the quote keeps the ids of its orders and the cart gets a new version,
 * which is what protects against ordering the same cart twice.
 */
import type { Hono } from 'hono'
import { feePolicyOf } from '../../../records/delivery/fee-policy'
import { platformShareOf } from '../../../records/money/policy'
import { payFromWallet } from '../../../records/money/proofs'
import { walletOf } from '../../../records/money/wallet'
import type { Order } from '../../../records/orders/order'
import { lineOf, placeOrder } from '../../../records/orders/place-order'
import {
  expectOpen,
  expireQuotes,
  makeQuote,
  problemWith,
  type Quote,
  type QuotedMerchant,
  quoteWithToken,
  servingBranches,
} from '../../../records/orders/quote'
import { letMove } from '../../../records/orders/self-walking'
import { cartOf } from '../../../seed/customers/carts'
import type { Person } from '../../../seed/people'
import { placeNames } from '../../../seed/places'
import { paymentAccounts } from '../../../seed/providers/bank-accounts'
import type { Branch } from '../../../seed/providers/organizations'
import { isRecord, readBody, refuse, reply, textOf } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import { nextId, type World } from '../../../server/world'
import { isOnSale } from '../../../views/listing'
import { addControls } from '../../control'

/** Above this the couriers carry no cash. */
const mostCash = 200_000

export function checkoutRoutes(app: Hono, world: World) {
  app.post('/checkout/preview', async c => {
    const { person } = signedIn(world, c)
    return reply(c, quoteView(world, makeQuote(world, person, await readBody(c))))
  })

  app.get('/checkout/merchant-payment-accounts', c => {
    signedIn(world, c)
    // A missing organizationId becomes NaN, which equals no id, so the answer is an empty list and
    // not an error.
    const organizationId = Number(c.req.query('organizationId'))
    const own = paymentAccounts(world).filter(one => one.organizationId === organizationId && one.purpose === 'ORDERS')
    const shown = own.filter(one => one.visibleToCustomer && one.isActive)
    return reply(
      c,
      shown.map(({ id, bankName, accountName, accountNumber, providerType }) => ({
        id,
        bankName,
        accountName,
        accountNumber,
        providerType,
      })),
    )
  })

  app.post('/orders', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c, { checkoutToken: 'حدّث ملخص الطلب أولًا', paymentMethod: 'اختر طريقة الدفع' })
    const quote = quoteWithToken(world, sent.checkoutToken)
    // An unknown token and another person's token get the same answer, so a caller cannot learn
    // that someone else's quote exists.
    if (quote?.personId !== person.id) refuse(404, 'QUOTE_NOT_FOUND', 'انتهت معاينة الطلب، حدّث الملخص قبل التأكيد')
    // A token that already made orders gives the same ids back with no checks and no second
    // payment. This must be asked before placeOrders: after a success the cart version has moved
    // on, so a plain repeat of the request would be refused as CART_CHANGED.
    const made = quote.orderIds.length ? quote.orderIds : placeOrders(world, person, quote, sent).map(order => order.id)
    return reply(c, { orders: made.map(id => ({ id, orderNumber: `BR-${id}` })) }, 201)
  })
}

/**
 * The discount comes off the goods and the delivery fee is added after it: 10,000 - 1,000 + 500 =
 * 9,500. The preview and the payment checks both use this sum, so the limits are tested against
 * the amount the customer saw.
 */
const totalOfMerchant = (one: QuotedMerchant) => one.subtotal - one.discount + one.deliveryFee
const sumOf = (quote: Quote, amountOf: (merchant: QuotedMerchant) => number) =>
  quote.merchants.reduce((sum, one) => sum + amountOf(one), 0)

/**
 * Each amount is summed over the merchants in the same way, so total stays equal to subtotal -
 * discount + delivery_fee. Keep that when a new kind of charge is added.
 */
function quoteView(world: World, quote: Quote) {
  const total = sumOf(quote, totalOfMerchant)
  const delivers = quote.merchants.some(one => one.fulfillmentMethod === 'DELIVERY')
  // A delivery fee without a known distance marks shipping between cities. One such merchant is
  // enough to put the longer estimate and the warning on the whole quote.
  const isFar = quote.merchants.some(one => one.deliveryFee > 0 && one.distanceMeters === null)
  const discount = sumOf(quote, one => one.discount)
  // The customer picks one cash option for the whole cart, so a single delivered merchant makes it
  // CASH_ON_DELIVERY. cashFor later gives each order its own code.
  const cash = `CASH_ON_${delivers ? 'DELIVERY' : 'PICKUP'}`
  const option = (code: string, title: string, method_type: string, requires_proof = false) => ({
    code,
    payment_method: code,
    title,
    subtitle: '',
    method_type,
    requires_proof,
    available: true,
    unavailable_reason: '',
  })
  // Cash is left out of the list above the limit, not shown as unavailable: a total of 200,000
  // still offers it, 200,001 does not. The wallet is offered whatever its balance, which is sent
  // beside it; paymentOf tests both limits again when the order is placed.
  return {
    checkout_token: quote.token,
    quote_expires_at: new Date(quote.expiresAt).toISOString(),
    subtotal: sumOf(quote, one => one.subtotal),
    discount,
    delivery_fee: sumOf(quote, one => one.deliveryFee),
    total,
    currency: 'YER',
    coupon: quote.coupon && { code: quote.coupon.code, discount_amount: discount },
    wallet_balance: walletOf(world, quote.personId),
    delivery_estimate_label: delivers ? estimate(isFar) : '',
    payment_instructions: '',
    requires_changes_acceptance: quote.changes.length > 0,
    changes: quote.changes,
    warnings: isFar ? ['يشحن المتجر من مدينة أخرى، وقد يتأخر الطلب يومًا إضافيًا.'] : [],
    payment_options: [
      ...(total <= mostCash ? [option(cash, 'الدفع عند الاستلام', 'CASH')] : []),
      option('BANK_TRANSFER', 'تحويل للمنصة', 'BANK_TRANSFER', true),
      option('BRN_WALLET', 'محفظة برنتوفا', 'WALLET'),
    ],
    merchants: quote.merchants.map(one => merchantView(world, one)),
  }
}

const estimate = (isFar: boolean) => (isFar ? 'خلال 3 أيام' : 'خلال ساعتين')

function merchantView(world: World, merchant: QuotedMerchant) {
  const { organization, branch, distanceMeters, deliveryFee, fulfillmentMethod } = merchant
  const delivers = fulfillmentMethod === 'DELIVERY'
  const isFar = delivers && distanceMeters === null
  // 1,500 metres reads as 1.5 km. A distance of 0 gives an empty label, as does an unknown
  // distance on a pickup; an unknown distance on a delivery is labelled as shipping between
  // cities.
  const distance_label = distanceMeters ? `${distanceMeters / 1000} كم` : isFar ? 'شحن بين المدن' : ''
  const delivery_estimate_label = delivers ? estimate(isFar) : ''
  const policy = feePolicyOf(world, organization.id)
  const serving = servingBranches(world, organization)
  // The distance and the estimate were worked out for the selected branch alone, so the other
  // branches carry empty labels instead of borrowed ones.
  const branchView = (one: Branch) => ({
    id: one.id,
    name: one.name,
    city_name: placeNames(world, one).cityName,
    supports_pickup: one.supportsPickup,
    supports_delivery: one.supportsDelivery,
    distance_label: one === branch ? distance_label : '',
    delivery_estimate_label: one === branch ? delivery_estimate_label : '',
  })
  // Delivery is an option only when the branch and every line support it; one listing without
  // delivery removes it for the whole merchant. The selected branch stays among the eligible ones
  // even if servingBranches leaves it out, so selected_branch_id can be found in that list.
  return {
    organization_id: organization.id,
    organization_name: organization.name,
    selected_branch_id: branch.id,
    fulfillment_method: fulfillmentMethod,
    fulfillment_options: [
      ...(branch.supportsPickup ? ['PICKUP'] : []),
      ...(branch.supportsDelivery && merchant.lines.every(one => one.listing.supportsDelivery) ? ['DELIVERY'] : []),
    ],
    subtotal: merchant.subtotal,
    discount: merchant.discount,
    delivery_fee: deliveryFee,
    total: totalOfMerchant(merchant),
    distance_meters: distanceMeters,
    distance_label,
    delivery_fee_rate_per_meter: policy.ratePerMeter,
    min_delivery_fee: policy.minFee,
    max_delivery_fee: policy.maxFee,
    delivery_estimate_label,
    eligible_branches: organization.branches.filter(one => one === branch || serving.includes(one)).map(branchView),
    items: merchant.lines.map(({ listing, quantity }) => {
      // Only a null or undefined sale price falls back to the unit price, so a sale price of 0
      // counts. With 800 on sale instead of 1,000, three pieces total 2,400.
      const unit_price = listing.salePrice ?? listing.unitPrice
      return { title: listing.title, quantity, unit_price, total: unit_price * quantity }
    }),
  }
}

/** One order for each merchant. Whatever no longer agrees with the quote refuses them all. */
function placeOrders(world: World, buyer: Person, quote: Quote, sent: Record<string, unknown>): Order[] {
  const cart = cartOf(world, quote.personId)
  // The quote is already over at the very moment of expiresAt. The time comes from the world's
  // clock, so moving that clock moves the expiry too.
  if (quote.expiresAt <= world.now().getTime())
    refuse(409, 'QUOTE_EXPIRED', 'انتهت معاينة الطلب، حدّث الملخص قبل التأكيد')
  // Versions are compared instead of lines. Placing an order raises the version, so a second quote
  // made earlier from the same cart stops here.
  if (quote.cartVersion !== cart.version) refuse(409, 'CART_CHANGED', 'تغيرت السلة بعد المعاينة. حدّث الملخص.')
  if (!quote.merchants.length) refuse(409, 'CART_EMPTY', 'السلة فارغة ولا يمكن تأكيد الطلب')
  if (sent.acceptedTerms !== true) refuse(422, 'TERMS_REQUIRED', 'وافق على الشروط وسياسة الإرجاع')
  // Consent has to be the boolean true; the text 'true' does not count, here or for the terms
  // above.
  if (quote.changes.length && sent.acceptedCheckoutChanges !== true)
    refuse(409, 'CHANGES_NOT_ACCEPTED', 'راجع تغييرات السعر أو المخزون ووافق عليها')
  // The sent code is put in upper case first, so save10 agrees with a quote that holds SAVE10. A
  // quote without a coupon agrees only with an empty code.
  if (textOf(sent.couponCode).toUpperCase() !== (quote.coupon?.code ?? ''))
    refuse(409, 'QUOTE_CHANGED', 'تغير كود الخصم بعد المعاينة. حدّث الملخص.')
  // Selections can confirm the quote but not change it. A merchant the request does not mention
  // passes, because every() is true for an empty list, and a selection for a merchant outside the
  // quote is ignored.
  const selections = Array.isArray(sent.providerSelections) ? sent.providerSelections.filter(isRecord) : []
  const agrees = ({ organization, branch, fulfillmentMethod }: QuotedMerchant) =>
    selections
      .filter(one => Number(one.organizationId) === organization.id)
      .every(one => Number(one.branchId) === branch.id && one.fulfillmentMethod === fulfillmentMethod)
  if (!quote.merchants.every(agrees)) refuse(409, 'QUOTE_CHANGED', 'تغير الفرع أو طريقة الاستلام. حدّث الملخص.')
  // From here on the checks look at the branches, the stock and the coupon and no longer at what
  // the customer sent.
  for (const { lines } of quote.merchants) expectOpen(world, lines)
  if (quote.merchants.some(one => one.branch.temporarilyClosed))
    refuse(409, 'QUOTE_CHANGED', 'أُغلق الفرع المختار مؤقتًا. حدّث الملخص.')
  // Asking for exactly what is left is allowed: 2 of 2 passes, 3 of 2 refuses the orders of all
  // merchants.
  for (const { listing, quantity } of quote.merchants.flatMap(one => one.lines))
    if (!isOnSale(world, listing) || listing.availableQuantity < quantity)
      refuse(409, 'OUT_OF_STOCK', 'تغير المخزون. ارجع إلى السلة وعدّل الكمية قبل تأكيد الطلب.')

  const couponProblem = quote.coupon && problemWith(world, buyer.id, quote.coupon, quote.merchants)
  if (couponProblem) refuse(409, couponProblem.code, couponProblem.message)

  // Settled once against the total of all merchants, before any order exists. With parts of 6,000
  // and 5,000 and a wallet of 10,000 nothing is placed, although the first part alone could be
  // paid.
  const payment = paymentOf(world, quote, sent)
  const placed = quote.merchants.map(merchant => {
    const id = nextId(world)
    // The order of the spreads matters. unitPrice follows lineOf, so the quoted price replaces the
    // one lineOf gives, and cashFor follows payment, so each cash order gets the code for its own
    // way of receipt. For other methods that last spread is false and adds nothing.
    const order = placeOrder(world, buyer, {
      id,
      organizationId: merchant.organization.id,
      branchId: merchant.branch.id,
      lines: merchant.lines.map(({ listing, quantity, quotedPrice: unitPrice }) => ({
        ...lineOf(world, nextId(world), listing, quantity),
        unitPrice,
      })),
      fulfillmentMethod: merchant.fulfillmentMethod,
      discount: merchant.discount,
      platformDiscount: platformShareOf(world, merchant.discount, quote.coupon),
      deliveryFee: merchant.deliveryFee,
      couponCode: quote.coupon?.code ?? '',
      checkoutToken: quote.token,
      address: merchant.fulfillmentMethod === 'DELIVERY' ? quote.address : null,
      customerNote: textOf(sent.customerNote),
      ...payment,
      ...(payment.paymentMethod.startsWith('CASH') && cashFor(merchant)),
    })
    // Each order is paid on its own from the wallet, and before letMove, so that the order does
    // not start moving ahead of its payment.
    if (payment.paymentMethod === 'BRN_WALLET') payFromWallet(world, order)
    letMove(world, order)
    return order
  })
  // Written once all the orders are made; this is the list that a repeated request is answered
  // from.
  quote.orderIds = placed.map(order => order.id)
  // One entry for the quote, however many orders it became: a coupon spread over three merchants
  // counts as one use.
  quote.coupon?.usedBy.push(quote.personId)
  cart.lines = []
  cart.version += 1
  return placed
}

/** Of a mixed cart, one order is paid to the driver and the other at the counter. */
function cashFor({ fulfillmentMethod }: QuotedMerchant) {
  // Taken from how this merchant's goods are received, so it overrides whichever cash code the
  // customer sent for the whole cart.
  const paymentMethod = fulfillmentMethod === 'DELIVERY' ? 'CASH_ON_DELIVERY' : 'CASH_ON_PICKUP'
  return { paymentMethod, paymentOptionCode: paymentMethod }
}

/**
 * Gives the payment fields that all orders of the quote share, or refuses. Cash and wallet are
 * told apart by the method and tested against the full total; whatever remains is handled as a
 * transfer and has to name an account.
 */
function paymentOf(world: World, quote: Quote, sent: Record<string, unknown>) {
  const paymentMethod = textOf(sent.paymentMethod).toUpperCase()
  const paymentOptionCode = textOf(sent.paymentOptionCode) || paymentMethod
  const total = sumOf(quote, totalOfMerchant)
  if (paymentMethod.startsWith('CASH')) {
    if (total > mostCash) refuse(409, 'CASH_NOT_AVAILABLE', 'الدفع النقدي غير متاح لهذا المبلغ')
    return { paymentMethod, paymentOptionCode }
  }
  if (paymentMethod === 'BRN_WALLET') {
    if (walletOf(world, quote.personId) < total) refuse(409, 'WALLET_TOO_LOW', 'رصيد المحفظة لا يكفي')
    return { paymentMethod, paymentOptionCode }
  }
  // Account 7 is chosen with the option MERCHANT_ACCOUNT_7. A transfer sent without an option code
  // falls back to the method's own name, which matches no account and is refused.
  const account = paymentAccounts(world).find(
    one => one.purpose === 'ORDERS' && `MERCHANT_ACCOUNT_${one.id}` === paymentOptionCode,
  )
  // One store's account takes no money for another's parts.
  if (!account || quote.merchants.some(one => one.organization.id !== account.organizationId))
    refuse(422, 'PAYMENT_OPTION_INVALID', 'اختر طريقة دفع متاحة')
  return { paymentMethod, paymentOptionCode, accountId: account.id }
}

addControls({
  /** { expireQuotes: {} }: no quote that was given until now can become an order. */
  expireQuotes,
})
