import { first, firstText, isMap, type JsonMap, toMap, toMaps } from '@/core/read/read'
import { isMerchantPermission } from './rights/permissions'
import { keys, rightsIn } from './rights/user-rights'

const organizationKeys = keys('organization provider_organization merchantOrganization')
const typeKeys = keys('organization_type account_type provider_type type')
const applicationKeys = keys('verificationRequest verification latestVerification application')
const verificationKeys = keys('verification_status latest_verification_status')
const organizationMarks = ['organization', ...keys('organization_id organization_type'), ...verificationKeys]
const waiting = ['DRAFT', 'PENDING', 'SUBMITTED', 'PENDING_REVIEW', 'UNDER_REVIEW', 'DOCUMENTS_REQUIRED']

export const providerTypes = ['MERCHANT', 'WORKSHOP', 'WAREHOUSE']

const code = (text: string | null) => (text ?? '').trim().toUpperCase()

export class UserOrganizationModel {
  readonly id: string
  readonly displayName: string
  /** "MERCHANT", "WORKSHOP", "WAREHOUSE" or what else the server names, in capitals. */
  readonly organizationType: string
  readonly status: string
  readonly isVerified: boolean
  readonly latestVerificationStatus: string | null

  private constructor(told: JsonMap) {
    const map = { ...toMap(first(told, ...organizationKeys)), ...told }
    this.id = firstText(map, ...keys('id publicId organization_id'))
    this.displayName = firstText(map, ...keys('display_name organization_name name'))
    this.organizationType = code(firstText(map, ...typeKeys))
    this.status = firstText(map, ...keys('status organization_status latest_verification_status verification_status'))
    this.isVerified = map.is_verified === true || map.isVerified === true
    this.latestVerificationStatus = firstText(map, ...keys('latest_verification_status')) || null
  }

  static fromJson(map: JsonMap) {
    return new UserOrganizationModel(map)
  }

  toJson() {
    return {
      id: this.id,
      display_name: this.displayName,
      organization_type: this.organizationType,
      status: this.status,
      is_verified: this.isVerified,
      latest_verification_status: this.latestVerificationStatus,
    }
  }

  /** A store or workshop needs both words: that of the organisation and that of its last verification. */
  get isApproved() {
    const approved = code(this.status) === 'APPROVED'
    return this.isVerifiedByReview
      ? approved && code(this.latestVerificationStatus) === 'APPROVED'
      : approved || this.isVerified
  }

  get isPending() {
    return waiting.includes((this.isVerifiedByReview && code(this.latestVerificationStatus)) || code(this.status))
  }

  private get isVerifiedByReview() {
    return ['MERCHANT', 'WORKSHOP'].includes(this.organizationType)
  }
}

export class UserModel {
  readonly id: string
  readonly phone: string
  readonly displayName: string
  readonly roles: readonly string[]
  readonly permissions: readonly string[]
  readonly organizations: readonly UserOrganizationModel[]
  readonly allowedBranchIds: readonly string[]
  readonly viewedBranchIds: readonly string[]
  readonly managedBranchIds: readonly string[]
  readonly locale: 'ar' | 'en'
  /** Where the server would have the person start. */
  readonly dashboardRoute: string

  private constructor(map: JsonMap) {
    const organizations = organizationsIn(map)
    const rights = rightsIn(map, organizations)
    this.organizations = organizations.map(UserOrganizationModel.fromJson)
    const inStore = this.organizations.some(organization => organization.organizationType === 'MERCHANT')
    if (inStore && !rights.roles.has('merchant-owner') && [...rights.permissions].some(isMerchantPermission)) {
      rights.roles.add('merchant-employee')
    }
    this.id = firstText(map, ...keys('id publicId'))
    this.phone = firstText(map, ...keys('phone phoneNormalized'))
    this.displayName = firstText(map, ...keys('display_name name'))
    this.roles = [...rights.roles].sort()
    this.permissions = [...rights.permissions].sort()
    this.allowedBranchIds = [...rights.allowedBranches].sort()
    this.viewedBranchIds = [...rights.viewedBranches].sort()
    this.managedBranchIds = [...rights.managedBranches].sort()
    this.locale = map.locale === 'en' ? 'en' : 'ar'
    this.dashboardRoute = firstText(map, ...keys('dashboard_route')) || '/customer/dashboard'
  }

  /** Reads a person as any of the server's replies tells them, and as `toJson` wrote them. */
  static fromJson(map: JsonMap) {
    return new UserModel(map)
  }

  toJson() {
    return {
      id: this.id,
      phone: this.phone,
      display_name: this.displayName,
      roles: this.roles,
      permissions: this.permissions,
      organizations: this.organizations.map(organization => organization.toJson()),
      allowed_branch_ids: this.allowedBranchIds,
      viewed_branch_ids: this.viewedBranchIds,
      managed_branch_ids: this.managedBranchIds,
      locale: this.locale,
      dashboard_route: this.dashboardRoute,
    }
  }
}

function organizationsIn(map: JsonMap): JsonMap[] {
  const found = keys('organizations provider_organizations organizationMemberships').flatMap(key => toMaps(map[key]))
  for (const value of [...organizationKeys, ...applicationKeys].map(key => map[key]).filter(isMap)) {
    if (firstText(value, ...typeKeys) || organizationMarks.some(key => key in value)) found.push(value)
    const inner = first(value, ...organizationKeys)
    if (isMap(inner)) found.push(inner)
  }
  // A reply to a registration may name only the kind of account.
  const type = code(firstText(map, ...keys('account_type provider_type organization_type')))
  if (!found.length && providerTypes.includes(type)) {
    found.push({
      id: firstText(map, ...keys('organization_id organizationPublicId')),
      display_name: firstText(map, ...keys('business_name organization_name display_name')),
      organization_type: type,
      status: firstText(map, ...verificationKeys, 'status') || 'PENDING_REVIEW',
    })
  }
  return found
}
