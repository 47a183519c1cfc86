import { first, firstCode, firstMap, firstMaps, firstText, type JsonMap, toMap } from '@/core/read/read'
import { isFilled } from '@/core/read/records'
import { timeOf, undecidedStatuses } from './verification-request'

export const firstFilled = (maps: JsonMap[]) => maps.find(isFilled)

const idOf = (map: JsonMap) => firstText(map, 'id', 'publicId')

/** One row an organisation, the newest first: the server's queue, completed by the requests on the users' records. */
export function mergeRequestRows(serverRows: readonly JsonMap[], users: readonly JsonMap[]) {
  const rows = new Map<string, JsonMap>()
  for (const row of serverRows) {
    const known = rows.get(identity(row))
    rows.set(identity(row), !known || timeOf(row) > timeOf(known) ? row : { ...row, ...known })
  }
  for (const row of users.flatMap(requestRowsOf)) {
    const known = rows.get(identity(row))
    if (!known) rows.set(identity(row), { ...row, only_from_users: true })
    else rows.set(identity(row), timeOf(row) > timeOf(known) ? { ...known, ...row } : { ...row, ...known })
  }
  return Array.from(rows.values(), row => ({ row, time: timeOf(row) }))
    .sort((one, other) => other.time - one.time)
    .map(({ row }) => row)
}

function identity(row: JsonMap) {
  const organization = firstText(row, 'organizationId', 'organization.id', 'organization.publicId')
  if (organization) return `org:${organization}`
  const type = firstCode(row, 'organizationType', 'accountType', 'type')
  const phone = firstText(row, 'phone', 'ownerPhone').replace(/\s/g, '')
  if (phone) return `owner:${type}:${phone}`
  if (idOf(row)) return `id:${idOf(row)}`
  return `name:${type}:${firstText(row, 'organizationName', 'displayName', 'businessName').toLowerCase()}`
}

function linksOf(user: JsonMap) {
  const links = firstMaps(user, 'organizationLinks', 'organizations')
  const primary = firstFilled([firstMap(user, 'primaryOrganization', 'organization')])
  return primary && !links.some(link => idOf(link) === idOf(primary)) ? [...links, primary] : links
}

function requestRowsOf(user: JsonMap): JsonMap[] {
  const links = linksOf(user)
  const own = firstMap(user, 'latestVerification')
  const ownOrganization = firstText(own, 'organizationId', 'organization.id', 'organization.publicId')

  return links.flatMap(link => {
    const organization = firstFilled([toMap(link.organization)]) ?? link
    // Shown under another organisation's name, the user's own request would be decided blindly.
    const isOwnRequest = ownOrganization
      ? ['id', 'publicId'].some(key => firstText(organization, key) === ownOrganization)
      : links.length === 1
    const request = toMap(first(link, 'latestVerification', 'verificationRequest') ?? (isOwnRequest && own))
    if (!idOf(request)) return []

    const documents = firstMaps(request, 'documents')
    const subscription = firstFilled([
      firstMap(link, 'subscription', 'activeSubscription', 'latestSubscription'),
      firstMap(request, 'subscription', 'initialSubscription', 'subscriptionRequest'),
    ])
    return {
      ...request,
      id: idOf(request),
      request_status:
        firstText(request, 'request_status', 'status') || firstText(link, 'verificationStatus') || 'PENDING_REVIEW',
      organization_status: firstText(link, 'status', 'organizationStatus'),
      organization_id: idOf(organization),
      organization_name: firstText(organization, 'displayName', 'name') || firstText(link, 'displayName'),
      organization_type: firstText(organization, 'organizationType', 'type') || firstText(link, 'organizationType'),
      owner_name: firstText(user, 'displayName', 'name', 'fullName'),
      phone: firstText(user, 'phoneNormalized', 'phoneE164', 'phone'),
      email: firstText(user, 'email'),
      documents,
      documents_count: first(request, 'documents_count') ?? documents.length,
      ...(subscription && { subscription }),
      organization,
      can_review: undecidedStatuses.includes(firstCode(request, 'status', 'request_status')),
    }
  })
}
