import type { Hono } from 'hono'
import { listings } from '../../../seed/catalog/products'
import { type AlertWishes, favoritesOf, usualWishes } from '../../../seed/customers/favorites'
import { placeNames } from '../../../seed/places'
import { findOrganization, type Organization } from '../../../seed/providers/organizations'
import { invalid, readBody, refuse, reply } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import type { World } from '../../../server/world'
import { isOnSale, listingCard, priceOf } from '../../../views/listing'
import { findListing } from './listings'

export function favoriteRoutes(app: Hono, world: World) {
  app.get('/me/favorites', c => {
    const own = favoritesOf(world, signedIn(world, c).person.id)
    const saved = listings(world).filter(one => own.listings.has(one.id) && isOnSale(world, one))
    const providers = [...own.providers].map(id => findOrganization(world, id)).filter(one => one !== undefined)
    return reply(c, {
      listings: saved.map(one => listingCard(world, one)),
      providers: providers.map(one => followedView(world, one)),
      alerts: saved.flatMap(one => {
        const price = priceOf(one)
        if (!one.salePrice || !own.listings.get(one.id)?.notifyPriceDrop) return []
        const message = `${one.title}: صار السعر ${price} ريال بدلًا من ${one.unitPrice}.`
        return [{ id: `price-${one.id}`, type: 'PRICE_DROP', title: 'انخفض السعر', message, listingId: one.id }]
      }),
      preferences: Object.fromEntries(own.listings),
      stats: { listings: saved.length, providers: providers.length },
    })
  })

  app.get('/me/favorites/listings/:id/status', c => {
    const own = favoritesOf(world, signedIn(world, c).person.id)
    return reply(c, { isFavorite: own.listings.has(Number(c.req.param('id'))) })
  })

  app.post('/me/favorites/listings/:id', c => {
    const own = favoritesOf(world, signedIn(world, c).person.id)
    const { id } = findListing(world, c.req.param('id'))
    if (!own.listings.has(id)) own.listings.set(id, usualWishes)
    return reply(c, { isFavorite: true }, 201)
  })

  app.delete('/me/favorites/listings/:id', c => {
    const own = favoritesOf(world, signedIn(world, c).person.id)
    if (!own.listings.delete(Number(c.req.param('id')))) refuse(404, 'FAVORITE_NOT_FOUND', 'القطعة ليست في المفضلة')
    return reply(c, { isFavorite: false })
  })

  app.patch('/me/favorites/listings/:id/preferences', async c => {
    const own = favoritesOf(world, signedIn(world, c).person.id)
    const id = Number(c.req.param('id'))
    if (!own.listings.has(id)) refuse(404, 'FAVORITE_NOT_FOUND', 'القطعة ليست في المفضلة')
    const { notifyPriceDrop, notifyBackInStock, targetPrice } = await readBody(c)
    if (targetPrice !== null && !(Number(targetPrice) > 0)) invalid('السعر المستهدف غير صحيح')
    const wishes = { notifyPriceDrop, notifyBackInStock, targetPrice } as AlertWishes
    own.listings.set(id, wishes)
    return reply(c, wishes)
  })

  app.get('/me/followed-providers/:id/status', c => {
    const own = favoritesOf(world, signedIn(world, c).person.id)
    return reply(c, { isFollowed: own.providers.has(findOrganization(world, c.req.param('id'))?.id ?? 0) })
  })

  app.post('/me/followed-providers/:id', c => {
    const own = favoritesOf(world, signedIn(world, c).person.id)
    const organization = findOrganization(world, c.req.param('id'))
    if (organization?.status !== 'APPROVED') refuse(404, 'PROVIDER_NOT_FOUND', 'المزود غير موجود')
    own.providers.add(organization.id)
    return reply(c, { isFollowed: true }, 201)
  })

  app.delete('/me/followed-providers/:id', c => {
    const own = favoritesOf(world, signedIn(world, c).person.id)
    const organization = findOrganization(world, c.req.param('id'))
    if (!own.providers.delete(organization?.id ?? 0)) refuse(404, 'NOT_FOLLOWED', 'أنت لا تتابع هذا المزود')
    return reply(c, { isFollowed: false })
  })
}

function followedView(world: World, organization: Organization) {
  const [branch] = organization.branches
  const offers = listings(world).filter(one => one.organizationId === organization.id && isOnSale(world, one))
  return {
    organization: {
      publicId: organization.publicId,
      displayName: organization.name,
      organizationType: organization.type,
      isVerified: organization.status === 'APPROVED',
    },
    cityName: branch && placeNames(world, branch).cityName,
    supportsDelivery: branch?.supportsDelivery,
    supportsInstallation: branch?.supportsInstallation,
    activeListings: offers.length,
    followersCount: Math.round(organization.completedOrders / 4),
  }
}
