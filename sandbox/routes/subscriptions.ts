import type { Hono } from 'hono'
import { files, fileUrl, storeFile } from '../seed/files'
import type { Organization } from '../seed/organizations'
import {
  merchantProofs,
  type PaymentAccount,
  type Plan,
  paymentAccounts,
  plans,
  type Subscription,
  subscriptions,
} from '../seed/subscriptions'
import { readBody, refuse, reply, textOf } from '../server/reply'
import { requireMember, signedIn } from '../server/sessions'
import { nextId, type World } from '../server/world'
import { organizationView } from '../views/organization'
import { decodeFile } from './files'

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
      (!targetType || plan.target_type === targetType) &&
      (!billingPeriod || plan.billing_period === billingPeriod)
    return reply(c, plans(world).filter(wanted))
  })

  app.get('/subscriptions/platform-accounts', c => {
    signedIn(world, c)
    return reply(c, accountsOf(world, null).map(accountView))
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
      const plan = plans(world).find(one => one.id === sent.planId && one.target_type === organization.type)
      if (!plan) refuse(422, 'PLAN_NOT_FOUND', 'الباقة غير متاحة لهذه المنشأة')
      if (Number(sent.amount) !== plan.price_amount) refuse(409, 'PRICE_CHANGED', 'تغير سعر الباقة. حدّث الصفحة.')
      if (!accountsOf(world, null).some(one => String(one.id) === sent.paymentAccountId))
        refuse(422, 'ACCOUNT_NOT_FOUND', 'حساب الدفع غير متاح')
      if (rows.some(row => row.status === 'PENDING_REVIEW'))
        refuse(409, 'REQUEST_PENDING', 'لديك طلب اشتراك قيد المراجعة')
      const isActive = rows.some(row => row.status === 'ACTIVE')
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
    const sent = await readBody(c, {
      bankName: 'أدخل اسم البنك أو المحفظة',
      accountName: 'أدخل اسم الحساب',
      accountNumber: 'أدخل رقم الحساب',
    })
    const account: PaymentAccount = {
      id: nextId(world),
      organizationId: organization.id,
      bankName: sent.bankName,
      accountName: sent.accountName,
      accountNumber: sent.accountNumber,
      providerType: textOf(sent.providerType) || 'BANK',
      governorate: '',
      visibleToCustomer: sent.visibleToCustomer !== false,
      isActive: sent.isActive !== false,
      isPrimary: false,
    }
    paymentAccounts(world).push(account)
    if (sent.isPrimary === true) makePrimary(world, account)
    return reply(c, accountView(account), 201)
  })

  app.patch('/merchant/payment-accounts/:id', async c => {
    const organization = requireMember(world, signedIn(world, c).person, '', ...accountRights)
    const account = ownAccount(world, organization, c.req.param('id'))
    const sent = await readBody(c)
    for (const field of ['bankName', 'accountName', 'accountNumber', 'providerType'] as const)
      account[field] = textOf(sent[field]) || account[field]
    for (const field of ['visibleToCustomer', 'isActive', 'isPrimary'] as const)
      if (typeof sent[field] === 'boolean') account[field] = sent[field]
    if (account.isPrimary) makePrimary(world, account)
    return reply(c, accountView(account))
  })

  app.delete('/merchant/payment-accounts/:id', c => {
    const organization = requireMember(world, signedIn(world, c).person, '', ...accountRights)
    const account = ownAccount(world, organization, c.req.param('id'))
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

const accountsOf = (world: World, organizationId: number | null) =>
  paymentAccounts(world).filter(one => one.organizationId === organizationId)

const ownAccount = (world: World, organization: Organization, id: string) =>
  accountsOf(world, organization.id).find(one => String(one.id) === id) ??
  refuse(404, 'ACCOUNT_NOT_FOUND', 'حساب الدفع غير موجود')

function makePrimary(world: World, account: PaymentAccount) {
  for (const other of accountsOf(world, account.organizationId)) other.isPrimary = other === account
}

const accountView = (account: PaymentAccount) => ({
  id: account.id,
  bank_name: account.bankName,
  account_name: account.accountName,
  account_number: account.accountNumber,
  provider_type: account.providerType,
  governorate: account.governorate,
  visible_to_customer: account.visibleToCustomer,
  is_active: account.isActive,
  is_primary: account.isPrimary,
})

const rowsOf = (world: World, organization: Organization) =>
  subscriptions(world).filter(row => row.organizationId === organization.id)

/** What an organisation's plan allows now; also part of the organisation's own page. */
export function subscriptionState(world: World, organization: Organization) {
  const rows = rowsOf(world, organization)
  const active = rows.find(row => row.status === 'ACTIVE' && Date.parse(row.endsAt ?? '') > world.now().getTime())
  const upgrade = rows.find(row => row.requestType === 'UPGRADE' && row.status === 'PENDING_REVIEW')
  const current = active ?? rows.find(row => row !== upgrade)
  const plan = plans(world).find(one => one.code === active?.planCode)
  return {
    organization: organizationView(world, organization),
    subscription: current ? subscriptionView(world, organization, current) : null,
    pending_upgrade: upgrade ? subscriptionView(world, organization, upgrade) : null,
    subscription_required: organization.type !== 'WAREHOUSE' && !active,
    can_upgrade: Boolean(active) && !upgrade,
    entitlements: plan ? { allowed_modules: plan.allowed_modules } : {},
  }
}

export function subscriptionView(world: World, organization: Organization, row: Subscription) {
  const plan = plans(world).find(one => one.code === row.planCode)
  const proof = files(world).get(row.proofFileId)
  const paid = row.status === 'ACTIVE' || row.status === 'EXPIRED'
  return {
    id: row.id,
    organization_id: String(organization.id),
    organization_name: organization.name,
    organization_type: organization.type,
    plan_name: plan?.name_ar,
    plan_code: row.planCode,
    status: row.status,
    payment_status: paid ? 'PAID' : row.status,
    billing_period: plan?.billing_period,
    amount: plan?.price_amount,
    currency: plan?.currency,
    starts_at: row.startsAt,
    ends_at: row.endsAt,
    created_at: row.createdAt,
    features: plan?.features,
    feature_codes: plan?.feature_codes,
    allowed_modules: plan?.allowed_modules,
    limits: plan?.limits,
    request_type: row.requestType,
    request_source: row.initialSignup ? 'merchant_signup_subscription' : '',
    initial_signup: row.initialSignup,
    review_note: row.reviewNote,
    sender_name: row.senderName,
    sender_phone: row.senderPhone,
    proof_reference: row.proofReference,
    proof_file_url: proof ? fileUrl(proof.id) : '',
    proof_file_name: proof?.fileName ?? '',
    proof_mime_type: proof?.mimeType ?? '',
    revenue_posted: paid,
    revenue_amount: paid ? plan?.price_amount : 0,
    no_refund: row.requestType === 'UPGRADE',
    credit_applied: 0,
  }
}
