import { noteServerTime } from '@/core/time/server-now'
import { TaggedReplies } from './tagged-replies'

export type FailureKind =
  'connectionTimeout' | 'sendTimeout' | 'receiveTimeout' | 'badResponse' | 'cancel' | 'connectionError' | 'unknown'

export interface ApiResponse {
  status: number
  headers: Headers
  /** The reply's JSON, or its bytes when they were asked for. */
  data: unknown
}

export interface TransportRequest {
  method: string
  path: string
  query?: Readonly<Record<string, unknown>>
  headers: Record<string, string>
  /** Sent as JSON, or as it is when it is a form. */
  data?: unknown
  /** How long the server may stay silent, in milliseconds. */
  receiveTimeout?: number
  bytes?: boolean
  /** The session it belongs to. Without one its reply is not remembered. */
  session?: string
  /** Sent as it stands: no token is added, and a refusal has no consequences for the session. */
  detached?: boolean
}

export class TransportFailure extends Error {
  constructor(
    readonly kind: FailureKind,
    message: string,
    readonly response?: ApiResponse,
  ) {
    super(message)
  }
}

/** Sends "forbidden" whenever the server refuses something to the signed-in person for lack of a right. */
export const refusals = new EventTarget()

/** How often the person's rights have changed, or may have. */
let rights = 0

/** What was read until now is not shown again, whatever its tag says. */
export const rightsHaveChanged = () => {
  rights += 1
}
export const haveRightsChanged = () => rights > 0

export type Transport = (request: TransportRequest) => Promise<ApiResponse>

/**
 * Sends requests with the browser's own client. That client cannot tell a slow connection from a slow answer,
 * so a request that ran out of time may always have reached the server and is never called `connectionTimeout`.
 */
export function fetchTransport(baseUrl: string, fetcher: typeof fetch = fetchOrTakeEarly): Transport {
  const tagged = new TaggedReplies()
  return async request => {
    const form = request.data instanceof FormData
    const text = form || request.data === undefined ? '' : JSON.stringify(request.data)
    const headers = { ...request.headers }
    // The browser writes the boundary between the parts of a form into this header itself.
    if (form) delete headers['Content-Type']

    const url = baseUrl + request.path + queryText(request.query)
    const token = headers.Authorization ?? ''
    const session = request.session && request.session + rights
    const isRead = request.method === 'GET'
    const isTagged = isRead && token && !request.bytes
    // Asked for every request, so that a guest's ends what the last person read.
    const last = session ? tagged.take(isTagged ? url : '', session) : undefined
    if (last) headers['If-None-Match'] = last.headers.get('ETag') ?? ''

    try {
      new Headers(headers)
    } catch {
      throw new TransportFailure('cancel', 'The browser refuses these headers')
    }

    const patience = request.receiveTimeout ?? 45_000
    // A photographed receipt needs two minutes and more on a weak line (64 kbit/s are 8 bytes a millisecond).
    const sending = form || text.length > 50_000 ? Math.max(45_000, text.length / 8) : 0
    const aborter = new AbortController()
    let timer = setTimeout(() => aborter.abort(), patience + sending)
    try {
      const reply = await fetcher(url, {
        method: request.method,
        headers,
        body: form ? (request.data as FormData) : text || undefined,
        signal: aborter.signal,
        credentials: 'same-origin',
        // What a person may read must not stay on the phone. With `no-store` beside a tag, servers would send the whole reply,
        // and a write would first ask a server of another name whether it may.
        cache: isRead && token && !last ? 'no-store' : 'default',
      })
      // Any other reply may come from the browser's cache.
      if (token) noteServerTime(reply.headers.get('Date'))
      clearTimeout(timer)
      timer = setTimeout(() => aborter.abort(), patience)
      if (last && reply.status === 304) {
        // A reply that nobody reads to its end keeps its connection.
        await reply.text()
        tagged.keep(url, session, last)
        return last
      }
      const wantsBytes = request.bytes && reply.ok
      const response = {
        status: reply.status,
        headers: reply.headers,
        data: wantsBytes ? new Uint8Array(await reply.arrayBuffer()) : readBody(await reply.text(), reply.ok),
      }
      if (reply.ok) {
        if (isTagged) tagged.keep(url, session, response)
        return response
      }
      // An expired token or a server that is being restarted says nothing of what the phone knows.
      if (last && (reply.status === 401 || reply.status >= 500)) tagged.keep(url, session, last)
      if (reply.status === 403 && token) {
        rightsHaveChanged()
        refusals.dispatchEvent(new Event('forbidden'))
      }
      throw new TransportFailure('badResponse', `HTTP ${reply.status}`, response)
    } catch (error) {
      if (error instanceof TransportFailure) throw error
      if (aborter.signal.aborted) throw new TransportFailure('receiveTimeout', 'Receive timeout')
      throw new TransportFailure('connectionError', 'Connection error')
    } finally {
      clearTimeout(timer)
    }
  }
}

declare global {
  /** A reply that index.html asked for while the app itself was still on its way. It serves once. */
  var earlyReply: { href: string; reply: Promise<Response> } | undefined
}

const fetchOrTakeEarly: typeof fetch = (url, init) => {
  const early = globalThis.earlyReply
  const isAnonymous = !(init?.headers as Record<string, string> | undefined)?.Authorization
  if (early?.href !== url || init?.method !== 'GET' || !isAnonymous) return fetch(url, init)
  globalThis.earlyReply = undefined
  return early.reply
}

function readBody(text: string, ok: boolean): unknown {
  if (!text.trim()) return null
  try {
    return JSON.parse(text)
  } catch {
    // A page of the network's own (a sign-in page of the hotspot, say) must not pass for an empty answer.
    if (ok) throw new TransportFailure('unknown', 'Unreadable reply')
    return text
  }
}

function queryText(query: TransportRequest['query'] = {}) {
  const pairs = new URLSearchParams()
  for (const [name, value] of Object.entries(query)) {
    for (const one of Array.isArray(value) ? value : [value]) {
      if (one !== null && one !== undefined) pairs.append(name, String(one))
    }
  }
  const text = pairs.toString()
  return text && `?${text}`
}
