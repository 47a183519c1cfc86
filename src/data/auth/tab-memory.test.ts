import { beforeEach, expect, test, vi } from 'vitest'

vi.mock('@/core/routes/go', () => ({ currentEntry: () => history.state, nameFirstEntry() {} }))

let room: number
let phone: Storage

/** Like a browser's, with the room that its phone has left. */
const shelf = () =>
  Object.create({
    getItem(this: Storage, name: string) {
      return this[name] ?? null
    },
    setItem(this: Storage, name: string, text: string) {
      if (text.length > room) throw new DOMException('full', 'QuotaExceededError')
      this[name] = text
    },
    removeItem(this: Storage, name: string) {
      delete this[name]
    },
    clear(this: Storage) {
      for (const name of Object.keys(this)) delete this[name]
    },
  }) as Storage

beforeEach(() => {
  room = 1000
  phone = shelf()
  vi.useFakeTimers({ now: 0 })
})

/** Opens the app in a tab at this entry of the history; `kept` is what the browser has left of its session storage. */
async function openTab(entry: string, { isInstalled = false, kept = shelf() } = {}) {
  const listeners = { hidden: () => {}, resume: () => {} }
  vi.resetModules()
  vi.doMock('@/platform/lifecycle', () => ({
    appLifecycle: {
      onHidden: (listener: () => void) => Object.assign(listeners, { hidden: listener }),
      onResume: (listener: () => void) => Object.assign(listeners, { resume: listener }),
    },
  }))
  const inTab =
    <Args extends unknown[]>(act: (...args: Args) => void) =>
    (...args: Args) => {
      vi.stubGlobal('sessionStorage', kept)
      act(...args)
    }
  vi.stubGlobal('localStorage', phone)
  vi.stubGlobal('sessionStorage', kept)
  vi.stubGlobal('history', { state: { name: entry } })
  vi.stubGlobal('matchMedia', () => ({ matches: isInstalled }))
  const { startTabMemory, forgetTabs } = await import('./tab-memory')
  const { tabStorage } = await import('@/platform/browser-storage')
  startTabMemory()
  return {
    draft: tabStorage.get('draft'),
    type: inTab((text: string) => tabStorage.set('draft', text)),
    hide: inTab(() => {
      vi.stubGlobal('history', { state: { name: entry } })
      listeners.hidden()
    }),
    show: inTab(() => listeners.resume()),
    signOut: inTab(() => {
      tabStorage.clear()
      forgetTabs()
    }),
  }
}
type Tab = Awaited<ReturnType<typeof openTab>>

const installed = { isInstalled: true }
const stories: [story: string, between: (tab: Tab) => unknown, back: Parameters<typeof openTab>, draft: string][] = [
  ['comes back where it stood', () => {}, ['here'], 'فحمات'],
  ['is nobody else’s', () => {}, ['elsewhere'], ''],
  ['is not the installed app’s', () => {}, ['first', installed], ''],
  ['is as its last answer left it', tab => tab.type(''), ['here'], ''],
  ['does not come back once its page went on', tab => tab.show(), ['here'], ''],
  ['goes with its person', tab => tab.signOut(), ['here'], ''],
  ['is forgotten after a day', () => vi.setSystemTime(25 * 60 * 60 * 1000), ['here'], ''],
]
test.each(stories)('what was begun in a tab %s', async (_, between, back, draft) => {
  const tab = await openTab('here')
  tab.type('فحمات')
  tab.hide()
  between(tab)
  expect((await openTab(...back)).draft).toBe(draft)
})

test('the installed app finds it at its first page', async () => {
  const app = await openTab('form', installed)
  app.type('فحمات')
  app.hide()
  expect((await openTab('form')).draft).toBe('فحمات')
  app.hide()
  expect((await openTab('first', installed)).draft).toBe('فحمات')
})

test('each tab finds its own; on a full phone only the last', async () => {
  for (const [isFull, found] of [
    [false, ['one', 'two']],
    [true, ['', 'two']],
  ] as const) {
    for (const text of ['one', 'two']) {
      const tab = await openTab(text)
      tab.type(text)
      if (isFull) room = 150
      tab.hide()
    }
    expect([(await openTab('one')).draft, (await openTab('two')).draft]).toEqual(found)
  }
})

test('tabs that never come back fill no phone, and a tab that still has its storage keeps that', async () => {
  for (let tab = 0; tab < 20; tab++) (await openTab(`closed ${tab}`)).hide()
  expect(JSON.parse(phone['brintova.tabs'])).toHaveLength(5)
  const kept = shelf()
  const tab = await openTab('here', { kept })
  tab.type('old')
  tab.hide()
  kept.setItem('draft', 'new')
  expect((await openTab('here', { kept })).draft).toBe('new')
  expect(phone['brintova.tabs']).not.toContain('old')
})

test('a browser that blocks all storage opens the app', async () => {
  const blocked = new Proxy(shelf(), {
    get: () => {
      throw new DOMException('blocked', 'SecurityError')
    },
  })
  phone = blocked
  const tab = await openTab('here', { kept: blocked })
  tab.hide()
  expect(tab.draft).toBe('')
})
