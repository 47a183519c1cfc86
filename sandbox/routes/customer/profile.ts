/*
 * Lets a signed-in person manage their own account: profile, settings, phone and e-mail, password,
 * deletion and the privacy policy. The state lives on the person and on the record from accountOf,
 * which the handlers change in place. Sensitive steps pass through spendCode or prove, and a code
 * has to be requested before it can be spent. A change of identity or password ends the person's
 * sessions, while a deletion request spares the one that made it.
 */
import type { Context, Hono } from 'hono'
import { activeDisputeOf } from '../../records/after-sales/disputes'
import { activeReturnOf } from '../../records/after-sales/returns'
import { orders } from '../../records/orders/orders'
import { accountOf, deletionGraceDays, privacyPolicy } from '../../seed/customers/accounts'
import { oneTimeCode, type Person, people } from '../../seed/people'
import { membershipsOf } from '../../seed/providers/organizations'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import { devices, endSessions, isOpen, sessions, signedIn } from '../../server/sessions'
import { days, fromNow, perWorld, type World } from '../../server/world'
import { profileView, userView } from '../../views/user'

/** Codes that were sent to prove a phone or an e-mail, by person. */
const sentCodes = perWorld(() => new Set<string>())

export function profileRoutes(app: Hono, world: World) {
  app.patch('/me/profile', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c, { displayName: 'أدخل الاسم' })
    const account = accountOf(world, person.id)
    person.name = sent.displayName
    // A key that is absent leaves the field alone, while an empty avatarUrl clears the picture.
    // This is why the test is for the key and not for its value.
    if ('avatarUrl' in sent) account.avatarUrl = textOf(sent.avatarUrl) || null
    // Anything other than "en" is stored as Arabic.
    if ('locale' in sent) person.locale = sent.locale === 'en' ? 'en' : 'ar'
    return reply(c, {
      user: userView(world, person),
      profile: profileView(world, person),
    })
  })

  const settings = (person: Person) => {
    const { settings, settingsChangedAt } = accountOf(world, person.id)
    // Closed sessions are filtered out here, which is what makes the fixed is_active below true.
    const open = sessions(world).filter(one => one.personId === person.id && isOpen(world, one))
    return {
      settings: { ...settings, updated_at: settingsChangedAt },
      sessions: open.map(({ id, createdAt, deviceId }) => ({
        id,
        device_name: devices(world).find(device => device.id === deviceId)?.name,
        platform: 'ANDROID',
        ip_address: '203.0.113.7',
        created_at: createdAt,
        is_active: true,
      })),
    }
  }
  app.get('/me/settings', c => reply(c, settings(signedIn(world, c).person)))
  app.put('/me/settings', async c => {
    const { person } = signedIn(world, c)
    const account = accountOf(world, person.id)
    // The body replaces the settings as a whole and isn't merged, so a client has to send the keys
    // it wants to keep.
    account.settings = await readBody(c)
    account.settingsChangedAt = world.now().toISOString()
    return reply(c, settings(person))
  })

  identityRoutes(app, world)
  deletionRoutes(app, world)
}

function identityRoutes(app: Hono, world: World) {
  app.get('/auth/identity', c => {
    const { person, session } = signedIn(world, c)
    const { password, emailVerifiedAt } = accountOf(world, person.id)
    // The masked phone keeps its first six and last three characters. The masked e-mail keeps the
    // first character and everything from the @ on.
    return reply(c, {
      id: person.id,
      phone: person.phone,
      phone_masked: `${person.phone.slice(0, 6)}•••${person.phone.slice(-3)}`,
      email: person.email,
      email_masked: person.email.replace(/^(.).*@/, '$1•••@'),
      is_phone_verified: true,
      is_email_verified: Boolean(emailVerifiedAt),
      phone_verified_at: fromNow(world, -days(60)),
      email_verified_at: emailVerifiedAt,
      identity_version: 1,
      status: person.status,
      password_enabled: Boolean(password),
      last_login_at: session.createdAt,
    })
  })

  app.post('/auth/identity/request-verification', async c => {
    const { person } = signedIn(world, c)
    await readBody(c, { type: 'اختر نوع التحقق', value: 'أدخل الرقم أو البريد', channel: 'اختر طريقة الإرسال' })
    // Remembers only that this person has a code, not for which type or value. Asking twice still
    // leaves a single code to spend.
    sentCodes(world).add(person.id)
    return reply(c, { dev_otp_code: oneTimeCode })
  })

  app.post('/auth/identity/confirm-verification', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c, { type: 'اختر نوع التحقق', value: 'أدخل الرقم أو البريد', otpCode: 'أدخل الرمز' })
    // The code is spent before the value is checked, so a person who picks a number already in use
    // has to request another code.
    spendCode(world, person, sent.otpCode)
    // The value is looked for among both phones and e-mails of everybody else. The person's own
    // present value doesn't count as taken.
    const taken = people(world).some(one => one !== person && [one.phone, one.email].includes(sent.value))
    if (taken) refuse(409, 'IDENTITY_TAKEN', 'هذا الرقم أو البريد مستخدم في حساب آخر')
    // Any type other than EMAIL changes the phone.
    person[sent.type === 'EMAIL' ? 'email' : 'phone'] = sent.value
    if (sent.type === 'EMAIL') accountOf(world, person.id).emailVerifiedAt = world.now().toISOString()
    // Includes the session that made this request, so the person has to sign in again with the new
    // identity.
    endSessions(world, one => one.personId === person.id, 'IDENTITY_CHANGED')
    return reply(c, {})
  })

  app.post('/auth/identity/change-password', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c)
    const password = String(sent.newPassword ?? '')
    // Checked before prove, so that a password that is too short doesn't use up a code.
    if (password.length < 8) refuse(422, 'WEAK_PASSWORD', 'كلمة المرور قصيرة. استخدم 8 أحرف على الأقل.')
    prove(world, person, sent)
    accountOf(world, person.id).password = password
    // The current session ends too.
    endSessions(world, one => one.personId === person.id, 'PASSWORD_CHANGED')
    return reply(c, {})
  })
}

/**
 * Works once for each request: the entry is removed on success, and a second use is refused. A
 * wrong code leaves the entry in place, so the person can try again.
 */
function spendCode(world: World, person: Person, code: unknown) {
  if (!sentCodes(world).has(person.id) || code !== oneTimeCode) refuse(400, 'OTP_INVALID', 'رمز التحقق غير صحيح')
  sentCodes(world).delete(person.id)
}

/** By the password where there is one, else by a code. */
function prove(world: World, person: Person, sent: Record<string, unknown>) {
  const { password } = accountOf(world, person.id)
  // A person without a password must have asked for a code first. Where a password exists, a code
  // in the body is ignored.
  if (!password) spendCode(world, person, sent.otpCode)
  else if (sent.currentPassword !== password) refuse(400, 'WRONG_PASSWORD', 'كلمة المرور الحالية غير صحيحة')
}

/** What must be closed before an account can go. */
function obligationsOf(world: World, person: Person) {
  // The keys of holds are the reasons sent to the client. Inside the last callback the name holds
  // means the single flag, not the object. A person with one order under way and one membership
  // gets active_orders and active_organization_membership, and nobody's obligations means an empty
  // list.
  const own = orders(world).filter(order => order.personId === person.id)
  const holds = {
    active_orders: own.some(order => !['DELIVERED', 'COMPLETED', 'CANCELLED', 'REJECTED'].includes(order.status)),
    open_refunds: own.some(activeReturnOf),
    open_support_or_disputes: own.some(activeDisputeOf),
    active_organization_membership: membershipsOf(world, person.id).length > 0,
  }
  return Object.entries(holds).flatMap(([reason, holds]) => (holds ? [reason] : []))
}

function deletionRoutes(app: Hono, world: World) {
  // The obligations are worked out anew at each call and only while a deletion is pending. They
  // are reported as a hold but don't stop the request from being made, so closing the last order
  // clears its reason the next time the status is read.
  const status = (c: Context, person: Person) => {
    const { deletion } = accountOf(world, person.id)
    const reasons = deletion ? obligationsOf(world, person) : []
    return reply(c, {
      status: deletion ? 'PENDING' : 'NONE',
      deletion_scheduled_for: deletion?.scheduledFor ?? null,
      grace_days: deletionGraceDays,
      retention_hold: { active: reasons.length > 0, reasons, last_checked_at: world.now().toISOString() },
    })
  }
  app.get('/me/delete-request', c => status(c, signedIn(world, c).person))

  app.post('/me/delete-request', async c => {
    const { person, session } = signedIn(world, c)
    const sent = await readBody(c)
    // Comes before prove, so that a missing consent doesn't cost the person a code.
    if (sent.acknowledgeRetention !== true) refuse(422, 'RETENTION_NOT_ACKNOWLEDGED', 'وافق على حفظ السجلات المطلوبة')
    prove(world, person, sent)
    // Asking again replaces the earlier request, and the days of grace start over.
    accountOf(world, person.id).deletion = {
      reason: textOf(sent.reason),
      requestedAt: world.now().toISOString(),
      scheduledFor: fromNow(world, days(deletionGraceDays)),
    }
    // The session is compared as an object, so the caller's own stays open and can still follow or
    // cancel the request.
    endSessions(world, one => one.personId === person.id && one !== session, 'USER_REVOKED_OTHER_SESSIONS')
    return status(c, person)
  })

  app.post('/me/delete-request/cancel', async c => {
    const { person } = signedIn(world, c)
    // Cancelling needs proof again. Without a password that means a newly requested code, since
    // the one used for the request is spent.
    prove(world, person, await readBody(c))
    accountOf(world, person.id).deletion = null
    return status(c, person)
  })

  app.get('/me/privacy-policy', c => {
    const { acceptedPolicyAt } = accountOf(world, signedIn(world, c).person.id)
    return reply(c, { ...privacyPolicy, accepted: Boolean(acceptedPolicyAt), accepted_at: acceptedPolicyAt })
  })

  app.post('/me/privacy-policy/accept', async c => {
    const { person } = signedIn(world, c)
    const { version } = await readBody(c, { version: 'حدد نسخة السياسة' })
    // Consent counts only for the version now in force, so a client holding an older text has to
    // load the policy again.
    if (version !== privacyPolicy.version) refuse(409, 'POLICY_CHANGED', 'صدرت نسخة جديدة من السياسة. اقرأها أولًا.')
    accountOf(world, person.id).acceptedPolicyAt = world.now().toISOString()
    return reply(c, {})
  })
}
