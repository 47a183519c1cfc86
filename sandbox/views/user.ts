/*
 * Describes a person in two shapes: the full account view with roles, permissions, organisations
 * and landing page, and a smaller profile with picture and place names. Both join the person's own
 * record with the account kept for the same id. The account view also walks the memberships, which
 * add permissions, branch access and possibly the landing page.
 */
import { verificationStatusOf } from '../records/organizations/verifications'
import { accountOf } from '../seed/customers/accounts'
import type { Person } from '../seed/people'
import { placeNames } from '../seed/places'
import { membershipsOf } from '../seed/providers/organizations'
import type { World } from '../server/world'

/**
 * Searched from the top, so the order is a ranking: someone who is both driver and customer lands
 * on the driver's page.
 */
const homes: [role: string, route: string][] = [
  ['admin_super', '/admin/control-center'],
  ['finance', '/finance/review'],
  ['support', '/support/operations'],
  ['driver', '/driver/deliveries'],
  ['customer', '/marketplace'],
]
const organizationHomes = { MERCHANT: '/merchant/hub', WORKSHOP: '/workshop/dashboard', WAREHOUSE: '/warehouse/hub' }

/** The signed-in person as every authentication reply and "/me" describe them. */
export function userView(world: World, person: Person) {
  const memberships = membershipsOf(world, person.id)
  const { deletion, emailVerifiedAt } = accountOf(world, person.id)
  // Only the first membership can decide the landing page.
  const [first] = memberships
  const ownHome = homes.find(([role]) => person.roles.includes(role))?.[1]
  // Holds false or undefined unless that organisation is approved, so the fallback below needs ||
  // and not ??. A role's own page still goes before this one.
  const workHome = first?.organization.status === 'APPROVED' && organizationHomes[first.organization.type]
  // A member without a branch list sees and manages each branch of the organisation. With a list,
  // only the listed branches appear, each with its own canManage, so an empty list gives no branch
  // at all. Permissions held both personally and through a membership appear once.
  return {
    id: person.id,
    phone: person.phone,
    email: person.email,
    status: person.status,
    display_name: person.name,
    is_phone_verified: true,
    is_email_verified: Boolean(emailVerifiedAt),
    deletion_requested_at: deletion?.requestedAt ?? null,
    deletion_scheduled_for: deletion?.scheduledFor ?? null,
    deletion_reason: deletion?.reason ?? '',
    roles: person.roles,
    permissions: [...new Set([...person.permissions, ...memberships.flatMap(({ member }) => member.permissions)])],
    organizations: memberships.map(({ organization }) => ({
      id: String(organization.id),
      public_id: organization.publicId,
      display_name: organization.name,
      organization_type: organization.type,
      status: organization.status,
      is_verified: organization.status === 'APPROVED',
      latest_verification_status: verificationStatusOf(world, organization),
    })),
    branch_access: memberships.flatMap(({ organization, member }) =>
      organization.branches
        .map(branch => ({ branch, access: member.branches?.find(one => one.branchId === branch.id) }))
        .filter(({ access }) => access || !member.branches)
        .map(({ branch, access }) => ({
          branchId: branch.publicId,
          branchNumericId: branch.id,
          canView: true,
          canManage: access?.canManage ?? true,
        })),
    ),
    locale: person.locale,
    dashboard_route: ownHome ?? (workHome || '/provider-onboarding/status'),
  }
}

/**
 * A person without an address gets null for the three place ids.
 */
export function profileView(world: World, person: Person) {
  const { cityName, districtName, areaName } = placeNames(world, person.address)
  return {
    display_name: person.name,
    avatar_url: accountOf(world, person.id).avatarUrl,
    city_id: person.address?.cityId ?? null,
    city_name: cityName,
    district_id: person.address?.districtId ?? null,
    district_name: districtName,
    area_id: person.address?.areaId ?? null,
    area_name: areaName,
  }
}
