import { nothingLeft } from '@/core/http/body'
import type { BranchIds } from '@/data/auth/rights/member-scope'
import type { MerchantOrganizationModel } from '@/data/organizations/models/organization'
import { hasBranchId } from '../branches/branch-rules'
import { type MerchantPermissionOptionModel, MerchantPermissionPolicy } from './permission-policy'
import { MerchantTeamMemberModel } from './team-member'

type Member = MerchantTeamMemberModel

export function employeeStatusLabel({ status, isActive, isSuspended, isRemoved }: Member) {
  if (isActive) return 'نشط'
  if (isSuspended) return 'موقوف'
  if (isRemoved) return 'تمت إزالته'
  return ['PENDING', 'INVITED', 'WAITING_FIRST_LOGIN'].includes(status) ? 'بانتظار أول دخول' : status || 'غير محدد'
}

function sameMemberIdentity(one: Member, other: Member, facts: readonly ('userId' | 'id' | 'email' | 'phone')[]) {
  return facts.some(fact => one[fact] && one[fact].toLowerCase() === other[fact]?.toLowerCase())
}

/**
 * The owner apart from the employees. Where the server lists no owner, one is made of `signedInOwner`, or else of the
 * store; the store's own phone and e-mail hide nobody, since an employee may well be the one who answers them.
 */
export function resolveOwnerMember(
  members: readonly Member[],
  store: Pick<MerchantOrganizationModel, 'id' | 'primaryPhone' | 'contactEmail'>,
  signedInOwner: { id: string; displayName: string; phone: string } | null,
) {
  const listed = members.find(member => member.isOwner)
  const known =
    listed ??
    MerchantTeamMemberModel.fromMap({
      id: `owner:${store.id}`,
      role: 'owner',
      userId: signedInOwner?.id,
      displayName: signedInOwner?.displayName.trim() || 'مالك المتجر',
      phone: signedInOwner?.phone,
    })
  return {
    owner: listed ?? { ...known, phone: known.phone ?? store.primaryPhone, email: store.contactEmail },
    employees: members.filter(
      one => !one.isOwner && !sameMemberIdentity(one, known, ['userId', 'id', 'email', 'phone']),
    ),
  }
}

export const passesFilters = (member: Member, status: string, role: string, branch: BranchIds | undefined) =>
  (status === 'ALL' || (status === 'SUSPENDED' ? member.isSuspended : member.status === status)) &&
  (role === 'ALL' || member.role === role) &&
  (!branch || member.branchAccess.some(grant => hasBranchId(branch, grant.branchId)))

/** What can be changed of an employee. */
export interface MemberValues {
  status: string
  role: string
  permissions: readonly string[]
  branches: readonly { branchId: string; canManage: boolean }[]
}

/** Grants for branches that are not among `branches` stay in the values, and so go back as they came. */
export function valuesOfMember(
  member: Member,
  options: readonly MerchantPermissionOptionModel[],
  branches: readonly BranchIds[],
): MemberValues {
  return {
    status: member.isSuspended ? 'SUSPENDED' : member.status,
    role: member.statedRole,
    permissions: MerchantPermissionPolicy.heldAmong(member.grantedPermissions, options),
    branches: member.branchAccess.map(({ branchId, canManage }) => ({
      branchId: branches.find(branch => hasBranchId(branch, branchId))?.id ?? branchId,
      canManage,
    })),
  }
}

export type MemberAspect = 'rights' | 'branches' | 'status'

export function changedAspects(before: MemberValues, after: MemberValues) {
  const textsOf = ({ status, role, permissions, branches, ...rest }: MemberValues) => ({
    ...nothingLeft(rest),
    rights: [role, ...[...permissions].sort()].join(),
    branches: branches
      .map(one => `${one.branchId}:${one.canManage}`)
      .sort()
      .join(),
    status,
  })
  const [was, is] = [textsOf(before), textsOf(after)]
  return (Object.keys(was) as MemberAspect[]).filter(aspect => was[aspect] !== is[aspect])
}

/**
 * What the person changed, on top of what the server holds now: a right that a colleague gave or took meanwhile stays as
 * they left it. `earlier` is what the form began with and what was sent since, of which the server may have any part.
 */
export function withChanges(stored: MemberValues, earlier: readonly MemberValues[], to: MemberValues): MemberValues {
  const isTouched = (read: (values: MemberValues) => unknown) => earlier.some(one => read(one) !== read(to))
  const isRightTouched = (code: string) => isTouched(({ permissions }) => permissions.includes(code))
  const isBranchTouched = (id: string) =>
    isTouched(({ branches }) => branches.find(one => one.branchId === id)?.canManage)
  return {
    status: isTouched(one => one.status) ? to.status : stored.status,
    role: isTouched(one => one.role) ? to.role : stored.role,
    permissions: [
      ...stored.permissions.filter(code => !isRightTouched(code)),
      ...to.permissions.filter(isRightTouched),
    ],
    branches: [
      ...stored.branches.filter(one => !isBranchTouched(one.branchId)),
      ...to.branches.filter(one => isBranchTouched(one.branchId)),
    ],
  }
}
