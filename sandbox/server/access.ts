import type { Context } from 'hono'
import type { Person } from '../seed/people'
import {
  type Branch,
  findOrganization,
  type Member,
  membershipsOf,
  type Organization,
} from '../seed/providers/organizations'
import { refuse } from './reply'
import { isAdmin, signedIn } from './sessions'
import type { World } from './world'

export const forbid = (): never => refuse(403, 'FORBIDDEN', 'ليس لديك صلاحية لتنفيذ هذه العملية.')

/** What the caller may do in one organisation. Owners may do everything, and so may administrators. */
export class Access {
  constructor(
    readonly person: Person,
    readonly organization: Organization,
    /** An administrator is no member. */
    readonly member: Member | null,
  ) {}

  get isOwner() {
    return this.member?.role !== 'employee'
  }

  /** One of the rights is enough, and who may manage a thing may view it. */
  may(...rights: string[]) {
    const held = this.member?.permissions ?? []
    const holds = (right: string) => held.includes(right) || held.includes(right.replace(/\.view$/, '.manage'))
    return this.isOwner || !rights.length || rights.some(holds)
  }

  /** The branches whose records the caller sees. */
  get branches() {
    return this.organization.branches.filter(branch => this.sees(branch.id))
  }

  /** A record without a branch belongs to the whole organisation, and every member sees it. */
  sees(branchId: number | null | undefined) {
    const own = this.member?.branches
    return !own || branchId == null || own.some(one => one.branchId === branchId)
  }

  manages(branchId: number | null | undefined) {
    const own = this.member?.branches
    return !own || branchId == null || own.some(one => one.branchId === branchId && one.canManage)
  }

  /** The branch with this number or public id: 404 if the organisation has none such, 403 if it is not the caller's. */
  branch(id: unknown, need: 'view' | 'manage' = 'view'): Branch {
    const branch =
      this.organization.branches.find(one => String(one.id) === String(id) || one.publicId === id) ??
      refuse(404, 'BRANCH_NOT_FOUND', 'الفرع غير موجود')
    if (need === 'view' ? this.sees(branch.id) : this.manages(branch.id)) return branch
    return refuse(403, 'BRANCH_FORBIDDEN', 'هذا الفرع خارج نطاق صلاحياتك.')
  }
}

/** For paths that name the organisation, approved or not: `inOrganization(world, c, c.req.param('org'), right)`. */
export function inOrganization(world: World, c: Context, organizationId: unknown, ...rights: string[]) {
  const { person } = signedIn(world, c)
  const organization =
    findOrganization(world, organizationId) ?? refuse(404, 'ORGANIZATION_NOT_FOUND', 'المنشأة غير موجودة')
  const member = membershipsOf(world, person.id).find(one => one.organization === organization)?.member ?? null
  if (!member && !isAdmin(person)) forbid()
  return withRight(new Access(person, organization, member), rights)
}

/**
 * For "/merchant/…": the caller's approved store, if they hold one of the rights (none named: any member).
 *
 *     const access = inStore(world, c, 'merchant.orders.view')
 *     orders.filter(order => order.organizationId === access.organization.id && access.sees(order.branchId))
 */
export const inStore = (world: World, c: Context, ...rights: string[]) => inOwn(world, c, 'MERCHANT', rights)

/** For "/workshop/…", as `inStore`. */
export const inWorkshop = (world: World, c: Context, ...rights: string[]) => inOwn(world, c, 'WORKSHOP', rights)

/** For calls that may name an organisation: that one, else the caller's first, approved or not. */
export function inNamedOrOwn(world: World, c: Context, organizationId: unknown, ...rights: string[]) {
  const own = membershipsOf(world, signedIn(world, c).person.id)[0]?.organization.id
  return inOrganization(world, c, organizationId || own || forbid(), ...rights)
}

function inOwn(world: World, c: Context, type: Organization['type'], rights: string[]) {
  const { person } = signedIn(world, c)
  const { organization, member } =
    membershipsOf(world, person.id).find(one => one.organization.type === type) ?? forbid()
  if (organization.status !== 'APPROVED') refuse(403, 'ORGANIZATION_NOT_APPROVED', 'المنشأة غير معتمدة حاليًا.')
  return withRight(new Access(person, organization, member), rights)
}

const withRight = (access: Access, rights: string[]) => (access.may(...rights) ? access : forbid())

/**
 * For "/admin/…", "/finance/…" and the support desk: the caller, if they hold one of the staff rights. Administrators
 * always pass; with no right named, only they do.
 */
export function inOffice(world: World, c: Context, ...rights: string[]) {
  const { person } = signedIn(world, c)
  const holds = ['manage_system', ...rights].some(right => person.permissions.includes(right))
  return holds || isAdmin(person) ? person : forbid()
}
