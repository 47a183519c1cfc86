import { firstText } from '@/core/read/read'
import { digitsOf, searchFor, searchTextOf } from '@/core/search/row-search'
import { verificationLabels } from '../stores/store-labels'
import { undecidedStatuses } from '../verifications/verification-request'
import type { AdminRole, AdminUser } from './admin-user'
import { accountStatus, friendlyRoleLabel, subscriptionLabels } from './user-labels'
import { type Segment, segments } from './user-segments'

export const noUserFilters = { q: '', status: 'ALL', role: 'ALL', verification: 'ALL', subscription: 'ALL' }
export type UserFilters = typeof noUserFilters

/** Each user with what a search looks at, built once for a list and not once for a letter. */
export const searchIndexOf = (users: readonly AdminUser[], roles: readonly AdminRole[] = []) =>
  users.map(user => {
    const phones = [user.phone, firstText(user.raw, 'phoneNumber'), firstText(user.raw, 'mobile', 'mobileNumber')]
    const words = [
      ...[user.name, user.email, firstText(user.raw, 'username'), user.status, accountStatus(user.status).label],
      ...user.roles.flatMap(code => [code, friendlyRoleLabel(code, roles)]),
      segments[user.listedUnder].aliases,
      ...[user.verificationStatus, verificationLabels[user.verificationStatus]],
      ...[user.subscriptionStatus, subscriptionLabels[user.subscriptionStatus], user.subscriptionPlan],
      ...user.organizations.flatMap(({ name, type, branches }) => [
        name,
        type,
        ...branches.flatMap(branch => [branch.name, branch.governorate, branch.city, branch.district]),
      ]),
    ]
    return { user, id: digitsOf(user.id), phones: searchTextOf(phones), text: searchTextOf([...words, ...phones]) }
  })

export function filteredUsers(index: ReturnType<typeof searchIndexOf>, filters: UserFilters, segment: Segment) {
  const matches = searchFor(filters.q)
  const digits = digitsOf(filters.q)
  // A bare number is a phone or an identifier; the digits in names and e-mail addresses would only add noise.
  const isNumber = !/\p{L}/u.test(filters.q)
  const allows = (wanted: string, value: string) => wanted === 'ALL' || wanted === value
  const role = filters.role.toLowerCase()
  return index
    .filter(({ id, phones, text }) => !matches || matches(isNumber ? phones : text) || (digits && id.includes(digits)))
    .map(({ user }) => user)
    .filter(
      user =>
        (segment === 'all' || user.listedUnder === segment) &&
        allows(filters.status, user.status) &&
        allows(filters.verification, user.verificationStatus) &&
        allows(filters.subscription, user.subscriptionStatus) &&
        (filters.role === 'ALL' || user.roles.some(code => code.toLowerCase() === role)),
    )
}

export const availableRoleCodes = (users: readonly AdminUser[]) =>
  [...new Set(users.flatMap(user => user.roles))].sort()

export function userCounts(users: readonly AdminUser[]) {
  const count = (test: (user: AdminUser) => boolean) => users.filter(test).length
  return {
    total: users.length,
    active: count(user => user.status === 'ACTIVE'),
    blocked: count(user => user.status === 'BLOCKED'),
    linked: count(user => user.organizations.length > 0),
    verifying: count(user => undecidedStatuses.includes(user.verificationStatus)),
    subscribed: count(user => user.subscriptionStatus === 'ACTIVE'),
    withoutProof: count(user => user.subscriptionStatus === 'PENDING_REVIEW' && !user.hasPaymentProof),
    inSegment: (segment: Segment) => count(user => segment === 'all' || user.segment === segment),
  }
}
