import { firstMap, firstText, isMap, type JsonMap, toTrimmed } from '@/core/read/read'
import { requestStatusOf, timeOf, VerificationRequest, waitingStatuses } from './verification-request'

export const normalizedText = (value: unknown) => toTrimmed(value).toLowerCase().replace(/\s+/g, ' ')

const idsIn = (map: JsonMap, ...keys: string[]) =>
  keys.map(key => normalizedText(firstText(map, key))).filter(id => id && id !== 'null')

export const organizationIdsOf = (row: JsonMap) => [
  ...idsIn(row, 'organizationId', 'organizationPublicId', 'orgId'),
  ...idsIn(firstMap(row, 'organization'), 'id', 'publicId', 'organizationId'),
]

/** "7" and "8" are two organisations; "7" and "org-a" may be the number and the public identifier of one. */
export function areDifferentOrganizations(ids: readonly string[], others: readonly string[]) {
  const isNumber = (id: string) => /^\d+$/.test(id)
  const comparable = ids.some(id => others.some(other => isNumber(id) === isNumber(other)))
  return comparable && !ids.some(id => others.includes(id))
}

/** Rows that share one of these are about the same provider. */
function fingerprints(row: JsonMap) {
  const owner = firstMap(row, 'owner', 'user', 'applicant')
  const text = (...keys: string[]) => normalizedText(firstText(row, ...keys))
  const type = text('organizationType', 'accountType', 'type', 'organization.organizationType', 'organization.type')
  const name =
    text('organizationName', 'displayName', 'businessName', 'storeName') ||
    text('organization.displayName', 'organization.name')
  const ownerName =
    text('ownerName', 'submittedBy') || normalizedText(firstText(owner, 'displayName', 'name', 'fullName'))
  const phone = (
    text('phone', 'ownerPhone', 'phoneNormalized') || firstText(owner, 'phone', 'phoneNormalized', 'phoneE164')
  ).replace(/[^\d+]/g, '')
  const ownerIds = [...idsIn(row, 'ownerId', 'userId', 'applicantId'), ...idsIn(owner, 'id', 'publicId')]
  return [
    ...organizationIdsOf(row).map(id => `org:${id}`),
    ...idsIn(row, 'id', 'publicId', 'verificationRequestId').map(id => `request:${id}`),
    ...ownerIds.map(id => `owner:${id}:${type}`),
    ...(type && name && ownerName ? [`business-owner:${type}:${name}:${ownerName}`] : []),
    ...(type && phone ? [`provider-phone:${type}:${phone}`] : []),
  ]
}

function preferValue(preferred: unknown, other: unknown): unknown {
  if (preferred == null || (typeof preferred === 'string' && !preferred.trim())) return other
  if (Array.isArray(preferred) && !preferred.length && Array.isArray(other)) return other
  return isMap(preferred) && isMap(other) ? overlay(preferred, other) : preferred
}

const overlay = (winner: JsonMap, loser: JsonMap): JsonMap => ({
  ...loser,
  ...Object.fromEntries(Object.entries(winner).map(([key, value]) => [key, preferValue(value, loser[key])])),
})

function mergeRows(one: JsonMap, other: JsonMap): JsonMap {
  const [winner, loser] = timeOf(other) > timeOf(one) ? [other, one] : [one, other]
  const status = requestStatusOf(winner)
  return { ...overlay(winner, loser), ...(status && { request_status: status }) }
}

/** One row a provider. An owner's two stores stay two rows, or one of them could never be decided. */
export function normalizeItems(rows: readonly JsonMap[]): readonly JsonMap[] {
  const merged: JsonMap[] = []
  const placesOf = new Map<string, number[]>()
  for (const row of rows) {
    const keys = fingerprints(row)
    const ids = organizationIdsOf(row)
    const matches = keys
      .flatMap(key => placesOf.get(key) ?? [])
      .filter(place => !areDifferentOrganizations(ids, organizationIdsOf(merged[place] ?? {})))
    const place = Math.min(merged.length, ...matches)
    const known = merged[place]
    merged[place] = known ? mergeRows(known, row) : row
    for (const key of keys) placesOf.set(key, [...(placesOf.get(key) ?? []), place])
  }
  // A merged row may now connect two that had nothing in common.
  return merged.length < rows.length ? normalizeItems(merged) : merged
}

const ranks: Record<string, number> = {
  SUBMITTED: 0,
  PENDING_REVIEW: 0,
  UNDER_REVIEW: 1,
  DOCUMENTS_REQUIRED: 2,
  APPROVED: 3,
  REJECTED: 4,
  SUSPENDED: 5,
}

/** What can be decided comes first, and of that whoever has waited longest; of the rest, the newest. */
function byUrgency(one: VerificationRequest, other: VerificationRequest) {
  const later = Number(one.submittedAt) - Number(other.submittedAt)
  return (
    Number(other.canReview) - Number(one.canReview) ||
    (ranks[one.status] ?? 6) - (ranks[other.status] ?? 6) ||
    (one.canReview ? later : -later)
  )
}

export const reviewQueueOf = (requests: readonly VerificationRequest[]) =>
  normalizeItems(requests.map(request => request.raw))
    .map(VerificationRequest.fromMap)
    .sort(byUrgency)

export const passesQueueFilters = (request: VerificationRequest, { status, type }: { status: string; type: string }) =>
  (type === 'ALL' || request.organizationType === type) &&
  (status === 'ALL' || (status === 'PENDING_REVIEW' ? waitingStatuses : [status]).includes(request.status))
