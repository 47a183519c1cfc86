import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { busiestSecond } from '@/platform/phones.fixture'
import { BrintovaRealtimeClient, type RealtimeEvent } from './realtime-client'

class FakeSocket {
  binaryType: BinaryType = 'blob'
  onopen: (() => void) | null = null
  onmessage: ((event: MessageEvent) => void) | null = null
  onclose: (() => void) | null = null
  sent: string[] = []
  closed = false
  send(frame: string) {
    this.sent.push(frame)
  }
  close() {
    this.closed = true
    queueMicrotask(() => this.onclose?.())
  }
  receive(...frames: string[]) {
    for (const data of frames) this.onmessage?.({ data } as MessageEvent)
  }
}

let sockets: FakeSocket[]
let token: Promise<string | null>
let client: BrintovaRealtimeClient
let states: string[]
let events: RealtimeEvent[]
const last = () => sockets.at(-1) as FakeSocket
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
const accept = () => last().receive('0{"sid":"a"}', '40/realtime,{"sid":"b"}')

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  sockets = []
  states = []
  events = []
  token = Promise.resolve(' token-1 ')
  client = new BrintovaRealtimeClient(
    () => token,
    'wss://api.example',
    () => {
      sockets.push(new FakeSocket())
      return last()
    },
  )
  client.states.subscribe(state => states.push(state))
  client.events.subscribe(event => events.push(event))
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('signs in with the token, answers pings and passes events on', async () => {
  void client.connect()
  await pass(0)
  accept()
  last().receive('2', '2 ', '42/realtime,["chat.message",{"id":1},3]', '42/realtime,["alerts"]')
  last().receive('42/realtime,[]', '42/realtime,[5]', '42/realtime,7', '42/realtime,["cut', '43/realtime,["other"]')
  await pass(0)
  expect(last().sent).toEqual(['40/realtime,{"token":"token-1"}', '3'])
  expect(states).toEqual(['connecting', 'connected'])
  expect(events).toEqual([
    { name: 'chat.message', data: { id: 1 } },
    { name: 'alerts', data: null },
  ])
})

test('without a token nothing is opened or tried again', async () => {
  token = Promise.resolve(' ')
  await client.connect()
  await pass(100_000)
  expect([sockets.length, states]).toEqual([0, ['connecting', 'disconnected']])
})

test('waits longer after each failure, and briefly again once it was accepted', async () => {
  void client.connect()
  await pass(0)
  for (const seconds of [4, 8, 16, 32, 60, 60]) {
    const before = sockets.length
    last().onclose?.()
    await pass(seconds * 1000 - 1)
    expect(sockets).toHaveLength(before)
    await pass(1)
    expect(sockets).toHaveLength(before + 1)
  }
  accept()
  last().receive('41/realtime')
  expect(last().closed).toBe(true)
  await pass(4000)
  expect(sockets).toHaveLength(8)
})

test('when the server comes back, its phones do not all return in the same second', async () => {
  vi.mocked(Math.random).mockRestore()
  let isDown = false
  const returned = new Map<object, number>()
  const phones = Array.from({ length: 300 }, () => {
    let socket: FakeSocket
    const phone = new BrintovaRealtimeClient(
      async () => 'token',
      'wss://api.example',
      () => {
        socket = new FakeSocket()
        queueMicrotask(() => {
          socket.onopen?.()
          if (isDown) socket.onclose?.()
          else socket.receive('0', '40/realtime')
        })
        return socket
      },
    )
    phone.states.subscribe(state => {
      if (state === 'connected' && !returned.has(phone)) returned.set(phone, Date.now())
    })
    return { phone, cut: () => socket.onclose?.() }
  })
  await Promise.all(phones.map(({ phone }) => phone.connect()))
  for (const downFor of [500, 40_000]) {
    returned.clear()
    isDown = true
    for (const { cut } of phones) cut()
    await pass(downFor)
    isDown = false
    await pass(90_000)
    expect(returned.size).toBe(300)
    expect(busiestSecond([...returned.values()])).toBeLessThan(0.36)
  }
  for (const { phone } of phones) phone.dispose()
})

test('a refused token is renewed and tried at once, but only once', async () => {
  void client.connect()
  for (const waits of [0, 4000]) {
    await pass(waits)
    last().receive('0', '44/realtime,{"message":"Unauthorized"}')
  }
  expect(sockets).toHaveLength(2)
  await pass(0)
  expect(sockets).toHaveLength(2)
})

test('a line that has gone silent is replaced', async () => {
  void client.connect()
  await pass(0)
  accept()
  await pass(50_000)
  last().receive('2')
  await pass(59_999)
  expect(client.state).toBe('connected')
  await pass(4001)
  expect([sockets[0]?.closed, sockets.length]).toEqual([true, 2])
})

test('signing out while the line is being opened leaves no line behind', async () => {
  void client.connect()
  client.disconnect()
  await pass(0)
  expect(sockets).toHaveLength(0)

  const connecting = client.connect()
  await pass(0)
  const opening = last()
  client.disconnect()
  opening.onopen?.()
  opening.receive('0', '40/realtime')
  await connecting
  await pass(100_000)
  expect([opening.closed, opening.sent, client.state, sockets.length]).toEqual([true, [], 'disconnected', 1])
})

test('however often people ask for it, there is one line', async () => {
  void client.connect()
  void client.connect()
  await pass(0)
  last().onclose?.()
  // Asked during the pause: connects at once, and the pause ends without a second line.
  void client.connect()
  void client.connect()
  await pass(5000)
  void client.connect()
  await pass(5000)
  expect(sockets).toHaveLength(2)
})

test('follows the conversations again after a break, but not for the next person', async () => {
  client.subscribeConversation(7)
  void client.connect()
  await pass(0)
  accept()
  const follow = '42/realtime,["conversation.subscribe",{"conversationId":7}]'
  client.subscribeConversation(7)
  expect(last().sent.slice(1)).toEqual([follow, follow])
  last().onclose?.()
  await pass(4000)
  accept()
  expect(last().sent.slice(1)).toEqual([follow])

  client.disconnect()
  client.forgetConversations()
  void client.connect()
  await pass(0)
  accept()
  expect(last().sent).toHaveLength(1)
})

test('once disposed it stays closed', async () => {
  client.dispose()
  client.dispose()
  await client.connect()
  expect(sockets).toHaveLength(0)
})
