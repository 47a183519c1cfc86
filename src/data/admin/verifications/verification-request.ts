import { firstCode, firstDate, firstMaps, firstText, firstWhole, type JsonMap } from '@/core/read/read'

/** A provider's request to be approved: a row of the queue, or its details. */
export type VerificationRequest = ReturnType<typeof readRequest>

function readRequest(raw: JsonMap) {
  return {
    id: firstText(raw, 'id', 'publicId'),
    status: firstCode(raw, 'requestStatus', 'status'),
    organizationId: firstText(raw, 'organizationId', 'organization.id', 'organization.publicId'),
    organizationName: firstText(raw, 'organizationName', 'organization.displayName', 'displayName', 'businessName'),
    organizationType: firstCode(raw, 'organizationType', 'organization.organizationType', 'accountType', 'type'),
    organizationStatus: firstCode(raw, 'organizationStatus', 'organization.status'),
    ownerName: firstText(raw, 'ownerName', 'submittedBy'),
    phone: firstText(raw, 'phone', 'ownerPhone'),
    email: firstText(raw, 'email'),
    documentsCount: firstWhole(raw, 'documentsCount') ?? firstMaps(raw, 'documents').length,
    submittedAt: firstDate(raw, 'submittedAt', 'createdAt'),
    raw,
  }
}

export const VerificationRequest = { fromMap: readRequest }
