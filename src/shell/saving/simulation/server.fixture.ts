import { authLogout } from '@/core/http/api-endpoints/auth'
import { refreshPath } from '@/core/http/session-keeper'
import { TransportFailure, type TransportRequest } from '@/core/http/transport'
import { clock } from './clock.fixture'

/** What can happen to a write, and the last ones to a read. With a number alone, the server has not done it. */
export const faults = [
  'never arrives',
  'answer lost',
  'line lost with the answer',
  'arrives late',
  '422',
  '500',
  '500 though done',
  '504 though done',
  '503 to a look',
  'nothing in a look',
  'a refusal in a look',
]

export type Texts = Record<string, string>
const newRecord = (text: string): Texts => ({ price: text, note: text, stock: text, status: text, flag: text })

/** It moves a record on, and changes nothing else. */
export const isStep = (body: Texts) => Object.keys(body).join() === 'status'

export interface Row {
  id: number
  at: number
  person: string
  kind: string
  content?: string
  price?: string
  /** The records that it was made of. */
  parts?: number[]
  hours?: string
  /** The hours that a colleague has given it since. */
  byColleague?: string
  /** A colleague has made it. */
  isTheirs?: boolean
}

/** A record for each person and lists that they add to, behind a line that fails. */
export class Server {
  readonly records: Record<string, Texts> = { A: newRecord('A0'), B: newRecord('B0') }
  readonly rows: Row[] = []
  readonly writes: { at: number; person: string; kind: string; body: Texts; before: Texts }[] = []
  /** Whose they are, by their tokens. */
  readonly sessions = new Map<string, string>()
  /** Tokens that were good for a while, and are to be renewed. */
  readonly tired = new Map<string, string>()
  private readonly answers = new Map<string, { status: number; data: Row }>()
  /** What happens to the next writes. */
  faults: string[] = []
  deadUntil = 0
  /** When something could not be read for the last time. */
  unreadAt = 0
  onTheWay = 0
  /** The statuses that were reached by a step, as a record's history tells them. */
  steps = ''

  constructor(private readonly note: (line: string) => void) {}

  async send(request: TransportRequest) {
    this.onTheWay += 1
    await clock.wait(200)
    const isDead = clock.now < this.deadUntil
    const isLook = request.method === 'GET'
    const next = request.path === refreshPath ? -1 : this.faults.findIndex(one => isLook === one.endsWith('a look'))
    const [due = ''] = next < 0 ? [] : this.faults.splice(next, 1)
    const fault = isDead ? 'never arrives' : due
    const isHollow = fault.endsWith('in a look')
    if (isLook && fault) this.unreadAt = clock.now
    const isDone = !fault || fault.endsWith('though done') || isHollow || /answer/.test(fault)
    const answer = isDone ? this.answer(request) : undefined
    if (fault === 'arrives late' && request.method === 'POST') clock.set(() => this.answer(request), 4000)
    if (fault.startsWith('line lost')) this.deadUntil = clock.now + 20_000
    await clock.wait(200)
    this.onTheWay -= 1
    const status = Number.parseInt(fault, 10) || answer?.status
    if (!status || fault === 'answer lost' || clock.now < this.deadUntil)
      throw new TransportFailure('connectionError', '')
    const response = { status, data: answer?.data as unknown, headers: new Headers() }
    if (status >= 400) throw new TransportFailure('badResponse', '', response)
    if (isHollow) response.data = fault.startsWith('nothing') ? null : { success: false, message: 'busy' }
    return response
  }

  private answer({ method, path, headers, data }: TransportRequest) {
    if (path === refreshPath) return this.renew((data as Texts).refreshToken ?? '')
    if (path === authLogout) return { status: 200, data: {} }
    const person = this.sessions.get(headers.Authorization ?? '')
    if (!person) return { status: 401, data: { code: 'SESSION_INVALID' } }
    const record = this.records[person] ?? {}
    const [, kind = '', id] = path.split('/')
    const rows = this.rows.filter(one => one.person === person && one.kind === kind)
    if (method === 'GET') return { status: 200, data: kind === 'record' ? { ...record, steps: this.steps } : rows }

    const key = `${person} ${headers['Idempotency-Key']}`
    const known = this.answers.get(key)
    const body = data as Texts
    // Some servers know only the keys of new records.
    if (known && !isStep(body)) return known
    if (isStep(body)) this.steps += `${body.status} `
    this.note(`${person} ${method} ${path} ${JSON.stringify(body)}`)
    this.writes.push({ at: clock.now, person, kind, body, before: { ...record } })
    const row: Row = { id: this.rows.length + 1, at: clock.now, person, kind, ...body }
    if (kind === 'record') Object.assign(record, body)
    else if (id) Object.assign(rows.find(one => one.id === Number(id)) ?? {}, body)
    else this.rows.push(row)
    const answer = { status: 200, data: row }
    this.answers.set(key, answer)
    return answer
  }

  private renew(token: string) {
    const person = this.tired.get(token)
    if (!person) return { status: 401, data: { code: 'INVALID_REFRESH_TOKEN' } }
    this.tired.delete(token)
    const renewed = `${token}+`
    this.sessions.set(`Bearer ${renewed}`, person)
    return { status: 200, data: { data: { access_token: renewed, refresh_token: renewed } } }
  }
}
