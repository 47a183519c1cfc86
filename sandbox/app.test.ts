import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { describe, expect, test } from 'vitest'
import { createSandbox } from './app'
import { type CastName, cast } from './seed/people'

type Sent = Record<string, unknown>

/** Somebody who calls one world of the sandbox, with the tokens of their last sign-in. */
function visitor(sandbox = createSandbox(), world = 'test') {
  const own = { access: '', refresh: '', device: '' }
  async function call(method: string, path: string, body?: Sent, headers: Record<string, string> = {}) {
    const reply = await sandbox.request(`/api/v1${path}`, {
      method,
      headers: {
        cookie: `sandbox-world=${world}`,
        ...(own.access && { authorization: `Bearer ${own.access}` }),
        ...headers,
      },
      body: body && JSON.stringify(body),
    })
    const json = await reply.json()
    return { status: reply.status, code: json.errorCode, data: json.data ?? json }
  }
  function keep({ data }: { data: Sent }) {
    own.access = String(data.access_token)
    own.refresh = String(data.refresh_token)
    own.device = String(data.device_token)
  }
  async function signIn(name: CastName) {
    const phone = cast[name][0]
    const start = await call('POST', '/auth/login/start', { phone })
    const sent = { phone, otpCode: start.data.if_dev_mode_otp, deviceFingerprint: 'phone-1' }
    keep(await call('POST', '/auth/login/verify-device-otp', sent))
  }
  return { call, keep, own, signIn, order: (orders: Sent) => call('POST', '/sandbox/control', orders) }
}

describe('signing in', () => {
  test('by code once, then the device is trusted', async () => {
    const { call, keep, own, signIn } = visitor()
    await signIn('merchantOwner')
    const me = await call('GET', '/me')
    expect(me.data.user).toMatchObject({
      roles: ['merchant_owner'],
      dashboard_route: '/merchant/hub',
      organizations: [{ id: '11', status: 'APPROVED', latest_verification_status: 'APPROVED' }],
    })

    const phone = cast.merchantOwner[0]
    const again = await call('POST', '/auth/login/verify-device-otp', { phone, otpCode: '1234' })
    expect(again).toMatchObject({ status: 400, code: 'OTP_EXPIRED' })

    keep(await call('POST', '/auth/login/start', { phone, deviceToken: own.device }))
    expect((await call('GET', '/auth/devices')).data.devices).toMatchObject([{ active_session_count: 2 }])
    const stolen = await call('POST', '/auth/login/start', { phone: cast.admin[0], deviceToken: own.device })
    expect(stolen.data).toEqual({ otp_required: true, if_dev_mode_otp: '1234' })
  })

  test('refresh tokens rotate, and showing an old one ends the session', async () => {
    const { call, keep, own, order, signIn } = visitor()
    await signIn('customer')
    const first = { ...own }
    await order({ expireAccessTokens: {} })
    expect(await call('GET', '/me')).toMatchObject({ status: 401, code: 'TOKEN_EXPIRED' })

    keep(await call('POST', '/auth/refresh', { refreshToken: first.refresh }))
    expect(own.refresh).not.toBe(first.refresh)
    expect((await call('GET', '/me')).status).toBe(200)

    const reused = await call('POST', '/auth/refresh', { refreshToken: first.refresh })
    expect(reused).toMatchObject({ status: 401, code: 'INVALID_REFRESH_TOKEN' })
    expect(await call('GET', '/me')).toMatchObject({ status: 401, code: 'SESSION_INVALID' })
  })

  test('a new provider registers, is under review, and cannot register again', async () => {
    const { call, keep } = visitor()
    const phone = '+967770555001'
    await call('POST', '/auth/request-otp', { phone, purpose: 'REGISTER' })
    const application = {
      phone,
      otpCode: '123456',
      accountType: 'WORKSHOP',
      fullName: 'سعيد',
      businessName: 'ورشة سعيد',
      address: 'شارع تعز',
      cityId: 1,
    }
    const bare = await call('POST', '/auth/register/business', application)
    expect(bare).toMatchObject({ status: 422, code: 'DOCUMENTS_REQUIRED' })
    const documents = [{ documentType: 'NATIONAL_ID', side: 'FRONT' }]
    const done = await call('POST', '/auth/register/business', { ...application, documents })
    keep({ data: done.data.auth })
    const { user } = (await call('GET', '/me')).data
    expect(user.dashboard_route).toBe('/provider-onboarding/status')
    expect(user.organizations).toMatchObject([{ organization_type: 'WORKSHOP', status: 'PENDING_REVIEW' }])
    const second = await call('POST', '/auth/request-otp', { phone, purpose: 'REGISTER' })
    expect(second).toMatchObject({ status: 409, code: 'PHONE_ALREADY_REGISTERED' })
  })
})

test('a reply can be lost after the write; repeating it with its key does not write twice', async () => {
  const { call, order, signIn } = visitor()
  await signIn('merchantOwner')
  const path = '/merchant/payment-accounts'
  const account = { bankName: 'بنك المدينة', accountName: 'متجر النور', accountNumber: '55' }
  const before = (await call('GET', path)).data.length
  await order({ loseReply: { path } })
  await expect(call('POST', path, account, { 'idempotency-key': 'k1' })).rejects.toThrow()
  const [one, two] = await Promise.all([1, 2].map(() => call('POST', path, account, { 'idempotency-key': 'k1' })))
  expect(one?.data.id).toBe(two?.data.id)
  expect((await call('GET', path)).data).toHaveLength(before + 1)
})

test('replies are whole however late they are read, and one that the caller has is not sent again', async () => {
  setFlagsFromString('--expose-gc')
  const sandbox = createSandbox()
  const ask = async (path: string, init?: RequestInit) => {
    const reply = await sandbox.request(`/api/v1${path}`, init)
    runInNewContext('gc')()
    await new Promise(done => setTimeout(done, 20))
    return { status: reply.status, tag: reply.headers.get('etag') ?? '', text: await reply.text() }
  }
  const states = await ask('/locations/states')
  expect(JSON.parse(states.text).data).toHaveLength(22)
  for (const tag of [states.tag, `"other", W/${states.tag}`]) {
    const again = await ask('/locations/states', { headers: { 'if-none-match': tag } })
    expect(again).toEqual({ status: 304, tag: states.tag, text: '' })
  }
  const body = JSON.stringify({ phone: '+967770555001', purpose: 'REGISTER' })
  const write = () => ask('/auth/request-otp', { method: 'POST', body, headers: { 'idempotency-key': 'one' } })
  const first = await write()
  expect(JSON.parse(first.text)).toHaveProperty('data')
  expect([await write(), await write()]).toEqual([first, first])
})

test('worlds are kept apart', async () => {
  const sandbox = createSandbox()
  const here = visitor(sandbox, 'here')
  const there = visitor(sandbox, 'there')
  await here.signIn('customer')
  await there.signIn('customer')
  await here.call('PATCH', '/me/location', { cityId: 6 })
  expect((await here.call('GET', '/me')).data.profile.city_name).toBe('عدن')
  expect((await there.call('GET', '/me')).data.profile.city_name).toBe('صنعاء')
  there.own.access = here.own.access
  expect((await there.call('GET', '/me')).status).toBe(401)
})

test('calls are logged, and one that nothing answers is marked', async () => {
  const { call, order } = visitor()
  await order({ fail: { path: '/locations/*', status: 503 } })
  expect((await call('GET', '/locations/states')).status).toBe(503)
  expect((await call('GET', '/locations/states')).data).toHaveLength(22)
  expect((await call('GET', '/moon')).status).toBe(501)
  expect((await call('GET', '/sandbox/log')).data).toEqual([
    { method: 'GET', path: '/locations/states', query: {}, status: 503 },
    { method: 'GET', path: '/locations/states', query: {}, status: 200 },
    { method: 'GET', path: '/moon', query: {}, status: 501, unknown: true },
  ])
})

test('everybody may do what their role says, and no more', async () => {
  const { call, own, signIn } = visitor()
  expect(await call('GET', '/merchant/subscription')).toMatchObject({ code: 'AUTHENTICATION_TOKEN_MISSING' })
  const cases: [CastName, string, number][] = [
    ['customer', '/merchant/subscription', 403],
    ['merchantViewer', '/merchant/subscription', 200],
    ['merchantViewer', '/merchant/payment-accounts', 403],
    ['filterStoreOwner', '/organizations/11', 403],
    ['admin', '/organizations/11', 200],
  ]
  for (const [name, path, status] of cases) {
    own.access = ''
    await signIn(name)
    expect([name, path, (await call('GET', path)).status]).toEqual([name, path, status])
  }
})

test('only its own origin steers the sandbox, and a write may be carried out and still answered with an error', async () => {
  const { call, order, signIn } = visitor()
  const trouble = { failAfterWrite: { path: '/cart', status: 504 } }
  expect((await call('POST', '/sandbox/control', trouble, { origin: 'https://evil.example' })).status).toBe(403)
  await signIn('customer')
  await order(trouble)
  const empty = () => call('DELETE', '/cart', undefined, { 'idempotency-key': 'one' })
  expect((await empty()).status).toBe(504)
  expect((await call('GET', '/cart')).data.items).toEqual([])
  await call('POST', '/cart/items', { listingId: 110, quantity: 2 })
  expect((await empty()).status).toBe(200)
  expect((await call('GET', '/cart')).data.items).toHaveLength(1)
})

test("a file in a store's name comes from its members, and goes to them alone", async () => {
  const { call, own, signIn } = visitor()
  await signIn('customer')
  const file = { fileName: 'سند.png', mimeType: 'image/png', fileContentBase64: 'AAEC', organizationId: '11' }
  expect((await call('POST', '/files', file)).status).toBe(403)
  own.access = ''
  await signIn('branchManager')
  const { id, size } = (await call('POST', '/files', file)).data
  expect(size).toBe(3)
  own.access = ''
  await signIn('merchantOwner')
  const path = `/files/uploaded-files/${id}`
  expect((await call('GET', `${path}/view`)).status).toBe(403)
  await expect(call('GET', `${path}/secure-view`)).rejects.toThrow(SyntaxError)
  own.access = ''
  await signIn('adenStoreOwner')
  expect((await call('GET', `${path}/secure-view`)).status).toBe(403)
})

test('the live channel answers, delivers events and ends with the session', async () => {
  const sandbox = createSandbox()
  const { call, own, order, signIn } = visitor(sandbox)
  await signIn('customer')
  const frames: string[] = []
  let closed = 0
  const open = () =>
    sandbox.connect(
      frame => frames.push(frame),
      () => closed++,
      'test',
    )

  open().receive('40/realtime,{"token":"nonsense"}')
  expect(closed).toBe(1)

  frames.length = 0
  const line = open()
  line.receive(`40/realtime,{"token":"${own.access}"}`)
  line.receive('2')
  line.receive('42/realtime,["conversation.subscribe",{"conversationId":7}]')
  await order({ publish: { phone: cast.customer[0], event: 'order.shipped', data: { orderId: 91 } } })
  await order({ publish: { conversationId: 7, event: 'chat.message' } })
  await order({ publish: { conversationId: 8, event: 'chat.message' } })
  await call('POST', '/me/sessions/revoke-all', { keepCurrent: false })
  expect(frames).toEqual([
    expect.stringMatching(/^0\{/),
    expect.stringMatching(/^40\/realtime,\{/),
    '3',
    '42/realtime,["order.shipped",{"orderId":91}]',
    '42/realtime,["chat.message",{}]',
    '41/realtime',
  ])
  expect(closed).toBe(2)
})
