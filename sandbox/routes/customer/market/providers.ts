/*
 * Two public read routes: a provider's profile page, and the reviews of a provider or a product.
 * Neither asks for a signed-in person. Both turn the id in the path into a record of the given
 * world, and openOrganization stands before provider data, so an unapproved provider looks the
 * same as one that doesn't exist. Reviews are gathered by reviewsOf and shaped for the reply by
 * publicReview.
 */
import type { Hono } from 'hono'
import { headOfficeOf } from '../../../records/organizations/branches'
import { products } from '../../../seed/catalog/products'
import { type Review, reviewsOf } from '../../../seed/messages/reviews'
import { placeNames } from '../../../seed/places'
import { findOrganization } from '../../../seed/providers/organizations'
import { refuse, reply } from '../../../server/reply'
import type { World } from '../../../server/world'
import { publicReview } from '../../../views/review'

const reviewed: Record<string, Review['kind']> = { merchants: 'MERCHANT', workshops: 'WORKSHOP', products: 'PRODUCT' }

/**
 * Indexed by dayOfWeek, so the order matters: 0 is Sunday and 6 is Saturday.
 */
const weekDays = ['الأحد', 'الاثنين', 'الثلاثاء', 'الأربعاء', 'الخميس', 'الجمعة', 'السبت']

export function providerRoutes(app: Hono, world: World) {
  app.get('/marketplace/providers/:id/profile', c => {
    const organization = openOrganization(world, c.req.param('id'))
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
      businessHours: headOfficeOf(organization)?.hours.map(({ dayOfWeek, isClosed, openTime, closeTime }) => ({
        dayName: weekDays[dayOfWeek],
        isClosed,
        opensAt: openTime,
        closesAt: closeTime,
      })),
      merchantProfile: type === 'MERCHANT' ? { averagePreparationMinutes: preparationMinutes } : null,
      workshopProfile: type === 'WORKSHOP' ? { capacityPerDay, ...organization.workshopProfile } : null,
    })
  })

  app.get('/reviews/:whose{merchants|workshops|products}/:id', c => {
    // The route pattern admits only the three keys of the table, so the fallback mainly settles
    // the type.
    const kind = reviewed[c.req.param('whose')] ?? 'PRODUCT'
    const id = c.req.param('id')
    // An unknown provider is refused with 404, but an unknown product goes on with id 0 instead.
    const subject = kind === 'PRODUCT' ? products(world).get(Number(id)) : openOrganization(world, id)
    const { own, rating, count } = reviewsOf(world, kind, subject?.id ?? 0)
    // Pairs of stars and count, which become an object: ratings 5, 5 and 3 give 2 under 5, 1 under
    // 3 and 0 elsewhere.
    const distribution = [5, 4, 3, 2, 1].map(stars => [stars, own.filter(one => one.rating === stars).length])
    return reply(c, {
      reviews: own.map(review => publicReview(world, review)),
      summary: { average: rating, total: count, distribution: Object.fromEntries(distribution) },
    })
  })
}

function openOrganization(world: World, id: string) {
  const organization = findOrganization(world, id)
  // A missing organization yields undefined here, which also differs from APPROVED.
  if (organization?.status !== 'APPROVED') refuse(404, 'PROVIDER_NOT_FOUND', 'المزود غير موجود')
  return organization
}
