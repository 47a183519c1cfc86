import type { Context, MiddlewareHandler } from 'hono'
import { seedAuditLog } from '../../seed/audit'
import { findOrganization, membershipsOf } from '../../seed/providers/organizations'
import { base } from '../../server/calls'
import { addLongList, longListLength } from '../../server/long-lists'
import { signedIn } from '../../server/sessions'
import { fromNow, minutes, nextId, perWorld, type World } from '../../server/world'
import { describeWrite } from './audit-words'

/** One write or sign-in. The administration's log, a store's log and an employee's activity are views of these. */
export interface AuditEntry {
  id: number
  personId: string
  /** The organisation that it was done in, and the member's branch when they have only one. */
  organizationId: number | null
  branchId: number | null
  action: string
  entityType: string
  entityId: string
  method: string
  path: string
  statusCode: number
  durationMs: number
  userAgent: string
  at: string
}

/** The newest first. */
export const auditLog = perWorld((world): AuditEntry[] => seedAuditLog(world))

/** Writes that change nothing worth remembering, or come every few seconds. */
const unnoted = /^\/(auth|cart|files|notifications)\b|\/(read|read-all|preview|quote)$|^\/delivery\/.*\/location$/

export function auditWrites(world: World): MiddlewareHandler {
  return async (c, next) => {
    const { method } = c.req
    const path = c.req.path.slice(base.length)
    // Asked before the write, which may end the caller's session.
    const person = method === 'GET' || unnoted.test(path) ? null : callerOf(world, c)
    const start = performance.now()
    await next()
    if (!person || !c.res.ok) return
    auditLog(world).unshift({
      id: nextId(world),
      personId: person.id,
      ...workplace(world, person.id, path),
      ...describeWrite(method, path),
      method,
      path,
      statusCode: c.res.status,
      durationMs: Math.ceil(performance.now() - start),
      userAgent: c.req.header('user-agent') ?? '',
      at: world.now().toISOString(),
    })
  }
}

function callerOf(world: World, c: Context) {
  try {
    return signedIn(world, c).person
  } catch {
    return null
  }
}

function workplace(world: World, personId: string, path: string) {
  const named = findOrganization(world, /\/(?:organizations|stores)\/([^/]+)/.exec(path)?.[1])
  const type = path.startsWith('/workshop/')
    ? 'WORKSHOP'
    : /^\/(merchant|delivery|product-imports)\//.test(path) && 'MERCHANT'
  const own = membershipsOf(world, personId).find(one =>
    named ? one.organization === named : one.organization.type === type,
  )
  const branches = own?.member.branches
  return {
    organizationId: (named ?? own?.organization)?.id ?? null,
    branchId: branches?.length === 1 ? (branches[0]?.branchId ?? null) : null,
  }
}

addLongList(world => {
  const samples = [...auditLog(world)]
  for (let n = 0; n < longListLength; n++) {
    const at = fromNow(world, -minutes(60 * (500 + n)))
    auditLog(world).push({ ...(samples[n % samples.length] as AuditEntry), id: nextId(world), at })
  }
})
