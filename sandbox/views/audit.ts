/*
 * Turns a stored audit entry into a reply by looking up the person, organization and branch behind
 * its ids. Several values go out under two names, such as createdAt and created_at.
 */
import type { AuditEntry } from '../records/audit/audit'
import { sentenceOf } from '../records/audit/audit-words'
import { personWithId } from '../seed/people'
import { placeTexts } from '../seed/places'
import { findOrganization } from '../seed/providers/organizations'
import type { World } from '../server/world'

/** For the roles whose names do not say where their people work. */
const actorTypes: Record<string, string> = {
  finance: 'ADMIN',
  support: 'ADMIN',
  driver: 'EMPLOYEE',
  warehouse: 'EMPLOYEE',
}

/** An entry as all three logs read it. */
export function auditView(world: World, entry: AuditEntry) {
  // The fields left in own are spread first, so the keys written later win. The moment goes out
  // under its two new names only.
  const { personId, organizationId, branchId, at, ...own } = entry
  const actor = personWithId(world, personId)
  const organization = findOrganization(world, organizationId)
  const branch = organization?.branches.find(one => one.id === branchId)
  // The place is the branch's, else that of the organization's first branch, else the actor's
  // address. A status code of 399 reads as SUCCESS, 400 as FAILED.
  return {
    ...own,
    ...placeTexts(world, branch ?? organization?.branches[0] ?? actor?.address ?? null),
    action_code: entry.action,
    entity_type: entry.entityType,
    actorUserId: personId,
    actorName: actor?.name,
    actor_name: actor?.name,
    actorRole: actor?.roles.find(role => role === 'branch_manager') ?? actor?.roles[0],
    organizationId,
    providerName: organization?.name ?? '',
    branchId,
    branchName: branch?.name ?? '',
    ipAddress: '203.0.113.7',
    messageAr: actor && sentenceOf(actor.name, entry),
    result: entry.statusCode < 400 ? 'SUCCESS' : 'FAILED',
    createdAt: at,
    created_at: at,
    metadata: {
      actorType: actorTypes[actor?.roles[0] ?? ''],
      actor_snapshot: { name: actor?.name, roles: actor?.roles },
    },
  }
}
