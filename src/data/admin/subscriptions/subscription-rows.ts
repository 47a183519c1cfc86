import { first, firstMap, firstText, type JsonMap, toMap, toMaps } from '@/core/read/read'
import { isFilled } from '@/core/read/records'
import { transferIn } from '@/data/finance/transfer-number'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import type { AdminStore } from '../stores/admin-store'
import type { AdminSubscriptionsOverview } from './admin-subscriptions-overview'

type Row = MerchantSubscriptionModel

/** Rows with the same identity are the same subscription, wherever they were read. */
export const subscriptionIdentity = (row: Row) =>
  row.id || [row.organizationName, row.planCode, row.status, row.createdAt?.toISOString() ?? ''].join('|')

const createdOf = (row: Row) => row.createdAt?.getTime() ?? 0
export const compareSubscriptionsNewestFirst = (one: Row, other: Row) => createdOf(other) - createdOf(one)

/** One row for each identity (of two, the later one), the newest first. */
export const deduplicateSubscriptions = (rows: readonly Row[]) =>
  [...new Map(rows.map(row => [subscriptionIdentity(row), row])).values()].sort(compareSubscriptionsNewestFirst)

const completeness = (row: Row) =>
  (row.organizationId ? 3 : 0) +
  (row.organizationName === 'منشأة' ? 0 : 2) +
  (row.planCode ? 2 : 0) +
  (row.planName === 'اشتراك' ? 0 : 2) +
  (row.endsAt ? 1 : 0) +
  (row.amount > 0 ? 1 : 0)

export function preferredSubscriptionRow(existing: Row, incoming: Row) {
  const lead =
    Number(incoming.isActive) - Number(existing.isActive) ||
    completeness(incoming) - completeness(existing) ||
    createdOf(incoming) - createdOf(existing)
  return lead > 0 ? incoming : existing
}

export function mergeSubscriptionSources(primary: readonly Row[], secondary: readonly Row[]) {
  const rows = new Map<string, Row>()
  for (const row of [...secondary, ...primary]) {
    const existing = rows.get(subscriptionIdentity(row))
    rows.set(subscriptionIdentity(row), existing ? preferredSubscriptionRow(existing, row) : row)
  }
  return [...rows.values()].sort(compareSubscriptionsNewestFirst)
}

const mapsUnder = (map: JsonMap, ...keys: string[]) => keys.map(key => first(map, key)).filter(isFilled)
const embeddedKeys = ['activeSubscription', 'latestSubscription', 'subscription']

/** The subscriptions that the records of the users list carry with their organisations. */
export function subscriptionsFromUsers(users: readonly JsonMap[]) {
  const rows = users.flatMap(user => {
    const links = [
      ...toMaps(first(user, 'organizationLinks', 'organizations')),
      firstMap(user, 'primaryOrganization', 'organization'),
    ].filter(isFilled)
    return links.flatMap(link => {
      const organization = isFilled(link.organization) ? link.organization : link
      const verification = toMap(first(link, 'latestVerification', 'verificationRequest') ?? user.latestVerification)
      return [
        ...mapsUnder(link, ...embeddedKeys),
        ...mapsUnder(verification, 'subscription', 'initialSubscription', 'subscriptionRequest'),
      ].map(told => MerchantSubscriptionModel.fromMap({ organization, ...told }))
    })
  })
  return deduplicateSubscriptions(rows.filter(row => row.id || row.organizationId))
}

/** The subscriptions that the records of the stores list carry, as a record of their own or in flat fields. */
export function subscriptionsFromStores(stores: readonly JsonMap[]) {
  const rows = stores.flatMap(store => {
    const embedded = mapsUnder(store, ...embeddedKeys)
    return (embedded.length ? embedded : flatSubscriptionOf(store)).map(told =>
      MerchantSubscriptionModel.fromMap({
        ...told,
        organizationName: firstText(store, 'displayName', 'legalName', 'name'),
        organizationType: firstText(store, 'organizationType', 'type'),
      }),
    )
  })
  return deduplicateSubscriptions(rows.filter(row => row.id))
}

function flatSubscriptionOf(store: JsonMap): JsonMap[] {
  const status = firstText(store, 'subscriptionStatus')
  const planName = firstText(store, 'subscriptionPlanName')
  if (!status && !planName) return []
  return [
    {
      id: `store-${firstText(store, 'publicId', 'id')}`,
      status,
      planName,
      endsAt: firstText(store, 'subscriptionEndsAt'),
      amount: first(store, 'subscriptionAmount'),
      currency: first(store, 'subscriptionCurrency'),
    },
  ]
}

/** Another subscription that the same transfer is to pay for, unless its receipt was refused. */
export function twinOf({ id, proofReference }: Pick<Row, 'id' | 'proofReference'>, rows: readonly Row[]) {
  const transfer = transferIn(proofReference)
  if (!transfer) return undefined
  return rows.find(
    row =>
      row.id !== id && transferIn(row.proofReference) === transfer && (row.status !== 'REJECTED' || row.isPaymentKept),
  )
}

/** A first subscription is decided together with its provider's verification request. */
export const waitsForVerification = (row: Row) => row.isPending && row.isInitialSignupRequest

/**
 * A renewal is sent exactly like a first subscription, and so is the first one of a provider who was approved before
 * paying, and may have been suspended since. No verification request is left to decide these with, so they become
 * requests of their own.
 */
export function withRenewals(rows: readonly Row[], stores: readonly Pick<AdminStore, 'ids' | 'status'>[] = []) {
  const admitted = new Set([
    ...stores.filter(store => ['APPROVED', 'ACTIVE', 'SUSPENDED'].includes(store.status)).flatMap(store => store.ids),
    ...rows.filter(row => row.isActive || row.status === 'EXPIRED').map(row => row.organizationId),
  ])
  return rows.map(row =>
    waitsForVerification(row) && row.organizationId && admitted.has(row.organizationId)
      ? changed(row, { initialSignup: false, requestSource: 'renewal' })
      : row,
  )
}

const changed = (row: Row, changes: Partial<Row>): Row =>
  Object.assign(MerchantSubscriptionModel.fromMap({}), row, changes)

export const countsAllAsActive = (overview: AdminSubscriptionsOverview | undefined) =>
  overview !== undefined &&
  overview.subscriptionTotal > 0 &&
  overview.subscriptionTotal === overview.activeSubscriptions &&
  overview.pendingSubscriptions === 0

/**
 * The list may lag behind the counters after a provider was approved. The counters must be as new as the rows, and
 * cover them all: otherwise somebody who has just signed up would pass for active and paid.
 */
export function reconcileWithAuthoritativeOverview(rows: Row[], overview: AdminSubscriptionsOverview | undefined) {
  if (!overview || !countsAllAsActive(overview) || rows.length > overview.subscriptionTotal) return rows
  return rows.map(row => (waitsForVerification(row) ? withAuthoritativeActiveStatus(row) : row))
}

function withAuthoritativeActiveStatus(row: Row) {
  const paymentStatus = ['APPROVED', 'COMPLETED'].includes(row.paymentStatus) ? row.paymentStatus : 'PAID'
  return changed(row, { status: 'ACTIVE', paymentStatus })
}
