/*
 * Lets the signed-in person read their own account, change language and place, and see or end
 * their sessions. Each route starts from signedIn, and its person and session decide what may be
 * touched. Ending sessions goes through endSessions with a test that picks them and a reason,
 * which sessionView later shows.
 */
import type { Hono } from 'hono'
import { savedVehicles } from '../../seed/catalog/vehicles'
import { places } from '../../seed/places'
import { membershipsOf } from '../../seed/providers/organizations'
import { invalid, readBody, refuse, reply } from '../../server/reply'
import { devices, endSessions, isOpen, type Session, sessions, signedIn } from '../../server/sessions'
import type { World } from '../../server/world'
import { profileView, userView } from '../../views/user'

export function meRoutes(app: Hono, world: World) {
  app.get('/me', c => {
    const { person, session } = signedIn(world, c)
    // Built once, because its organizations and permissions are also repeated at the top level of
    // the reply.
    const user = userView(world, person)
    return reply(c, {
      user,
      session: { id: session.id, created_at: session.createdAt, expires_at: session.expiresAt },
      profile: profileView(world, person),
      organizations: user.organizations,
      permissions: user.permissions,
      vehicles: savedVehicles(world).get(person.id) ?? [],
    })
  })

  app.patch('/me/locale', async c => {
    const { person } = signedIn(world, c)
    const { locale } = await readBody(c, { locale: 'اختر اللغة' })
    // Whatever is not 'en' is saved as 'ar', including a language the app does not know.
    person.locale = locale === 'en' ? 'en' : 'ar'
    return reply(c, {})
  })

  app.patch('/me/location', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c, { cityId: 'اختر المدينة' })
    const { cities, districts } = places(world)
    const city = cities.find(one => one.id === Number(sent.cityId))
    // The district must lie in the chosen city, so a district of city 5 sent with city 3 is not
    // found.
    const district = districts.find(one => one.id === Number(sent.districtId) && one.cityId === city?.id)
    // The district may be left out, but one that was sent and not found is refused, not silently
    // dropped.
    if (!city || (sent.districtId && !district)) invalid('المكان المختار غير موجود')
    // Replaces the whole address. The area is cleared, since an old one could belong to a
    // different district.
    person.address = { cityId: city.id, districtId: district?.id ?? null, areaId: null }
    return reply(c, {})
  })

  app.get('/me/sessions', c => {
    const { person, session } = signedIn(world, c)
    // Ended sessions are listed too; is_active tells them apart.
    const own = sessions(world).filter(one => one.personId === person.id)
    return reply(c, { sessions: own.map(one => sessionView(world, one, session)) })
  })

  app.post('/me/sessions/revoke-all', async c => {
    const { person, session } = signedIn(world, c)
    const { keepCurrent } = await readBody(c)
    const reason = keepCurrent ? 'USER_REVOKED_OTHER_SESSIONS' : 'USER_REVOKED_ALL_SESSIONS'
    // With three sessions and keepCurrent set, this picks the other two; without it, all three,
    // and the caller is signed out as well.
    endSessions(world, one => one.personId === person.id && !(keepCurrent && one === session), reason)
    return reply(c, { current_session_revoked: !keepCurrent })
  })

  app.delete('/me/sessions/:id', c => {
    const { person, session } = signedIn(world, c)
    // Another person's session gives the same 404 as one that does not exist.
    const wanted = sessions(world).find(one => one.id === c.req.param('id') && one.personId === person.id)
    if (!wanted) refuse(404, 'SESSION_NOT_FOUND', 'الجلسة غير موجودة')
    endSessions(world, one => one === wanted, 'USER_REVOKED_SESSION')
    return reply(c, { current_session_revoked: wanted === session })
  })
}

/**
 * Finds the current session by comparing objects, so both must come from the same stored sessions,
 * not from copies.
 */
function sessionView(world: World, session: Session, current: Session) {
  const device = devices(world).find(one => one.id === session.deviceId)
  // The workspace comes from the person's first membership, so it is the same for all their
  // sessions. A person without one is shown as a customer.
  const organization = membershipsOf(world, session.personId)[0]?.organization
  return {
    id: session.id,
    is_current: session === current,
    is_active: isOpen(world, session),
    device: {
      id: session.deviceId,
      name: device?.name,
      model: '',
      platform: device?.platform,
      os_name: 'Android',
      os_version: '13',
      app_version: '1.0.0',
    },
    ip_address: '203.0.113.7',
    approximate_location: 'صنعاء، اليمن',
    authentication_method: 'OTP',
    two_factor_verified_at: null,
    workspace_client: 'BRINTOVA_APP',
    workspace_kind: organization ? 'ORGANIZATION' : 'CUSTOMER',
    workspace: organization ? { name: organization.name } : null,
    created_at: session.createdAt,
    last_seen_at: session.lastSeenAt,
    expires_at: session.expiresAt,
    absolute_expires_at: session.expiresAt,
    revocation_reason: session.endReason,
  }
}
