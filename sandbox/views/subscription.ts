/*
 * Shows plans and subscriptions, and works out from an organisation's rows what it may use now.
 * subscriptionState chooses the row that stands as current and the one that stands as a pending
 * upgrade, and passes both through subscriptionView, which joins a row with its plan and its proof
 * file.
 */
import { isRunning, statusOf, subscriptionsOf } from '../records/organizations/subscriptions'
import { files, fileUrl } from '../seed/files'
import type { Organization } from '../seed/providers/organizations'
import { planFeatures } from '../seed/providers/plan-features'
import { type Plan, plans, type Subscription } from '../seed/providers/subscriptions'
import type { World } from '../server/world'
import { organizationView } from './organization'

/**
 * Features come in the order of planFeatures, not of the plan's codes, and a code unknown there
 * drops out. A module shared by two features is listed twice.
 */
export function planView(plan: Plan) {
  const items = planFeatures.filter(one => plan.feature_codes.includes(one.code))
  return {
    ...plan,
    feature_items: items,
    features: items.map(one => one.title_ar),
    allowed_modules: items.flatMap(one => one.module_ids),
  }
}

/** What an organisation's plan allows now; also part of the organisation's own page. */
export function subscriptionState(world: World, organization: Organization) {
  const rows = subscriptionsOf(world, organization)
  const active = rows.find(row => isRunning(world, row))
  // The newest request for another plan, also when it was refused: its owner must learn why.
  const [latest] = [...rows].sort((one, other) => other.createdAt.localeCompare(one.createdAt))
  // Only the newest row is asked, so any later request hides an older refused upgrade.
  const isAsked = latest?.requestType === 'UPGRADE' && ['PENDING_REVIEW', 'REJECTED'].includes(latest.status)
  // A refused upgrade is still shown but does not stop a new one; only PENDING_REVIEW turns
  // can_upgrade off.
  const upgrade = isAsked ? latest : undefined
  // With nothing running, a row that has a start or was a NEW request stands in, so an upgrade
  // that never started is not taken for the current plan. Such a row is shown but grants nothing:
  // entitlements stay empty.
  const current = active ?? rows.find(row => row.startsAt || row.requestType === 'NEW')
  const subscription = current ? subscriptionView(world, organization, current) : null
  return {
    organization: organizationView(world, organization),
    subscription,
    pending_upgrade: upgrade ? subscriptionView(world, organization, upgrade) : null,
    subscription_required: organization.type !== 'WAREHOUSE' && !active,
    can_upgrade: Boolean(active) && upgrade?.status !== 'PENDING_REVIEW',
    entitlements: active ? { allowed_modules: subscription?.allowed_modules } : {},
  }
}

export function subscriptionView(world: World, organization: Organization, row: Subscription) {
  // A code that matches no plan leaves the plan's fields undefined instead of failing.
  const found = plans(world).find(one => one.code === row.planCode)
  const plan = found && planView(found)
  const proof = files(world).get(row.proofFileId)
  // The row's own amount wins, even when it is 0; the plan's price fills in only for null or
  // undefined.
  const amount = row.amount ?? plan?.price_amount
  // Reads the stored status, not statusOf. An expired row still counts as paid and keeps its
  // revenue; the others show 0.
  const paid = row.status === 'ACTIVE' || row.status === 'EXPIRED'
  return {
    id: row.id,
    organization_id: String(organization.id),
    organization_name: organization.name,
    organization_type: organization.type,
    plan_name: plan?.name_ar,
    plan_code: row.planCode,
    status: statusOf(world, row),
    // A refusal of the papers leaves the receipt undecided.
    payment_status: paid ? 'PAID' : row.refusedWithAccount ? 'PENDING_REVIEW' : row.status,
    billing_period: plan?.billing_period,
    amount,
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
    revenue_amount: paid ? amount : 0,
    no_refund: row.requestType === 'UPGRADE',
    credit_applied: 0,
  }
}
