import type { ApiException } from '@/core/http/api-exception'
import { app } from './app.fixture'
import { clock } from './clock.fixture'
import { hasHours } from './forms.fixture'
import { Memory } from './memory.fixture'
import type { Row } from './server.fixture'

/** What happens to people while they save. */
export class Fate extends Memory {
  protected person = 'A'

  wait = clock.pass

  /** The token has served its time, and the next request brings a new one. */
  renew() {
    const { sessions, tired } = this.server
    for (const [token, person] of sessions) tired.set(token.replace('Bearer ', ''), person)
    sessions.clear()
  }

  setBack() {
    clock.shift -= 3_600_000
  }

  /** The server ends the session, and the page hears of it with its next request. */
  async expire() {
    this.server.sessions.clear()
    this.server.tired.clear()
    app.apiClient.get('/record', { forceRefresh: true }).catch(() => {})
    await clock.pass(1000)
  }

  fault(fault = '', times = 0, next = '') {
    this.server.faults = [...Array(times).fill(fault), next]
  }

  noLine(time: number) {
    this.server.deadUntil = clock.now + time
  }

  /** Picks a file, which is uploaded at once. */
  async upload() {
    await clock.pass(50)
    const upload = () => app.apiClient.uploadMultipart('/file', new FormData())
    if (!this.sheet) this.besides(app.apiClient.once(upload))
  }

  /** The page asks for news. */
  poll() {
    this.besides(app.apiClient.get('/record'))
  }

  /** What no press has sent is no press's to refuse. */
  private besides(request: Promise<unknown>) {
    const isSameSession = app.apiClient.watchSession()
    const hear = clock.onThisPage((error: ApiException) => {
      if (isSameSession() && (!error.errorCode || error.errorCode === 'cancel'))
        this.wrong.add(`what stands beside a press is refused: ${error.message}`)
    })
    request.catch(hear)
  }

  protected get sheet() {
    return [...app.sheets.values()].at(-1)?.props
  }

  /** What a colleague does at this moment. */
  protected interfere(field: string) {
    const text = `C${this.diary.length}`
    if (field === 'hours') {
      const branch = this.server.rows.findLast(one => one.person === this.person && hasHours(one.kind))
      return void Object.assign(branch ?? {}, { hours: text, byColleague: text })
    }
    if (field === 'alike' || field === 'equal') {
      const { kind = '', words } = this.wishes.findLast(one => one.person === this.person && one.words.content) ?? {}
      if (!words) return
      const { content } = words
      const price = field === 'equal' ? content : text
      const row = { kind, content, price, person: this.person, at: clock.now, isTheirs: true }
      return void this.server.rows.push({ id: this.server.rows.length + 1, ...row } as Row)
    }
    const record = this.server.records[this.person] ?? {}
    // They take the last step back, as a customer does who opens a dispute again.
    const words = field === 'back' ? { status: record.status?.replace(/\+$/, '') ?? '' } : { [field]: text }
    Object.assign(record, words)
    this.remember(this.person, words)
  }
}
