import { isMerchantPermission, permissionKey, withAliases } from './rights/permissions'
import { normalizeBranchId, roleKey } from './rights/user-rights'
import { providerTypes, type UserModel, type UserOrganizationModel } from './user-model'

export type AuthStatus = 'initial' | 'loading' | 'guest' | 'otpSent' | 'authenticated' | 'error'

interface AuthFields {
  status: AuthStatus
  phone?: string
  errorMessage?: string | null
  user?: UserModel | null
  endedWorkplace?: UserOrganizationModel | null
}

const words = (text: string) => text.split(' ')
const adminRoles = words('admin admin-super super-admin')
const driverRoles = words('driver merchant-driver workshop-driver delivery-driver')
const merchantOwnerRoles = words('merchant-owner store-owner')
const merchantEmployeeRoles = words('merchant-employee merchant-staff')
const workshopRoles = words('workshop-owner workshop workshop-employee workshop-staff garage')
const providerRoles = words('provider merchant seller workshop warehouse')
const rolesBesideCustomers = [
  ...[...merchantOwnerRoles, ...merchantEmployeeRoles, ...providerRoles],
  ...words('merchant-driver driver delivery-driver workshop-owner garage admin-super'),
]
const supportKeys = words(
  'support.tickets.manage support.content.manage support.whatsapp.manage ' +
    'manage_support manage_complaints manage_reviews manage_system',
)
const workshopOwnerKeys = words(
  'workshop.services.manage workshop.bookings.manage workshop.service_orders.manage workshop.technicians.manage ' +
    'workshop.inventory.manage workshop.finance.view workshop.reports.view workshop.chats.manage ' +
    'workshop.notifications.manage workshop.reviews.manage workshop.warranties.manage workshop.profile.manage ' +
    'workshop.branches.manage workshop.employees.manage',
)

/** Who is here, how far a sign-in has come, and what the person may do. Replaced as a whole, never changed. */
export class AuthState {
  static readonly initial = new AuthState({ status: 'initial' })
  static readonly guest = new AuthState({ status: 'guest' })
  static readonly normalizeBranchId = normalizeBranchId

  readonly status: AuthStatus
  readonly phone: string
  readonly errorMessage: string | null
  readonly user: UserModel | null
  /** Where the person worked until a moment ago: they were suspended or removed while they used the app. */
  readonly endedWorkplace: UserOrganizationModel | null
  private allPermissions?: ReadonlySet<string>

  constructor({ status, phone = '', errorMessage = null, user = null, endedWorkplace = null }: AuthFields) {
    this.status = status
    this.phone = phone
    this.errorMessage = errorMessage
    this.user = user
    this.endedWorkplace = endedWorkplace
  }

  /** What is not named stays, except for an earlier error. */
  copyWith({ status, phone = this.phone, errorMessage, user = this.user }: AuthFields) {
    return new AuthState({ status, phone, errorMessage, user, endedWorkplace: this.endedWorkplace })
  }

  /** The same person, as the server describes them now. */
  renewed(user: UserModel) {
    const known = this.user?.id === user.id ? [...this.user.organizations, this.endedWorkplace] : []
    const endedWorkplace = known.find(one => one && !user.organizations.some(({ id }) => id === one.id))
    return new AuthState({ status: 'authenticated', phone: user.phone, user, endedWorkplace })
  }

  // Roles and permissions

  hasRole(role: string) {
    return this.user?.roles.includes(roleKey(role)) ?? false
  }

  hasAnyRole(roles: readonly string[]) {
    return roles.some(role => this.hasRole(role))
  }

  get isSuperAdmin() {
    return this.hasAnyRole(adminRoles)
  }

  get permissions(): readonly string[] {
    return this.user?.permissions ?? []
  }

  /** The person's permissions under all their names. */
  get effectivePermissions(): ReadonlySet<string> {
    this.allPermissions ??= new Set([
      ...withAliases(this.permissions),
      ...(this.hasRole('workshop-owner') ? workshopOwnerKeys : []),
    ])
    return this.allPermissions
  }

  /** Unlike `can`, without the administrators' free pass. */
  hasPermission(key: string) {
    return this.effectivePermissions.has(permissionKey(key))
  }

  hasAnyPermission(keys: readonly string[]) {
    return keys.some(key => this.hasPermission(key))
  }

  can(key: string) {
    return this.isSuperAdmin || this.hasPermission(key)
  }

  canAny(keys: readonly string[]) {
    return this.isSuperAdmin || this.hasAnyPermission(keys)
  }

  canAll(keys: readonly string[]) {
    return this.isSuperAdmin || keys.every(key => !key.trim() || this.hasPermission(key))
  }

  get hasMerchantPermission() {
    return [...this.effectivePermissions].some(isMerchantPermission)
  }

  // Organisations

  get hasMerchantOrganization() {
    return this.organizationsOf('MERCHANT').length > 0
  }

  get hasWorkshopOrganization() {
    return this.organizationsOf('WORKSHOP').length > 0
  }

  /** A store and a workshop cannot share one account; until that is settled, neither console opens. */
  get hasBusinessTypeConflict() {
    return this.hasMerchantOrganization && this.hasWorkshopOrganization
  }

  hasApprovedOrganization(type: string) {
    return this.organizationsOf(type).some(organization => organization.isApproved)
  }

  get hasApprovedMerchantOrganization() {
    return this.hasApprovedOrganization('MERCHANT')
  }

  get hasApprovedWorkshopOrganization() {
    return this.hasApprovedOrganization('WORKSHOP')
  }

  get hasApprovedWarehouseOrganization() {
    return this.hasApprovedOrganization('WAREHOUSE')
  }

  get hasPendingProviderOrganization() {
    return Boolean(this.pendingType)
  }

  /** "MERCHANT", "WORKSHOP" or "WAREHOUSE"; empty when the person is no provider in the making. */
  get pendingProviderOrganizationType() {
    if (this.pendingType) return this.pendingType
    if (this.hasRole('merchant-owner') || this.isMerchantOwner) return 'MERCHANT'
    return this.hasRole('workshop-owner') ? 'WORKSHOP' : ''
  }

  organizationStatus(type: string) {
    const told = this.organizationsOf(type).map(({ status, latestVerificationStatus: latest }) =>
      status.trim() ? status : (latest ?? ''),
    )
    return told.find(status => status.trim()) ?? (this.isSuperAdmin ? 'APPROVED' : 'NOT_REGISTERED')
  }

  private organizationsOf(type: string) {
    return this.user?.organizations.filter(one => one.organizationType === type.trim().toUpperCase()) ?? []
  }

  private get pendingType() {
    return providerTypes.find(type => this.organizationsOf(type).some(organization => organization.isPending))
  }

  // What the person is

  get isMerchantOwner() {
    return this.isIn('MERCHANT') && this.hasAnyRole(merchantOwnerRoles)
  }

  get isMerchantEmployee() {
    if (!this.isIn('MERCHANT')) return false
    return this.hasAnyRole(merchantEmployeeRoles) || (this.hasMerchantPermission && !this.isMerchantOwner)
  }

  get isMerchant() {
    if (!this.isIn('MERCHANT')) return false
    return this.isMerchantOwner || this.isMerchantEmployee || this.hasApprovedMerchantOrganization
  }

  get isWorkshopOwner() {
    return this.isIn('WORKSHOP') && this.hasRole('workshop-owner')
  }

  get isWorkshop() {
    return this.isIn('WORKSHOP') && (this.hasAnyRole(workshopRoles) || this.hasApprovedWorkshopOrganization)
  }

  get isWarehouse() {
    return this.hasRole('warehouse') || this.hasApprovedWarehouseOrganization
  }

  get isDriver() {
    return this.hasAnyRole(driverRoles)
  }

  get isSupport() {
    return this.canAny(supportKeys)
  }

  get isProvider() {
    return this.isMerchant || this.isWorkshop || this.isWarehouse || this.hasAnyRole(providerRoles)
  }

  get isCustomer() {
    if (this.status !== 'authenticated') return false
    if (this.hasRole('customer')) return true
    return !this.hasAdministrativeAccess && !this.hasAnyRole(rolesBesideCustomers)
  }

  private isIn(type: 'MERCHANT' | 'WORKSHOP') {
    return this.organizationsOf(type).length > 0 && !this.hasBusinessTypeConflict
  }

  // Which doors are open

  get canAccessAdminConsole() {
    return this.canAny(['view_admin_panel', 'manage_system'])
  }

  get hasAdministrativeAccess() {
    return this.canAccessAdminConsole || this.isSupport
  }

  get canOpenMerchantConsole() {
    if (this.hasBusinessTypeConflict) return false
    return (
      this.isSuperAdmin ||
      this.hasApprovedMerchantOrganization ||
      (this.isMerchantEmployee && this.hasMerchantPermission)
    )
  }

  get canOpenWorkshopConsole() {
    return !this.hasBusinessTypeConflict && (this.isSuperAdmin || this.hasApprovedWorkshopOrganization)
  }

  get canOpenWarehouseConsole() {
    return this.isSuperAdmin || this.hasApprovedWarehouseOrganization
  }

  get canOpenDriverConsole() {
    return this.status === 'authenticated' && this.isDriver && !this.hasRole('customer')
  }

  get canAccessCustomerArea() {
    return this.isCustomer && !this.hasAdministrativeAccess && !this.canOpenDriverConsole && !this.isProvider
  }

  get canOpenProviderOnboarding() {
    return this.status === 'authenticated' && !this.hasAdministrativeAccess
  }

  // Branches of the store

  get normalizedAllowedMerchantBranchIds(): ReadonlySet<string> {
    return new Set(this.user?.allowedBranchIds)
  }

  get normalizedManagedMerchantBranchIds(): ReadonlySet<string> {
    return new Set(this.user?.managedBranchIds)
  }

  get primaryAssignedMerchantBranchId() {
    return this.user?.allowedBranchIds[0] ?? null
  }

  // These two are for a caller with one identifier. Pages use `useBranchScope`, as a branch has two of them.
  canAccessMerchantBranch(branchId: string) {
    return this.isOverAllBranches || this.normalizedAllowedMerchantBranchIds.has(normalizeBranchId(branchId))
  }

  canManageMerchantBranch(branchId: string) {
    return this.isOverAllBranches || this.normalizedManagedMerchantBranchIds.has(normalizeBranchId(branchId))
  }

  private get isOverAllBranches() {
    return this.isMerchantOwner || this.isSuperAdmin
  }

  canOpenMerchantNavigationItem(itemId: string) {
    if (this.isOverAllBranches) return true
    const right = itemId === 'merchant.listings' ? 'merchant.products' : itemId
    const isOpenToEmployees = ['merchant.listings', 'merchant.orders', 'merchant.reports'].includes(itemId)
    return isOpenToEmployees && this.canAny([`${right}.view`, `${right}.manage`])
  }
}
