import type { Hono } from 'hono'
import { storeFile } from '../../seed/files'
import {
  merchantProofs,
  type Plan,
  paymentAccounts,
  plans,
  type Subscription,
  subscriptions,
} from '../../seed/subscriptions'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import { requireMember, signedIn } from '../../server/sessions'
import { nextId, type World } from '../../server/world'
import {
  accountFields,
  accountsOf,
  accountView,
  accountWithId,
  addAccount,
  changeAccount,
} from '../../views/payment-account'
import { isRunning, planView, rowsOf, subscriptionState, subscriptionView } from '../../views/subscription'
import { decodeFile } from '../shared/files'

const accountRights = ['manage_bank_accounts', 'merchant.finance.manage']

export function subscriptionRoutes(app: Hono, world: World) {
  app.get('/merchant/subscription', c => {
    const organization = requireMember(world, signedIn(world, c).person, c.req.query('organizationId'))
    return reply(c, subscriptionState(world, organization))
  })

  app.get('/merchant/subscription/history', c => {
    const organization = requireMember(world, signedIn(world, c).person, c.req.query('organizationId'))
    return reply(
      c,
      rowsOf(world, organization).map(row => subscriptionView(world, organization, row)),
    )
  })

  app.get('/subscriptions/plans', c => {
    const { targetType, billingPeriod } = c.req.query()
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
      accountsOf(world, null)
        .filter(one => one.isActive)
        .map(accountView),
    )
  })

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
      const organization = requireMember(world, person, sent.organizationId, 'merchant.settings.manage')
      const rows = rowsOf(world, organization)
      const plan = plans(world).find(one => one.id === sent.planId && isFor(one, organization.type))
      if (!plan) refuse(422, 'PLAN_NOT_FOUND', 'الباقة غير متاحة لهذه المنشأة')
      if (Number(sent.amount) !== plan.price_amount) refuse(409, 'PRICE_CHANGED', 'تغير سعر الباقة. حدّث الصفحة.')
      if (!accountsOf(world, null).some(one => String(one.id) === sent.paymentAccountId))
        refuse(422, 'ACCOUNT_NOT_FOUND', 'حساب الدفع غير متاح')
      if (rows.some(row => row.status === 'PENDING_REVIEW'))
        refuse(409, 'REQUEST_PENDING', 'لديك طلب اشتراك قيد المراجعة')
      const isActive = rows.some(row => isRunning(world, row))
      if (requestType === 'UPGRADE' && !isActive) refuse(409, 'NO_SUBSCRIPTION', 'لا يوجد اشتراك نشط لترقيته')

      const proof = storeFile(world, {
        ownerId: person.id,
        organizationId: String(organization.id),
        purpose: 'SUBSCRIPTION_PROOF',
        fileName: textOf(sent.proofFileName) || 'receipt',
        mimeType: textOf(sent.proofMimeType) || 'application/octet-stream',
        bytes: decodeFile(sent.proofFileContentBase64),
      })
      const row: Subscription = {
        id: `sub-${nextId(world)}`,
        organizationId: organization.id,
        planCode: plan.code,
        status: 'PENDING_REVIEW',
        requestType,
        initialSignup: !rows.length,
        reviewNote: '',
        startsAt: null,
        endsAt: null,
        createdAt: world.now().toISOString(),
        senderName: textOf(sent.senderName),
        senderPhone: textOf(sent.senderPhone),
        proofReference: textOf(sent.proofReference),
        proofFileId: proof.id,
      }
      subscriptions(world).unshift(row)
      return reply(c, subscriptionView(world, organization, row), 201)
    })
  }

  app.get('/merchant/payment-accounts', c => {
    const organization = requireMember(world, signedIn(world, c).person, '', ...accountRights)
    return reply(c, accountsOf(world, organization.id).map(accountView))
  })

  app.post('/merchant/payment-accounts', async c => {
    const organization = requireMember(world, signedIn(world, c).person, '', ...accountRights)
    const sent = await readBody(c, accountFields)
    return reply(c, accountView(addAccount(world, organization.id, sent)), 201)
  })

  app.patch('/merchant/payment-accounts/:id', async c => {
    const organization = requireMember(world, signedIn(world, c).person, '', ...accountRights)
    const account = accountWithId(world, organization.id, c.req.param('id'))
    return reply(c, accountView(changeAccount(world, account, await readBody(c))))
  })

  app.delete('/merchant/payment-accounts/:id', c => {
    const organization = requireMember(world, signedIn(world, c).person, '', ...accountRights)
    const account = accountWithId(world, organization.id, c.req.param('id'))
    paymentAccounts(world).splice(paymentAccounts(world).indexOf(account), 1)
    return reply(c, {})
  })

  app.get('/merchant/payments/proofs', c => {
    const organization = requireMember(world, signedIn(world, c).person, '', ...accountRights)
    const status = c.req.query('status')
    const own = merchantProofs(world).filter(one => one.organizationId === organization.id)
    return reply(
      c,
      own.filter(one => !status || one.status === status),
    )
  })
}

const isFor = (plan: Plan, type: string) => [type, 'BOTH'].includes(plan.target_type)
