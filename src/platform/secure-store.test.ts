import { afterEach, expect, test, vi } from 'vitest'
import { withLock } from './cross-tab'
import { memoryKeyValueStore } from './key-value-store'
import { encryptedStore } from './secure-store'

afterEach(() => void vi.unstubAllGlobals())

test('secrets are found again after a restart and lie nowhere in the clear', async () => {
  const table = memoryKeyValueStore<string | CryptoKey>()
  await encryptedStore(table).set('access_token', 'سر-secret')
  const restarted = encryptedStore(table)
  expect(await restarted.get('access_token')).toBe('سر-secret')
  expect(await table.get('access_token')).not.toContain('secret')
  expect(((await table.get('encryption-key')) as CryptoKey).extractable).toBe(false)
})

test('a token still on its way in does not survive a sign-out', async () => {
  const store = encryptedStore(memoryKeyValueStore())
  const saving = store.set('access_token', 'late')
  await store.remove('access_token')
  await saving
  expect([await store.get('access_token'), await store.get('access_token', true)]).toEqual([null, null])
})

test('damaged secrets and those of another device read as none', async () => {
  const table = memoryKeyValueStore<string | CryptoKey>()
  const store = encryptedStore(table)
  await table.set('access_token', 'not sealed at all')
  expect(await store.get('access_token')).toBeNull()
  expect(await store.open(await encryptedStore(memoryKeyValueStore()).seal('x'))).toBeNull()
})

const refused = { request: () => Promise.reject(new DOMException('The request was denied.', 'SecurityError')) }

test.each([
  ['', undefined],
  [', where the browser refuses locks', refused],
])('tasks under one lock run one after the other, also after a failure%s', async (_where, locks) => {
  vi.stubGlobal('navigator', { locks })
  const log: string[] = []
  const task = (name: string, fails = false) =>
    withLock('test', async () => {
      log.push(`${name} starts`)
      await new Promise(resolve => setTimeout(resolve, 5))
      log.push(`${name} ends`)
      if (fails) throw new Error(name)
    })
  const failing = task('first', true)
  await Promise.all([expect(failing).rejects.toThrow('first'), task('second')])
  expect(log).toEqual(['first starts', 'first ends', 'second starts', 'second ends'])
})

test('a task that failed under a lock of the browser is not run again without it', async () => {
  vi.stubGlobal('navigator', { locks: { request: async (_name: string, task: () => unknown) => task() } })
  const task = vi.fn(() => Promise.reject(new Error('refused')))
  await expect(withLock('test', task)).rejects.toThrow('refused')
  expect(task).toHaveBeenCalledOnce()
})
