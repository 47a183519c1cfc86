import { afterEach, describe, expect, test, vi } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { TransportFailure, type TransportRequest } from '@/core/http/transport'
import { signedInAs } from '@/data/sandbox.fixture'
import { runBatches } from './admin-warmup'
import { AdminAuditRepository } from './audit/admin-audit-repository'
import { AdminDashboardRepository } from './dashboard/admin-dashboard-repository'
import { AdminOrdersRepository } from './orders/admin-orders-repository'
import { AdminProductsRepository } from './products/admin-products-repository'
import { AdminSettingsRepository } from './settings/admin-settings-repository'
import { AdminStoresRepository } from './stores/admin-stores-repository'
import { AdminSubscriptionsRepository } from './subscriptions/admin-subscriptions-repository'
import { AdminUsersRepository } from './users/admin-users-repository'
import { AdminVerificationsRepository } from './verifications/admin-verifications-repository'

/** A server that answers each path with its body, or with a number as its status. */
function answering(replies: Record<string, unknown>) {
  const sent: TransportRequest[] = []
  const api = new ApiClient(async request => {
    sent.push(request)
    const data = await (replies[request.path] ?? {})
    const response = { status: typeof data === 'number' ? data : 200, data, headers: new Headers() }
    if (response.status !== 200) throw new TransportFailure('badResponse', 'refused', response)
    return response
  })
  return { api, sent }
}

afterEach(() => vi.useRealTimers())

describe('reading', () => {
  test.each([
    [{ data: [{ id: 1 }] }],
    [{ data: { items: [], orders: [{ id: 1 }] } }],
    [{ data: [], orders: [{ id: 1 }] }],
    [[{ id: 1 }, 'no row']],
  ])('finds the rows of %j', async body => {
    const { api } = answering({ '/admin/orders': body })
    expect(await new AdminOrdersRepository(api).orders()).toMatchObject([{ id: '1' }])
  })

  test('the wrong shape is a failure, not an empty list', async () => {
    const settings = new AdminSettingsRepository(answering({ '/admin/settings': { data: { key: 'a' } } }).api)
    await expect(settings.settings()).rejects.toThrow('تعذرت قراءة')
    expect(await settings.featureFlags()).toEqual([])
  })

  test('a list that takes too long fails as a time-out', async () => {
    vi.useFakeTimers()
    const users = new AdminUsersRepository(answering({ '/admin/users': new Promise(() => {}) }).api).users()
    await Promise.all([
      expect(users).rejects.toMatchObject({ errorCode: 'receiveTimeout' }),
      vi.advanceTimersByTimeAsync(6000),
    ])
  })

  test('a line on which the list of plans comes late does not keep the office from deciding one', async () => {
    vi.useFakeTimers()
    const late = new Promise(done => setTimeout(done, 6000, { data: [{ id: '7', status: 'PENDING_REVIEW' }] }))
    const approved = { data: { id: '7', status: 'ACTIVE' } }
    const { api } = answering({ '/admin/subscriptions': late, '/admin/subscriptions/7/approve': approved })
    const decision = new AdminSubscriptionsRepository(api).approveSubscription('7', '')
    await Promise.all([expect(decision).resolves.toMatchObject({ isActive: true }), vi.advanceTimersByTimeAsync(6000)])
  })

  test.each([
    [' 57 ', ['/admin/orders/57']],
    ['BR-9', ['/admin/orders', '/admin/orders/88']],
    ['../users', ['/admin/orders', '/admin/orders/..%2Fusers']],
  ])('the order "%s"', async (code, paths) => {
    const rows = [
      { id: 'A6', code: 'BR-9' },
      { id: 'A7', order_id: '88', order_number: 'BR-9' },
    ]
    const { api, sent } = answering({ '/admin/orders': { data: rows } })
    await new AdminOrdersRepository(api).orderDetail(code)
    expect(sent.map(request => request.path)).toEqual(paths)
  })

  test.each([
    [
      { data: { total: '12', overview: { active: 3 } } },
      { totalSubscriptions: 12, activeSubscriptions: 3, profit: 900, expiringSubscriptions: 0 },
    ],
    [500, { activeSubscriptions: 1, profit: 900 }],
  ])('the summary beside the overview %j', async (overview, figures) => {
    const { api } = answering({
      '/admin/dashboard/summary': { data: { usersCount: 5, activeSubscriptions: 1, profit: 900 } },
      '/admin/subscriptions/overview': overview,
    })
    expect(await new AdminDashboardRepository(api).dashboardSummary()).toMatchObject({ usersCount: 5, ...figures })
  })

  test('audit filters that let everything through are not sent', async () => {
    const { api, sent } = answering({})
    await new AdminAuditRepository(api).auditLogs({ status: 'ALL', take: 200, q: '  ', from: null })
    expect(sent[0]?.query).toEqual({ take: 200 })
  })
})

describe('writing', () => {
  test('a new user goes without blanks; an edit empties with null and sends only what can be edited', async () => {
    const { api, sent } = answering({})
    const users = new AdminUsersRepository(api)
    await users.createUser({ displayName: '  ', roles: ['finance'], planId: null })
    await users.updateUser('u-1', {
      email: null,
      phone: '',
      organizationId: '7',
      roles: ['a'],
      roleCodes: ['b'],
    })
    await expect(users.deleteUser(' ')).rejects.toThrow()
    expect(sent.filter(({ method }) => method !== 'GET').map(request => request.data)).toEqual([
      { roles: ['finance'], roleCodes: ['finance'] },
      { email: null, roles: ['a'], roleCodes: ['b'] },
    ])
  })

  test('only a 404 sends a store to the organisations', async () => {
    const { api, sent } = answering({ '/admin/stores/7/status': 404, '/admin/stores/8/status': 403 })
    const stores = new AdminStoresRepository(api)
    await stores.updateStoreStatus('7', 'SUSPENDED')
    expect(sent[1]).toMatchObject({ method: 'PATCH', path: '/organizations/7', data: { status: 'SUSPENDED' } })
    await expect(stores.updateStoreStatus('8', 'SUSPENDED')).rejects.toMatchObject({ statusCode: 403 })
    expect(sent).toHaveLength(3)
  })

  test.each([
    [{ data: { fileUrl: '', url: '/a.jpg', id: 3 } }, '/a.jpg'],
    [{ id: 91 }, '/api/v1/files/uploaded-files/91/secure-view'],
    [{ data: {} }, 'لم يكتمل رفع صورة المنتج. ارفعها مرة أخرى.'],
    [{ data: [] }, 'لم يكتمل رفع صورة المنتج. ارفعها مرة أخرى.'],
  ])('an upload answered with %j', async (body, outcome) => {
    const products = new AdminProductsRepository(answering({ '/files': body }).api)
    const upload = products.uploadAdminProductImage({ bytes: Uint8Array.of(1), fileName: '', mimeType: '' })
    expect(await upload.catch(error => error.message)).toBe(outcome)
  })
})

test('users, stores, the queue and the log agree about an approval', async () => {
  const { api } = await signedInAs('admin')
  const verifications = new AdminVerificationsRepository(api)
  const request = (await verifications.verificationRequests()).find(one => one.status === 'SUBMITTED')
  if (!request) throw new Error('Nobody waits')
  await verifications.approveVerification(request.id, { notes: '', channel: 'SMS' })

  const store = (await new AdminStoresRepository(api).stores()).find(one =>
    one.ids.includes(request.organizationId ?? ''),
  )
  expect(store).toMatchObject({
    status: 'APPROVED',
    city: 'الحديدة',
    raw: { activeSubscription: { status: 'ACTIVE' } },
  })
  const owner = (await new AdminUsersRepository(api).users()).find(user => user.phone === request.phone)
  expect(owner?.organizations).toMatchObject([{ id: store?.id, status: 'APPROVED' }])
  expect(await new AdminAuditRepository(api).auditLogs({ take: 1 })).toMatchObject([
    { action: 'APPROVE_VERIFICATION', entityId: request.id, actorRole: 'admin_super' },
  ])
})

test('the warm-up loads two at a time, goes on past a failure or a slow read, and stops at sign-out', async () => {
  vi.useFakeTimers()
  const started: string[] = []
  const signOut = new AbortController()
  const loader = (name: string, outcome: () => Promise<unknown>) => () => {
    started.push(name)
    return outcome()
  }
  const fine = async () => signOut.abort()
  const loaders = [loader('slow', () => new Promise(() => {})), loader('broken', () => Promise.reject(new Error()))]
  const done = runBatches([...loaders, loader('third', fine), loader('fourth', fine), loader('fifth', fine)], signOut)
  await vi.advanceTimersByTimeAsync(11_000)
  expect(started).toEqual(['slow', 'broken'])
  await Promise.all([done, vi.advanceTimersByTimeAsync(2000)])
  expect(started).toEqual(['slow', 'broken', 'third', 'fourth'])
})
