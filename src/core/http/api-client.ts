import { AppConfig } from '@/core/config'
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
  data?: unknown
  queryParameters?: Query
  idempotencyKey?: string
  receiveTimeout?: number
  retryOnConnectFailure?: boolean
}

/** The one way to the server: a short read cache, one request for equal reads, and failures as `ApiException`. */
export class ApiClient {
  private readonly replies = new Map<string, { response: ApiResponse; expiresAt: number }>()
  private readonly pending = new Map<string, Promise<ApiResponse>>()
  private generation = 0

  constructor(private readonly transport: Transport) {}

  async get(path: string, options: GetOptions = {}): Promise<ApiResponse> {
    const { queryParameters = {}, cacheTtl = 8000, forceRefresh = false, retryReceiveTimeout = false } = options
    this.dropOldReplies()
    const key = cacheKey(path, queryParameters)
    const known = this.replies.get(key)
    if (known && !forceRefresh && Date.now() < known.expiresAt) return known.response
    const underWay = this.pending.get(key)
    if (underWay) return underWay

    const { generation } = this
    const transient = ['connectionTimeout', 'connectionError', ...(retryReceiveTimeout ? ['receiveTimeout'] : [])]
    const reading = this.execute({ method: 'GET', path, query: queryParameters, headers: {} }, transient)
      .then(response => {
        if (cacheTtl && generation === this.generation)
          this.replies.set(key, { response, expiresAt: Date.now() + cacheTtl })
        return response
      })
      .finally(() => {
        if (this.pending.get(key) === reading) this.pending.delete(key)
      })
    this.pending.set(key, reading)
    return reading
  }

  post(path: string, options: WriteOptions = {}) {
    return this.write('POST', path, options)
  }

  patch(path: string, options: WriteOptions = {}) {
    return this.write('PATCH', path, options)
  }

  put(path: string, data: unknown) {
    return this.write('PUT', path, { data })
  }

  delete(path: string, { data }: { data?: unknown } = {}) {
    return this.write('DELETE', path, { data })
  }

  uploadMultipart(form: FormData) {
    return this.write('POST', '/product-imports/jobs/upload', { data: form, receiveTimeout: 90_000 })
  }

  /** A protected file, whole. Fails as the transport does, since callers tell the statuses apart. */
  async download(path: string): Promise<{ bytes: Uint8Array; headers: Headers }> {
    const { data, headers } = await this.transport({ method: 'GET', path, headers: {}, bytes: true })
    return { bytes: data as Uint8Array, headers }
  }

  /** Tells the server something about a session that is already gone here. Nothing depends on the answer. */
  async sendDetached(path: string, token: string, data: unknown, method = 'POST') {
    const headers = { Authorization: `Bearer ${token}` }
    await this.transport({ method, path, headers, data, receiveTimeout: 8000, detached: true })
  }

  /** Makes the next reads reach the server. */
  forgetReads() {
    this.generation += 1
    this.replies.clear()
    this.pending.clear()
  }

  private async write(method: string, path: string, options: WriteOptions) {
    const { data, queryParameters: query, idempotencyKey, receiveTimeout, retryOnConnectFailure } = options
    // A browser sends a POST again by itself when the connection breaks before the answer. With a key of its own for
    // this one press, the server can tell the repetition from a second press.
    const key = idempotencyKey || (method === 'POST' ? randomKey() : '')
    const headers: Record<string, string> = key ? { 'Idempotency-Key': key } : {}
    this.forgetReads()
    try {
      return await this.execute(
        { method, path, query, headers, data, receiveTimeout },
        retryOnConnectFailure ? ['connectionTimeout'] : [],
      )
    } finally {
      // A poll that ran beside the write may have read, and kept, the state from before it.
      this.forgetReads()
    }
  }

  private async execute(request: TransportRequest, transient: string[]): Promise<ApiResponse> {
    try {
      try {
        return await this.transport(request)
      } catch (failure) {
        if (!(failure instanceof TransportFailure) || !transient.includes(failure.kind)) throw failure
        await new Promise(resolve => setTimeout(resolve, 280))
        return await this.transport(request)
      }
    } catch (failure) {
      throw failure instanceof TransportFailure ? toApiException(failure) : failure
    }
  }

  private dropOldReplies() {
    const now = Date.now()
    for (const [key, { expiresAt }] of this.replies) if (expiresAt <= now) this.replies.delete(key)
    for (const key of this.replies.keys()) {
      if (this.replies.size <= 160) break
      this.replies.delete(key)
    }
  }
}

const randomKey = () => Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('-')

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

export const apiClient = new ApiClient(keeper.transport)
