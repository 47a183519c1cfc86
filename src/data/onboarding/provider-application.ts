import {
  first,
  firstCode,
  firstDate,
  firstMap,
  firstMaps,
  firstText,
  firstTruth,
  type JsonMap,
  toCode,
} from '@/core/read/read'
import { isFilled } from '@/core/read/records'
import { serverNow } from '@/core/time/server-now'
import { type DayHours, fullWeek } from '@/core/time/week-hours'
import { MerchantOrganizationModel } from '@/data/organizations/models/organization'
import { cameAfterReview } from '@/data/subscriptions/subscription-readers'

const subscriptionKeys = ['subscription', 'latest_subscription', 'pending_subscription']
const statusKeys = ['subscription_status', 'subscription_payment_status']
const evidenceKeys = [
  'plan_id',
  'plan_name',
  'subscription_plan_name',
  'proof_file_url',
  'proof_file_name',
  'proof_reference',
  'payment_proof_url',
]

export const closedSubscriptionStatuses = ['REJECTED', 'SUSPENDED', 'EXPIRED', 'CANCELLED']

/** An organisation on its way to being admitted, read from its own page or from its row in the person's list. */
export type ProviderApplication = ReturnType<typeof readApplication>

const isEmptyList = (value: unknown) => Array.isArray(value) && !value.length

function readApplication(map: JsonMap) {
  const organization = MerchantOrganizationModel.fromMap(map)
  const verification =
    firstMaps(map, 'verification_requests')[0] ?? firstMap(map, 'latest_verification', 'verification_request')
  const status = firstCode(map, 'status')
  const type = firstCode(map, 'organization_type', 'type')
  const verificationStatus =
    firstCode(verification, 'request_status', 'status', 'verification_status') ||
    firstCode(map, 'latest_verification_status')
  return {
    id: firstText(map, 'id', 'public_id'),
    /** The server takes either identifier, and drafts and links may hold either. */
    ids: [organization.id, organization.publicId].filter(Boolean),
    type,
    displayName: organization.displayName,
    status,
    verificationStatus,
    /** A warehouse is admitted by the administration itself, and need not have a request. */
    isApproved: status === 'APPROVED' && (verificationStatus === 'APPROVED' || type === 'WAREHOUSE'),
    verificationRequestId: firstText(verification, 'id'),
    documents: firstMaps(verification, 'documents').map(document => ({
      documentType: firstCode(document, 'document_type'),
      fileUrl: firstText(document, 'file_url'),
    })),
    /** The request arrived, but its papers did not. */
    lacksDocuments: isEmptyList(first(verification, 'documents')),
    /** What an approval said is no reason for a suspension that came after it. */
    adminNote:
      firstText(map, 'rejection_reason') ||
      (verificationStatus === 'APPROVED' ? '' : firstText(verification, 'review_summary', 'admin_note')),
    branchesCount: organization.branches.length,
    branches: organization.branches,
    requestsCount: organization.verificationRequests.length,
    hasProfile: Boolean(
      organization.merchantProfile?.businessCategoryCode || organization.workshopProfile?.serviceModeCode,
    ),
    merchantProfile: organization.merchantProfile,
    workshopProfile: organization.workshopProfile,
    hasBankAccount: organization.bankAccountsCount > 0,
    /** The wizard sets the same hours for every branch. */
    businessHours: organization.branches.find(branch => branch.businessHours.length)?.businessHours ?? [],
    linkedSubscription: readLinkedSubscription(map, verification),
  }
}

export const ProviderApplication = { fromMap: readApplication }

/** What the organisation's page says of the subscription that came with its request. */
function readLinkedSubscription(organization: JsonMap, verification: JsonMap) {
  const linked =
    [
      ...['active_subscription', ...subscriptionKeys].map(key => first(organization, key)),
      ...['initial_subscription', 'subscription_request', ...subscriptionKeys].map(key => first(verification, key)),
    ].find(isFilled) ?? {}
  const said = [
    ...['status', 'subscription_status', 'payment_status'].map(key => first(linked, key)),
    ...[verification, organization].flatMap(map => statusKeys.map(key => first(map, key))),
  ].map(toCode)
  const endsAt = firstDate(linked, 'ends_at')
  return {
    status: said.find(code => ['ACTIVE', 'APPROVED', 'PENDING', 'PENDING_REVIEW'].includes(code)) ?? '',
    isClosed:
      closedSubscriptionStatuses.includes(said.find(Boolean) ?? '') || (endsAt !== null && endsAt < serverNow()),
    cameAfterReview: cameAfterReview(linked, verification),
    hasEvidence: [linked, verification, organization].some(
      map => firstText(map, ...evidenceKeys) || firstTruth(map, 'has_payment_proof', 'payment_proof_submitted'),
    ),
  }
}

export const isUnderReview = (code: string) => ['PENDING', 'PENDING_REVIEW', 'SUBMITTED', 'UNDER_REVIEW'].includes(code)

/** The one word for where it stands. A suspension or refusal of the organisation outranks an earlier approval. */
export function approvalCodeOf({ status, verificationStatus, isApproved }: ProviderApplication) {
  if (isApproved) return 'APPROVED'
  if (['SUSPENDED', 'BLOCKED', 'INACTIVE'].includes(status)) return 'SUSPENDED'
  if (verificationStatus === 'APPROVED') return status === 'REJECTED' ? status : 'PENDING_REVIEW'
  return verificationStatus || status || 'DRAFT'
}

/** Documents can still be added to the latest request. */
export const hasOpenRequest = ({ verificationRequestId, verificationStatus }: ProviderApplication) =>
  verificationRequestId !== '' && (isUnderReview(verificationStatus) || verificationStatus === 'DOCUMENTS_REQUIRED')

/** A new request would take the approval from an approved organisation, and does not lift a suspension. */
export const takesDocuments = (application: ProviderApplication) =>
  !['APPROVED', 'SUSPENDED'].includes(approvalCodeOf(application))

/** As it is stored, else six days from nine to six. */
export const weekOf = (application: ProviderApplication | null) =>
  fullWeek(application?.businessHours ?? [], { openTime: '09:00', closeTime: '18:00', closedDay: 5 })

/** The week with the days that a person has opened or closed; the others stay as they are. */
export const withOpenDays = (week: readonly DayHours[], switched: { [day: number]: boolean | undefined }) =>
  week.map(day => ({ ...day, isClosed: !(switched[day.dayOfWeek] ?? !day.isClosed) }))

/** The first step of the wizard of which the server has nothing yet. */
export function missingStepOf(application: ProviderApplication) {
  if (!application.branchesCount) return 'branch'
  if (!application.hasProfile && application.type !== 'WAREHOUSE') return 'profile'
  if (!application.hasBankAccount) return 'bank-account'
  return application.businessHours.length ? 'documents' : 'business-hours'
}
