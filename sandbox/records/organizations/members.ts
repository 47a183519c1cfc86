import { type Person, people, personWithPhone } from '../../seed/people'
import { branchManagerRights, offeredRights } from '../../seed/providers/member-rights'
import {
  type Member,
  membershipsOf,
  newEmployee,
  type Organization,
  organizations,
} from '../../seed/providers/organizations'
import type { Access } from '../../server/access'
import { invalid, isRecord, refuse, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import { keepMembersDriver } from '../delivery/drivers'
import { notify } from '../notifications'
import type { Sent } from './sent'

/** The employees whom the caller sees: those who work in one of the caller's branches. */
export const employeesSeenBy = (access: Access) =>
  access.organization.members.filter(
    one => one.role === 'employee' && (one.branches?.some(({ branchId }) => access.sees(branchId)) ?? true),
  )

export const employeeSeenBy = (access: Access, id: string) =>
  employeesSeenBy(access).find(one => String(one.id) === id) ?? refuse(404, 'MEMBER_NOT_FOUND', 'الموظف غير موجود')

/** Nobody changes their own membership, and a branch's manager only that of people who work in their branches alone. */
export function employeeManagedBy(access: Access, id: string) {
  const member = employeeSeenBy(access, id)
  if (member === access.member) refuse(409, 'OWN_MEMBERSHIP', 'لا يمكنك تعديل عضويتك بنفسك')
  requireBranches(access, member.branches)
  return member
}

function requireBranches(access: Access, branches: Member['branches']) {
  const reaches = branches ? branches.every(one => access.manages(one.branchId)) : !access.member?.branches
  if (!reaches) refuse(403, 'BRANCH_FORBIDDEN', 'يمكنك إدارة موظفي فروعك فقط.')
}

/** Whoever has the number can sign in as an employee from now on; an account is opened for them if they have none. */
export function inviteEmployee(world: World, access: Access, sent: Sent) {
  const { organization } = access
  const granted = grantIn(access, newEmployee(world, 0, '', organization.type), { allBranches: false, ...sent })
  const person = invitedPerson(world, organization, sent)
  const member = { ...granted, id: nextId(world), personId: person.id }
  organization.members.push(member)
  refreshRoles(world, person)
  notify(world, person, {
    category: 'SYSTEM',
    eventKey: 'MEMBER_ADDED',
    title: 'انضممت إلى فريق عمل',
    body: `أضافك ${organization.name} إلى فريقه.`,
  })
  return member
}

function invitedPerson(world: World, organization: Organization, sent: Sent) {
  const email = textOf(sent.email).toLowerCase()
  const national = /^(?:(?:00)?967|0)?(7[01378]\d{7})$/.exec(textOf(sent.phone).replace(/\D/g, ''))?.[1]
  if (!national && (textOf(sent.phone) || !email)) invalid('أدخل رقم جوال يمني صحيح')
  const phone = national ? `+967${national}` : ''
  const known = phone ? personWithPhone(world, phone) : people(world).find(one => one.email === email)
  if (!known) {
    const person: Person = {
      id: `u-${nextId(world)}`,
      phone,
      name: textOf(sent.displayName),
      email,
      status: 'ACTIVE',
      roles: [],
      permissions: [],
      locale: 'ar',
      address: null,
      createdAt: world.now().toISOString(),
    }
    people(world).push(person)
    return person
  }
  const employer = organizations(world).find(one => one.members.some(member => member.personId === known.id))
  if (employer === organization) refuse(409, 'MEMBER_EXISTS', 'هذا الشخص ضمن فريق المؤسسة بالفعل')
  if (employer || known.permissions.length) refuse(409, 'MEMBER_ELSEWHERE', 'هذا الرقم مرتبط بحساب عمل آخر')
  return known
}

/** Takes permissions, memberRole, and the branches either as allBranches with branchIds or as items. */
export function changeAccess(world: World, access: Access, member: Member, sent: Sent) {
  Object.assign(member, grantIn(access, member, sent))
  refreshRolesOf(world, member)
}

function grantIn(access: Access, member: Member, sent: Sent): Member {
  const { type } = access.organization
  const memberRole = textOf(sent.memberRole) || member.memberRole
  if (/owner|admin/i.test(memberRole)) invalid('لا يمكن منح هذا الدور لموظف')
  const wanted = Array.isArray(sent.permissions) ? sent.permissions.map(textOf) : member.permissions
  const chosen = wanted.filter(right => !branchManagerRights.includes(right))
  if (!chosen.every(right => offeredRights[type].includes(right)))
    refuse(400, 'PERMISSIONS_NOT_ALLOWED', 'Some employee permissions are not allowed')
  // What drivers do is no power over the store, so whoever manages the team may grant it.
  const mayGrant = (right: string) => access.may(right) || right.startsWith('delivery.')
  if (!chosen.every(right => member.permissions.includes(right) || mayGrant(right)))
    refuse(403, 'PERMISSIONS_NOT_HELD', 'لا يمكنك منح صلاحية لا تملكها.')
  const branches = branchesIn(access, member, sent)
  requireBranches(access, branches)
  const byRole = type === 'MERCHANT' && memberRole === 'branch_manager' ? branchManagerRights : []
  return { ...member, memberRole, permissions: [...new Set([...chosen, ...byRole])], branches }
}

function branchesIn(access: Access, member: Member, sent: Sent): Member['branches'] {
  if (Array.isArray(sent.items)) {
    const items = sent.items.filter(isRecord).filter(item => item.canView || item.canManage)
    return items.map(item => ({ branchId: access.branch(item.branchId).id, canManage: item.canManage === true }))
  }
  if (sent.allBranches === undefined) return member.branches
  if (sent.allBranches === true) return null
  const ids = Array.isArray(sent.branchIds) ? sent.branchIds : []
  if (!ids.length) invalid('اختر فرعًا واحدًا على الأقل')
  return ids.map(id => ({ branchId: access.branch(id).id, canManage: true }))
}

export function setMemberStatus(world: World, member: Member, status: unknown) {
  member.status = status === 'ACTIVE' || status === 'SUSPENDED' ? status : invalid('حالة الموظف غير معروفة')
  refreshRolesOf(world, member)
}

export function removeMember(world: World, organization: Organization, member: Member) {
  organization.members.splice(organization.members.indexOf(member), 1)
  refreshRolesOf(world, member)
}

export function refreshRolesOf(world: World, { personId }: Member) {
  const person = people(world).find(one => one.id === personId)
  if (person) refreshRoles(world, person)
}

/** A person's roles follow from where they work; who works nowhere is a customer. */
export function refreshRoles(world: World, person: Person) {
  const memberships = membershipsOf(world, person.id)
  keepMembersDriver(
    world,
    person,
    memberships.find(({ member }) => member.memberRole.endsWith('driver')),
  )
  const roles = memberships.flatMap(({ organization: { type }, member }) => [
    type === 'WAREHOUSE' ? 'warehouse' : `${type.toLowerCase()}_${member.role}`,
    ...(/^branch_manager$|driver$/.test(member.memberRole) ? [member.memberRole] : []),
  ])
  person.roles = roles.length ? [...new Set(roles)] : ['customer']
}
