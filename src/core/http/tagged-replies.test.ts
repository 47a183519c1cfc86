import { expect, test } from 'vitest'
import { fetchTransport } from './transport'

/** Answers as a server with ETags does, and notes what was asked. */
function line() {
  const asked: (string | null)[] = []
  const server = { content: 'first', isDown: false }
  const transport = fetchTransport('http://server.test', async (_url, init) => {
    const tag = new Headers(init?.headers).get('If-None-Match')
    asked.push(tag)
    if (server.isDown) throw new TypeError('Failed to fetch')
    const headers = { ETag: `"${server.content}"` }
    if (tag === headers.ETag) return new Response(null, { status: 304, headers })
    return new Response(JSON.stringify(server.content), { headers })
  })
  const read = async (token: string) =>
    (await transport({ method: 'GET', path: '/orders', headers: token ? { Authorization: token } : {} })).data
  return { asked, server, read }
}

test('what has not changed comes from memory, and news from the server', async () => {
  const { asked, server, read } = line()
  expect([await read('a'), await read('a')]).toEqual(['first', 'first'])
  server.content = 'second'
  expect([await read('a'), await read('a')]).toEqual(['second', 'second'])
  expect(asked).toEqual([null, '"first"', '"first"', '"second"'])
})

test('nothing is remembered for another token, for a guest, or past a failure', async () => {
  const { asked, server, read } = line()
  for (const token of ['a', 'b', 'a', '', '']) await read(token)
  expect(asked).toEqual([null, null, null, null, null])
  await read('a')
  server.isDown = true
  await expect(read('a')).rejects.toThrow()
  server.isDown = false
  await read('a')
  expect(asked.at(-1)).toBeNull()
})
