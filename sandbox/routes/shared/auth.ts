/*
 * Signs people in by phone and one-time code, registers customers and businesses, and manages
 * tokens and devices. A code is put into sentCodes by sendCode and checked by withCode, which then
 * runs the action it was sent for. That action ends in signIn, which opens a session and answers
 * with its tokens and the user. A login from a device already known for that person goes straight
 * to signIn, and a refresh renews a session without a code.
 */
import { randomUUID } from 'node:crypto'
import type { Hono } from 'hono'
import { addInlineDocuments, submitVerification } from '../../records/organizations/verifications'
import { addPerson } from '../../records/users'
import { oneTimeCode, type Person, personWithPhone, registrationCode } from '../../seed/people'
import { places } from '../../seed/places'
import { openApplication } from '../../seed/providers/organizations'
import { invalid, isRecord, readBody, refuse, reply, textOf } from '../../server/reply'
import {
  accessToken,
  type Device,
  devices,
  endSessions,
  isOpen,
  openSession,
  renewSession,
  type Session,
  sessions,
  signedIn,
} from '../../server/sessions'
import { minutes, nextId, perWorld, type World } from '../../server/world'
import { userView } from '../../views/user'

/** One-time codes that were sent and not used yet, by phone number. */
const sentCodes = perWorld(() => new Map<string, { code: string; endsAt: number }>())

const phoneAsked = { phone: 'أدخل رقم الهاتف' }
const codeAsked = { ...phoneAsked, otpCode: 'أدخل رمز التحقق' }

export function authRoutes(app: Hono, world: World) {
  app.post('/auth/login/start', async c => {
    const sent = await readBody(c, phoneAsked)
    const person = personWithPhone(world, yemeniNumber(sent.phone))
    if (!person) refuse(404, 'PHONE_NOT_REGISTERED', 'PHONE_NOT_REGISTERED')
    // The code is skipped when the token belongs to a device of this same person that has not been
    // disabled. Another person's device token does not help, and the login falls through to a
    // code.
    const trusted = devices(world).find(
      device => device.token === sent.deviceToken && device.personId === person.id && !device.disabledAt,
    )
    if (trusted) return reply(c, signIn(world, person, sent))
    return reply(c, { otp_required: true, ...sendCode(world, person.phone) })
  })

  app.post('/auth/login/verify-device-otp', async c => {
    const sent = await readBody(c, codeAsked)
    return reply(
      c,
      withCode(world, sent, () => signIn(world, knownPerson(world, sent.phone), sent)),
    )
  })

  app.post('/auth/request-otp', async c => {
    const sent = await readBody(c, phoneAsked)
    const phone = yemeniNumber(sent.phone)
    const known = personWithPhone(world, phone)
    // The purpose decides which phones are accepted: REGISTER needs one that nobody has, and every
    // other purpose, or none, needs one that is registered.
    if (sent.purpose === 'REGISTER' && known) refuse(409, 'PHONE_ALREADY_REGISTERED', 'PHONE_ALREADY_REGISTERED')
    if (sent.purpose !== 'REGISTER' && !known) refuse(404, 'PHONE_NOT_REGISTERED', 'PHONE_NOT_REGISTERED')
    return reply(c, sendCode(world, phone, sent.purpose === 'REGISTER' ? registrationCode : oneTimeCode))
  })

  app.post('/auth/verify-otp', async c => {
    const sent = await readBody(c, codeAsked)
    // Wrapped in a function so that nobody is registered or signed in until withCode has accepted
    // the code.
    const session = () =>
      sent.purpose === 'REGISTER'
        ? signIn(world, register(world, sent.phone, textOf(sent.displayName), ''), sent)
        : signIn(world, knownPerson(world, sent.phone), sent)
    return reply(c, withCode(world, sent, session))
  })

  app.post('/auth/register/customer', async c => {
    const sent = await readBody(c, codeAsked)
    const session = () => signIn(world, register(world, sent.phone, textOf(sent.fullName), textOf(sent.email)), sent)
    return reply(c, withCode(world, sent, session), 201)
  })

  app.post('/auth/register/business', async c => {
    const sent = await readBody(c, {
      ...codeAsked,
      accountType: 'اختر نوع الحساب',
      fullName: 'أدخل الاسم الكامل',
      businessName: 'أدخل اسم النشاط',
      address: 'أدخل العنوان',
      cityId: 'اختر المدينة',
    })
    const { accountType } = sent
    if (accountType !== 'MERCHANT' && accountType !== 'WORKSHOP') invalid('اختر نوع الحساب')
    // The city is looked up here because its coordinates later stand in for a latitude or
    // longitude that was not sent.
    const city = places(world).cities.find(one => one.id === Number(sent.cityId))
    if (!city) invalid('المدينة المختارة غير موجودة')
    // Entries that are not records are dropped, so a list holding nothing else counts as having no
    // documents.
    const documents = Array.isArray(sent.documents) ? sent.documents.filter(isRecord) : []
    if (!documents.length) refuse(422, 'DOCUMENTS_REQUIRED', 'أرفق صور الوثائق المطلوبة')
    // The form was checked above, before the code is looked at. The writes sit in the callback and
    // start once the code is accepted. Their order matters: the person must exist to own the
    // organization, the organization to be verified, and the verification request to hold the
    // documents.
    return reply(
      c,
      withCode(world, sent, () => {
        const person = register(world, sent.phone, sent.fullName, textOf(sent.email))
        // Set before signIn, which builds its user view from this person.
        person.roles = [accountType === 'MERCHANT' ? 'merchant_owner' : 'workshop_owner']
        const organization = openApplication(world, {
          ownerId: person.id,
          type: accountType,
          name: sent.businessName,
          description: textOf(sent.businessDescription),
          phone: person.phone,
          branchName: textOf(sent.branchName) || 'الفرع الرئيسي',
          addressLine: sent.address,
          cityId: city.id,
          districtId: Number(sent.districtId) || null,
          areaId: Number(sent.areaId) || null,
          latitude: Number(sent.latitude) || city.latitude,
          longitude: Number(sent.longitude) || city.longitude,
        })
        addInlineDocuments(world, submitVerification(world, organization, person), person, documents)
        return { auth: signIn(world, person, sent) }
      }),
      201,
    )
  })

  // No session is opened for a guest; the token is just a random value.
  app.post('/auth/guest-sessions', c => reply(c, { guest_token: randomUUID(), id: `guest-${nextId(world)}` }, 201))

  app.post('/auth/refresh', async c => {
    const sent = await readBody(c)
    return reply(c, tokensOf(world, renewSession(world, textOf(sent.refreshToken))))
  })

  app.post('/auth/logout', c => {
    const { session } = signedIn(world, c)
    // Compares the session object itself, so the person's other sessions stay open.
    endSessions(world, one => one === session, 'USER_LOGOUT')
    return reply(c, {})
  })

  app.get('/auth/devices', c => {
    const { person, session } = signedIn(world, c)
    const own = devices(world).filter(device => device.personId === person.id)
    return reply(c, { devices: own.map(device => deviceView(world, device, session)) })
  })

  app.delete('/auth/devices/:id', c => {
    const { person, session } = signedIn(world, c)
    const device = devices(world).find(one => one.id === c.req.param('id') && one.personId === person.id)
    if (!device) refuse(404, 'DEVICE_NOT_FOUND', 'الجهاز غير موجود')
    // The device is kept and still appears in the list with this date. From now on its token no
    // longer lets a login skip the code.
    device.disabledAt = world.now().toISOString()
    // Disabling affects later logins; sessions already opened on the device have to be ended
    // separately. This includes the caller's own when it runs on that device, which the reply
    // reports.
    endSessions(world, one => one.deviceId === device.id, 'USER_REMOVED_DEVICE')
    return reply(c, { current_session_revoked: session.deviceId === device.id })
  })
}

function deviceView(world: World, device: Device, current: Session) {
  // Holds ended sessions too, so the count below keeps just the open ones.
  const own = sessions(world).filter(session => session.deviceId === device.id)
  return {
    id: device.id,
    name: device.name,
    model: '',
    platform: device.platform,
    os_name: 'Android',
    os_version: '13',
    app_version: '1.0.0',
    approximate_location: 'صنعاء، اليمن',
    last_ip_address: '203.0.113.7',
    disabled_at: device.disabledAt,
    last_login_at: device.lastLoginAt,
    last_seen_at: device.lastSeenAt,
    active_session_count: own.filter(session => isOpen(world, session)).length,
    is_current: device.id === current.deviceId,
  }
}

/**
 * Accepts +9677, then one of 0, 1, 3, 7 or 8, then seven digits: 13 characters with the plus sign.
 * Nothing is converted, so a number without the country code or with spaces is refused.
 */
function yemeniNumber(phone: string) {
  if (!/^\+9677[01378]\d{7}$/.test(phone)) refuse(422, 'INVALID_PHONE', 'أدخل رقم هاتف يمني صحيح')
  return phone
}

/**
 * refuse does not return, so the result is always a person.
 */
function knownPerson(world: World, phone: string) {
  return personWithPhone(world, phone) ?? refuse(404, 'PHONE_NOT_REGISTERED', 'PHONE_NOT_REGISTERED')
}

/**
 * The map holds one code per phone, so sending again replaces the earlier code and restarts its
 * five minutes. The reply carries the code itself.
 */
function sendCode(world: World, phone: string, code = oneTimeCode) {
  sentCodes(world).set(phone, { code, endsAt: world.now().getTime() + minutes(5) })
  return { if_dev_mode_otp: code }
}

/** Runs what the code was sent for. Only success uses the code up. */
function withCode<T>(world: World, sent: { phone: string; otpCode: string }, run: () => T) {
  const codes = sentCodes(world)
  const valid = codes.get(sent.phone)
  // A phone that was never sent a code gets the same answer as one whose code has run out. A code
  // sent at 12:00 still works at exactly 12:05 and not after.
  if (!valid || valid.endsAt < world.now().getTime()) refuse(400, 'OTP_EXPIRED', 'انتهت صلاحية الرمز. اطلب رمزًا جديدًا.')
  // A wrong code leaves the entry in place, so the right one can still be entered until it ends.
  if (sent.otpCode !== valid.code) refuse(400, 'OTP_INVALID', 'رمز التحقق غير صحيح')
  // A refusal thrown in here skips the delete, and the same code can be sent again. The action
  // must be synchronous: with a promise, the code would be deleted before the outcome was known.
  const result = run()
  codes.delete(sent.phone)
  return result
}

function register(world: World, phone: string, name: string, email: string) {
  // Checked again at this point, because somebody may have registered the phone after the code was
  // sent.
  if (personWithPhone(world, yemeniNumber(phone))) refuse(409, 'PHONE_ALREADY_REGISTERED', 'PHONE_ALREADY_REGISTERED')
  return addPerson(world, { phone, name: name || 'عميل برنتوفا', email })
}

/**
 * The session is opened first, because the tokens are read from it and the device token is found
 * through its deviceId.
 */
function signIn(world: World, person: Person, sent: Record<string, unknown>) {
  const { session } = openSession(world, person, sent)
  return { ...tokensOf(world, session), user: userView(world, person) }
}

/**
 * Shared by signing in and refreshing. device_token is undefined when no device matches the
 * session.
 */
const tokensOf = (world: World, session: Session) => ({
  access_token: accessToken(world, session),
  refresh_token: session.refreshToken,
  device_token: devices(world).find(device => device.id === session.deviceId)?.token,
  session_id: session.id,
})
