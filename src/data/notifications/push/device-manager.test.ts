import { expect, test, vi } from 'vitest'
import { pushKeys } from '@/core/storage/push-keys'
import { signedInAs } from '@/data/sandbox.fixture'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import type { AppNotificationPermissionStatus } from '@/platform/notifications'
import { AppNotificationRepository } from '../notification-repository'
import { AppNotificationDeviceManager } from './device-manager'

const token = 'a-token-of-twenty-letters-or-more'

async function device(answer: AppNotificationPermissionStatus = 'authorized') {
  const phone = await signedInAs('driver')
  let permission: AppNotificationPermissionStatus = 'notDetermined'
  const service = {
    supported: true,
    permissionStatus: () => permission,
    requestPermission: vi.fn(async () => {
      permission = answer
      return answer
    }),
    getToken: vi.fn(async () => token),
    deleteToken: async () => {},
  }
  const [repository, values] = [new AppNotificationRepository(phone.api), memoryKeyValueStore()]
  const active = async () => (await repository.devices()).filter(one => one.isActive).length
  return {
    phone,
    service,
    values,
    repository,
    active,
    manager: new AppNotificationDeviceManager(repository, service, values),
  }
}

test('a question that was waved away is not asked again', async () => {
  const { manager, service } = await device('notDetermined')
  await manager.syncForAuthenticatedUser('7')
  await manager.syncForAuthenticatedUser('7')
  expect(service.requestPermission).toHaveBeenCalledOnce()
  expect(manager.state).toMatchObject({ registered: false, syncing: false, error: null })
})

test('a short token or a refusing server is no registration', async () => {
  const { manager, service, phone } = await device()
  service.getToken.mockResolvedValueOnce('short')
  await manager.requestPermissionAndRegister('7')
  expect(manager.state).toMatchObject({ registered: false, error: expect.stringContaining('تعذر تفعيل الإشعارات') })
  await phone.control({ fail: { path: '/notifications/devices', status: 503 } })
  await manager.requestPermissionAndRegister('7')
  expect(manager.state).toMatchObject({ registered: false, error: expect.any(String) })
})

test('a token that comes after the sign-out is neither registered nor stored', async () => {
  const { manager, service, values, active } = await device()
  service.getToken.mockImplementationOnce(() => manager.clearLocalRegistration().then(() => token))
  await manager.syncForAuthenticatedUser('7')
  expect([await active(), await values.get(pushKeys.user), manager.state.registered]).toEqual([0, undefined, false])
})

test('stopping all devices holds until the person turns push on again', async () => {
  const { manager, repository, active } = await device()
  await manager.syncForAuthenticatedUser('7')
  await repository.deactivateAllDevices()
  await manager.stopFor('7')
  await manager.syncForAuthenticatedUser('7')
  expect(await active()).toBe(0)
  await manager.requestPermissionAndRegister('7')
  expect([await active(), manager.state.registered]).toEqual([1, true])
})

test('signing out takes the device off the server, also with an expired access token', async () => {
  const { manager, phone, active } = await device()
  await manager.syncForAuthenticatedUser('7')
  vi.spyOn(phone.local, 'getPushToken').mockResolvedValueOnce(token)
  await phone.control({ expireAccessTokens: {} })
  await phone.auth.logout()
  await vi.waitFor(() => expect(phone.sent.filter(({ path }) => path === '/auth/logout')).toHaveLength(2))
  await phone.signIn('driver')
  expect(await active()).toBe(0)
})
