import { expect, test } from 'vitest'
import { FileCache } from './file-cache'
import type { ListName } from './release'

/** One phone's cache, and the workers of one release after another. */
function phone() {
  const stored = new Map<string, Response>()
  const answers = new Map<string, Response>()
  const cache = {
    match: async (url: string) => stored.get(url)?.clone(),
    put: async (url: string, response: Response) => void stored.set(url, response),
    keys: async () => [...stored.keys()].map(url => new Request(`https://app.test${url}`)),
    delete: async ({ url }: Request) => stored.delete(url.replace('https://app.test', '')),
  } as unknown as Cache
  const release = (version: string) => {
    const lists: ListName[] = ['start', 'base', 'merchant', 'office']
    const files = Object.fromEntries(lists.map(list => [`/assets/${list}-${version}`, [list]]))
    files[`/assets/start-${version}`]?.push('base')
    const serve = async (url: string) => answers.get(url)?.clone() ?? new Response(`start-${version}`)
    return new FileCache({ entry: `start-${version}`, version, files }, async () => cache, serve)
  }
  const files = () => [...stored.keys()].flatMap(url => url.match(/assets\/(.*)/)?.[1] ?? []).sort()
  const damageMemory = () => stored.set('/offline-memory.json', new Response('{"lists":'))
  return { release, files, answers, damageMemory }
}

test("a new release brings the last person's files and drops all but the release before", async () => {
  const { release, files } = phone()
  for (const version of ['1', '2', '3']) {
    const worker = release(version)
    await worker.install({ savesData: false })
    const purging = worker.purge()
    // The page does not wait for that.
    if (version === '1') await worker.keep({ type: 'keep-files', lists: ['base', 'merchant'], used: [] })
    await purging
  }
  expect(files()).toEqual(['base-2', 'base-3', 'merchant-2', 'merchant-3', 'start-2', 'start-3'])
  expect(await release('2').page()).toBeUndefined()
})

test('a damaged memory does not hold the next release back', async () => {
  const { release, files, damageMemory } = phone()
  await release('1').install({ savesData: false })
  damageMemory()
  await release('2').install({ savesData: false })
  await release('2').purge()
  expect(files()).toEqual(['base-2', 'start-2'])
})

test('whoever saves data keeps only what opens the app and what they have used', async () => {
  const { release, files } = phone()
  const worker = release('1')
  await worker.install({ savesData: true })
  await worker.keep({ type: 'keep-files', lists: [], used: ['/assets/office-1', '/assets/foreign', '/api/v1/me'] })
  expect(files()).toEqual(['office-1', 'start-1'])
})

test.each([
  ['/', new Response('start-2')],
  ['/assets/base-1', new Response('', { status: 404 })],
  ['/assets/base-1', new Response('<html>', { headers: { 'content-type': 'text/html' } })],
])('a wrong answer for %s is not kept, and the release is not installed', async (url, answer) => {
  const { release, files, answers } = phone()
  answers.set(url, answer)
  await expect(release('1').install({ savesData: false })).rejects.toThrow()
  expect(files()).not.toContain('base-1')
  expect(await release('1').page()).toBeUndefined()
})
