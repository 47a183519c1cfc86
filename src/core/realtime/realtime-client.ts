import { AppConfig } from '@/core/config'
import { renewAccessToken } from '@/core/http/api-client'
import { secureStorageService } from '@/core/storage/secure-storage-service'
import { appLifecycle } from '@/platform/lifecycle'
import { whileLineIsLost } from '@/platform/line'

export type RealtimeConnectionState = 'disconnected' | 'connecting' | 'reconnecting' | 'connected'

export interface RealtimeEvent {
  name: string
  data: unknown
}

export type RealtimeSocket = Pick<WebSocket, 'binaryType' | 'onopen' | 'onmessage' | 'onclose' | 'send' | 'close'>

/** The server speaks every 20 to 25 seconds; a line that stays silent this long is dead, whatever the browser says. */
const silenceLimit = 60_000

let returnedAt = Number.NEGATIVE_INFINITY
appLifecycle.onResume(() => {
  returnedAt = performance.now()
})

/** Phones cut the line of an app that is out of sight. Whoever comes back to it is alone with that, and need not wait. */
export const hasJustReturned = () => performance.now() - returnedAt < 10_000

/**
 * The one live line to the server. It comes back by itself after a break, and then follows the same conversations
 * again. Only signed-in people need it, so import this file when somebody connects.
 */
export class BrintovaRealtimeClient {
  readonly events = new Broadcast<RealtimeEvent>()
  readonly states = new Broadcast<RealtimeConnectionState>()
  state: RealtimeConnectionState = 'disconnected'

  private socket: RealtimeSocket | undefined
  private opening = 0
  /** Set from a break until the server has accepted the token again. */
  private stopRetrying: (() => void) | undefined
  private watchdog: ReturnType<typeof setTimeout> | undefined
  private disposed = false
  private renewing: Promise<void> | undefined
  private readonly conversations = new Set<number>()

  constructor(
    private readonly readToken: () => Promise<string | null>,
    private readonly address: string,
    private readonly openSocket: (address: string) => RealtimeSocket = url => new WebSocket(url),
    private readonly renewToken: (refused: string) => Promise<void> = async () => {},
  ) {}

  /** Completes when the line is open or the attempt is over; `connected` comes once the server accepts the token. */
  async connect() {
    if (this.disposed || this.socket || this.state === 'connecting') return
    this.setState(this.stopRetrying ? 'reconnecting' : 'connecting')
    this.opening += 1
    const { opening } = this
    try {
      if (this.renewing) await this.renewing
      const token = (await this.readToken())?.trim()
      // Somebody signed out, or connected again, while the token was read.
      if (opening !== this.opening) return
      if (!token) return this.setState('disconnected')
      await this.listen(this.openSocket(this.address), token)
    } catch {
      if (opening === this.opening) this.lose()
    }
  }

  disconnect() {
    this.opening += 1
    this.endRetrying()
    this.hangUp()
    this.setState('disconnected')
  }

  dispose() {
    this.disposed = true
    this.disconnect()
    this.events.close()
    this.states.close()
  }

  /** Lost while not connected. */
  emit(name: string, payload: Readonly<Record<string, unknown>>) {
    if (this.state === 'connected') this.socket?.send(`42/realtime,${JSON.stringify([name, payload])}`)
  }

  subscribeConversation(id: number) {
    this.conversations.add(id)
    this.emit('conversation.subscribe', { conversationId: id })
  }

  /** At sign-out: the next person's line must not follow this person's conversations. */
  forgetConversations() {
    this.conversations.clear()
  }

  private listen(socket: RealtimeSocket, token: string) {
    this.socket = socket
    this.watch()
    socket.binaryType = 'arraybuffer'
    return new Promise<void>(resolve => {
      socket.onopen = () => resolve()
      socket.onmessage = ({ data }) => {
        if (socket === this.socket) this.receive(typeof data === 'string' ? data : decode(data), token)
      }
      socket.onclose = () => {
        resolve()
        if (socket === this.socket) this.lose()
      }
    })
  }

  private receive(frame: string, token: string) {
    this.watch()
    if (frame.startsWith('0')) this.socket?.send(`40/realtime,${JSON.stringify({ token })}`)
    else if (frame === '2') this.socket?.send('3')
    else if (frame.startsWith('40/realtime')) this.accepted()
    else if (frame.startsWith('41/realtime')) this.lose()
    else if (frame.startsWith('44/realtime')) this.refused(token)
    else if (frame.startsWith('42/realtime,')) {
      const event = readEvent(frame)
      if (event) this.events.publish(event)
    }
  }

  private accepted() {
    this.endRetrying()
    this.setState('connected')
    for (const id of this.conversations) this.emit('conversation.subscribe', { conversationId: id })
  }

  /** Nearly always the token has expired, and nothing else renews it while the person only watches. */
  private refused(token: string) {
    this.renewing = this.renewToken(token).catch(() => {})
    this.lose(true)
  }

  private watch() {
    clearTimeout(this.watchdog)
    this.watchdog = setTimeout(() => this.lose(), silenceLimit)
  }

  private lose(retriesAtOnce = hasJustReturned()) {
    const isFirst = !this.stopRetrying
    this.hangUp()
    this.setState('reconnecting')
    this.stopRetrying ??= whileLineIsLost(() => this.connect())
    if (isFirst && retriesAtOnce) void this.connect()
  }

  private endRetrying() {
    this.stopRetrying?.()
    this.stopRetrying = undefined
  }

  private hangUp() {
    clearTimeout(this.watchdog)
    const { socket } = this
    this.socket = undefined
    socket?.close(1000, 'client disconnect')
  }

  private setState(state: RealtimeConnectionState) {
    if (state === this.state) return
    this.state = state
    this.states.publish(state)
  }
}

class Broadcast<T> {
  private readonly listeners = new Set<(value: T) => void>()
  private closed = false

  subscribe(listener: (value: T) => void) {
    if (!this.closed) this.listeners.add(listener)
    return () => {
      this.listeners.delete(listener)
    }
  }

  /** Each listener is called on its own, after the sender is done: one that fails or connects again harms nobody. */
  publish(value: T) {
    for (const listener of this.listeners) {
      queueMicrotask(() => {
        if (this.listeners.has(listener)) listener(value)
      })
    }
  }

  close() {
    this.closed = true
    this.listeners.clear()
  }
}

const decode = (data: ArrayBuffer) => new TextDecoder('utf-8', { fatal: true }).decode(data)

function readEvent(frame: string): RealtimeEvent | null {
  try {
    const [name, data = null] = JSON.parse(frame.slice(frame.indexOf('[')))
    return typeof name === 'string' ? { name, data } : null
  } catch {
    return null
  }
}

export const realtimeClient = new BrintovaRealtimeClient(
  () => secureStorageService.getAccessToken(),
  AppConfig.realtimeWebSocketUrl,
  undefined,
  renewAccessToken,
)
