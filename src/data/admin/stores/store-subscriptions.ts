import { firstCode, firstMap, firstText, type JsonMap } from '@/core/read/read'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { firstFilled } from '../verifications/request-rows'
import { areDifferentOrganizations, normalizedText, organizationIdsOf } from '../verifications/review-queue'
import type { VerificationRequest } from '../verifications/verification-request'
import type { AdminStore } from './admin-store'

/** What tells whose a subscription is. */
interface Holder {
  ids: string[]
  name: string
  type: string
  phone: string
}

type Candidate = Holder & { subscription: MerchantSubscriptionModel }

const ownPhoneKeys = ['phoneNormalized', 'phoneE164', 'phone']
export const storePhoneKeys = [
  'primaryPhone',
  'ownerPhone',
  ...ownPhoneKeys,
  ...ownPhoneKeys.map(key => `owner.${key}`),
]

const requestKeys = [
  'activeSubscription',
  'subscription',
  'initialSubscription',
  'subscriptionRequest',
  'latestSubscription',
]

const keyOf = (text: string) =>
  normalizedText(text)
    .replaceAll('ـ', '')
    .replace(/^null$/, '')
const phoneOf = (row: JsonMap) => firstText(row, ...storePhoneKeys).replace(/[^\d+]/g, '')

/** A request's own "id" is not its organisation's, and must not be compared with a store's. */
const candidateOf = (subscription: MerchantSubscriptionModel, request: JsonMap = {}): Candidate => ({
  subscription,
  ids: [keyOf(subscription.organizationId), ...organizationIdsOf(request)].filter(Boolean),
  name: keyOf(subscription.organizationName),
  type: subscription.organizationType.toUpperCase() || firstCode(request, 'accountType', 'type'),
  phone: phoneOf(request),
})

function candidatesIn({ raw }: VerificationRequest) {
  const subscription = firstFilled(requestKeys.map(key => firstMap(raw, key)))
  return subscription ? [candidateOf(MerchantSubscriptionModel.fromMap({ ...raw, subscription }), raw)] : []
}

/** Names repeat and one owner may have two businesses, so neither counts against the identifiers or the type. */
function scoreOf(store: Holder, candidate: Holder) {
  if (store.ids.some(id => candidate.ids.includes(id))) return 100
  if (areDifferentOrganizations(store.ids, candidate.ids)) return 0
  if (store.type && candidate.type && store.type !== candidate.type) return 0
  if (store.phone && store.phone === candidate.phone) return 90
  return store.name && store.name === candidate.name ? 80 : 0
}

const marksOf = ({ ids, name, phone }: Holder) => [...ids, name, phone].filter(Boolean)

/** Finds a store's subscription in the office's list of all and in the verification queue. */
export function liveSubscriptionFinder(
  subscriptions: readonly MerchantSubscriptionModel[],
  requests: readonly VerificationRequest[],
) {
  const byMark = new Map<string, Candidate[]>()
  for (const candidate of [...subscriptions.map(one => candidateOf(one)), ...requests.flatMap(candidatesIn)])
    for (const mark of marksOf(candidate)) byMark.set(mark, [...(byMark.get(mark) ?? []), candidate])

  return ({ raw, ids, name, type }: AdminStore) => {
    const store = {
      ids: [...ids.map(keyOf), ...organizationIdsOf(raw)].filter(Boolean),
      name: keyOf(name || firstText(raw, 'organization.displayName', 'organization.name')),
      type,
      phone: phoneOf(raw),
    }
    return marksOf(store)
      .flatMap(mark => byMark.get(mark) ?? [])
      .map(candidate => ({ score: scoreOf(store, candidate), row: candidate.subscription }))
      .filter(({ score }) => score > 0)
      .sort(
        (one, other) =>
          other.score - one.score ||
          Number(other.row.isActive) - Number(one.row.isActive) ||
          Number(other.row.createdAt) - Number(one.row.createdAt),
      )[0]?.row
  }
}
