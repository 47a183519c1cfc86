import { first, firstMap, firstRead, isMap, type JsonMap, toDate, toMap, toMaps } from '@/core/read/read'
import { usableText } from '@/core/read/records'

const usableOrFirst = (value: unknown) =>
  Array.isArray(value) ? (value.map(usableText).find(Boolean) ?? null) : usableText(value)

/** The first usable text under these keys; of a list, its first usable element. */
export const auditText = (map: JsonMap, ...keys: string[]) => firstRead(map, keys, usableOrFirst) ?? ''

function extractMetadata(value: unknown): JsonMap {
  if (typeof value !== 'string' || !value.trim()) return toMap(value)
  try {
    return toMap(JSON.parse(value))
  } catch {
    return { text: value }
  }
}

const firstMapFromList = (value: unknown) =>
  isMap(value) ? value : (toMaps(value).find(one => Object.keys(one).length) ?? {})

/** The places of an entry in which its facts may stand. */
function partsOf(raw: JsonMap) {
  const meta = extractMetadata(first(raw, 'metadata', 'meta', 'payload', 'data'))
  const inEither = (...keys: string[]) => first(raw, ...keys) ?? first(meta, ...keys)
  const actor = toMap(inEither('actor', 'user'))
  const snapshot = firstMap(meta, 'actorSnapshot')
  const firstOrganization = firstMapFromList(
    first(raw, 'actorOrganizations') ?? actor.organizations ?? snapshot.organizations ?? meta.actor_organizations,
  )
  return {
    meta,
    actor,
    snapshot,
    firstOrganization,
    organization: toMap(inEither('organization', 'store', 'provider') ?? firstOrganization),
    branch: toMap(inEither('branch')),
    location: toMap(inEither('location') ?? meta.address),
  }
}

/** One entry of the audit log. A text that the server did not send is empty. */
export type AuditEntry = ReturnType<typeof readEntry>

function readEntry(raw: JsonMap) {
  const { meta, actor, snapshot, firstOrganization, organization, branch, location } = partsOf(raw)
  const either = (...keys: string[]) => auditText(raw, ...keys) || auditText(meta, ...keys)
  const place = (...keys: string[]) => auditText(raw, ...keys) || auditText(location, ...keys)
  const contact = (kind: string) =>
    auditText(raw, `actor_${kind}`) || auditText(actor, kind) || auditText(snapshot, kind)
  return {
    metadata: meta,
    id: auditText(raw, 'id', 'auditLogId', '_id', 'publicId'),
    action:
      auditText(raw, 'action', 'actionCode', 'event', 'operation', 'type') ||
      auditText(meta, 'action', 'event') ||
      'SYSTEM_EVENT',
    entityType:
      auditText(raw, 'entityType', 'resourceType', 'module', 'entity') || auditText(meta, 'entityType', 'resourceType'),
    entityId: either('entityId', 'resourceId'),
    actorName:
      auditText(raw, 'actorName', 'userName') ||
      auditText(actor, 'name', 'fullName') ||
      auditText(snapshot, 'name') ||
      contact('phone') ||
      contact('email') ||
      auditText(meta, 'actorName'),
    actorRole:
      auditText(raw, 'actorRole', 'role', 'actorRoles') ||
      auditText(actor, 'role', 'userRole', 'roles') ||
      auditText(snapshot, 'roles') ||
      auditText(meta, 'actorRole'),
    providerName:
      auditText(raw, 'providerName', 'organizationName', 'storeName') ||
      auditText(organization, 'name', 'nameAr', 'displayName', 'tradeName') ||
      auditText(firstOrganization, 'name', 'displayName') ||
      auditText(meta, 'providerName', 'storeName'),
    branchName:
      auditText(raw, 'branchName') ||
      auditText(branch, 'name', 'nameAr', 'displayName') ||
      auditText(meta, 'branchName', 'branch'),
    governorate:
      place('governorateName', 'governorate', 'stateName') || auditText(meta, 'governorateName', 'stateName'),
    city: place('cityName', 'city') || auditText(meta, 'cityName'),
    district: place('districtName', 'district') || auditText(meta, 'districtName'),
    ipAddress: either('ipAddress', 'ip'),
    userAgent: either('userAgent') || auditText(meta, 'device'),
    method: either('method'),
    path: either('path'),
    result: either('result').toUpperCase(),
    statusCode: either('statusCode'),
    duration: either('durationMs'),
    message: either('messageAr', 'message'),
    createdAt: toDate(auditText(raw, 'createdAt', 'timestamp', 'date') || auditText(meta, 'createdAt')),
    raw,
  }
}

export const AuditEntry = { fromMap: readEntry }
