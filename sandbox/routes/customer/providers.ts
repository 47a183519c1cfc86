/*
 * Answers two public questions about the marketplace: who a provider is, and what customers said
 * about a provider or a product. Requests need no signed-in person. Organizations are reached
 * through openOrganization, which lets only approved ones through, and reviews through reviewsOf,
 * which also supplies the average and the count.
 */
import type { Hono } from 'hono'
import { findOrganization } from '../../seed/organizations'
import { placeNames } from '../../seed/places'
import { products } from '../../seed/products'
import { type Review, reviewsOf } from '../../seed/reviews'
import { refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'

const reviewed: Record<string, Review['kind']> = { merchants: 'MERCHANT', workshops: 'WORKSHOP', products: 'PRODUCT' }

export function providerRoutes(app: Hono, world: World) {
  app.get('/marketplace/providers/:id/profile', c => {
    const organization = openOrganization(world, c.req.param('id'))
    // Exactly one of the two profiles at the end can be filled, by type, and the other is null.
    // For a workshop, emergency service follows from capacity: 10 a day gives false, 11 gives
    // true.
    const { type, capacityPerDay, preparationMinutes } = organization
    return reply(c, {
      organization: {
        publicId: organization.publicId,
        internalId: organization.id,
        displayName: organization.name,
        organizationType: type,
        primaryPhone: organization.phone,
      },
      branches: organization.branches.map(branch => ({
        ...placeNames(world, branch),
        phone: branch.phone,
        supportsPickup: branch.supportsPickup,
        supportsDelivery: branch.supportsDelivery,
        supportsInstallation: branch.supportsInstallation,
      })),
      businessHours: organization.businessHours.map(({ dayName, isClosed, openTime, closeTime }) => ({
        dayName,
        isClosed,
        opensAt: openTime,
        closesAt: closeTime,
      })),
      merchantProfile: type === 'MERCHANT' ? { averagePreparationMinutes: preparationMinutes } : null,
      workshopProfile:
        type === 'WORKSHOP'
          ? { capacityPerDay, acceptsInstallation: true, supportsEmergencyService: capacityPerDay > 10 }
          : null,
    })
  })

  app.get('/reviews/:whose{merchants|workshops|products}/:id', c => {
    // Only the three words in the route pattern get this far, and each has an entry in the table.
    const kind = reviewed[c.req.param('whose')] ?? 'PRODUCT'
    const id = c.req.param('id')
    // A product id that isn't found doesn't refuse the request; the search goes on with id 0. A
    // provider that isn't found does.
    const subject = kind === 'PRODUCT' ? products(world).get(Number(id)) : openOrganization(world, id)
    const { own, rating, count } = reviewsOf(world, kind, subject?.id ?? 0)
    // Lists all five levels, so a level nobody chose appears with 0 and isn't left out.
    const distribution = [5, 4, 3, 2, 1].map(stars => [stars, own.filter(one => one.rating === stars).length])
    // Drops kind and targetId, which the caller named in the path. The other fields pass through
    // as they are, so a field added to Review would show up in this reply.
    return reply(c, {
      reviews: own.map(({ kind: _kind, targetId: _target, ...review }) => review),
      summary: { average: rating, total: count, distribution: Object.fromEntries(distribution) },
    })
  })
}

function openOrganization(world: World, id: string) {
  const organization = findOrganization(world, id)
  // A missing organization fails this test as well, so both cases share one 404.
  if (organization?.status !== 'APPROVED') refuse(404, 'PROVIDER_NOT_FOUND', 'المزود غير موجود')
  return organization
}
