import { expect, test } from 'vitest'
import { authMethodLabel, workspaceLabel } from './session-labels'
import { activeDevices, activeSessions, readOverview } from './session-models'

test('sessions and devices are read from whatever the server makes of them', () => {
  const overview = readOverview(
    {
      sessions: [
        { id: 1, is_active: 1, isCurrent: 'Yes', device: { platform: ' android ' }, workspace: 5 },
        { id: '2', is_active: 'false', is_current: null, expires_at: '2026-01-02T10:00' },
        'noise',
      ],
    },
    {
      devices: [
        { id: 'd', disabled_at: '2026-01-01' },
        { id: 'e', active_session_count: '2.0' },
      ],
    },
  )
  expect(overview.sessions).toMatchObject([
    {
      id: '1',
      isActive: true,
      isCurrent: true,
      ipAddress: '-',
      device: { name: 'جهاز غير معروف', platform: 'android' },
    },
    { id: '2', isActive: false, isCurrent: false, expiresAt: new Date(2026, 0, 2, 10) },
  ])
  expect(overview.devices[1]?.activeSessionCount).toBe(0)
  expect([activeSessions(overview), activeDevices(overview)]).toEqual([1, 1])
})

test('labels fall back on what the server said', () => {
  const [session] = readOverview({ sessions: [{ workspace_kind: 'ADMIN' }] }, {}).sessions
  if (!session) throw new Error('no session')
  expect(workspaceLabel(session)).toBe('الإدارة')
  expect(workspaceLabel({ ...session, workspaceKind: 'NEW', workspaceClient: '' })).toBe('-')
  expect([authMethodLabel('password_2fa'), authMethodLabel('FACE')]).toEqual(['كلمة مرور + تحقق ثنائي', 'FACE'])
})
