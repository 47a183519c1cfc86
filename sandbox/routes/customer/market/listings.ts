import type { Hono } from 'hono'
import { type Listing, listings, partsOf } from '../../../seed/catalog/products'
import { ratingOf, reviewsOf } from '../../../seed/messages/reviews'
import { placeNames } from '../../../seed/places'
import { invalid, numberIn, paged, readBody, refuse, reply } from '../../../server/reply'
import { nextId, type World } from '../../../server/world'
import { facetsOf } from '../../../views/facets'
import { type CustomerContext, contextOf, fitVerdict, isOnSale, listingCard, priceOf } from '../../../views/listing'
import { searchListings } from './listing-search'

export function listingRoutes(app: Hono, world: World) {
  app.get('/listings', c => {
    const context = contextOf(c)
    const found = searchListings(world, c.req.query(), context)
    const { items, meta } = paged(c, found)
    const facets = c.req.query('includeFacets') === 'true' ? facetsOf(world, found) : undefined
    return c.json({ items: items.map(listing => listingCard(world, listing, context)), meta, facets })
  })

  app.get('/listings/:id{[0-9]+}', c => {
    const listing = findListing(world, c.req.param('id'))
    return reply(c, listingDetail(world, listing, contextOf(c), numberIn(c, 'reviewsLimit') ?? 8))
  })

  app.get('/listings/compare/:id{[0-9]+}', c => {
    const context = contextOf(c)
    const { productId } = findListing(world, c.req.param('id'))
    const offers = listings(world).filter(one => one.productId === productId && isOnSale(world, one))
    const cheapestFirst = offers.sort((one, other) => priceOf(one) - priceOf(other))
    const { items } = paged(c, cheapestFirst, 16)
    return reply(c, { items: items.map(listing => listingCard(world, listing, context)) })
  })

  app.post('/listings/:id{[0-9]+}/share', c => {
    const listing = findListing(world, c.req.param('id'))
    const { organization } = partsOf(world, listing)
    const link = `${new URL(c.req.url).origin}/marketplace/listing/${listing.id}`
    const shareText = [listing.title, `السعر: ${priceOf(listing)} ر.ي`, `المزود: ${organization.name}`, link].join('\n')
    return reply(c, { shareText })
  })

  app.post('/listings/:id{[0-9]+}/reports', async c => {
    const { id } = findListing(world, c.req.param('id'))
    const { reason } = await readBody(c, { reason: 'اختر سبب البلاغ' })
    if (!reportReasons.includes(reason)) invalid('سبب البلاغ غير معروف')
    return reply(c, { id: nextId(world), listingId: id, reason, status: 'RECEIVED' }, 201)
  })
}

const reportReasons = [
  'COUNTERFEIT',
  'WRONG_INFORMATION',
  'PROHIBITED_PRODUCT',
  'MISLEADING_PRICE',
  'DUPLICATE',
  'OTHER',
]

/** The offer with this number, while customers may see it. */
export function findListing(world: World, id: string | undefined) {
  const listing = listings(world).find(one => String(one.id) === id)
  if (!listing || !isOnSale(world, listing)) refuse(404, 'LISTING_NOT_FOUND', 'هذا العرض لم يعد متاحًا')
  return listing
}

function listingDetail(world: World, listing: Listing, context: CustomerContext, reviewsLimit: number) {
  const { product, organization, branch } = partsOf(world, listing)
  const card = listingCard(world, listing, context)
  const onProduct = reviewsOf(world, 'PRODUCT', product.id)
  const onProvider = reviewsOf(world, organization.type === 'WORKSHOP' ? 'WORKSHOP' : 'MERCHANT', organization.id)
  const others = listings(world).filter(one => isOnSale(world, one) && one.availableQuantity > 0 && one !== listing)
  const offers = [listing, ...others.filter(one => one.productId === product.id)]
  const alike = others.filter(
    one => one.productId !== product.id && partsOf(world, one).product.categoryId === product.categoryId,
  )
  const atOwnBranches = offers.filter(one => one.organizationId === organization.id)
  return {
    ...card,
    description: listing.description,
    imageUrls: product.media,
    partNumbers: [product.oemNumber, product.sku],
    product: {
      id: product.id,
      nameAr: product.nameAr,
      media: product.media.map((url, index) => ({ url, sortOrder: index + 1, isPrimary: index === 0 })),
      compatibilities: product.compatibilities,
    },
    organization: {
      id: organization.id,
      publicId: organization.publicId,
      nameAr: organization.name,
      organizationType: organization.type,
    },
    branch: {
      id: branch.id,
      nameAr: branch.name,
      supportsPickup: branch.supportsPickup,
      supportsDelivery: branch.supportsDelivery,
      supportsInstallation: branch.supportsInstallation,
      city: { nameAr: card.cityName },
    },
    compatibilityResult: fitVerdict(product, context.car),
    provider: { isVerified: card.providerVerified },
    policy: { returnWindowDays: organization.returnWindowDays, returnable: organization.returnWindowDays > 0 },
    deliveryInfo: {
      branchName: branch.name,
      address: branch.addressLine,
      phone: branch.phone,
      preparationMinutes: organization.preparationMinutes,
    },
    stats: { rating: onProvider.rating, completedOrders: organization.completedOrders },
    specifications: product.specifications,
    costSummary: {
      itemSubtotal: priceOf(listing),
      deliveryFee: card.deliveryFee,
      deliveryFeeKnown: card.deliveryFeeKnown,
      currency: 'YER',
      notice: card.deliveryFeeKnown ? 'قد تتغير رسوم التوصيل حسب العنوان.' : 'الاستلام من الفرع فقط.',
    },
    reviewSummary: {
      product: { rating: onProduct.rating, count: onProduct.count },
      provider: { rating: onProvider.rating, count: onProvider.count },
      combined: ratingOf([...onProduct.own, ...onProvider.own]),
    },
    reviews: onProduct.own.slice(0, reviewsLimit),
    offers: offers.map(one => listingCard(world, one, context)),
    branchAvailability: atOwnBranches.map(one => {
      const { branch: other } = partsOf(world, one)
      const { cityName, districtName } = placeNames(world, other)
      return {
        listingId: one.id,
        branchName: other.name,
        cityName,
        districtName,
        availableQuantity: one.availableQuantity,
        supportsPickup: other.supportsPickup,
        supportsDelivery: other.supportsDelivery,
        supportsInstallation: other.supportsInstallation,
      }
    }),
    similarListings: alike.slice(0, 8).map(one => listingCard(world, one, context)),
  }
}
