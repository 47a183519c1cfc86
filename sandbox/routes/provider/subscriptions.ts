/*
 * Serves an organization's subscription: its present state, its history, the plans on offer, the
 * accounts to pay into, and the requests that start or upgrade a plan. A request moves through a
 * fixed order: find the organization, check plan, price and account, store the transfer proof,
 * then record a row that points to the stored file. A refusal at one of these checks ends the
 * request before anything is written. The last route lists the payment proofs sent for the
 * organization's own orders.
 */
import type { Hono } from 'hono'
import { proofs } from '../../records/orders/orders'
import { accountsOf } from '../../records/organizations/bank-accounts'
import { isRunning, requestSubscription, subscriptionsOf } from '../../records/organizations/subscriptions'
import { storeFile } from '../../seed/files'
import { type Plan, plans } from '../../seed/providers/subscriptions'
import { inNamedOrOwn } from '../../server/access'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import type { World } from '../../server/world'
import { planView, subscriptionState, subscriptionView } from '../../views/subscription'
import { accountView } from '../../views/trade/payment-account'
import { decodeFile } from '../shared/files'

const accountRights = ['manage_bank_accounts', 'merchant.finance.manage']

export function subscriptionRoutes(app: Hono, world: World) {
  app.get('/merchant/subscription', c => {
    const { organization } = inNamedOrOwn(world, c, c.req.query('organizationId'))
    return reply(c, subscriptionState(world, organization))
  })

  app.get('/merchant/subscription/history', c => {
    const { organization } = inNamedOrOwn(world, c, c.req.query('organizationId'))
    return reply(
      c,
      subscriptionsOf(world, organization).map(row => subscriptionView(world, organization, row)),
    )
  })

  app.get('/subscriptions/plans', c => {
    const { targetType, billingPeriod } = c.req.query()
    // A filter that was not sent lets its plans through. With targetType=WORKSHOP the list holds
    // active plans for WORKSHOP and those for BOTH; billingPeriod has no such shared value and
    // must match exactly.
    const wanted = (plan: Plan) =>
      plan.status === 'ACTIVE' &&
      (!targetType || isFor(plan, targetType)) &&
      (!billingPeriod || plan.billing_period === billingPeriod)
    return reply(c, plans(world).filter(wanted).map(planView))
  })

  app.get('/subscriptions/platform-accounts', c => {
    signedIn(world, c)
    return reply(
      c,
      accountsOf(world, null, 'SUBSCRIPTIONS')
        .filter(one => one.isActive)
        .map(accountView),
    )
  })

  // Both paths share one handler. The request type decides whether a running subscription blocks
  // the request, and it is passed on to be recorded.
  for (const [path, requestType] of [
    ['/subscriptions/apply', 'NEW'],
    ['/merchant/subscription/upgrade', 'UPGRADE'],
  ] as const) {
    app.post(path, async c => {
      const { person } = signedIn(world, c)
      const sent = await readBody(c, {
        planId: 'اختر الباقة',
        paymentAccountId: 'اختر حساب الدفع',
        proofFileContentBase64: 'أرفق سند التحويل',
      })
      const { organization } = inNamedOrOwn(world, c, sent.organizationId, 'merchant.settings.manage')
      // An upgrade skips this check, because it is asked for while a subscription may still be
      // running.
      if (requestType === 'NEW' && subscriptionsOf(world, organization).some(row => isRunning(world, row)))
        refuse(409, 'ALREADY_SUBSCRIBED', 'اشتراكك فعال. لا تحوّل المبلغ مرة أخرى.')
      const plan = plans(world).find(one => one.id === sent.planId && isFor(one, organization.type))
      if (!plan) refuse(422, 'PLAN_NOT_FOUND', 'الباقة غير متاحة لهذه المنشأة')
      // The app sends back the price it showed. If it showed 10000 and the plan now costs 12000,
      // the request stops here. A missing amount becomes NaN, which equals no price, so it is
      // refused too.
      if (Number(sent.amount) !== plan.price_amount) refuse(409, 'PRICE_CHANGED', 'تغير سعر الباقة. حدّث الصفحة.')
      if (!accountsOf(world, null, 'SUBSCRIPTIONS').some(one => String(one.id) === sent.paymentAccountId))
        refuse(422, 'ACCOUNT_NOT_FOUND', 'حساب الدفع غير متاح')

      // Stored after the checks, so that a refused request leaves no file behind, and before the
      // request, which needs the proof's id. decodeFile runs while the arguments are built, so a
      // bad file is refused before storeFile starts.
      const proof = storeFile(world, {
        ownerId: person.id,
        organizationId: String(organization.id),
        purpose: 'SUBSCRIPTION_PROOF',
        fileName: textOf(sent.proofFileName) || 'receipt',
        mimeType: textOf(sent.proofMimeType) || 'application/octet-stream',
        bytes: decodeFile(sent.proofFileContentBase64),
      })
      const row = requestSubscription(world, organization, plan, requestType, {
        senderName: textOf(sent.senderName),
        senderPhone: textOf(sent.senderPhone),
        proofReference: textOf(sent.proofReference),
        proofFileId: proof.id,
      })
      return reply(c, subscriptionView(world, organization, row), 201)
    })
  }

  app.get('/merchant/payments/proofs', c => {
    const { organization } = inNamedOrOwn(world, c, '', ...accountRights)
    const status = c.req.query('status')
    const own = proofs(world).filter(one => one.order.organizationId === organization.id)
    // Without a status the whole list is returned. The nested order is replaced by its id.
    return reply(
      c,
      own
        .filter(one => !status || one.status === status)
        .map(({ order, ...proof }) => ({ ...proof, orderId: order.id })),
    )
  })
}

/**
 * A plan for BOTH suits whichever type is asked for. The handlers run after the module has loaded,
 * so they can use this constant although it stands below them.
 */
const isFor = (plan: Plan, type: string) => [type, 'BOTH'].includes(plan.target_type)
