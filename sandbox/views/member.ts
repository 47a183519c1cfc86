/*
 * Joins an organization's members with their personal data and the branches they can reach, and
 * sends the same facts under both sets of field names.
 */
import { people } from '../seed/people'
import type { Member, Organization } from '../seed/providers/organizations'
import type { World } from '../server/world'

/** Stores read member_role and branch_access; workshops and warehouses role, branches and all_branches. */
export function memberViews(world: World, organization: Organization, members: Member[]) {
  // Indexed by id once, so that each member is found without going through all people again.
  const personWithId = new Map(people(world).map(person => [person.id, person]))
  return members.map(member => {
    const person = personWithId.get(member.personId)
    // A member without a branches list reaches every branch and manages it. With a list, only the
    // branches in it count, each with its own canManage, and an empty list reaches none. Branches
    // out of reach add nothing to the result.
    const reached = organization.branches.flatMap(branch => {
      const own = member.branches?.find(one => one.branchId === branch.id)
      return own || !member.branches
        ? [{ id: String(branch.id), name: branch.name, manages: own?.canManage ?? true }]
        : []
    })
    return {
      id: member.id,
      user_id: member.personId,
      display_name: person?.name,
      phone: person?.phone,
      email: person?.email,
      status: member.status,
      role: member.memberRole,
      member_role: member.memberRole,
      permissions: member.permissions,
      all_branches: !member.branches,
      branches: reached.map(({ id, name }) => ({ id, name })),
      branch_access: reached.map(({ id, name, manages }) => ({
        branch_id: id,
        branch_name: name,
        can_view: true,
        can_manage: manages,
      })),
      created_at: member.joinedAt,
    }
  })
}
