/*
 * Serves the organizations themselves: the caller's own list, founding a new one, changing its
 * profiles and the detailed page of one. The changing routes share asManager, which checks the
 * rights and yields the organization before the body is read. The detailed page joins the
 * organization with its latest verification and its subscription.
 */
import type { Context, Hono } from 'hono'
import {
  changeMerchantProfile,
  changeOrganization,
  changeWorkshopProfile,
  foundOrganization,
} from '../../records/organizations/profile'
import { latestVerification, verificationStatusOf } from '../../records/organizations/verifications'
import { membershipsOf } from '../../seed/providers/organizations'
import { inOrganization } from '../../server/access'
import { readBody, reply } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import type { World } from '../../server/world'
import { organizationDetailView, organizationView } from '../../views/organization'
import { subscriptionState } from '../../views/subscription'
import { verificationView } from '../../views/verification'

export function organizationRoutes(app: Hono, world: World) {
  const asManager = (c: Context) =>
    inOrganization(world, c, c.req.param('id'), 'merchant.settings.manage', 'workshop.profile.manage').organization

  app.get('/organizations/me', c => {
    // Goes by the signed-in person's memberships, so no organization id is needed and someone
    // without any gets an empty list.
    const own = membershipsOf(world, signedIn(world, c).person.id)
    return reply(
      c,
      own.map(({ organization, member }) => ({
        ...organizationView(world, organization),
        member_role: member.memberRole,
      })),
    )
  })

  app.post('/organizations', async c => {
    const { person } = signedIn(world, c)
    // Founding needs only a signed-in person, as there is no organization yet in which to hold a
    // right.
    return reply(c, organizationView(world, foundOrganization(world, person, await readBody(c))), 201)
  })

  app.patch('/organizations/:id', async c => {
    changeOrganization(asManager(c), await readBody(c))
    return reply(c, {})
  })

  app.post('/organizations/:id/merchant-profile', async c => {
    changeMerchantProfile(asManager(c), await readBody(c))
    return reply(c, {})
  })

  app.post('/organizations/:id/workshop-profile', async c => {
    changeWorkshopProfile(asManager(c), await readBody(c))
    return reply(c, {})
  })

  // The pattern accepts 42 and org-42 but not a word such as me, so this route cannot take over
  // /organizations/me.
  app.get('/organizations/:id{(org-)?[0-9]+}', c => {
    const { organization, branches } = inOrganization(world, c, c.req.param('id'))
    // There may be no request yet; spreading undefined below then adds no fields. The status is
    // written after the spread, so verificationStatusOf has the last word over the status in the
    // request's view.
    const request = latestVerification(world, organization)
    // One subscription can fill two fields of the reply: subscription_request if it came with the
    // initial signup, and active_subscription if its status is ACTIVE.
    const { subscription, entitlements } = subscriptionState(world, organization)
    return reply(c, {
      ...organizationDetailView(world, organization, branches),
      latest_verification: {
        ...(request && verificationView(world, request)),
        status: verificationStatusOf(world, organization),
        subscription_request: subscription?.initial_signup ? subscription : null,
      },
      active_subscription: subscription?.status === 'ACTIVE' ? subscription : null,
      entitlements,
    })
  })
}
