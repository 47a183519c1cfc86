import type { Hono } from 'hono'
import { reply } from '../../server/reply'
import { requireMember, signedIn } from '../../server/sessions'
import type { World } from '../../server/world'
import { organizationView } from '../../views/organization'
import { subscriptionState } from '../../views/subscription'

export function organizationRoutes(app: Hono, world: World) {
  app.get('/organizations/:id{(org-)?[0-9]+}', c => {
    const organization = requireMember(world, signedIn(world, c).person, c.req.param('id'))
    const { subscription, entitlements } = subscriptionState(world, organization)
    return reply(c, {
      ...organizationView(world, organization),
      latest_verification: {
        status: organization.verificationStatus,
        subscription_request: subscription?.initial_signup ? subscription : null,
      },
      active_subscription: subscription?.status === 'ACTIVE' ? subscription : null,
      entitlements,
    })
  })
}
