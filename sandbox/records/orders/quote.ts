/*
 * Prices a person's cart, seller by seller, and keeps the result under a token for checkout.
 * makeQuote reads the cart and the address, has quoteMerchant settle branch, delivery and fee for
 * each seller, and only then applies a coupon, since the discount depends on those subtotals and
 * fees. A refusal anywhere on the way leaves no quote stored. The coupon functions work on the
 * quoted merchants alone and can be used without making a quote.
 */
import { type Listing, listings, partsOf } from '../../seed/catalog/products'
import { cartOf, priceNow } from '../../seed/customers/carts'
import type { Person } from '../../seed/people'
import { kilometres } from '../../seed/places'
import type { Branch, Organization } from '../../seed/providers/organizations'
import { isRecord, refuse, textOf } from '../../server/reply'
import { minutes, nextId, perWorld, type World } from '../../server/world'
import { isOnSale } from '../../views/listing'
import { type Coupon, coupons, hasExpired, isRunning, isUsedUp } from '../coupons'
import { feeFor, feePolicyOf } from '../delivery/fee-policy'
import { deliveryFeeIn } from '../places'
import type { OrderAddress } from './order'
import { namedAddress, orderAddress } from './order-address'

export interface QuotedMerchant {
  organization: Organization
  branch: Branch
  fulfillmentMethod: 'DELIVERY' | 'PICKUP'
  lines: { listing: Listing; quantity: number; quotedPrice: number }[]
  subtotal: number
  discount: number
  deliveryFee: number
  /** Missing where a carrier takes it to another town. */
  distanceMeters: number | null
}

/** A price the market stands by for ten minutes, for the cart as it was. */
export interface Quote {
  token: string
  personId: string
  cartVersion: number
  expiresAt: number
  address: OrderAddress | null
  coupon: Coupon | null
  merchants: QuotedMerchant[]
  changes: { type: string; title: string; message: string }[]
  /** The orders that were made of it. */
  orderIds: number[]
}

const quotes = perWorld(() => new Map<string, Quote>())
export const quoteWithToken = (world: World, token: string) => quotes(world).get(token)

const sum = (numbers: number[]) => numbers.reduce((all, one) => all + one, 0)
/**
 * Charged where distanceMeters is null, in place of a fee by distance.
 */
const feeBetweenTowns = 5000

export function makeQuote(world: World, person: Person, sent: Record<string, unknown>): Quote {
  const cart = cartOf(world, person.id)
  const saved = namedAddress(world, person.id, sent)
  const zone = deliveryFeeIn(world, saved?.cityId, saved?.districtId)
  const place = { address: orderAddress(world, saved), leastFee: zone?.deliveryFee ?? null }
  const lines = linesOf(world, person.id)
  // One entry per seller, in the order in which the cart first names them.
  const sellers = [...new Set(lines.map(one => one.listing.organizationId))]
  const merchants = sellers.map(id =>
    quoteMerchant(
      world,
      lines.filter(one => one.listing.organizationId === id),
      place,
      sent,
    ),
  )
  // A blank code means no coupon, but one that cannot be used refuses the whole quote.
  const coupon = textOf(sent.couponCode) ? usableCoupon(world, person.id, textOf(sent.couponCode), merchants) : null
  if (coupon) shareDiscount(coupon, merchants)
  const quote: Quote = {
    token: `chk-${nextId(world)}`,
    personId: person.id,
    cartVersion: cart.version,
    expiresAt: world.now().getTime() + minutes(10),
    address: place.address,
    coupon,
    merchants,
    changes: changesIn(world, person.id),
    orderIds: [],
  }
  quotes(world).set(quote.token, quote)
  return quote
}

/** Lets every quote that is out there run out. */
export function expireQuotes(world: World) {
  // Quotes stay in the map and can still be found by token; only their time is moved to now.
  for (const quote of quotes(world).values()) quote.expiresAt = world.now().getTime()
}

/**
 * Lines whose listing no longer exists drop out silently. The price is the one kept in the cart,
 * and quotedPrice is what the listing costs now; changesIn reports the difference.
 */
export function linesOf(world: World, personId: string) {
  return cartOf(world, personId).lines.flatMap(({ listingId, quantity, price }) => {
    const listing = listings(world).find(one => one.id === listingId)
    return listing ? [{ listing, quantity, price, quotedPrice: priceNow(listing) }] : []
  })
}

function changesIn(world: World, personId: string) {
  return linesOf(world, personId).flatMap(({ listing, quantity, price }) => {
    const { title, availableQuantity } = listing
    const now = priceNow(listing)
    // A listing that is off sale counts as having none left, whatever its stock. With 2 left and 3
    // in the cart, the customer is told that only 2 are available.
    const left = isOnSale(world, listing) ? availableQuantity : 0
    return [
      ...(now === price
        ? []
        : [{ type: 'PRICE_CHANGED', title, message: `${title}: تغير السعر من ${price} إلى ${now}` }]),
      ...(left >= quantity ? [] : [{ type: 'STOCK_CHANGED', title, message: `${title}: المتاح الآن ${left} فقط` }]),
    ]
  })
}

/** The branches that can fill an order: those that are not closed and have something in stock. */
export const servingBranches = (world: World, organization: Organization) =>
  organization.branches.filter(branch =>
    listings(world).some(one => one.branchId === branch.id && one.availableQuantity > 0 && isOnSale(world, one)),
  )

/** Refuses parts whose store went on vacation, or whose branch closed, after they were put into the cart. */
export function expectOpen(world: World, lines: QuotedMerchant['lines']) {
  // Stops at the first part that fails, so the customer hears of one problem at a time.
  for (const { listing } of lines) {
    const { organization, branch } = partsOf(world, listing)
    if (organization.isVacationMode)
      refuse(400, 'STORE_ON_VACATION', `${organization.name} في إجازة حاليًا. احذف قطعه من السلة لإتمام الطلب.`)
    if (branch.temporarilyClosed)
      refuse(400, 'BRANCH_CLOSED', `${branch.name} مغلق مؤقتًا. احذف «${listing.title}» من السلة لإتمام الطلب.`)
  }
}

function quoteMerchant(
  world: World,
  lines: QuotedMerchant['lines'],
  { address, leastFee }: { address: OrderAddress | null; leastFee: number | null },
  sent: Record<string, unknown>,
): QuotedMerchant {
  // The first line stands for the whole group, so the lines must not be empty and must belong to
  // one organization. Its listing's branch is the usual one.
  const [main] = lines
  if (!main) throw new Error('A merchant without parts')
  const { organization, branch: usual } = partsOf(world, main.listing)
  // This comes from the request, so anything that is not a list of records is ignored.
  const selections = Array.isArray(sent.providerSelections) ? sent.providerSelections.filter(isRecord) : []
  const selection = selections.find(one => textOf(one.organizationId) === String(organization.id))
  // The branch is looked up among this organization's own, so another store's id is refused. So is
  // a selection without a usable branch id.
  const chosen = selection ? organization.branches.find(one => one.id === Number(selection.branchId)) : usual
  if (!chosen) refuse(400, 'BRANCH_NOT_FOUND', 'الفرع المختار غير موجود')
  expectOpen(world, lines)
  // A branch that has closed since it was chosen gives way to the one that holds the parts.
  const branch = servingBranches(world, organization).includes(chosen) ? chosen : usual

  // The choice made for this seller outranks the one for the whole cart. Anything but DELIVERY, a
  // missing value included, ends as PICKUP.
  const wanted = textOf(selection?.fulfillmentMethod ?? sent.fulfillmentMethod).toUpperCase()
  // One part that cannot be delivered turns delivery off for everything from this seller.
  const canDeliver = branch.supportsDelivery && lines.every(one => one.listing.supportsDelivery)
  // Only a delivery asked of this seller in particular is refused. A wish for the whole cart falls
  // back to pickup below, so one store without delivery does not block the others.
  if (selection && wanted === 'DELIVERY' && !canDeliver)
    refuse(400, 'BRANCH_DELIVERY_NOT_SUPPORTED', 'هذا الفرع لا يدعم التوصيل')
  const delivers = wanted === 'DELIVERY' && canDeliver
  if (delivers && !address) refuse(400, 'DELIVERY_ADDRESS_REQUIRED', 'اختر عنوان التوصيل أولًا')
  if (delivers && leastFee === null) refuse(400, 'BRANCH_DELIVERY_NOT_SUPPORTED', 'التوصيل غير متاح إلى هذا العنوان')

  const away = delivers && address ? kilometres(branch, address) : 0
  // Rounded to the nearest 100 metres: 3.46 km becomes 3500. From 40 km on, and for pickup, it is
  // null.
  const distanceMeters = delivers && away < 40 ? Math.round(away * 10) * 100 : null
  // The store's own minimum fee comes first, even when it is 0; the address zone's fee stands in
  // only where none is set.
  const policy = feePolicyOf(world, organization.id)
  const fee =
    distanceMeters === null ? feeBetweenTowns : feeFor({ ...policy, minFee: policy.minFee ?? leastFee }, distanceMeters)
  return {
    organization,
    branch,
    fulfillmentMethod: delivers ? 'DELIVERY' : 'PICKUP',
    lines,
    subtotal: sum(lines.map(({ listing, quantity }) => priceNow(listing) * quantity)),
    discount: 0,
    deliveryFee: delivers ? fee : 0,
    distanceMeters,
  }
}

/** The coupon, or a refusal that says why this cart cannot have it. */
export function usableCoupon(world: World, personId: string, code: string, merchants: QuotedMerchant[]) {
  // The typed code is put in capitals before comparing, so a stored code has to be in capitals to
  // be found.
  const coupon = coupons(world).find(one => one.code === code.toUpperCase())
  if (!coupon) refuse(400, 'COUPON_INVALID', 'كود الكوبون غير صالح')
  const problem = problemWith(world, personId, coupon, merchants)
  if (problem) refuse(400, problem.code, problem.message)
  return coupon
}

/**
 * Returns the first problem met, or null when the coupon can be used. The order decides which
 * message is given: an expired coupon is called expired even if it is used up as well.
 */
export function problemWith(world: World, personId: string, coupon: Coupon, merchants: QuotedMerchant[]) {
  const problem = (code: string, message: string) => ({ code, message })
  if (hasExpired(world, coupon)) return problem('COUPON_EXPIRED', 'هذا الكوبون منتهي الصلاحية')
  if (!isRunning(world, coupon)) return problem('COUPON_INVALID', 'هذا الكوبون غير مفعّل حاليًا')
  if (isUsedUp(coupon, personId)) return problem('COUPON_USAGE_LIMIT', 'وصلت إلى حد استخدام هذا الكوبون')
  // Only sellers that the coupon is for count, both here and towards the minimum. With a coupon
  // for one store, 3000 from it and 9000 from another miss a minimum of 5000.
  const worth = sum(merchants.filter(one => isFor(coupon, one)).map(one => one.subtotal))
  if (!worth) return problem('COUPON_OTHER_STORE', 'هذا الكوبون لقطع متجر آخر ليست في سلتك')
  if (worth < coupon.minimumOrderAmount)
    return problem('COUPON_MIN_ORDER', `الحد الأدنى لهذا الكوبون ${coupon.minimumOrderAmount} ر.ي`)
  return null
}

/**
 * A coupon without an organization is good at every store.
 */
const isFor = (coupon: Coupon, { organization }: QuotedMerchant) =>
  coupon.organizationId === null || coupon.organizationId === organization.id

/** What a coupon takes off what it is for. */
export function discountOf(coupon: Coupon, merchants: QuotedMerchant[]) {
  const worth = sum(merchants.filter(one => isFor(coupon, one)).map(one => one.subtotal))
  if (coupon.discountType === 'FREE_DELIVERY') {
    // Free delivery takes off the fees of the sellers it is for, up to the coupon's cap. Pickups
    // add 0.
    const fees = sum(merchants.filter(one => isFor(coupon, one)).map(one => one.deliveryFee))
    return Math.min(fees, coupon.maxDiscountAmount ?? fees)
  }
  // The smallest of the three wins, so a discount never exceeds the goods. On goods worth 20000,
  // 15 percent gives 3000, and a cap of 2000 brings it to 2000. A fixed 5000 on goods worth 4000
  // gives 4000.
  return Math.min(
    worth,
    coupon.maxDiscountAmount ?? worth,
    coupon.discountType === 'PERCENT' ? Math.round((worth * coupon.discountValue) / 100) : coupon.discountValue,
  )
}

/** Every merchant bears a share by what is bought of them; the last one takes what rounding leaves. */
function shareDiscount(coupon: Coupon, merchants: QuotedMerchant[]) {
  const bearers = merchants.filter(one => isFor(coupon, one))
  // Cannot be 0 here, because usableCoupon has already refused a coupon with nothing to apply to;
  // the division below depends on that.
  const worth = sum(bearers.map(one => one.subtotal))
  const whole = discountOf(coupon, merchants)
  let left = whole
  // A discount of 100 over three equal subtotals gives 33, 33 and then the 34 that is left, so the
  // shares add up to the whole.
  for (const merchant of bearers) {
    const isLast = merchant === bearers.at(-1)
    merchant.discount = isLast ? left : Math.round((whole * merchant.subtotal) / worth)
    left -= merchant.discount
  }
}
