import { firstCode, firstText, firstTruth, type JsonMap } from '@/core/read/read'
import type { LocalStorageService } from '@/core/storage/local-storage-service'
import { MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import type { SubscriptionsRepository } from '@/data/subscriptions/subscriptions-repository'
import {
  approvalCodeOf,
  closedSubscriptionStatuses,
  isUnderReview,
  missingStepOf,
  type ProviderApplication,
  takesDocuments,
} from './provider-application'
import type { ProviderOnboardingController } from './provider-onboarding-controller'

/** The device's note that this organisation has sent its subscription. */
export function draftAwaitsApproval(draft: JsonMap | null, { ids, type }: { ids: readonly string[]; type: string }) {
  if (!draft) return false
  const [id, kind] = [firstText(draft, 'organizationId'), firstCode(draft, 'accountType')]
  const matches = (!id || ids.includes(id)) && (!kind || kind === type)
  return matches && firstCode(draft, 'stage') === 'APPROVAL_PENDING' && !!firstTruth(draft, 'subscriptionSubmitted')
}

export type ProviderStanding = ReturnType<typeof standingOf>

/** Where a provider stands and what they can do. `status` is null when the subscription could not be read. */
export function standingOf(
  application: ProviderApplication,
  status: MerchantSubscriptionStatus | null,
  draft: JsonMap | null,
) {
  const { isApproved, linkedSubscription: linked } = application
  const code = approvalCodeOf(application)
  const own = status?.subscription ?? null
  const isClosed = own ? closedSubscriptionStatuses.includes(own.status) || own.isExpired : linked.isClosed
  const isDecided = isClosed || ['REJECTED', 'DOCUMENTS_REQUIRED', 'SUSPENDED'].includes(code)
  const isMarked = draftAwaitsApproval(draft, application)

  const subscriptionState = () => {
    if (application.type === 'WAREHOUSE') return 'notNeeded'
    if (status?.hasActiveUsableSubscription) return 'active'
    const trustsLinked = !isClosed && !linked.isClosed
    // The first subscription is approved together with the account, even if its row does not say so yet.
    const isLinkedActive =
      ['ACTIVE', 'APPROVED'].includes(linked.status) || (isApproved && linked.hasEvidence && !linked.cameAfterReview)
    if (trustsLinked && isLinkedActive) return 'active'
    if (own?.isPending || status?.pendingUpgrade?.isPending) return 'pending'
    if (trustsLinked && (linked.status || (isUnderReview(code) && linked.hasEvidence))) return 'pending'
    if (isMarked && !isDecided) return 'pending'
    return status ? 'missing' : 'unknown'
  }
  const subscription = subscriptionState()
  const isPaymentKept = subscription === 'pending' || (subscription === 'missing' && own?.isPaymentKept === true)
  const maySubscribe =
    (subscription === 'missing' || subscription === 'unknown') && code !== 'SUSPENDED' && !isPaymentKept

  const nextStep = () => {
    if (code === 'REJECTED' || code === 'DOCUMENTS_REQUIRED') return 'documents'
    if (isUnderReview(code) && application.lacksDocuments) return 'documents'
    if (takesDocuments(application) && !isUnderReview(code)) return missingStepOf(application)
    return maySubscribe ? 'subscription' : null
  }

  return {
    application,
    status,
    code,
    subscription,
    /** The subscription that was refused or has ended, while no other took its place. */
    closedSubscription: isClosed && subscription === 'missing' ? own : null,
    planName: (own?.isPending && own.planName) || (isMarked && draft ? firstText(draft, 'planName') : ''),
    isDraftOutdated: isMarked && isDecided && subscription === 'missing',
    isReady: isApproved && (subscription === 'active' || subscription === 'notNeeded'),
    /** A receipt waits for the administration: nothing more is to be paid. */
    isPaymentKept,
    maySubscribe,
    /** The page of the wizard at which the provider has something to do; none while it is the administration's turn. */
    nextStep: nextStep(),
  } as const
}

interface Sources {
  onboarding: ProviderOnboardingController
  subscriptions: SubscriptionsRepository
  storage: LocalStorageService
}

/** Null for somebody without an organisation. What cannot be read this time stays as it was `before`. */
export async function loadStanding(
  { onboarding, subscriptions, storage }: Sources,
  organizationId = '',
  before?: (ProviderStanding & { isSummary: boolean }) | null,
) {
  const found = await onboarding.getOrganizationDetail(organizationId)
  if (!found) return null
  const { application, isSummary } = found
  const known = before?.application.id === application.id ? before : null
  if (isSummary && known && !known.isSummary) throw new Error('تعذر تحديث حالة الاعتماد')
  const [status, draft] = await Promise.all([
    subscriptionOf(subscriptions, application.id).catch(() => known?.status ?? null),
    storage.getProviderRegistrationDraft().catch(() => null),
  ])
  const standing = standingOf(application, status, draft)
  if (standing.isDraftOutdated) await storage.clearProviderRegistrationDraft()
  return { ...standing, isSummary }
}

async function subscriptionOf(subscriptions: SubscriptionsRepository, organizationId: string) {
  const status = await subscriptions.runningSubscription({ organizationId })
  if (status.subscription) return status
  const history = await subscriptions.subscriptionHistory({ organizationId }).catch(() => [])
  const latest = history.find(row => row.isPending) ?? history.at(0)
  return latest ? new MerchantSubscriptionStatus({ ...status, subscription: latest }) : status
}
