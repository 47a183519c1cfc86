import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Server } from 'socket.io'
import { expect, onTestFinished, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { readConfig } from '@/core/config'
import { BrintovaRealtimeClient, type RealtimeEvent, type RealtimeSocket } from './realtime-client'

test('a stock Socket.IO server: refusal, a new token, events both ways, pings and a broken line', async () => {
  // The shortest pause before the next try.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  const http = createServer()
  const server = new Server(http, { pingInterval: 50, pingTimeout: 1000 })
  const shown: string[] = []
  const live = server.of('/realtime')
  live.use(({ handshake: { auth } }, next) => {
    shown.push(auth.token)
    next(auth.token === 'fresh' ? undefined : new Error('Unauthorized'))
  })
  live.on('connection', socket => socket.on('conversation.subscribe', asked => socket.emit('chat.message', asked)))
  await new Promise<void>(listening => http.listen(0, '127.0.0.1', listening))

  const { realtimeWebSocketUrl } = readConfig(
    { API_BASE_URL: '/', REALTIME_PATH: '/socket.io/?EIO=4&transport=websocket' },
    `http://127.0.0.1:${(http.address() as AddressInfo).port}`,
  )
  let token = 'expired'
  const client = new BrintovaRealtimeClient(
    async () => token,
    realtimeWebSocketUrl,
    address => new WebSocket(address) as unknown as RealtimeSocket,
    async () => {
      token = 'fresh'
    },
  )
  onTestFinished(() => {
    client.dispose()
    vi.restoreAllMocks()
    return server.close()
  })
  const events: RealtimeEvent[] = []
  client.events.subscribe(event => events.push(event))
  client.subscribeConversation(7)
  await client.connect()

  const message = { name: 'chat.message', data: { conversationId: 7 } }
  await vi.waitFor(() => expect(events).toEqual([message]), 5000)
  const [socket] = live.sockets.values()
  await new Promise(answered => socket?.conn.once('heartbeat', answered))
  socket?.conn.close()
  await vi.waitFor(() => expect(events).toEqual([message, message]), 8000)
  expect(shown).toEqual(['expired', 'fresh', 'fresh'])
}, 15_000)
