import { expect, test } from 'vitest'
import { fetchTransport, rightsHaveChanged } from './transport'

/** Answers as a server with ETags does, and notes what was asked. */
function line() {
  const asked: (string | null)[] = []
  const server = { content: 'first', isDown: false, status: 200 }
  const transport = fetchTransport('http://server.test', async (_url, init) => {
    const tag = new Headers(init?.headers).get('If-None-Match')
    asked.push(tag)
    if (server.isDown) throw new TypeError('Failed to fetch')
    if (server.status !== 200) return new Response('{}', { status: server.status })
    const headers = { ETag: `"${server.content}"` }
    if (tag === headers.ETag) return new Response(null, { status: 304, headers })
    return new Response(JSON.stringify(server.content), { headers })
  })
  const read = async (session: string, token = session) => {
    const headers: Record<string, string> = token ? { Authorization: token } : {}
    return (await transport({ method: 'GET', path: '/orders', session, headers })).data
  }
  return { asked, server, read, transport }
}

test('what has not changed comes from memory, also after a new token, and news from the server', async () => {
  const { asked, server, read, transport } = line()
  expect([await read('a'), await read('a')]).toEqual(['first', 'first'])
  server.status = 401
  await expect(read('a')).rejects.toThrow()
  server.status = 200
  await transport({ method: 'POST', path: '/auth/refresh', headers: {} })
  expect(await read('a', 'renewed')).toBe('first')
  server.content = 'second'
  expect([await read('a'), await read('a')]).toEqual(['second', 'second'])
  expect(asked).toEqual([null, '"first"', '"first"', null, '"first"', '"first"', '"second"'])
})

test('a server that is being restarted is not asked for everything anew', async () => {
  const { asked, server, read } = line()
  await read('a')
  server.status = 502
  await expect(read('a')).rejects.toThrow()
  server.status = 200
  expect([await read('a'), asked]).toEqual(['first', [null, '"first"', '"first"']])
})

test('nothing is remembered for another session, for a guest, or past a lost line', async () => {
  const { asked, server, read } = line()
  for (const session of ['a', 'b', 'a']) await read(session)
  for (const _ of [1, 2]) await read('guest', '')
  await read('a')
  expect(asked).toEqual(Array(6).fill(null))
  server.isDown = true
  await expect(read('a')).rejects.toThrow()
  server.isDown = false
  await read('a')
  expect(asked.at(-1)).toBeNull()
})

test('what was read under other rights is forgotten', async () => {
  const { asked, server, read } = line()
  await read('a')
  rightsHaveChanged()
  await read('a')
  server.status = 403
  await expect(read('a')).rejects.toThrow()
  server.status = 200
  await read('a')
  expect(asked).toEqual([null, null, '"first"', null])
})
