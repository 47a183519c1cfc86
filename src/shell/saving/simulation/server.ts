import { TransportFailure, type TransportRequest } from '@/core/http/transport'
import { clock } from './clock'

/** What can happen to a write, and the last one to a read. With a number alone, the server has not done it. */
export const faults = [
  'never arrives',
  'answer lost',
  'arrives late',
  '422',
  '500',
  '500 though done',
  '504 though done',
  '503 to a look',
]

export type Texts = Record<string, string>
const newRecord = (text: string): Texts => ({ price: text, note: text, stock: text, status: text })

export interface Row {
  id: number
  at: number
  person: string
  kind: string
  content?: string
  hours?: string
  /** The hours that a colleague has given it since. */
  byColleague?: string
}

/** A record for each person and lists that they add to, behind a line that fails. */
export class Server {
  readonly records: Record<string, Texts> = { A: newRecord('A0'), B: newRecord('B0') }
  readonly rows: Row[] = []
  readonly writes: { at: number; person: string; body: Texts; before: Texts }[] = []
  /** Whose they are, by their tokens. */
  readonly sessions = new Map<string, string>()
  private readonly answers = new Map<string, { status: number; data: Row }>()
  /** What happens to the next writes. */
  faults: string[] = []
  deadUntil = 0
  onTheWay = 0

  constructor(private readonly note: (line: string) => void) {}

  async send(request: TransportRequest) {
    this.onTheWay += 1
    await clock.wait(200)
    const isDead = clock.now < this.deadUntil
    const isLook = request.method === 'GET'
    const next = this.faults.findIndex(one => isLook === (one === '503 to a look'))
    const [due = ''] = next < 0 ? [] : this.faults.splice(next, 1)
    const fault = isDead ? 'never arrives' : due
    const isDone = !fault || fault === 'answer lost' || fault.endsWith('though done')
    const answer = isDone ? this.answer(request) : undefined
    if (fault === 'arrives late' && request.method === 'POST') clock.set(() => this.answer(request), 4000)
    await clock.wait(200)
    this.onTheWay -= 1
    const status = Number.parseInt(fault, 10) || answer?.status
    if (!status || fault === 'answer lost' || clock.now < this.deadUntil)
      throw new TransportFailure('connectionError', '')
    const response = { status, data: answer?.data, headers: new Headers() }
    if (status >= 400) throw new TransportFailure('badResponse', '', response)
    return response
  }

  private answer({ method, path, headers, data }: TransportRequest) {
    const person = this.sessions.get(headers.Authorization ?? '')
    if (!person) return { status: 401, data: { code: 'SESSION_INVALID' } }
    const record = this.records[person] ?? {}
    const [, kind = '', id] = path.split('/')
    const rows = this.rows.filter(one => one.person === person && one.kind === kind)
    if (method === 'GET') return { status: 200, data: kind === 'record' ? { ...record } : rows }

    const key = `${person} ${headers['Idempotency-Key']}`
    const known = this.answers.get(key)
    if (known) return known
    const body = data as Texts
    this.note(`${person} ${method} ${path} ${JSON.stringify(body)}`)
    this.writes.push({ at: clock.now, person, body, before: { ...record } })
    const row: Row = { id: this.rows.length + 1, at: clock.now, person, kind, ...body }
    if (kind === 'record') Object.assign(record, body)
    else if (id) Object.assign(rows.find(one => one.id === Number(id)) ?? {}, body)
    else this.rows.push(row)
    const answer = { status: 200, data: row }
    this.answers.set(key, answer)
    return answer
  }
}
