import { listings } from '../../seed/catalog/products'
import { type Person, personWithId } from '../../seed/people'
import { paymentAccounts } from '../../seed/providers/bank-accounts'
import { ownerRights } from '../../seed/providers/member-rights'
import { newOrganization, type Organization, organizations } from '../../seed/providers/organizations'
import { subscriptions } from '../../seed/providers/subscriptions'
import { invalid, isRecord, refuse } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import { activeReturnOf } from '../after-sales/returns'
import { conversations } from '../conversations'
import { walletOf } from '../money/wallet'
import { isUnderWay } from '../orders/order'
import { orders } from '../orders/orders'
import { setPersonStatus } from '../users'
import { services } from '../workshop/services'
import { addBranch, changeBranch, headOfficeOf } from './branches'
import { refreshRoles, refreshRolesOf, removeMember } from './members'
import { changeOrganization } from './profile'
import type { Sent } from './sent'
import { verifications } from './verifications'

const statuses = ['APPROVED', 'PENDING_REVIEW', 'DOCUMENTS_REQUIRED', 'DRAFT', 'SUSPENDED', 'INACTIVE', 'REJECTED']

/** The office's ACTIVE means approved. */
const statusIn = (sent: unknown) =>
  statuses.find(one => one === (sent === 'ACTIVE' ? 'APPROVED' : sent)) ?? invalid('حالة المتجر غير معروفة')

const typeIn = (sent: unknown) =>
  (['MERCHANT', 'WORKSHOP'] as const).find(one => one === sent) ?? invalid('اختر نوع الحساب')

function ownerIn(world: World, id: unknown) {
  const person = personWithId(world, id)
  if (!person || person.status === 'DELETED') return invalid('مالك الحساب غير موجود')
  if (person.permissions.length) refuse(409, 'OWNER_IS_STAFF', 'لا يمكن أن يكون موظف المنصة مالكًا لمتجر أو ورشة')
  return person
}

const hasTraded = (world: World, { id }: Organization) =>
  [...listings(world), ...services(world), ...conversations(world)].some(one => one.organizationId === id)

/** With its head office. The office may give one person a second business. */
export function openStore(world: World, sent: Sent) {
  const owner = ownerIn(world, sent.ownerUserId)
  const organization = newOrganization(world, nextId(world), typeIn(sent.organizationType), owner.id)
  organization.status = statusIn(sent.status)
  changeOrganization(organization, { displayName: '', ...sent })
  addBranch(world, organization, isRecord(sent.branch) ? sent.branch : {})
  organizations(world).push(organization)
  refreshRoles(world, owner)
  return organization
}

/** Changes what was sent, or nothing when any of it is refused. */
export function editStore(world: World, organization: Organization, sent: Sent) {
  const changed = structuredClone(organization)
  changeOrganization(changed, sent)
  if ('status' in sent) changed.status = statusIn(sent.status)
  const owners = changed.members.filter(member => member.role === 'owner')
  if ('organizationType' in sent && sent.organizationType !== changed.type) {
    if (hasTraded(world, changed)) refuse(409, 'STORE_IN_USE', 'لا يمكن تغيير نوع جهة لها عروض أو خدمات')
    changed.type = typeIn(sent.organizationType)
    for (const owner of owners) owner.permissions = [...ownerRights[changed.type]]
  }
  if (owners[0] && sent.ownerUserId && !owners.some(owner => owner.personId === sent.ownerUserId)) {
    const { id } = ownerIn(world, sent.ownerUserId)
    changed.members = changed.members.filter(member => member.personId !== id)
    owners[0].personId = id
  }
  if (isRecord(sent.branch)) {
    const head = headOfficeOf(changed)
    if (head) changeBranch(world, changed, head, sent.branch)
    else addBranch(world, changed, sent.branch)
  }
  const concerned = [...organization.members, ...changed.members]
  Object.assign(organization, changed)
  for (const member of concerned) refreshRolesOf(world, member)
  return organization
}

/** Without a reason: that comes with the suspension of its approval. */
export function setStoreStatus(organization: Organization, { status }: Sent) {
  organization.status = statusIn(status)
}

/** Nobody may be left waiting for parts or money; a store that loses its only owner closes. */
export function deleteUser(world: World, person: Person, by: Person) {
  const open = orders(world).filter(order => isUnderWay(order) || activeReturnOf(order))
  const owned = organizations(world).filter(one =>
    one.members.some(member => member.role === 'owner' && member.personId === person.id),
  )
  const waiting = owned.find(store => open.some(order => order.organizationId === store.id))
  if (waiting) refuse(409, 'STORE_HAS_OPEN_ORDERS', `في «${waiting.name}» طلبات لم تكتمل. اختر له مالكًا آخر أولًا`)
  if (open.some(order => order.personId === person.id))
    refuse(409, 'HAS_OPEN_ORDERS', 'لهذا المستخدم طلبات لم تكتمل، فلا يُحذف قبلها')
  if (walletOf(world, person.id) > 0) refuse(409, 'WALLET_NOT_EMPTY', 'في محفظة هذا المستخدم رصيد. أعده إليه أولًا')
  setPersonStatus(world, person, 'DELETED', by)
  for (const store of owned) {
    store.status = 'SUSPENDED'
    // Whoever worked there is a customer again.
    const staff = store.members.filter(member => member.role !== 'owner')
    for (const member of staff) removeMember(world, store, member)
  }
}

export function deleteStore(world: World, organization: Organization) {
  if (hasTraded(world, organization))
    refuse(409, 'STORE_IN_USE', 'لا يمكن حذف جهة لها عروض أو معاملات. يمكنك تعطيلها بدلًا من ذلك.')
  const ownRecords: { organizationId: number | null }[][] = [
    verifications(world),
    subscriptions(world),
    paymentAccounts(world),
  ]
  for (const rows of ownRecords)
    rows.splice(0, rows.length, ...rows.filter(row => row.organizationId !== organization.id))
  organizations(world).splice(organizations(world).indexOf(organization), 1)
  for (const member of organization.members) refreshRolesOf(world, member)
}
