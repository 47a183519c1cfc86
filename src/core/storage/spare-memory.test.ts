import { expect, test } from 'vitest'
import { memoryKeyValueStore } from '@/platform/key-value-store'
import { withSpareMemory } from './spare-memory'

test('what a full phone refuses is held in memory until there is room again', async () => {
  const phone = memoryKeyValueStore<string>()
  const full = { is: false }
  const whenFull = <Rest extends unknown[]>(work: (...rest: Rest) => Promise<void>) => {
    return async (...rest: Rest) => {
      if (full.is) throw new DOMException('full', 'QuotaExceededError')
      await work(...rest)
    }
  }
  const { get, set, remove, change } = phone
  const store = withSpareMemory<string, typeof phone>({
    get,
    set: whenFull(set),
    remove: whenFull(remove),
    change: whenFull(change),
  })
  await store.set('token', 'old')
  await store.set('city', 'عدن')
  full.is = true
  await store.set('token', 'new')
  await store.change('token', old => `${old}er`)
  await store.remove('city')
  expect([await store.get('token'), await store.get('city')]).toEqual(['newer', undefined])
  full.is = false
  await store.set('token', 'newest')
  expect([await store.get('token'), await phone.get('token')]).toEqual(['newest', 'newest'])
})
