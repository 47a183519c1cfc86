import { firstCode, firstMap, firstNumber, firstText, firstTruth, firstWhole, type JsonMap } from '@/core/read/read'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { firstFilled } from '../verifications/request-rows'
import type { VerificationRequest } from '../verifications/verification-request'
import type { AdminStore } from './admin-store'
import { providerTypeOf } from './provider-type'
import { activeStatuses, disabledStatuses } from './store-labels'
import { liveSubscriptionFinder } from './store-subscriptions'

/** A store with its owner, its verification and its subscription. */
export type StoreRow = ReturnType<typeof storeRowOf>

export function storeRows(
  stores: readonly AdminStore[],
  subscriptions: readonly MerchantSubscriptionModel[] = [],
  requests: readonly VerificationRequest[] = [],
) {
  const liveSubscriptionOf = liveSubscriptionFinder(subscriptions, requests)
  return stores.map(store => storeRowOf(store, liveSubscriptionOf(store)))
}

function storeRowOf(store: AdminStore, live?: MerchantSubscriptionModel) {
  const { raw } = store
  return {
    ...store,
    title: store.name || 'متجر بدون اسم',
    type: providerTypeOf(raw, store.name),
    status: store.status || firstCode(raw, 'verificationStatus', 'latestVerificationStatus') || 'ACTIVE',
    branches: store.branches.map(branch => ({ ...branch, title: branch.name || 'فرع' })),
    owner: ownerOf(firstMap(raw, 'owner')),
    verification: verificationOf(raw),
    subscription: subscriptionOf(raw, live),
  }
}

const ownerOf = (owner: JsonMap) =>
  firstFilled([owner]) && {
    id: firstText(owner, 'id', 'publicId'),
    name: firstText(owner, 'name', 'displayName'),
    phone: firstText(owner, 'phone'),
    email: firstText(owner, 'email'),
  }

function verificationOf(store: JsonMap) {
  const request = firstMap(store, 'latestVerification', 'verificationRequest')
  return {
    id: firstText(request, 'id'),
    exists: Boolean(firstFilled([request])),
    status: firstCode(request, 'status') || firstCode(store, 'verificationStatus') || 'NONE',
    documentsCount: Array.isArray(request.documents)
      ? request.documents.length
      : (firstWhole(request, 'documentsCount') ?? firstWhole(store, 'verificationDocumentsCount') ?? 0),
    submittedAt: firstText(request, 'submittedAt', 'createdAt'),
  }
}

const statusRanks: Record<string, number> = {
  ...{ ACTIVE: 100, APPROVED: 100, PENDING_REVIEW: 60, SUBMITTED: 60, UNDER_REVIEW: 60 },
  ...{ EXPIRED: 40, CANCELLED: 20, REJECTED: 20, NONE: 0 },
}

const rankOf = (subscription: JsonMap) =>
  (statusRanks[firstCode(subscription, 'status', 'subscriptionStatus')] ?? 10) +
  (firstText(subscription, 'planName', 'planCode') ? 10 : 0)

/** The most telling of the subscriptions that a row holds; the live one takes the place of all but a running one. */
function bestSubscription(store: JsonMap, live?: MerchantSubscriptionModel): JsonMap | undefined {
  const fresh = live && { ...live, endsAt: live.endsAt?.toISOString() }
  const held = ['activeSubscription', 'subscription', 'latestSubscription'].map(key => firstMap(store, key))
  const all = fresh ? [fresh, ...held.slice(0, 1)] : held
  return all.filter(one => firstFilled([one])).sort((one, other) => rankOf(other) - rankOf(one))[0]
}

function subscriptionOf(store: JsonMap, live?: MerchantSubscriptionModel) {
  const best = bestSubscription(store, live)
  const isFlat = firstText(store, 'subscriptionStatus', 'subscriptionPlanName', 'subscriptionEndsAt') !== ''
  const row = { store, own: best && (rankOf(best) > 0 || !isFlat) ? best : {} }
  const proofName = firstText(row.own, 'proofFileName', 'proofReference')
  const planKeys = ['own.planName', 'store.subscriptionPlanName', 'own.plan.nameAr', 'own.plan.name', 'own.plan.nameEn']
  return {
    exists: Boolean(best) || isFlat,
    status: firstCode(row, 'own.status', 'store.subscriptionStatus') || 'NONE',
    planName: firstText(row, ...planKeys) || 'غير محددة',
    amount: firstNumber(row, 'own.amount', 'store.subscriptionAmount'),
    currency: firstText(row, 'own.currency', 'store.subscriptionCurrency') || 'YER',
    endsAt: firstText(row, 'own.endsAt', 'own.expiresAt', 'store.subscriptionEndsAt'),
    proofName,
    hasPaymentProof: Boolean(
      proofName ||
        firstText(row.own, 'proofFileUrl', 'proofDataUrl') ||
        firstTruth(row, 'own.hasPaymentProof', 'store.subscriptionHasPaymentProof'),
    ),
  }
}

export type SwitchedStatus = 'SUSPENDED' | 'ACTIVE'

/** None for a store that was never approved: switching it off and on again would approve it unseen. */
export function switchedStatus({ status }: StoreRow): SwitchedStatus | null {
  if (activeStatuses.includes(status)) return 'SUSPENDED'
  return disabledStatuses.includes(status) ? 'ACTIVE' : null
}
