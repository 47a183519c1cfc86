import type { Context, Hono } from 'hono'
import { coupons, isRunning } from '../../../records/coupons'
import { discountOf, linesOf, problemWith, type QuotedMerchant, usableCoupon } from '../../../records/orders/quote'
import { type Listing, listings, partsOf } from '../../../seed/catalog/products'
import { type CartLine, cartOf, priceNow } from '../../../seed/customers/carts'
import { readBody, refuse, reply, textOf } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import { days, fromNow, nextId, type World } from '../../../server/world'
import { isOnSale, listingCard } from '../../../views/listing'

export function cartRoutes(app: Hono, world: World) {
  function own(c: Context) {
    const { person } = signedIn(world, c)
    return { person, cart: cartOf(world, person.id) }
  }

  app.get('/cart', c => reply(c, cartView(world, own(c).person.id)))

  app.post('/cart/items', async c => {
    const { person } = own(c)
    const sent = await readBody(c, { listingId: 'اختر القطعة' })
    const quantity = addToCart(world, person.id, Number(sent.listingId), Number(sent.quantity ?? 1))
    return reply(c, { listingId: Number(sent.listingId), quantity }, 201)
  })

  app.patch('/cart/items/:id', async c => {
    const { cart } = own(c)
    const quantity = Number((await readBody(c)).quantity)
    const line = cart.lines.find(one => String(one.id) === c.req.param('id'))
    if (!line) refuse(404, 'CART_ITEM_NOT_FOUND', 'القطعة لم تعد في سلتك')
    if (quantity === 0) cart.lines = cart.lines.filter(one => one !== line)
    else {
      checkQuantity(listingOnSale(world, line.listingId), quantity)
      line.quantity = quantity
    }
    cart.version += 1
    return reply(c, {})
  })

  app.delete('/cart/items/:id', c => {
    const { cart } = own(c)
    cart.lines = cart.lines.filter(one => String(one.id) !== c.req.param('id'))
    cart.version += 1
    return reply(c, {})
  })

  app.delete('/cart', c => {
    const { cart } = own(c)
    cart.lines = []
    cart.version += 1
    return reply(c, {})
  })

  app.get('/loyalty/coupons', c => {
    const { person } = own(c)
    const merchants = merchantsOf(world, person.id)
    const views = coupons(world)
      .filter(one => isRunning(world, one))
      .map(coupon => {
        const problem = problemWith(world, person.id, coupon, merchants)
        return {
          publicId: coupon.publicId,
          code: coupon.code,
          title: coupon.title,
          description: coupon.description,
          discountType: coupon.discountType,
          discountValue: coupon.discountValue,
          estimatedDiscount: problem ? 0 : discountOf(coupon, merchants),
          minimumOrderAmount: coupon.minimumOrderAmount,
          isActive: true,
          isApplicable: !problem,
          statusLabel: problem ? 'غير متاح لهذه السلة' : 'متاح',
          validityMessage: problem?.message ?? (coupon.expiresAt ? `حتى ${coupon.expiresAt.slice(0, 10)}` : ''),
          expiresAt: coupon.expiresAt,
        }
      })
    const usable = views.filter(one => one.isApplicable)
    const stats = {
      available: usable.length,
      expiringSoon: usable.filter(one => one.expiresAt && one.expiresAt < fromNow(world, days(7))).length,
      bestSavings: Math.max(0, ...usable.map(one => one.estimatedDiscount)),
    }
    return reply(c, { coupons: views, stats, currency: 'YER' })
  })

  app.post('/loyalty/coupons/validate', async c => {
    const { person } = own(c)
    const merchants = merchantsOf(world, person.id)
    const code = textOf((await readBody(c)).couponCode)
    const coupon = usableCoupon(world, person.id, code, merchants)
    const subtotal = merchants.reduce((sum, one) => sum + one.subtotal, 0)
    const discount = discountOf(coupon, merchants)
    const message = 'الكوبون صالح لسلتك'
    return reply(c, {
      valid: true,
      code: coupon.code,
      message,
      subtotal,
      discount,
      total: subtotal - discount,
      currency: 'YER',
    })
  })
}

function listingOnSale(world: World, listingId: number) {
  const listing = listings(world).find(one => one.id === listingId)
  return listing && isOnSale(world, listing) ? listing : refuse(404, 'LISTING_NOT_FOUND', 'هذا العرض لم يعد متاحًا')
}

function checkQuantity({ minOrderQuantity, availableQuantity }: Listing, quantity: number) {
  if (!Number.isInteger(quantity) || quantity < minOrderQuantity)
    refuse(422, 'BELOW_MINIMUM', `الحد الأدنى للطلب هو ${minOrderQuantity}`)
  if (quantity > availableQuantity) refuse(409, 'OUT_OF_STOCK', `المتاح حاليًا ${availableQuantity} فقط`)
}

/** On top of what is there of the listing; gives how many there are now. */
export function addToCart(world: World, personId: string, listingId: number, quantity: number) {
  const cart = cartOf(world, personId)
  const listing = listingOnSale(world, listingId)
  const line = cart.lines.find(one => one.listingId === listingId)
  const wanted = quantity + (line?.quantity ?? 0)
  checkQuantity(listing, wanted)
  if (line) line.quantity = wanted
  else cart.lines.push({ id: nextId(world), listingId, quantity, price: priceNow(listing) })
  cart.version += 1
  return wanted
}

function cartView(world: World, personId: string) {
  const { lines, version } = cartOf(world, personId)
  const items = lines.map(line => lineView(world, line))
  return {
    items,
    subtotal: items.reduce((sum, one) => sum + one.unitPrice * one.quantity, 0),
    discount: 0,
    deliveryFee: 0,
    currency: 'YER',
    couponCode: null,
    couponMessage: null,
    version,
  }
}

function lineView(world: World, { id, listingId, quantity, price }: CartLine) {
  const listing = listings(world).find(one => one.id === listingId)
  if (!listing) throw new Error(`No listing ${listingId}`)
  const { product, organization, branch } = partsOf(world, listing)
  // Nothing can be had of an offer that was taken off, or of a suspended store.
  const availableQuantity = isOnSale(world, listing) ? listing.availableQuantity : 0
  const card = { ...listingCard(world, listing), availableQuantity }
  return {
    id,
    listingId,
    quantity,
    unitPrice: priceNow(listing),
    priceChanged: priceNow(listing) !== price,
    stockChanged: quantity > availableQuantity,
    listing: {
      ...card,
      reservedQuantity: 0,
      branchId: branch.id,
      city: { nameAr: card.cityName },
      product: { id: product.id, nameAr: product.nameAr, media: product.media.map(url => ({ url })) },
      organization: { id: organization.id, organizationType: organization.type, nameAr: organization.name },
      branch: {
        id: branch.id,
        nameAr: branch.name,
        supportsPickup: branch.supportsPickup,
        supportsDelivery: branch.supportsDelivery,
      },
    },
  }
}

/** The cart as coupons look at it: what is bought of whom. */
function merchantsOf(world: World, personId: string): QuotedMerchant[] {
  return linesOf(world, personId).map(line => ({
    ...partsOf(world, line.listing),
    fulfillmentMethod: 'PICKUP',
    lines: [line],
    subtotal: priceNow(line.listing) * line.quantity,
    discount: 0,
    deliveryFee: 0,
    distanceMeters: null,
  }))
}
