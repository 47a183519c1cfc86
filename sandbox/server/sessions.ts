/*
 * Keeps the devices and sessions of a world and decides who is calling. `openSession` signs a
 * person in on a known or new device; the session then yields short access tokens through
 * `accessToken` and trades its refresh token through `renewSession`. A call comes in through
 * `signedIn`, which reads the token, finds the session by its id and checks both session and
 * person at that moment. Ending a session therefore stops its access tokens at once, and closes
 * its live lines too.
 */
import { randomUUID } from 'node:crypto'
import type { Context } from 'hono'
import { castId, type Person, people } from '../seed/people'
import { liveLines } from './live'
import { isRecord, refuse, textOf } from './reply'
import { days, fromNow, minutes, perWorld, type World } from './world'

export interface Device {
  id: string
  personId: string
  fingerprint: string
  name: string
  platform: string
  /** Who shows it signs in without a code. */
  token: string
  disabledAt: string | null
  lastLoginAt: string
  lastSeenAt: string
}

export interface Session {
  id: string
  personId: string
  deviceId: string
  refreshToken: string
  /** Refresh tokens of this session that were exchanged already: whoever shows one again may have stolen it. */
  spentTokens: string[]
  createdAt: string
  lastSeenAt: string
  expiresAt: string
  /**
   * Stays null when a session merely runs out; `isOpen` looks at `expiresAt` for that.
   */
  endedAt: string | null
  endReason: string | null
}

const desk = perWorld(world => {
  const personId = castId('customer')
  const seen = (daysAgo: number, id: string, name: string) => {
    const at = fromNow(world, -days(daysAgo))
    const device: Device = {
      id: `dev-${id}`,
      personId,
      fingerprint: `seed-${id}`,
      name,
      platform: 'ANDROID',
      token: randomUUID(),
      disabledAt: null,
      lastLoginAt: at,
      lastSeenAt: at,
    }
    // Thirty days from sign-in: the phone seen 3 days ago has 27 left, while the one from 40 days
    // ago ran out 10 days ago and is not open, though nothing ended it.
    const session: Session = {
      id: `ses-${id}`,
      personId,
      deviceId: device.id,
      refreshToken: randomUUID(),
      spentTokens: [],
      createdAt: at,
      lastSeenAt: at,
      expiresAt: fromNow(world, days(30 - daysAgo)),
      endedAt: null,
      endReason: null,
    }
    return { device, session }
  }
  const known = [seen(3, 'shop', 'هاتف المحل'), seen(40, 'old', 'هاتف قديم')]
  return {
    devices: known.map(one => one.device),
    sessions: known.map(one => one.session),
    issued: 0,
    /** Access tokens up to this number count as expired, whatever they say. */
    expiredUpTo: 0,
  }
})

export const devices = (world: World) => desk(world).devices
export const sessions = (world: World) => desk(world).sessions

export const isOpen = (world: World, session: Session) =>
  !session.endedAt && Date.parse(session.expiresAt) > world.now().getTime()

/** Signs a person in on the device that the request describes. */
export function openSession(world: World, person: Person, sent: Record<string, unknown>) {
  if (person.status !== 'ACTIVE') refuse(403, 'ACCOUNT_NOT_ACTIVE', 'حسابك موقوف. تواصل مع الدعم.')
  const at = world.now().toISOString()
  const fingerprint = textOf(sent.deviceFingerprint)
  const own = devices(world).filter(one => one.personId === person.id && !one.disabledAt)
  // The device's token wins over its fingerprint. An empty fingerprint matches nothing, or a
  // person's devices stored without one would pass for the same.
  let device =
    own.find(one => one.token === sent.deviceToken) ?? own.find(one => fingerprint && one.fingerprint === fingerprint)
  if (!device) {
    device = {
      id: randomUUID(),
      personId: person.id,
      fingerprint,
      name: textOf(sent.deviceName) || 'متصفح',
      platform: textOf(sent.platform) || 'WEB',
      token: randomUUID(),
      disabledAt: null,
      lastLoginAt: at,
      lastSeenAt: at,
    }
    devices(world).push(device)
  }
  device.lastLoginAt = device.lastSeenAt = at
  const session: Session = {
    id: randomUUID(),
    personId: person.id,
    deviceId: device.id,
    refreshToken: randomUUID(),
    spentTokens: [],
    createdAt: at,
    lastSeenAt: at,
    expiresAt: fromNow(world, days(30)),
    endedAt: null,
    endReason: null,
  }
  sessions(world).unshift(session)
  return { session, device }
}

export function accessToken(world: World, session: Session) {
  const book = desk(world)
  book.issued += 1
  const now = Math.floor(world.now().getTime() / 1000)
  // The running number in `jti` lets `expireAccessTokens` cut off what was issued so far. `iat`
  // and `exp` are in seconds while `minutes` gives milliseconds, hence the division: 15 minutes
  // become 900.
  const claims = { sub: session.personId, sid: session.id, jti: book.issued, iat: now, exp: now + minutes(15) / 1000 }
  const part = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')
  return `${part({ alg: 'none', typ: 'JWT' })}.${part(claims)}.sandbox`
}

/**
 * With 5 tokens issued, numbers 1 to 5 count as expired and the next, 6, works. Sessions stay
 * open, so their refresh tokens can still be exchanged.
 */
export const expireAccessTokens = (world: World) => {
  desk(world).expiredUpTo = desk(world).issued
}

/** A new refresh token takes the place of the old one. Showing the old one again ends the session. */
export function renewSession(world: World, refreshToken: string) {
  if (!refreshToken) refuse(401, 'REFRESH_TOKEN_REQUIRED', 'سجّل الدخول للمتابعة')
  // Must come before the lookup: a spent token is no longer the session's current one, so the
  // caller is refused below with INVALID_REFRESH_TOKEN, after the session it came from has been
  // ended.
  endSessions(world, one => one.spentTokens.includes(refreshToken), 'REFRESH_TOKEN_REUSE')
  const session = sessions(world).find(one => one.refreshToken === refreshToken)
  if (!session) refuse(401, 'INVALID_REFRESH_TOKEN', 'انتهت الجلسة. سجّل الدخول مرة أخرى.')
  checkSession(world, session)
  // `expiresAt` is left alone, so renewing does not stretch the 30 days.
  session.spentTokens.push(session.refreshToken)
  session.refreshToken = randomUUID()
  return session
}

/**
 * Looks the person up anew on each use, so an account that is no longer active is shut out at its
 * next call, even with an unexpired token.
 */
function checkSession(world: World, session: Session | undefined) {
  if (!session || !isOpen(world, session)) refuse(401, 'SESSION_INVALID', 'انتهت الجلسة. سجّل الدخول مرة أخرى.')
  const person = people(world).find(one => one.id === session.personId)
  if (!person) refuse(401, 'INVALID_USER', 'الحساب غير موجود')
  if (person.status !== 'ACTIVE') refuse(401, 'ACCOUNT_NOT_ACTIVE', 'حسابك موقوف. تواصل مع الدعم.')
  return { person, session }
}

export function endSessions(world: World, which: (session: Session) => boolean, reason: string) {
  for (const session of sessions(world)) {
    // A session that has ended keeps its first time and reason.
    if (session.endedAt || !which(session)) continue
    session.endedAt = world.now().toISOString()
    session.endReason = reason
    // `end` takes the line out of this set during the loop, which a Set allows.
    for (const line of liveLines(world)) if (line.sessionId === session.id) line.end()
  }
}

export function readAccessToken(world: World, token: string) {
  const claims = claimsOf(token)
  if (!claims) refuse(401, 'UNAUTHORIZED', 'تعذر التحقق من الجلسة')
  const expired = Number(claims.exp) * 1000 <= world.now().getTime() || Number(claims.jti) <= desk(world).expiredUpTo
  if (expired) refuse(401, 'TOKEN_EXPIRED', 'انتهت صلاحية الدخول')
  return checkSession(
    world,
    sessions(world).find(one => one.id === claims.sid),
  )
}

function claimsOf(token: string) {
  try {
    const claims: unknown = JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString())
    return isRecord(claims) ? claims : null
  } catch {
    return null
  }
}

/** Who is calling; refuses the call when nobody is signed in. */
export function signedIn(world: World, c: Context) {
  const token = c.req.header('authorization')?.replace(/^bearer /i, '')
  if (!token) refuse(401, 'AUTHENTICATION_TOKEN_MISSING', 'سجّل الدخول للمتابعة')
  const caller = readAccessToken(world, token)
  // Calls that pass here count as seen; `readAccessToken` alone, as the live channel uses it,
  // leaves the time as it was.
  caller.session.lastSeenAt = world.now().toISOString()
  return caller
}

export const isAdmin = (person: Person) => person.roles.includes('admin_super')
