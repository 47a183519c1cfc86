import {
  first,
  firstCode,
  firstMap,
  firstMaps,
  firstText,
  firstTruth,
  firstWhole,
  type JsonMap,
} from '@/core/read/read'
import { textAmong } from '@/core/read/records'
import { firstFilled } from '../verifications/request-rows'
import { waitingStatuses } from '../verifications/verification-request'

const mapsAt = (map: JsonMap, ...keys: string[]) => keys.map(key => firstMap(map, key))

const proofKeys = [
  'proofFileUrl',
  'proofFileName',
  'proofReference',
  'paymentProofUrl',
  'paymentProofFileName',
  'receiptFileUrl',
]

/** What a user's record says of their store or workshop, its request and its plan. Servers put each in several places. */
export function providerFactsOf(user: JsonMap) {
  const listed = firstMaps(user, 'organizationLinks', 'organizations')
  const single = firstFilled(mapsAt(user, 'primaryOrganization', 'organization'))
  const links = listed.length || !single ? listed : [single]
  const link = firstFilled([firstMap(user, 'primaryOrganization'), ...links]) ?? {}
  const request =
    firstFilled([...mapsAt(link, 'latestVerification', 'verificationRequest'), firstMap(user, 'latestVerification')]) ??
    {}
  const subscription =
    firstFilled([
      ...mapsAt(link, 'subscription', 'activeSubscription', 'latestSubscription', 'pendingSubscription'),
      ...mapsAt(user, 'subscription', 'activeSubscription', 'latestSubscription'),
      ...mapsAt(request, 'subscription', 'initialSubscription', 'subscriptionRequest', 'subscriptionApplication'),
      ...mapsAt(request, 'linkedSubscription', 'latestSubscription', 'pendingSubscription'),
    ]) ?? {}
  const places = [subscription, request, link, user]

  const hasPaymentProof = [...places, ...places.flatMap(place => mapsAt(place, 'paymentProof', 'proof'))].some(
    place => firstText(place, ...proofKeys) || firstTruth(place, 'hasPaymentProof', 'paymentProofSubmitted'),
  )
  const plans = [firstMap(subscription, 'plan'), ...mapsAt(request, 'plan', 'subscriptionPlan')]
  const plan =
    textAmong(places, 'planName', 'subscriptionPlanName', 'packageName') ||
    textAmong(plans, 'nameAr', 'name', 'nameEn', 'code')

  const verificationStatus =
    firstCode(request, 'status') || textAmong([link, user], 'verificationStatus').toUpperCase() || 'NONE'
  const toldStatus =
    firstCode(subscription, 'status', 'subscriptionStatus') ||
    firstCode(request, 'subscriptionStatus', 'paymentStatus') ||
    textAmong([link, user], 'subscriptionStatus').toUpperCase() ||
    'NONE'
  const waitsWithRequest = waitingStatuses.includes(verificationStatus) && (hasPaymentProof || plan)
  const documents = first(request, 'documents')

  return {
    links,
    primaryLink: link,
    organizationName:
      firstText(link, 'displayName', 'name', 'organizationName') ||
      (links.length ? 'جهة مرتبطة' : 'لا يوجد متجر/ورشة مرتبطة'),
    organizationType: firstCode(link, 'organizationType', 'type'),
    verificationStatus,
    documentsCount: Array.isArray(documents)
      ? documents.length
      : (firstWhole(request, 'documentsCount') ?? firstWhole(user, 'verificationDocumentsCount') ?? 0),
    subscriptionStatus: toldStatus === 'NONE' && waitsWithRequest ? 'PENDING_REVIEW' : toldStatus,
    subscriptionPlan: plan || 'غير محددة',
    hasPaymentProof,
  }
}
