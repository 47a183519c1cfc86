import { beforeEach, expect, test, vi } from 'vitest'
import { personalDraft, visitDraft } from './personal-draft'

const now = vi.hoisted(() => ({
  state: { user: null as { id: string } | null },
  mark: { isExpired: false },
  visit: '1',
}))
vi.mock('./auth-controller', () => ({ authController: now }))
vi.mock('./session-store', () => ({ sessionStore: now }))
vi.mock('@/core/routes/go', () => ({ currentEntry: () => ({ name: now.visit }) }))

beforeEach(() => {
  const kept = new Map<string, string>()
  vi.stubGlobal('sessionStorage', {
    getItem: (name: string) => kept.get(name) ?? null,
    setItem: (name: string, text: string) => kept.set(name, text),
  })
  Object.assign(now, { state: { user: { id: 'A' } }, mark: { isExpired: false }, visit: '1' })
})

test('a draft is its person’s, and waits for them when the server ends their session', () => {
  const draft = personalDraft<{ price: string }>('part')
  expect(draft.read()).toEqual({})
  draft.keep({ price: '950' })
  now.state.user = null
  now.mark.isExpired = true
  draft.keep({})
  now.state.user = { id: 'B' }
  expect(draft.read()).toEqual({})
  now.state.user = { id: 'A' }
  expect(draft.read()).toEqual({ price: '950' })
  // The next sign-in is another session, whose mark may still say so.
  draft.keep({ price: '970' })
  expect(draft.read()).toEqual({ price: '970' })
})

test('a guest’s draft is kept too', () => {
  now.state.user = null
  const draft = personalDraft<{ price: string }>('part')
  draft.keep({ price: '950' })
  expect(draft.read()).toEqual({ price: '950' })
})

test('a draft for one visit is gone with the next one', () => {
  const draft = visitDraft<{ price: string }>('store')
  draft.keep({ price: '950' })
  expect(draft.read()).toEqual({ price: '950' })
  now.visit = '2'
  expect(draft.read()).toEqual({})
  draft.keep({})
  now.visit = '1'
  expect(draft.read()).toEqual({})
})
