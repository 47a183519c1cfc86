import { expect, test } from 'vitest'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { encryptedStore } from '@/platform/secure-store'
import { DeviceIdentityService } from './device-identity'
import { SecureStorageService } from './secure-storage-service'

const device = () => {
  const secure = new SecureStorageService(encryptedStore(memoryKeyValueStore()))
  return { secure, identities: new DeviceIdentityService(secure) }
}

test('a device gets one fingerprint and keeps it', async () => {
  const { secure, identities } = device()
  await secure.saveDeviceFingerprint('')
  const [first, second] = await Promise.all([identities.load(), identities.load()])
  expect(first.deviceFingerprint).toMatch(/^brn_[a-z0-9]{40}$/)
  expect(second).toBe(first)
  expect(first.toJson()).toEqual({
    deviceFingerprint: first.deviceFingerprint,
    deviceName: 'Brintova ANDROID',
    platform: 'ANDROID',
  })
  expect((await new DeviceIdentityService(secure).load()).deviceFingerprint).toBe(first.deviceFingerprint)
})

test('a trusted device sends its token, and outlives the session', async () => {
  const { secure, identities } = device()
  await identities.load()
  await identities.saveTrustedDeviceToken('trusted-1', ' +967770123456 ')
  await identities.saveTrustedDeviceToken('trusted-2', ' ')
  await secure.saveAccessToken('a')
  await secure.clearTokens()
  const identity = await identities.load()
  expect(identity.toJson()).toMatchObject({ deviceToken: 'trusted-2' })
  expect(identity.toJson({ includeDeviceToken: false })).not.toHaveProperty('deviceToken')
  expect(await identities.getTrustedDevicePhone()).toBe('+967770123456')
  expect(await secure.getAccessToken()).toBeNull()
})

test('a store that fails once is asked again', async () => {
  const { secure, identities } = device()
  const { getTrustedDeviceToken } = secure
  secure.getTrustedDeviceToken = async () => {
    throw new Error('busy')
  }
  await expect(identities.load()).rejects.toThrow('busy')
  secure.getTrustedDeviceToken = getTrustedDeviceToken
  expect((await identities.load()).deviceFingerprint).toHaveLength(44)
})
