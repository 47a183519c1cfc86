/*
 * Gives the paths for organizations and what belongs to them: branches, employees, bank accounts,
 * opening hours, profiles and verification. Nearly all nest under one organization, so its id
 * comes first and the id of the branch, account or employee second. Both have the same type, and a
 * swapped pair compiles but addresses something else.
 */
import { type Id, path } from '@/core/routes/path'

export const files = '/files'
export const organizations = '/organizations'
export const myOrganizations = '/organizations/me'
export const organizationDetail = (organizationId: Id) => path`/organizations/${organizationId}`
export const organizationAuditLogs = (organizationId: Id) => path`/organizations/${organizationId}/audit-logs`
export const organizationBankAccounts = (organizationId: Id) => path`/organizations/${organizationId}/bank-accounts`
export const organizationBankAccount = (organizationId: Id, accountId: Id) =>
  path`/organizations/${organizationId}/bank-accounts/${accountId}`
export const organizationBranches = (organizationId: Id) => path`/organizations/${organizationId}/branches`
export const organizationBranch = (organizationId: Id, branchId: Id) =>
  path`/organizations/${organizationId}/branches/${branchId}`
/**
 * Hours for a single branch; the builder without a branch id further down addresses the hours of
 * the organization itself.
 */
export const organizationBranchBusinessHours = (organizationId: Id, branchId: Id) =>
  path`/organizations/${organizationId}/branches/${branchId}/business-hours`
export const organizationBranchClosure = (organizationId: Id, branchId: Id) =>
  path`/organizations/${organizationId}/branches/${branchId}/closure`
export const organizationBusinessHours = (organizationId: Id) => path`/organizations/${organizationId}/business-hours`
/**
 * Points at the employees collection despite its name, so invitations and members share one stem.
 */
export const organizationInvitations = (organizationId: Id) => path`/organizations/${organizationId}/employees`
/**
 * Takes the position where the member builders put an id, and concerns the organization as a
 * whole; one member's permissions are addressed by `organizationMemberPermissions`.
 */
export const organizationPermissions = (organizationId: Id) =>
  path`/organizations/${organizationId}/employees/available-permissions`
export const organizationMember = (organizationId: Id, memberId: Id) =>
  path`/organizations/${organizationId}/employees/${memberId}`
/**
 * The parameter is called employeeId here and memberId in neighbouring builders, but both fill the
 * same segment after employees.
 */
export const organizationEmployeeActivity = (organizationId: Id, employeeId: Id) =>
  path`/organizations/${organizationId}/employees/${employeeId}/activity`
export const organizationMemberBranchAccess = (organizationId: Id, memberId: Id) =>
  path`/organizations/${organizationId}/employees/${memberId}/branch-access`
export const organizationMemberPermissions = (organizationId: Id, memberId: Id) =>
  path`/organizations/${organizationId}/employees/${memberId}/permissions`
export const organizationEmployeeStatus = (organizationId: Id, employeeId: Id) =>
  path`/organizations/${organizationId}/employees/${employeeId}/status`
export const organizationMerchantProfile = (organizationId: Id) =>
  path`/organizations/${organizationId}/merchant-profile`
export const organizationVerificationRequests = (organizationId: Id) =>
  path`/organizations/${organizationId}/verification-requests`
export const organizationWorkshopProfile = (organizationId: Id) =>
  path`/organizations/${organizationId}/workshop-profile`
/**
 * Leaves the organization out: requests are listed under their organization, while a single one
 * and its documents are addressed by request id alone.
 */
export const verificationRequest = (requestId: Id) => path`/verification-requests/${requestId}`
export const verificationRequestDocuments = (requestId: Id) => path`/verification-requests/${requestId}/documents`
