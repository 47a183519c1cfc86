import { expect, test } from 'vitest'
import { signedInAs, testMarket } from '@/data/sandbox.fixture'
import { AdminLocationsRepository } from '../locations/admin-locations-repository'
import { AdminAuditRepository } from './admin-audit-repository'
import { AuditEntry } from './audit-entry'
import { filteredLogs, noAuditFilters, placesWithin } from './audit-filters'
import { auditRecordsOf, describeAudit } from './audit-record'
import { auditStats } from './audit-stats'

const record = (raw: Record<string, unknown>) => describeAudit(AuditEntry.fromMap(raw))
const now = new Date(2026, 2, 10, 12)

test.each([
  [{}, { action: 'SYSTEM_EVENT', category: 'ALL', actorType: 'SYSTEM', title: 'مستخدم نفّذ عملية في النظام' }],
  [{ actorName: 'null', actor_roles: [], actor: { phone: 77, role: 'garage' } }, { actorLabel: '77 • صاحب ورشة' }],
  [{ metadata: '{"store":{"nameAr":"النور"},"address":{"city":"عدن"}}' }, { providerName: 'النور', city: 'عدن' }],
  [{ metadata: 'role revoked' }, { metadata: { text: 'role revoked' }, severity: 'CRITICAL' }],
  [{ metadata: '', meta: { ip: '1' } }, { ipAddress: '' }],
  [
    { action: 'LOGIN', metadata: { actor_snapshot: { roles: ['customer'] } } },
    { severity: 'MEDIUM', actorType: 'CUSTOMER' },
  ],
  [{ action: 'DELETE_PRODUCT' }, { severity: 'CRITICAL', category: 'PRODUCTS' }],
  [{ result: 'FAILED', metadata: { severity: 'critical' } }, { severity: 'CRITICAL' }],
  [{ action: 'DELETE', statusCode: 404, metadata: { severity: 'odd' } }, { severity: 'MEDIUM' }],
  [{ action: 'ADMIN_CONTACTED', actorRole: 'customer' }, { actorType: 'CUSTOMER' }],
  [{ actorRole: 'branch_manager' }, { actorType: 'EMPLOYEE' }],
  [{ actorRole: 'workshop_employee' }, { actorType: 'EMPLOYEE' }],
  [{ action: 'failed_login' }, { phrase: 'فشل في تسجيل الدخول إلى النظام' }],
  [
    { action: 'LOGIN', result: 'failed' },
    { phrase: 'فشل في تسجيل الدخول إلى النظام', severity: 'HIGH' },
  ],
  [
    { action: 'EDIT', entityType: 'GIFT_CARD', entityId: 4 },
    { phrase: 'عدّل GIFT CARD', entityLabel: 'GIFT CARD #4' },
  ],
  [
    { action: 'DELETE', entityType: 'listing' },
    { phrase: 'حذف منتج', searchText: expect.stringContaining('حذف منتج') },
  ],
  [{ action: 'UPDATE', entityType: 'BANK_ACCOUNT' }, { phrase: 'عدّل حساب بنكي' }],
])('reads %j', (raw, expected) => expect(record(raw)).toMatchObject(expected))

test.each([
  [{}, ['today', 'yesterday', 'week', 'old', 'undated']],
  [{ dateRange: 'TODAY' }, ['today']],
  [{ dateRange: 'YESTERDAY' }, ['yesterday']],
  [{ dateRange: '7D' }, ['today', 'yesterday', 'week']],
  [{ dateRange: 'CUSTOM', from: '2026-03-04', to: '2026-03-09' }, ['yesterday', 'week']],
  [{ entity: 'منتج' }, ['yesterday', 'undated']],
  [{ city: 'Al-Mansoura' }, ['week', 'old']],
])('the filters %j', (filters, ids) => {
  const rows = [
    { id: 'undated', entityType: 'PRODUCT' },
    { id: 'old', createdAt: '2026-03-03T23:59:00', metadata: { note: 'in al-mansoura' } },
    { id: 'today', createdAt: '2026-03-10T00:00:00', city: '-' },
    { id: 'yesterday', createdAt: '2026-03-09T23:59:59', entityType: 'LISTING' },
    { id: 'week', createdAt: '2026-03-04T00:00:00', city: 'Mansoura' },
  ]
  const found = filteredLogs(
    auditRecordsOf(rows.map(AuditEntry.fromMap)),
    { ...noAuditFilters, ...filters },
    'ALL',
    now,
  )
  expect(found.map(one => one.id)).toEqual(ids)
})

test.each([
  [12, 0, 24, 'LOW'],
  [13, 0, 26, 'MEDIUM'],
  [28, 0, 56, 'HIGH'],
  [35, 1, 80, 'CRITICAL'],
])('%i records today, %i of them high', (count, high, riskScore, overallSeverity) => {
  const records = Array.from({ length: count }, (_, n) =>
    record({ createdAt: '2026-03-10', action: n < high ? 'REFUND' : 'SEEN' }),
  )
  expect(auditStats(records, now)).toMatchObject({ riskScore, overallSeverity })
})

test('a customer who drops a favourite has deleted nobody’s listing', async () => {
  const market = testMarket()
  const customer = await market.signIn('customer')
  await customer.call('POST', '/me/favorites/listings/109')
  await customer.call('DELETE', '/me/favorites/listings/109')
  const audit = new AdminAuditRepository((await market.signIn('admin')).api)
  const phrases = auditRecordsOf(await audit.auditLogs()).map(one => one.phrase)
  expect(phrases.slice(0, 2)).toEqual(['حذف مفضلة', 'أضاف مفضلة'])
})

test('the sandbox names real people, and a governorate narrows its cities', async () => {
  const { api } = await signedInAs('admin')
  const audit = new AdminAuditRepository(api)
  const locations = new AdminLocationsRepository(api)
  const records = auditRecordsOf(await audit.auditLogs())
  expect(records.map(one => one.kind).filter(kind => /[a-z]/i.test(kind))).toEqual([])
  const types = new Set(records.map(one => one.actorType))
  expect([...types].sort()).toEqual(['ADMIN', 'CUSTOMER', 'EMPLOYEE', 'MERCHANT', 'WORKSHOP'])

  const [states, cities] = [await locations.states(), await locations.cities()]
  expect(placesWithin('عدن', states, cities, ['تعز'])).toContain('عدن')
  expect(placesWithin('عدن', states, cities, ['تعز'])).not.toContain('تعز')
  expect(placesWithin('مجهولة', states, cities, ['قرية'])).toEqual(expect.arrayContaining(['قرية', 'عدن']))
})
