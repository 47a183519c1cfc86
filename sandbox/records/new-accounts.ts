import { storeFile } from '../seed/files'
import { type Person, people } from '../seed/people'
import { ownerRights } from '../seed/providers/member-rights'
import { findOrganization, newEmployee, type Organization } from '../seed/providers/organizations'
import { plans } from '../seed/providers/subscriptions'
import { invalid, isRecord, refuse, textOf } from '../server/reply'
import { nextId, type World } from '../server/world'
import { refreshRoles } from './organizations/members'
import { foundOrganization } from './organizations/profile'
import type { Sent } from './organizations/sent'
import { openPaymentOf, requestSubscription } from './organizations/subscriptions'
import { addInlineDocuments, canReview, latestVerification, submitVerification } from './organizations/verifications'
import { addPerson, roleNames } from './users'

/** The office's form has shorter words for the roles that a new account starts on. */
const formRoles: Record<string, string> = {
  merchant: 'merchant_owner',
  workshop: 'workshop_owner',
  merchant_staff: 'merchant_employee',
  workshop_staff: 'workshop_employee',
}

export const rolesIn = (sent: unknown[]) => sent.map(textOf).map(code => formRoles[code] ?? code)

/** A role brings the rights that its first holder has; the office's clerks differ, and share only the way in. */
export const rightsOfRoles = (world: World, roles: string[]) =>
  roles.flatMap(role =>
    role === 'admin_operations'
      ? 'view_admin_panel'
      : (people(world).find(person => person.roles.includes(role))?.permissions ?? []),
  )

/** An account that an administrator makes, with its store, papers and plan. Whatever is refused leaves nothing behind. */
export function openAccount(world: World, sent: Sent, status: Person['status'], by: Person) {
  const roles = rolesIn(Array.isArray(sent.roleCodes) ? sent.roleCodes : ['customer'])
  if (!roles.every(role => Object.hasOwn(roleNames, role))) refuse(422, 'UNKNOWN_ROLE', 'الدور المختار غير موجود')
  const isProvider = sent.accountKind === 'MERCHANT' || sent.accountKind === 'WORKSHOP'
  const joined =
    sent.organizationId || sent.accountKind === 'EMPLOYEE'
      ? (findOrganization(world, textOf(sent.organizationId)) ?? invalid('اختر المتجر أو الورشة'))
      : undefined
  const branch = sent.branchId
    ? (joined?.branches.find(one => [String(one.id), one.publicId].includes(textOf(sent.branchId))) ??
      invalid('الفرع لا يتبع الجهة المختارة'))
    : undefined
  const plan = sent.planId
    ? (plans(world).find(one => one.id === sent.planId) ?? invalid('الباقة غير متاحة لهذه المنشأة'))
    : undefined
  if (isProvider && !textOf(sent.organizationName)) invalid('اسم الجهة مطلوب')
  if (isProvider && joined && joined.type !== sent.accountKind) invalid('نوع الجهة المختارة لا يطابق نوع الحساب')
  if (plan && joined && openPaymentOf(world, joined))
    refuse(409, 'REQUEST_PENDING', 'لدى هذه الجهة طلب اشتراك قيد المراجعة')

  const own = { phone: textOf(sent.phone), name: textOf(sent.displayName), email: textOf(sent.email) }
  const person = addPerson(world, { ...own, status, roles, permissions: rightsOfRoles(world, roles) })
  if (joined) {
    const member = newEmployee(world, nextId(world), person.id, joined.type)
    if (isProvider)
      Object.assign(member, { role: 'owner', memberRole: 'owner', permissions: [...ownerRights[joined.type]] })
    else if (branch) member.branches = [{ branchId: branch.id, canManage: true }]
    if (!isProvider && roles.includes('branch_manager')) member.memberRole = 'branch_manager'
    joined.members.push(member)
    refreshRoles(world, person)
  }
  if (!isProvider) return person

  const organization =
    joined ??
    foundOrganization(world, person, {
      organizationType: sent.accountKind,
      displayName: sent.organizationName,
      primaryPhone: person.phone,
    })
  const proof = isRecord(sent.paymentProof) ? sent.paymentProof : undefined
  const papers = Array.isArray(sent.verificationDocuments) ? sent.verificationDocuments.filter(isRecord) : []
  if (proof && !plan) papers.push(proof)
  if (papers.length || (plan && !joined))
    addInlineDocuments(world, openRequest(world, organization, person), by, papers)
  if (plan) {
    const proofFileId = proof ? storeProof(world, proof, person, organization).id : ''
    requestSubscription(world, organization, plan, 'NEW', { proofReference: textOf(sent.proofReference), proofFileId })
  }
  return person
}

function openRequest(world: World, organization: Organization, owner: Person) {
  const last = latestVerification(world, organization)
  return last && canReview(world, last) ? last : submitVerification(world, organization, owner)
}

const storeProof = (world: World, proof: Sent, owner: Person, organization: Organization) =>
  storeFile(world, {
    ownerId: owner.id,
    organizationId: String(organization.id),
    purpose: 'SUBSCRIPTION_PROOF',
    fileName: textOf(proof.fileName),
    mimeType: textOf(proof.mimeType),
    bytes: new Uint8Array(Buffer.from(textOf(proof.fileContentBase64), 'base64')),
  })
