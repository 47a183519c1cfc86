import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { creationDraft } from './open-tries'

beforeEach(() => {
  const items = new Map<string, string>()
  vi.stubGlobal('sessionStorage', { getItem: items.get.bind(items), setItem: items.set.bind(items) })
})
afterEach(() => vi.unstubAllGlobals())

const openForm = () => creationDraft<{ name: string }, string>('form')
const refused = () => Promise.reject(new ApiException('', { statusCode: 422 }))
const unanswered = () => new Promise<never>(() => {})

test('a try is stored before its answer, and a refusal strikes only its own', async () => {
  const first = openForm()
  first.keep({ name: 'a' })
  await expect(first.tries.send('refused', refused)).rejects.toThrow()
  expect(openForm().mayBeSaved).toBe(false)

  void first.tries.send('unanswered', unanswered)
  await expect(openForm().tries.send('refused', refused)).rejects.toThrow()
  expect(openForm().tries).toMatchObject({ key: first.tries.key, sent: ['unanswered'] })
})

test('a request that leaves after its form was discarded is not a try of the next form', () => {
  const discarded = openForm()
  discarded.keep({ name: 'a' })
  discarded.keep({})
  openForm().keep({ name: 'b' })
  void discarded.tries.send('late', unanswered)

  const next = openForm()
  expect([next.read(), next.tries.sent]).toEqual([{ name: 'b' }, []])
  expect(next.tries.key).not.toBe(discarded.tries.key)
})
