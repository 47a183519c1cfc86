/*
 * Builds the audit log that a world starts with, out of two short tables: writes made by the cast
 * and sign-ins. Each row becomes an AuditEntry whose time is counted back from the world's clock,
 * and seedAuditLog merges both groups with the newest first. The values that vary are computed
 * from the row's position, so the same world time gives the same log.
 */
import type { AuditEntry } from '../records/audit/audit'
import { describeWrite } from '../records/audit/audit-words'
import { fromNow, minutes, type World } from '../server/world'
import { type CastName, castId } from './people'

/**
 * A request is the method and the path with one space between, since seedWrites splits it there.
 * Rows without an organization get null for it and for the branch.
 */
const writes: [who: CastName, request: string, organizationId?: number, branchId?: number][] = [
  ['merchantOwner', 'PATCH /merchant/orders/7094/status', 11],
  ['finance', 'POST /finance/payment-proofs/7093/approve'],
  ['branchManager', 'PATCH /merchant/listings/109', 11, 112],
  ['workshopOwner', 'POST /workshop/services', 21],
  ['admin', 'POST /admin/verifications/542/reject'],
  ['merchantOwner', 'POST /merchant/listings', 11],
  ['bookingClerk', 'PATCH /workshop/bookings/301/status', 21, 211],
  ['support', 'POST /support/tickets/618/messages'],
  ['filterStoreOwner', 'PATCH /organizations/12', 12],
  ['branchManager', 'POST /merchant/organizations/11/inventory/adjust', 11, 112],
  ['admin', 'PATCH /admin/users/u-129/status'],
  ['adenStoreOwner', 'DELETE /merchant/listings/171', 13],
  ['merchantOwner', 'POST /organizations/11/employees', 11],
]

/**
 * The 401 lies two minutes before the 200 of the same person, which reads as a failed attempt
 * followed by a successful one.
 */
const signIns: [who: CastName, minutesAgo: number, statusCode: number][] = [
  ['customer', 75, 200],
  ['finance', 1500, 200],
  ['finance', 1502, 401],
]

/**
 * Sorting is needed because the groups overlap in time: the sign-in of 75 minutes ago falls
 * between the writes of 59 and 116 minutes ago.
 */
export const seedAuditLog = (world: World) =>
  [...seedWrites(world), ...seedSignIns(world)].sort((one, other) => other.at.localeCompare(one.at))

/**
 * Ids count down from 800, clear of the writes, which use 900 down to 862.
 */
const seedSignIns = (world: World) =>
  signIns.map(
    ([who, minutesAgo, statusCode], n): AuditEntry => ({
      id: 800 - n,
      personId: castId(who),
      organizationId: null,
      branchId: null,
      action: 'LOGIN',
      entityType: 'SESSION',
      entityId: '',
      method: 'POST',
      path: '/auth/login/verify-device-otp',
      statusCode,
      durationMs: 60,
      userAgent: 'Android 13',
      at: fromNow(world, -minutes(minutesAgo)),
    }),
  )

/** Some three weeks of the usual work. */
const seedWrites = (world: World) =>
  [...writes, ...writes, ...writes].map(([who, request, organizationId = null, branchId = null], n): AuditEntry => {
    const [method = '', path = ''] = request.split(' ')
    // The gaps grow with the square of n: the first entries are 40, 59 and 116 minutes old, and
    // the last, n = 38, is 27,476 minutes old, about 19 days. Durations stay between 25 and 164
    // ms.
    return {
      id: 900 - n,
      personId: castId(who),
      organizationId,
      branchId,
      ...describeWrite(method, path),
      method,
      path,
      statusCode: method === 'POST' ? 201 : 200,
      durationMs: 25 + ((n * 37) % 140),
      userAgent: organizationId ? 'Android 13' : 'Windows 11',
      at: fromNow(world, -minutes(40 + n * n * 19)),
    }
  })
