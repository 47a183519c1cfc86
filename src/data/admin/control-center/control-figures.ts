/*
 * Derives the administration's headline figures from up to five sources that may answer at
 * different times. `controlFigures` counts rows with the predicates below it and chooses, figure
 * by figure, between the server's overview and the subscription list. The predicates read either
 * parsed subscriptions or raw maps, whose states may come as codes or as English or Arabic words.
 * An unanswered source travels through as undefined, so a caller can tell "not known yet" from a
 * real 0.
 */
import { firstCode, firstMap, firstText, type JsonMap } from '@/core/read/read'
import { serverNow } from '@/core/time/server-now'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import type { AdminStore } from '../stores/admin-store'
import { providerTypeOf } from '../stores/provider-type'
import type { AdminSubscriptionsOverview } from '../subscriptions/admin-subscriptions-overview'
import { waitsForVerification, withRenewals } from '../subscriptions/subscription-rows'
import { waitingStatuses } from '../verifications/verification-request'

type Subscription = MerchantSubscriptionModel
type Records = readonly { raw: JsonMap }[]

/** A source that has not answered is undefined. */
export interface ControlSources {
  overview?: AdminSubscriptionsOverview
  subscriptions?: readonly Subscription[]
  organizations?: readonly AdminStore[]
  users?: Records
  verifications?: Records
}

export type ControlFigures = ReturnType<typeof controlFigures>

/** The platform in figures. One whose sources have not answered is undefined, never 0. */
export function controlFigures(sources: ControlSources, now = serverNow()) {
  const { overview, subscriptions, organizations, users, verifications } = sources
  // Optional chaining carries an unanswered list through as undefined, while an empty list gives
  // 0.
  const count = (records: Records | undefined, test: (raw: JsonMap) => boolean) =>
    records?.filter(({ raw }) => test(raw)).length

  const pendingVerifications = count(verifications, verificationIsPending)
  // A first one is decided with its provider's request, which is counted as such.
  const pendingSubscriptions = subscriptions
    ? withRenewals(subscriptions, organizations).filter(row => subscriptionIsPending(row) && !waitsForVerification(row))
        .length
    : overview?.pendingSubscriptions
  // The overview is no fallback here: without the list this figure stays undefined.
  const expiringSubscriptionsCount = subscriptions?.filter(row => subscriptionExpiresWithinDays(row, now)).length
  // Keeps zeros and drops only unanswered counts, so needsAttention can be a partial sum. The
  // length check at its use matters, because `reduce` without a start value throws on an empty
  // array.
  const waiting = [pendingVerifications, pendingSubscriptions, expiringSubscriptionsCount].filter(n => n !== undefined)

  const isThisYear = (date: Date) => date.getFullYear() === now.getFullYear()
  const isThisMonth = (date: Date) => isThisYear(date) && date.getMonth() === now.getMonth()
  // The first overview amount above 0 wins. An overview that says 0 or nothing yields to the
  // list's sum, and gives 0 only when there is no list; with neither source the result is
  // undefined. With 0 in the overview and 15000 in the list, the figure is 15000.
  const revenue = (told: (number | undefined)[], isWithin: (date: Date) => boolean) =>
    told.find(amount => amount !== undefined && amount > 0) ??
    (subscriptions ? subscriptionRevenueWhere(subscriptions, isWithin) : overview && 0)

  // The active count takes the overview first, and there even a 0 stands, unlike in the revenues.
  // The pending count goes the other way and prefers the list.
  return {
    usersTotal: users?.length,
    providersTotal: organizations?.length,
    workshopsCount: count(organizations, organizationIsWorkshop),
    storesCount: count(organizations, raw => !organizationIsWorkshop(raw)),
    inactiveProviders: count(organizations, raw => !organizationIsActive(raw)),
    pendingVerifications,
    pendingSubscriptions,
    activeSubscriptions: overview?.activeSubscriptions ?? subscriptions?.filter(subscriptionIsActive).length,
    expiringSubscriptionsCount,
    needsAttention: waiting.length ? waiting.reduce((sum, n) => sum + n) : undefined,
    monthlyRevenue: revenue([overview?.monthlySubscriptionRevenue], isThisMonth),
    yearlyRevenue: revenue([overview?.yearlySubscriptionRevenue], isThisYear),
    totalRevenue: revenue(
      [overview?.platformSubscriptionRevenue, overview?.platformProfit, overview?.activeRevenue],
      () => true,
    ),
  }
}

const tenDays = 10 * 86_400_000

export const subscriptionIsPending = (row: Subscription) => row.isPending || row.status === 'UNDER_REVIEW'
/**
 * Expiry overrules the status, so a row still marked active drops out once `isExpired` holds.
 */
export const subscriptionIsActive = (row: Subscription) => (row.isActive || row.status === 'ENABLED') && !row.isExpired
/**
 * One sign is enough. An expired subscription whose revenue was posted therefore still counts.
 */
const subscriptionHasRevenue = (row: Subscription) =>
  row.revenuePosted || row.isActive || ['APPROVED', 'PAID', 'CONFIRMED'].includes(row.paymentStatus)

/**
 * The limit is inclusive, and a subscription without an end date does not count as expiring.
 */
export const subscriptionExpiresWithinDays = (row: Subscription, now: Date) =>
  subscriptionIsActive(row) && row.endsAt !== null && row.endsAt.getTime() - now.getTime() <= tenDays

/** Without `isWithin`, all of it: also of the subscriptions that carry no date. */
export function subscriptionRevenueWhere(rows: readonly Subscription[], isWithin?: (date: Date) => boolean) {
  // A posted revenue above 0 is taken, otherwise the subscription's amount.
  return rows.filter(subscriptionHasRevenue).reduce((sum, row) => {
    // The start decides the period and creation only fills in. With a filter, a row that has
    // neither date is left out, even if the filter accepts all dates, as the one for the total
    // does.
    const date = row.startsAt ?? row.createdAt
    const counts = !isWithin || (date && isWithin(date))
    return counts ? sum + (row.revenueAmount > 0 ? row.revenueAmount : row.amount) : sum
  }, 0)
}

/** One text for each group of keys, in lower case; blank ones are left out. */
const textsOf = (raw: JsonMap, ...groups: string[]) =>
  groups.map(keys => firstText(raw, ...keys.split(' ')).toLowerCase()).filter(Boolean)

const organizationIsWorkshop = (raw: JsonMap) =>
  providerTypeOf(raw, firstText(raw, 'name', 'displayName', 'businessName')) === 'WORKSHOP'

export function organizationIsActive(raw: JsonMap) {
  // The main status alone can veto, before the other fields are looked at; otherwise an approved
  // verification would make a suspended provider active.
  if (/suspended|inactive|rejected|blocked|غير /i.test(firstText(raw, 'status'))) return false
  const texts = textsOf(raw, 'status', 'verificationStatus latestVerificationStatus', 'subscriptionStatus')
  // The second pattern is needed because "inactive" contains "active" and "unverified" contains
  // "verified"; the Arabic negation likewise precedes the positive word.
  const isActive = (text: string) =>
    /active|approved|verified|enabled|نشط|معتمد|مفعل/.test(text) && !/inactive|unverified|unapproved|غير /.test(text)
  // One positive text suffices, so a pending status beside an approved verification is active. No
  // text at all counts as active too.
  return !texts.length || texts.some(isActive)
}

/**
 * Settles on the request's own code if there is one, and only without it reads the record's other
 * states together with those of nested requests.
 */
export function verificationIsPending(raw: JsonMap) {
  const code = firstCode(raw, 'requestStatus')
  if (waitingStatuses.includes(code)) return true
  const nested = ['verification', 'latestVerification', 'verificationRequest', 'request'].flatMap(key =>
    textsOf(firstMap(raw, key), 'status state reviewStatus approvalStatus'),
  )
  const own = textsOf(raw, 'status state verificationStatus latestVerificationStatus', 'reviewStatus approvalStatus')
  const words = code.toLowerCase() || [...own, ...nested].join(' ')
  // Must run before the pending check: "approved pending_review" holds both words and counts as
  // decided.
  if (/approved|rejected|completed|cancelled|معتمد|مرفوض|مكتمل|ملغي/.test(words)) return false
  // The word boundaries keep longer codes out: "pending" matches, "pending_payment" does not, as
  // the underscore belongs to the word.
  return /(pending|under|in)[_ ]review|\b(pending|submitted)\b|بانتظار المراجعة|قيد/.test(words)
}
