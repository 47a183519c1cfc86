import { ApiClient } from '@/core/http/api-client'
import { SessionKeeper } from '@/core/http/session-keeper'
import { fetchTransport } from '@/core/http/transport'
import { DeviceIdentityService } from '@/core/storage/device-identity'
import { LocalStorageService } from '@/core/storage/local-storage-service'
import { SecureStorageService } from '@/core/storage/secure-storage-service'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import type { SecureStore } from '@/platform/secure-store'
import { createSandbox, type Sandbox } from '../../sandbox/app'
import { type CastName, cast, oneTimeCode } from '../../sandbox/seed/people'
import { AuthRepository } from './auth/auth-repository'
import { SessionStore } from './auth/session-store'

/** A name of the sandbox's cast, or the phone number of anybody else in it. */
export type Who = CastName | `+${string}`
/** A request as it was sent: its JSON body, beside its method, path and idempotency `key`. */
export type Call = Record<string, unknown> & { method: string; path: string }
export type TestMarket = ReturnType<typeof testMarket>
export type TestClient = ReturnType<typeof testClient>

const baseUrl = 'http://sandbox.test/api/v1'

/**
 * A market of its own for one test, which the app's real client reaches in this process.
 *
 *     const market = testMarket()
 *     const [owner, customer] = [await market.signIn('merchantOwner'), await market.signIn('customer')]
 *     const orders = new OrdersRepository(customer.api)
 *     await market.control({ fail: { path: '/orders/*', status: 503 } })
 *     expect(await owner.call('POST', '/orders', {})).toMatchObject({ status: 422 })
 */
export function testMarket({ now }: { now?: () => Date } = {}) {
  const sandbox = createSandbox({ now })
  return {
    sandbox,
    /** A new phone on which nobody has signed in. */
    guest: () => testClient(sandbox),
    /** A new phone on which this person has signed in. */
    async signIn(who: Who) {
      const client = testClient(sandbox)
      await client.signIn(who)
      return client
    },
    control: (orders: object) => control(sandbox, orders),
  }
}

/** One person in a market of their own: `const { api } = await signedInAs('finance')`. */
export const signedInAs = (who: Who, options?: { now?: () => Date }) => testMarket(options).signIn(who)

async function control(sandbox: Sandbox, orders: object) {
  const reply = await sandbox.request(`${baseUrl}/sandbox/control`, { method: 'POST', body: JSON.stringify(orders) })
  const body = await reply.json()
  if (!reply.ok) throw new Error(body.message)
  return body.data
}

function testClient(sandbox: Sandbox) {
  /** What was sent since the sign-in, in order. */
  const sent: Call[] = []
  const line = {
    /** The line breaks while the write to this path is on its way back, and stays broken. */
    breaksAt: '',
    isBroken: false,
    /** Answers to requests sent from now on wait for this. */
    opens: undefined as Promise<unknown> | undefined,
  }

  const overLine: typeof fetch = async (url, init = {}) => {
    if (line.isBroken) throw new TypeError('Failed to fetch')
    const { opens } = line
    const path = new URL(String(url)).pathname.replace('/api/v1', '')
    const key = new Headers(init.headers).get('idempotency-key')
    const body = typeof init.body === 'string' ? JSON.parse(init.body) : {}
    sent.push({ method: init.method ?? 'GET', path, ...(key && { key }), ...body })
    const aborted = new Promise<never>((_, reject) => init.signal?.addEventListener('abort', reject))
    const reply = await Promise.race([sandbox.request(String(url), init), aborted])
    await opens
    if (init.method !== 'GET' && path === line.breaksAt) line.isBroken = true
    if (line.isBroken) throw new TypeError('Failed to fetch')
    return reply
  }

  const secrets = plainSecrets()
  const shelved = new Map<string, string>()
  const shelf = { getItem: (key: string) => shelved.get(key) ?? null, setItem: shelved.set.bind(shelved) }
  const local = new LocalStorageService(memoryKeyValueStore(), secrets)

  /** One tab: what it holds in memory is gone after a reload, what the phone keeps is not. */
  function openTab() {
    const secure = new SecureStorageService(secrets, shelf)
    const session = new SessionStore(secure, local)
    const api = new ApiClient(
      new SessionKeeper(fetchTransport(baseUrl, overLine), secure, local, () => {}).transport,
      () => secure.mark.watch(),
    )
    return { api, secure, session, auth: new AuthRepository(api, session, new DeviceIdentityService(secure)) }
  }
  const tab = openTab()

  return {
    ...tab,
    openTab,
    local,
    secrets,
    shelf,
    sent,
    line,
    control: (orders: object) => control(sandbox, orders),

    async signIn(who: Who = 'customer') {
      const phone = who in cast ? cast[who as CastName][0] : who
      const started = await tab.auth.startPhoneLogin(phone)
      const user = started.user ?? (await tab.auth.verifyTrustedDeviceOtp({ phone, otpCode: oneTimeCode }))
      sent.length = 0
      return user
    },

    /** For tests of the sandbox itself: the bare reply, also of a refusal. `data` is what stands under "data". */
    async call(method: string, path: string, body?: unknown, headers: Record<string, string> = {}) {
      const token = await tab.secure.getAccessToken()
      const reply = await sandbox.request(baseUrl + path, {
        method,
        headers: { ...(token && { authorization: `Bearer ${token}` }), ...headers },
        body: body instanceof FormData || body === undefined ? body : JSON.stringify(body),
      })
      const json = await reply.json()
      return { status: reply.status, code: json.errorCode as string | undefined, data: json.data ?? json, body: json }
    },
  }
}

function plainSecrets(): SecureStore {
  const { get, set, remove } = memoryKeyValueStore<string>()
  return { get: async key => (await get(key)) ?? null, set, remove, seal: async text => text, open: async text => text }
}
