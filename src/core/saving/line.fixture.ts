import { ApiClient } from '../http/api-client'
import { TransportFailure, type TransportRequest } from '../http/transport'
import type { PressOptions, SentPosts } from './press'

export const pause = (time = 2) => new Promise(resolve => setTimeout(resolve, time))

/** A bad line to a server that honours keys. */
class Line {
  /** What becomes of the next requests to a path. */
  trouble: Record<string, (number | 'lost' | 'empty' | 'unsent')[]> = {}
  /** The answers from a path wait for these. */
  gates: Record<string, Promise<unknown>> = {}
  readonly sent: TransportRequest[] = []
  readonly carriedOut: string[] = []
  private readonly keys = new Set<unknown>()
  session = 1
  api = this.openPage()

  openPage() {
    return new ApiClient(
      request => this.answer(request),
      () => {
        const began = this.session
        return () => began === this.session
      },
    )
  }

  /** Its answers wait until the test lets them go. */
  hold(path: string) {
    let go = () => {}
    this.gates[path] = new Promise<void>(done => (go = done))
    return go
  }

  private async answer(request: TransportRequest) {
    const { method, path, headers } = request
    this.sent.push(request)
    const fault = this.trouble[path]?.shift()
    if (fault === 'unsent') throw new TransportFailure('sendTimeout', '')
    const isRefused = typeof fault === 'number' && fault < 500
    const key = headers['Idempotency-Key']
    if (method !== 'GET' && !isRefused && !this.keys.has(key)) {
      this.keys.add(key)
      this.carriedOut.push(`${method} ${path}`)
    }
    await (this.gates[path] ?? pause())
    const response = { status: Number(fault) || 200, headers: new Headers(), data: [{ id: this.carriedOut.length }] }
    if (fault === 'empty') return { ...response, data: null }
    if (fault === 'lost') throw new TransportFailure('connectionError', '')
    if (fault) throw new TransportFailure('badResponse', '', response)
    return response
  }
}

export let line = new Line()
export const openLine = () => {
  line = new Line()
}

export const press = (work: () => Promise<unknown>, options?: PressOptions) =>
  line.api.once(work, options).then(
    () => 'done',
    () => 'failed',
  )
export const adjust = (by = 5) => line.api.post('/stock/1/adjust', { data: { by } })
export const patch = () => line.api.patch('/a/1', { data: { price: 5 } })

/** Presses again and again, as an unchanged form does that had no clear answer. */
export function unchangedForm() {
  let goesOn: SentPosts | undefined
  const onSent = (posts: SentPosts) => {
    goesOn = structuredClone(posts)
  }
  return (work: () => Promise<unknown>, onlyLooks = false) => press(work, { goesOn, onSent, onlyLooks })
}
