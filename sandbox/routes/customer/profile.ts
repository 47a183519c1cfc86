import type { Context, Hono } from 'hono'
import { moveWallet, walletEntriesOf, walletOf } from '../../records/money/wallet'
import { accountOf, deletionGraceDays, privacyPolicy, rewardsOf } from '../../seed/accounts'
import { oneTimeCode, type Person, people } from '../../seed/people'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import { endSessions, sessions, signedIn } from '../../server/sessions'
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
    if ('avatarUrl' in sent) account.avatarUrl = textOf(sent.avatarUrl) || null
    if ('locale' in sent) person.locale = sent.locale === 'en' ? 'en' : 'ar'
    return reply(c, {
      user: userView(world, person),
      profile: { ...profileView(world, person), avatar_url: account.avatarUrl },
    })
  })

  const settings = (person: Person) => {
    const { settings, settingsChangedAt } = accountOf(world, person.id)
    const open = sessions(world).filter(one => one.personId === person.id && !one.endedAt)
    return {
      settings: { ...settings, updated_at: settingsChangedAt },
      sessions: open.map(({ id, createdAt }) => ({
        id,
        device_name: 'هاتف أندرويد',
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
    account.settings = await readBody(c)
    account.settingsChangedAt = world.now().toISOString()
    return reply(c, settings(person))
  })

  identityRoutes(app, world)
  deletionRoutes(app, world)
  rewardRoutes(app, world)
}

function identityRoutes(app: Hono, world: World) {
  app.get('/auth/identity', c => {
    const { person, session } = signedIn(world, c)
    return reply(c, {
      id: person.id,
      phone: person.phone,
      phone_masked: `${person.phone.slice(0, 6)}•••${person.phone.slice(-3)}`,
      email: person.email,
      email_masked: person.email.replace(/^(.).*@/, '$1•••@'),
      is_phone_verified: true,
      is_email_verified: false,
      phone_verified_at: fromNow(world, -days(60)),
      email_verified_at: null,
      identity_version: 1,
      status: person.status,
      password_enabled: Boolean(accountOf(world, person.id).password),
      last_login_at: session.createdAt,
    })
  })

  app.post('/auth/identity/request-verification', async c => {
    const { person } = signedIn(world, c)
    await readBody(c, { type: 'اختر نوع التحقق', value: 'أدخل الرقم أو البريد', channel: 'اختر طريقة الإرسال' })
    sentCodes(world).add(person.id)
    return reply(c, { dev_otp_code: oneTimeCode })
  })

  app.post('/auth/identity/confirm-verification', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c, { type: 'اختر نوع التحقق', value: 'أدخل الرقم أو البريد', otpCode: 'أدخل الرمز' })
    spendCode(world, person, sent.otpCode)
    const taken = people(world).some(one => one !== person && [one.phone, one.email].includes(sent.value))
    if (taken) refuse(409, 'IDENTITY_TAKEN', 'هذا الرقم أو البريد مستخدم في حساب آخر')
    person[sent.type === 'EMAIL' ? 'email' : 'phone'] = sent.value
    endSessions(world, one => one.personId === person.id, 'IDENTITY_CHANGED')
    return reply(c, {})
  })

  app.post('/auth/identity/change-password', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c)
    const password = String(sent.newPassword ?? '')
    if (password.length < 8) refuse(422, 'WEAK_PASSWORD', 'كلمة المرور قصيرة. استخدم 8 أحرف على الأقل.')
    prove(world, person, sent)
    accountOf(world, person.id).password = password
    endSessions(world, one => one.personId === person.id, 'PASSWORD_CHANGED')
    return reply(c, {})
  })
}

function spendCode(world: World, person: Person, code: unknown) {
  if (!sentCodes(world).has(person.id) || code !== oneTimeCode) refuse(400, 'OTP_INVALID', 'رمز التحقق غير صحيح')
  sentCodes(world).delete(person.id)
}

/** By the password where there is one, else by a code. */
function prove(world: World, person: Person, sent: Record<string, unknown>) {
  const { password } = accountOf(world, person.id)
  if (!password) spendCode(world, person, sent.otpCode)
  else if (sent.currentPassword !== password) refuse(400, 'WRONG_PASSWORD', 'كلمة المرور الحالية غير صحيحة')
}

function deletionRoutes(app: Hono, world: World) {
  const status = (c: Context, person: Person) => {
    const { deletion } = accountOf(world, person.id)
    return reply(c, {
      status: deletion ? 'PENDING' : 'NONE',
      deletion_scheduled_for: deletion?.scheduledFor ?? null,
      grace_days: deletionGraceDays,
      retention_hold: { active: false, reasons: [], last_checked_at: world.now().toISOString() },
    })
  }
  app.get('/me/delete-request', c => status(c, signedIn(world, c).person))

  app.post('/me/delete-request', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c)
    if (sent.acknowledgeRetention !== true) refuse(422, 'RETENTION_NOT_ACKNOWLEDGED', 'وافق على حفظ السجلات المطلوبة')
    prove(world, person, sent)
    accountOf(world, person.id).deletion = {
      reason: textOf(sent.reason),
      requestedAt: world.now().toISOString(),
      scheduledFor: fromNow(world, days(deletionGraceDays)),
    }
    return status(c, person)
  })

  app.post('/me/delete-request/cancel', async c => {
    const { person } = signedIn(world, c)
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
    if (version !== privacyPolicy.version) refuse(409, 'POLICY_CHANGED', 'صدرت نسخة جديدة من السياسة. اقرأها أولًا.')
    accountOf(world, person.id).acceptedPolicyAt = world.now().toISOString()
    return reply(c, {})
  })
}

/** What a point is worth in the wallet. */
const rialsAPoint = 10

function rewardRoutes(app: Hono, world: World) {
  const own = (c: Context) => rewardsOf(world, signedIn(world, c).person.id)
  app.get('/wallet/me', c => reply(c, { balance: walletOf(world, signedIn(world, c).person.id), currency: 'YER' }))
  app.get('/wallet/me/ledger', c => {
    const entries = walletEntriesOf(world, signedIn(world, c).person.id)
    return reply(
      c,
      entries.map(({ amount, balanceAfter, type, note, createdAt }) => ({
        amount,
        balance_after: balanceAfter,
        transaction_type: type,
        entryType: type,
        direction: amount < 0 ? 'DEBIT' : 'CREDIT',
        note,
        description: note,
        created_at: createdAt,
      })),
    )
  })
  app.get('/loyalty/me', c => reply(c, { balance: own(c).points }))
  app.get('/loyalty/me/transactions', c => reply(c, own(c).loyalty))

  app.post('/loyalty/redeem-to-wallet', async c => {
    const { person } = signedIn(world, c)
    const rewards = own(c)
    const points = Number((await readBody(c)).points)
    if (!Number.isInteger(points) || points < 100) refuse(422, 'TOO_FEW_POINTS', 'أقل عدد يمكن استبداله 100 نقطة')
    if (points > rewards.points) refuse(422, 'NOT_ENOUGH_POINTS', 'رصيد نقاطك لا يكفي')
    const created_at = world.now().toISOString()
    moveWallet(world, person.id, points * rialsAPoint, 'POINTS_REDEMPTION', 'استبدال نقاط')
    rewards.points -= points
    rewards.loyalty.unshift({ points: -points, transaction_type: 'REDEEM', reference_type: 'WALLET', created_at })
    return reply(c, {})
  })
}
