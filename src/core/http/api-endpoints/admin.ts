/*
 * Gives request paths for back-office calls: fixed strings where nothing varies, and functions
 * where the path needs an id. Each function hands its ids to the `path` tag, which receives them
 * apart from the literal text. No request is sent and no state is kept; the strings name no HTTP
 * method, so that is chosen where the request is made. The coupon, quality, retention and review
 * entries at the end sit outside /admin, so that prefix alone does not mark an entry of this
 * group.
 */
import { type Id, path } from '@/core/routes/path'

export const adminAnalyticsEnterprise = '/admin/analytics/enterprise'
export const adminAnalyticsRevenue = '/admin/analytics/revenue'
export const adminAnalyticsSnapshots = '/admin/analytics/snapshots'
/**
 * Repeats the snapshots path in full instead of building on the constant above, so a change to the
 * parent path has to be made in both strings.
 */
export const adminAnalyticsSnapshotsRefresh = '/admin/analytics/snapshots/refresh'
export const adminAnalyticsSupport = '/admin/analytics/support'
export const adminAuditLogs = '/admin/audit-logs'
export const adminAuditIntegrityCheckpoint = '/admin/audit-logs/integrity-checkpoint'
export const adminBankAccounts = '/admin/bank-accounts'
export const adminBankAccount = (accountId: Id) => path`/admin/bank-accounts/${accountId}`
export const adminDashboardSummary = '/admin/dashboard/summary'
export const adminFeatureFlags = '/admin/feature-flags'
export const adminFeatureFlag = (flagKey: Id) => path`/admin/feature-flags/${flagKey}`
export const adminI18nCatalog = '/admin/i18n/catalog'
export const adminI18nCatalogEntry = (entryKey: Id) => path`/admin/i18n/catalog/${entryKey}`
export const adminLocalization = '/admin/localization'
export const adminOrders = '/admin/orders'
export const adminOrderDetail = (orderId: Id) => path`/admin/orders/${orderId}`
export const adminOrderStatus = (orderId: Id) => path`/admin/orders/${orderId}/status`
export const adminOrganizationBankAccounts = (organizationId: Id) =>
  path`/admin/organizations/${organizationId}/bank-accounts`
/**
 * Both parameters have the same type, so swapped arguments still compile. Organization 7 and
 * account 3, in that order, spell /admin/organizations/7/bank-accounts/3. The shorter
 * `adminBankAccount` needs only the account id.
 */
export const adminOrganizationBankAccount = (organizationId: Id, accountId: Id) =>
  path`/admin/organizations/${organizationId}/bank-accounts/${accountId}`
export const adminProducts = '/admin/products'
export const adminProductsSummary = '/admin/products/summary'
/**
 * An id equal to the word summary would spell the same path as the constant above, so the two stay
 * distinct only while no product id takes that value.
 */
export const adminProduct = (productId: Id) => path`/admin/products/${productId}`
export const adminRoles = '/admin/roles'
export const adminSettings = '/admin/settings'
export const adminSetting = (settingKey: Id) => path`/admin/settings/${settingKey}`
export const adminStores = '/admin/stores'
export const adminStore = (storeId: Id) => path`/admin/stores/${storeId}`
export const adminStoreBranches = (storeId: Id) => path`/admin/stores/${storeId}/branches`
export const adminStoreStatus = (storeId: Id) => path`/admin/stores/${storeId}/status`
export const adminSystemModules = '/admin/system-hardening/modules'
export const adminSystemNaming = '/admin/system-hardening/naming'
export const adminSystemOverview = '/admin/system-hardening/overview'
export const adminUsers = '/admin/users'
export const adminUser = (userId: Id) => path`/admin/users/${userId}`
export const adminUserStatus = (userId: Id) => path`/admin/users/${userId}/status`
export const adminVehicleCatalog = '/admin/vehicle-catalog'
export const adminVehicleCatalogMakes = '/admin/vehicle-catalog/makes'
export const adminVehicleCatalogMake = (makeId: Id) => path`/admin/vehicle-catalog/makes/${makeId}`
export const adminVehicleCatalogModels = '/admin/vehicle-catalog/models'
export const adminVehicleCatalogModel = (modelId: Id) => path`/admin/vehicle-catalog/models/${modelId}`
/**
 * Uses a neutral nodes segment where the neighbours say makes, models or variants, so the path
 * does not tell which catalogue level the id belongs to.
 */
export const adminVehicleCatalogNodeStatus = (nodeId: Id) => path`/admin/vehicle-catalog/nodes/${nodeId}/status`
export const adminVehicleCatalogVariants = '/admin/vehicle-catalog/variants'
export const adminVehicleCatalogVariant = (variantId: Id) => path`/admin/vehicle-catalog/variants/${variantId}`
export const adminVerifications = '/admin/verifications'
export const adminVerificationDetail = (verificationId: Id) => path`/admin/verifications/${verificationId}`
/**
 * Each verification outcome has its own path ending, unlike orders, stores and users, where a
 * single status path serves and the new state has to travel elsewhere in the request.
 */
export const adminVerificationApprove = (verificationId: Id) => path`/admin/verifications/${verificationId}/approve`
export const adminVerificationReject = (verificationId: Id) => path`/admin/verifications/${verificationId}/reject`
export const adminVerificationRequireDocuments = (verificationId: Id) =>
  path`/admin/verifications/${verificationId}/require-documents`
export const adminVerificationSuspend = (verificationId: Id) => path`/admin/verifications/${verificationId}/suspend`
/**
 * Shares its stem with the `coupons` constant of the marketplace endpoints; only the manage ending
 * separates the two.
 */
export const couponsManage = '/loyalty/coupons/manage'
export const couponStatus = (couponId: Id) => path`/loyalty/coupons/${couponId}/status`
export const qualityDeployments = '/quality/deployments'
export const qualityReadiness = '/quality/readiness'
export const qualityReleaseChecklist = '/quality/release-checklist'
export const qualityRuns = '/quality/runs'
export const retentionCampaigns = '/retention/campaigns'
export const retentionCampaignsManage = '/retention/campaigns/manage'
export const retentionCampaignDispatch = (campaignId: Id) => path`/retention/campaigns/${campaignId}/dispatch`
/**
 * The admin segment comes last here, so code that matches on a leading /admin does not catch this
 * path.
 */
export const adminReviews = '/reviews/admin'
export const reviewModeration = '/reviews/moderation'
