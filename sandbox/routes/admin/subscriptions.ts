/*
 * Runs the office side of subscriptions: the requests and their payment proofs, the plans, the
 * policy and the accounts that receive the payments. Reading needs the right to view the panel,
 * while deciding and changing need the finance right. Subscriptions point to their plan by its
 * code, so a plan's code and its subscriptions have to change together. Revenue figures come
 * partly from the views here and partly from the daily sums of the analytics routes.
 */
import type { Context, Hono } from 'hono'
import {
  accountAmong,
  accountFields,
  accountsOf,
  addAccount,
  changeAccount,
} from '../../records/organizations/bank-accounts'
import { decideSubscription, isRunning, statusOf } from '../../records/organizations/subscriptions'
import { dayOf } from '../../records/workshop/clock'
import { files } from '../../seed/files'
import { organizations } from '../../seed/providers/organizations'
import { planFeatures } from '../../seed/providers/plan-features'
import {
  type Plan,
  plans,
  type Subscription,
  subscriptionPolicy,
  subscriptions,
} from '../../seed/providers/subscriptions'
import { inOffice } from '../../server/access'
import { isRecord, numberIn, readBody, refuse, reply, textOf } from '../../server/reply'
import { days, fromNow, nextId, type World } from '../../server/world'
import { planView, subscriptionView } from '../../views/subscription'
import { accountView } from '../../views/trade/payment-account'
import { revenueByDay } from './analytics'

export function subscriptionAdminRoutes(app: Hono, world: World) {
  const office = (c: Context) => inOffice(world, c, 'view_admin_panel')
  const payer = (c: Context) => inOffice(world, c, 'manage_finance')

  // Returns a list of one or none, so that flatMap drops a subscription whose organisation cannot
  // be found.
  const viewOf = (row: Subscription) => {
    const organization = organizations(world).find(one => one.id === row.organizationId)
    return organization ? [subscriptionView(world, organization, row)] : []
  }

  const endingWithin = (count: number) =>
    subscriptions(world).filter(row => isRunning(world, row) && (row.endsAt ?? '') <= fromNow(world, days(count)))

  app.get('/admin/subscriptions', c => {
    office(c)
    const status = c.req.query('status')
    // Compares the status worked out for this moment, not the stored field.
    const wanted = subscriptions(world).filter(row => !status || statusOf(world, row) === status)
    return reply(c, wanted.flatMap(viewOf))
  })

  app.get('/admin/subscriptions/expiring', c => {
    office(c)
    return reply(c, endingWithin(numberIn(c, 'days') ?? 10).flatMap(viewOf))
  })

  app.get('/admin/subscriptions/overview', c => {
    office(c)
    const rows = subscriptions(world)
    const views = rows.flatMap(viewOf)
    const earned = (some: typeof views) => some.reduce((sum, one) => sum + (one.revenue_amount ?? 0), 0)
    const today = dayOf(world.now())
    // Days are matched by the start of their text: "2025-03" takes in "2025-03-14", and "2025"
    // takes in the whole year. It depends on dayOf putting the year first, then the month.
    const earnedIn = (monthOrYear: string) =>
      revenueByDay(world).reduce((sum, { date, revenue }) => (date.startsWith(monthOrYear) ? sum + revenue : sum), 0)
    // Active is judged by the status in the view, while the pending count below reads the stored
    // status.
    const active = views.filter(one => one.status === 'ACTIVE')
    return reply(c, {
      subscriptionTotal: rows.length,
      pendingSubscriptions: rows.filter(row => row.status === 'PENDING_REVIEW').length,
      activeSubscriptions: active.length,
      expiringSubscriptions: endingWithin(10).length,
      monthlySubscriptionRevenue: earnedIn(today.slice(0, 7)),
      yearlySubscriptionRevenue: earnedIn(today.slice(0, 4)),
      platformSubscriptionRevenue: earned(views),
      activeRevenue: earned(active),
      platformProfit: earned(views),
    })
  })

  // Both decisions share one handler; the word in the path is passed on as the decision.
  for (const decision of ['approve', 'reject'] as const) {
    app.post(`/admin/subscriptions/:id/${decision}`, async c => {
      payer(c)
      const row = subscriptions(world).find(one => one.id === c.req.param('id'))
      if (!row) refuse(404, 'SUBSCRIPTION_NOT_FOUND', 'طلب الاشتراك غير موجود')
      decideSubscription(world, row, decision, textOf((await readBody(c)).note))
      return reply(c, viewOf(row)[0])
    })
  }

  app.get('/admin/subscriptions/:id/proof', c => {
    office(c)
    const row = subscriptions(world).find(one => one.id === c.req.param('id'))
    // An unknown subscription is not refused by itself: it goes on to the file lookup, and a miss
    // there gives the 404.
    const file = files(world).get(row?.proofFileId ?? '')
    if (!file) refuse(404, 'FILE_NOT_FOUND', 'لا يوجد سند مرفق')
    // Sent as raw bytes with the file's own type, not through the reply helper used elsewhere.
    return c.body(file.bytes, 200, { 'content-type': file.mimeType })
  })

  app.get('/admin/subscriptions/plans', c => {
    office(c)
    return reply(c, plans(world).map(planView))
  })

  app.post('/admin/subscriptions/plans', async c => {
    payer(c)
    const id = nextId(world)
    // The same number is kept as text and as a number; the text form is what the id in a path is
    // compared with.
    const plan = { id: String(id), numeric_id: id, ...planIn(await readBody(c, planTexts)) }
    // Codes must stay unique because subscriptions find their plan by code.
    if (plans(world).some(one => one.code === plan.code)) refuse(409, 'PLAN_EXISTS', 'كود الباقة مستخدم بالفعل')
    plans(world).push(plan)
    return reply(c, planView(plan), 201)
  })

  app.patch('/admin/subscriptions/plans/:id', async c => {
    payer(c)
    const plan = plans(world).find(one => one.id === c.req.param('id'))
    if (!plan) refuse(404, 'PLAN_NOT_FOUND', 'الباقة غير موجودة')
    // Copied before the plan is overwritten, since the loop below needs the former code and price.
    const before = { ...plan }
    Object.assign(plan, planIn(await readBody(c, planTexts)))
    for (const row of subscriptions(world).filter(one => one.planCode === before.code)) {
      row.planCode = plan.code
      // Rows without an amount of their own are fixed at the former price, so a new price does not
      // alter them. When a plan goes from 100 to 150, such a row gets 100, and one that already
      // holds 80 keeps 80.
      row.amount ??= before.price_amount
    }
    return reply(c, planView(plan))
  })

  app.get('/admin/subscriptions/features', c => {
    office(c)
    const target = c.req.query('targetType')
    return reply(
      c,
      planFeatures.filter(one => !target || one.target_types.includes(target)),
    )
  })

  app.get('/admin/subscription-policy', c => {
    office(c)
    return reply(c, subscriptionPolicy(world))
  })

  app.patch('/admin/subscription-policy', async c => {
    payer(c)
    // Fields that were not sent stay, but the merge is shallow: a nested object in the body
    // replaces the stored one whole.
    return reply(c, Object.assign(subscriptionPolicy(world), await readBody(c)))
  })

  app.get('/admin/subscriptions/accounts', c => {
    office(c)
    return reply(c, accountsOf(world, null, 'SUBSCRIPTIONS').map(accountView))
  })

  app.post('/admin/subscriptions/accounts', async c => {
    payer(c)
    return reply(c, accountView(addAccount(world, null, 'SUBSCRIPTIONS', await readBody(c, accountFields))), 201)
  })

  app.patch('/admin/subscriptions/accounts/:id', async c => {
    payer(c)
    // The search covers the platform's own SUBSCRIPTIONS accounts, so an ORDERS account cannot be
    // changed from here.
    const account = accountAmong(accountsOf(world, null, 'SUBSCRIPTIONS'), c.req.param('id'))
    return reply(c, accountView(changeAccount(world, account, await readBody(c, accountFields))))
  })
}

/**
 * The keys name the required fields and the texts are the messages for them. Standing below its
 * use is fine, as handlers run after the module has loaded.
 */
const planTexts = { code: 'أدخل كود الباقة', nameAr: 'أدخل اسم الباقة' }

/**
 * Builds a complete plan for creating and changing alike, so on a change an optional field left
 * out takes its default, not its former value. Without targetType the plan goes to MERCHANT, and
 * without billingPeriod it becomes MONTHLY. Feature codes that are not a list become an empty one,
 * and limits that are not a record become an empty object. The currency is fixed, whatever the
 * body says.
 */
function planIn(sent: Record<string, unknown> & { code: string; nameAr: string }): Omit<Plan, 'id' | 'numeric_id'> {
  return {
    code: sent.code,
    name_ar: sent.nameAr,
    target_type: textOf(sent.targetType) || 'MERCHANT',
    billing_period: textOf(sent.billingPeriod) || 'MONTHLY',
    price_amount: Number(sent.priceAmount),
    currency: 'YER',
    duration_days: Number(sent.durationDays),
    feature_codes: Array.isArray(sent.featureCodes) ? sent.featureCodes.map(textOf) : [],
    limits: isRecord(sent.limits) ? sent.limits : {},
    status: textOf(sent.status) || 'ACTIVE',
  }
}
