import { AppConfig } from '@/core/config'
import { isMap } from '@/core/read/read'
import { type EnteredPost, lookFor, Press, Presses, type PressOptions } from '@/core/saving/press'
import { CarriedOut, isHarmless, mayHaveHappened, unreadable, untilAnswered } from '@/core/saving/until-answered'
import { type ReadBack, takeReadBack } from '@/core/saving/write-or-confirm'
import { localStorageService } from '@/core/storage/local-storage-service'
import { secureStorageService } from '@/core/storage/secure-storage-service'
import { ApiException } from './api-exception'
import { errorMessageOf } from './error-message'
import { SessionKeeper } from './session-keeper'
import { type ApiResponse, fetchTransport, type Transport, TransportFailure, type TransportRequest } from './transport'

export type { ApiResponse } from './transport'

type Query = Readonly<Record<string, unknown>>

interface GetOptions {
  queryParameters?: Query
  /** How long the reply may answer the same question again, in milliseconds. */
  cacheTtl?: number
  forceRefresh?: boolean
  retryReceiveTimeout?: boolean
}

interface WriteOptions {
  /** A function builds it anew for each try, where it holds more than the person changed. */
  data?: unknown
  queryParameters?: Query
  /** Only where the server wants a key of a certain form, or where equal content may be meant twice. One intent, one key. */
  idempotencyKey?: string
  /** With a fixed key the server may bring back its answer to something older: this throws then. `before` is what stood there. */
  checkAnswer?: (before: unknown) => Promise<void>
  /** A question that travels by POST (a quote, a check): it changes nothing, and asking again gets a new answer. */
  onlyAsks?: boolean
  /** It only prepares a new record, as a picture's file does. When it is found, the record may still be missing. */
  isGroundwork?: boolean
  receiveTimeout?: number
  retryOnConnectFailure?: boolean
}

/** The one way to the server: a short read cache, one request for equal reads, and failures as `ApiException`. */
export class ApiClient {
  private readonly replies = new Map<string, { response: ApiResponse; at: number; lifetime: number }>()
  private readonly pending = new Map<string, Promise<ApiResponse>>()
  private generation = 0
  private readonly presses = new Presses()
  /** The writes that are under way, by their keys. */
  private readonly onTheirWay = new Map<string, Promise<ApiResponse>>()
  /** How many writes have changed something, or may have. */
  writeCount = 0
  /** Their paths, until `afterWrite` takes them. */
  readonly writtenPaths = new Set<string>()

  constructor(
    private readonly transport: Transport,
    /** Asked when something begins; the function it gives says later whether the session is still the same. */
    readonly watchSession: () => () => boolean = () => () => true,
  ) {}

  /** Runs one press of a person with all its requests. It ends with its session: see `Press`. */
  once<Result>(work: () => Promise<Result>, options: PressOptions = {}) {
    return this.presses.run(new Press(options, options.opensSession ? () => true : this.watchSession()), work)
  }

  /** Another takes the place of this press: nothing more of it is sent or told. */
  endPress(name: string) {
    this.presses.end(name)
  }

  get(path: string, options: GetOptions = {}): Promise<ApiResponse> {
    if (takeReadBack()) throw new Error('`writeOrConfirm` takes one write. What that needs is read before.')
    return this.presses.follow(async press => {
      const reply = await this.read(path, options)
      if (press?.looks && isHollow(reply)) throw unreadable()
      return reply
    }, true)
  }

  post(path: string, options: WriteOptions = {}) {
    return this.write('POST', path, options)
  }

  patch(path: string, options: WriteOptions = {}) {
    return this.write('PATCH', path, options)
  }

  put(path: string, options: WriteOptions) {
    return this.write('PUT', path, options)
  }

  delete(path: string, options: Pick<WriteOptions, 'data' | 'receiveTimeout'> = {}) {
    return this.write('DELETE', path, options)
  }

  uploadMultipart(path: string, form: FormData) {
    return this.write('POST', path, { data: form, receiveTimeout: 90_000 })
  }

  /** A protected file, whole. Fails as the transport does, since callers tell the statuses apart. */
  async download(path: string): Promise<{ bytes: Uint8Array; headers: Headers }> {
    const { data, headers } = await this.transport({ method: 'GET', path, headers: {}, bytes: true })
    return { bytes: data as Uint8Array, headers }
  }

  /** Tells the server something about a session that is already gone here. Nothing depends on the answer. */
  sendDetached(path: string, token: string, data: unknown, method = 'POST') {
    const headers: Record<string, string> = token ? { Authorization: `Bearer ${token}` } : {}
    return this.transport({ method, path, headers, data, receiveTimeout: 8000, detached: true })
  }

  /** What a write is made of or judged by is the server's word of this moment, not one that was kept from before. */
  private async afresh<Found>(press: Press | undefined, read: () => Promise<Found>) {
    this.forgetReads()
    if (press) press.looks += 1
    try {
      return await this.presses.within(press, read)
    } finally {
      if (press) press.looks -= 1
    }
  }

  /** Makes the next reads reach the server. */
  forgetReads() {
    this.generation += 1
    this.replies.clear()
    this.pending.clear()
  }

  private async read(path: string, options: GetOptions) {
    const { queryParameters = {}, cacheTtl = 8000, forceRefresh = false, retryReceiveTimeout = false } = options
    const key = cacheKey(path, queryParameters)
    const known = this.replies.get(key)
    if (known && !forceRefresh && isFresh(known)) return known.response
    const underWay = this.pending.get(key)
    if (underWay) return underWay

    const { generation } = this
    const transient = ['connectionTimeout', 'connectionError', ...(retryReceiveTimeout ? ['receiveTimeout'] : [])]
    const reading = this.execute({ method: 'GET', path, query: queryParameters, headers: {} }, transient)
      .then(response => {
        if (generation === this.generation) this.keepReply(key, response, cacheTtl)
        return response
      })
      .finally(() => this.pending.delete(key))
    this.pending.set(key, reading)
    return reading
  }

  private write(method: string, path: string, options: WriteOptions) {
    const hasHappened = takeReadBack()
    return this.presses.follow(press => this.send(method, path, options, press, hasHappened))
  }

  private async send(method: string, path: string, options: WriteOptions, press?: Press, hasHappened?: ReadBack) {
    const { data, queryParameters: query, receiveTimeout, retryOnConnectFailure, onlyAsks } = options
    const { isGroundwork = data instanceof FormData } = options
    const transient = retryOnConnectFailure ? ['connectionTimeout'] : []
    const build = typeof data === 'function' ? () => this.afresh(press, async () => data()) : undefined
    // Before the waiting begins: without a line nothing has been sent yet.
    let body = build ? await build() : data
    let key = options.idempotencyKey || randomKey()
    const isPost = press && !onlyAsks && !isHarmless(method)
    const post = isPost ? press.enter(path, { key, at: Date.now(), isGroundwork }) : undefined
    if (post?.answer) return { ...post.answer, headers: new Headers() }
    if (post) key = post.key

    let before = post?.before
    const readBack = () =>
      hasHappened && before !== null ? () => this.afresh(press, () => hasHappened(before)) : undefined
    let isFirst = true
    const send = async () => {
      if (build && !isFirst) {
        const now = await build()
        // Another body under the same key could be refused, or taken for the first.
        if (JSON.stringify(now) !== JSON.stringify(body)) key = randomKey()
        body = now
      }
      const isRepeat = !isFirst || post?.isRetry
      isFirst = false
      press?.check()
      this.forgetReads()
      post?.leaves(before)
      const sent = key
      const headers = { 'Idempotency-Key': inHeader(sent) }
      const sending = this.execute({ method, path, query, data: body, receiveTimeout, headers }, transient)
      this.onTheirWay.set(sent, sending)
      try {
        return await sending
      } catch (error) {
        if (error instanceof ApiException) {
          if (press && mayHaveHappened(error)) press.isLate = true
          // For whoever looks for it meanwhile.
          else if (isRepeat) error.followsLoss = true
        }
        throw error
      } finally {
        this.onTheirWay.delete(sent)
      }
    }

    try {
      if (onlyAsks) return await send()
      if (press?.isLooking) return await this.look(press, key, post, readBack())
      const isRetry = post?.isRetry
      if (isOffline() && !isRetry) throw new ApiException(notSent, { errorCode: 'offline' })
      if (hasHappened?.before && !isRetry) {
        before = await this.afresh(press, hasHappened.before).catch(() => null)
      }
      const response = await untilAnswered({
        ...{ method, send, isRetry },
        hasHappened: readBack(),
        waitOut: press?.options.waitOut,
        hasLeft: () => press?.hasLeft,
        looksFirst: !post && press?.isLate,
      })
      await this.presses.within(press, () => options.checkAnswer?.(before))
      post?.answered(response)
      this.noteWrite(path)
      return response
    } catch (error) {
      if (error instanceof CarriedOut) {
        if (press && !isGroundwork) press.isLooking = false
        post?.found()
        this.noteWrite(path)
      } else {
        post?.failed(error)
        if (error instanceof ApiException && error.unknownOutcome) this.noteWrite(path)
      }
      throw error
    } finally {
      // A poll that ran beside the write may have read, and kept, the state from before it.
      this.forgetReads()
    }
  }

  /** Finds out how a write of an earlier press ended, and sends nothing. */
  private async look(press: Press, key: string, post?: EnteredPost, readBack?: () => Promise<unknown>) {
    const answer = await this.onTheirWay.get(key)?.catch(error => {
      if (!mayHaveHappened(error)) throw error
    })
    // Without an answer to its groundwork the record itself has never left.
    const mayBeThere = post?.isRetry && (readBack || !post.isGroundwork)
    if (!answer) return lookFor(mayBeThere ? post.at : undefined, readBack)
    if (!post?.isGroundwork) press.isLooking = false
    post?.answered(answer)
    return answer
  }

  private noteWrite(path: string) {
    this.writeCount += 1
    this.writtenPaths.add(path)
  }

  private async execute(request: TransportRequest, transient: string[]): Promise<ApiResponse> {
    const isSameSession = this.watchSession()
    try {
      try {
        return await this.transport(request)
      } catch (failure) {
        if (!(failure instanceof TransportFailure) || !transient.includes(failure.kind)) throw failure
        await new Promise(resolve => setTimeout(resolve, 280))
        if (!isSameSession()) throw new TransportFailure('cancel', 'تغيّر الحساب على هذا الجهاز. حاول مرة أخرى.')
        return await this.transport(request)
      }
    } catch (failure) {
      throw failure instanceof TransportFailure ? toApiException(failure) : failure
    }
  }

  private keepReply(key: string, response: ApiResponse, lifetime: number) {
    this.replies.set(key, { response, at: Date.now(), lifetime })
    this.dropOldReplies()
    // A long list's reply weighs megabytes, and no later request may come to clear it away.
    setTimeout(this.dropOldReplies, lifetime + 100)
  }

  private readonly dropOldReplies = () => {
    for (const [key, reply] of this.replies) if (!isFresh(reply)) this.replies.delete(key)
    for (const key of this.replies.keys()) {
      if (this.replies.size <= 160) break
      this.replies.delete(key)
    }
  }
}

/** Not, either, once the phone's clock has been set back. */
const isFresh = ({ at, lifetime }: { at: number; lifetime: number }) => Math.abs(Date.now() - at) < lifetime

export const randomKey = () =>
  Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('-')

/** A header takes Latin letters only, and a transfer's number may have been typed in Arabic digits. */
const inHeader = (key: string) => (/^[\x20-\x7e]*$/.test(key) ? key : encodeURIComponent(key))

const isOffline = () => globalThis.navigator?.onLine === false
const notSent = 'لا يوجد اتصال بالإنترنت، ولم يُرسل شيء. أعد المحاولة عند عودة الاتصال.'

/** Some servers refuse, or say nothing at all, with a 200. */
const isHollow = ({ data }: ApiResponse) => data === null || (isMap(data) && data.success === false)

function toApiException({ kind, message, response }: TransportFailure) {
  const text = errorMessageOf(response?.data) || message || 'common.error.unexpected'
  return new ApiException(text, { statusCode: response?.status, errorCode: kind })
}

function cacheKey(path: string, query: Query) {
  const names = Object.keys(query).sort()
  return names.length ? `${path}?${names.map(name => `${name}=${stable(query[name])}`).join('&')}` : path
}

/** Equal values give equal texts, in whatever order their keys were written. */
function stable(value: unknown): string {
  if (value === null || value === undefined) return ''
  if (typeof value !== 'object') return String(value)
  if (Symbol.iterator in value) return `[${Array.from(value as Iterable<unknown>, stable).join(',')}]`
  const map = value as Record<string, unknown>
  return `{${Object.keys(map)
    .sort()
    .map(key => `${key}:${stable(map[key])}`)
    .join(',')}}`
}

type Listener = () => void
const sessionClearedListeners = new Set<Listener>()

/** Called when the server has ended the session and this device's copy of it has been removed. */
export function onSessionCleared(listener: Listener) {
  sessionClearedListeners.add(listener)
  return () => {
    sessionClearedListeners.delete(listener)
  }
}

const keeper = new SessionKeeper(fetchTransport(AppConfig.baseUrl), secureStorageService, localStorageService, () => {
  for (const listener of sessionClearedListeners) listener()
})

/** Gets a new access token in place of one that the server refused, or ends the session when there is none to get. */
export const renewAccessToken = (refused: string) => keeper.renew(refused)

export const apiClient = new ApiClient(keeper.transport, () => secureStorageService.mark.watch())
