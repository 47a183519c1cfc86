import { first, firstCode, firstDate, firstMaps, firstText, type JsonMap, wholePart } from '@/core/read/read'

export const waitingStatuses = ['SUBMITTED', 'PENDING_REVIEW', 'UNDER_REVIEW']
export const undecidedStatuses = [...waitingStatuses, 'DOCUMENTS_REQUIRED']

export const requestStatusOf = (raw: JsonMap) => firstCode(raw, 'request_status', 'status', 'verification_status')

const dateOf = (raw: JsonMap) => firstDate(raw, 'submittedAt', 'createdAt', 'updatedAt')

/** For comparing rows: one without a date is the oldest. */
export const timeOf = (raw: JsonMap) => dateOf(raw)?.getTime() ?? 0

/** A provider's request to be approved: a row of the queue, or its details. */
export type VerificationRequest = ReturnType<typeof readRequest>

function readRequest(raw: JsonMap) {
  const status = requestStatusOf(raw) || 'PENDING_REVIEW'
  const names = ['organizationName', 'organization.displayName', 'displayName', 'businessName', 'storeName']
  return {
    id: firstText(raw, 'id', 'publicId'),
    status,
    canReview: raw.can_review === true || undecidedStatuses.includes(status),
    organizationId: firstText(raw, 'organizationId', 'organization.id', 'organization.publicId'),
    organizationName: firstText(raw, ...names) || 'منشأة بدون اسم',
    organizationType:
      firstCode(raw, 'organizationType', 'organization.organizationType', 'accountType', 'type') || 'MERCHANT',
    organizationStatus: firstCode(raw, 'organizationStatus', 'organization.status'),
    ownerName: firstText(raw, 'ownerName', 'submittedBy'),
    applicant: firstText(raw, 'submittedBy', 'ownerName'),
    phone: firstText(raw, 'phone', 'ownerPhone'),
    email: firstText(raw, 'email'),
    documentsCount: wholePart(first(raw, 'documentsCount')) ?? firstMaps(raw, 'documents').length,
    submittedAt: dateOf(raw),
    /** The server's queue does not list it; it was found on its owner's record. */
    onlyFromUsers: raw.only_from_users === true,
    raw,
  }
}

export const VerificationRequest = { fromMap: readRequest }
