import { isDropped } from '@/core/saving/until-answered'
import { runWrite } from '@/data/query/run-write'
import { draw } from '@/ui/draw.fixture'
import { waitQuietly } from '../waiting'
import { app, Phone } from './app.fixture'
import { clock } from './clock.fixture'
import { Fate } from './fate.fixture'
import { hasDraft, hasHours, isButton, isEdit, type Kind, usePage } from './forms.fixture'
import { hasMade, type Wish } from './memory.fixture'
import type { Texts } from './server.fixture'

interface Page extends ReturnType<typeof usePage> {
  kind: Kind
  close: () => void
  /** Of its last press, which may have been before a reload. */
  wish?: Wish
  isPressed?: boolean
  isDone?: boolean
}

type Name = Exclude<keyof People, 'live' | 'wrong' | 'diary' | 'saves'>

/** Two people who share a phone, and a colleague of whoever holds it. */
export class People extends Fate {
  private readonly phone = new Phone(request => this.server.send(request))
  private readonly pages: Page[] = []
  /** The forms into which they have typed something new since the last press. */
  private readonly unpressed = new Set<string>()
  private page: Page | undefined
  private isFlipping = false

  /** One line of a story. */
  async live(name: Name, ...details: unknown[]) {
    app.showSnack = text => this.hear(text)
    // At the beginning, and when the server has ended their session.
    if (!app.state.user) await this.signIn(this.person)
    this.note([name, ...details].join(' '))
    await (this[name] as (...all: unknown[]) => unknown)(...details)
    await clock.pass(0)
  }

  // ---------------------------------------------------------------- what they do

  /** They wait until they can, and then do. */
  async save(kind: Kind, field: string, value: number, isPatient: boolean, trouble: [Name, ...unknown[]]) {
    if (!(await this.isReady(isPatient))) return
    if (this.page?.kind !== kind || isButton(kind)) await this.open(kind)
    await this.type(field, value)
    await this.live(...trouble)
    await this.press()
    await clock.pass(1000)
    if (this.sheet?.canAsk) this.wrong.add('a first lost answer is shown, though the app finds out by itself')
  }

  /** Opens the form of what they did last, and presses if that still stands in it. */
  async again(isPatient: boolean, isCorrected: boolean) {
    if (!(await this.isReady(isPatient))) return
    if (isCorrected) this.correct()
    const last = this.wishes.findLast(one => one.person === this.person && one.kind && !isButton(one.kind))
    if (last?.kind) await this.open(last.kind)
    if (await this.isReady(true)) await this.press()
  }

  private async isReady(isPatient: boolean) {
    let since = clock.now
    for (let count = 0; this.isHeld && count < 9; count++) {
      if (this.sheet || !app.state.user) since = clock.now
      // Its pages have closed with the session.
      if (!app.state.user) await this.signIn(this.person)
      else if (!this.sheet) await clock.pass(3000)
      else if (isPatient || this.sheet.onKeep) this.confirm()
      else await this.leave()
      await clock.pass(1000)
    }
    if (this.isHeld && clock.now - since > 25_000) this.wrong.add('a form is held for long, and nobody is asked')
    if (!app.state.user) await this.signIn(this.person)
    return !this.isHeld
  }

  async open(kind: Kind) {
    if (this.sheet) return
    this.close()
    Object.assign(location, { pathname: `/${kind}` })
    const record: Texts = {}
    for (let count = 0; !record.price && count < 20; count++) {
      const reading = app.apiClient.get('/record', { forceRefresh: true })
      reading.then(({ data }) => Object.assign(record, data)).catch(() => {})
      await clock.pass(count ? 4000 : 1000)
    }
    if (!record.price || this.page) return
    const last = this.wishes.findLast(one => one.person === this.person && one.kind === kind)
    const page = this.draw(kind, record, this.unpressed.has(`${this.person} ${kind}`) ? undefined : last)
    this.page = page
    const typed = this.unsaved.get(`${this.person} ${kind}`) ?? {}
    for (const name in typed)
      if (page.values[name] !== typed[name]) this.wrong.add(`${typed[name]} was typed, and is gone`)
    if (!isEdit(kind) && last?.end === 'done' && !Object.keys(typed).length && page.values.content)
      this.wrong.add(`${page.values.content} is saved, and still stands in the form`)
    await clock.pass(0)
    // What the server has is no change any more.
    if (isEdit(kind)) this.keepTyped()
  }

  private draw(kind: Kind, record: Texts, wish?: Wish) {
    const page = { kind, wish } as Page
    const id = this.pages.push(page)
    const onDone = () => page === this.page && this.close()
    page.close = draw(() => void Object.assign(page, usePage(kind, record, id, onDone)))
    return page
  }

  async type(field: string, value: number) {
    const { page } = this
    const name = page && isEdit(page.kind) ? field : 'content'
    const text = `${this.person}${value}`
    if (!page || isButton(page.kind) || this.isHeld || page.values[name] === text) return
    if (name === 'content') {
      // Something new that is typed again is meant again. They look first what became of the last one.
      if (page.wish?.end === 'unclear') await clock.pass(5000)
      // Meanwhile the session may have ended, and its page with it.
      if (page !== this.page || this.isHeld || !app.state.user) return
      page.wish = undefined
      this.unpressed.add(`${this.person} ${page.kind}`)
    }
    page.set({ [name]: text })
    await clock.pass(0)
    this.keepTyped()
  }

  async press() {
    const { page } = this
    if (!page || this.isHeld || !Object.keys(page.changes).length) return
    const { kind, wish, values, changes, isPressed } = page
    // Its page shows the next step by now.
    if (isButton(kind) && isPressed) return
    const isSame = wish?.words.content && wish.words.content === values.content && wish.end !== 'done'
    // What may have arrived is put back with the next press.
    const tried = isPressed && wish?.end === 'unclear' ? wish.words : {}
    const words = Object.keys({ ...tried, ...changes }).map(name => [name, changes[name] ?? values[name]])
    page.wish = isSame ? wish : this.remember(this.person, Object.fromEntries(words), kind)
    Object.assign(page.wish, { end: 'running', until: Number.POSITIVE_INFINITY, leftAt: undefined })
    page.isPressed = true
    this.unpressed.delete(`${this.person} ${kind}`)
    page.submit()
  }

  close() {
    if (!this.sheet) this.goElsewhere()
  }

  private goElsewhere() {
    this.page?.close()
    this.page = undefined
    Object.assign(location, { pathname: '/' })
  }

  /** Presses on. Asked whether something was saved, they look. */
  confirm() {
    const { sheet, page } = this
    if (!sheet?.onKeep) return sheet?.onConfirm?.()
    const { wish } = page ?? {}
    if (!wish || !(this.hasTwin(wish) || this.server.rows.some(row => hasMade(wish, row)))) {
      if (wish && wish.kind !== 'top-up' && sheet.stands === undefined && this.server.unreadAt < wish.from - 2000)
        this.wrong.add('is asked whether it was saved, though the list tells')
      return sheet.onKeep()
    }
    this.end(wish, 'done')
    sheet.onDrop?.()
  }

  /** Waits no longer. The next page takes its time to load. */
  async leave() {
    const { sheet } = this
    if (!sheet?.onLeave) return
    this.giveUp()
    if (this.page?.wish) this.page.wish.leftAt = clock.now
    sheet.onLeave()
    Object.assign(location, { pathname: '/' })
    await clock.pass(500)
    this.close()
  }

  async reload() {
    const { page } = this
    this.giveUp()
    this.page = undefined
    this.isFlipping = false
    this.phone.load()
    if (page) await this.open(page.kind)
  }

  async signIn(person: string) {
    const { page } = this
    this.giveUp()
    this.goElsewhere()
    await clock.pass(0)
    if (this.sheet) this.wrong.add('a sheet lies over the next page')
    // Drafts go with their person, and wait only for one whose session the server has ended.
    if (app.state.user || person !== this.person)
      for (const draft of [...this.unsaved.keys()]) {
        if (!draft.startsWith(this.person)) continue
        this.unsaved.delete(draft)
        this.unpressed.delete(draft)
      }
    this.person = person
    const token = `token ${this.diary.length}`
    this.server.sessions.set(`Bearer ${token}`, person)
    this.server.tired.clear()
    await this.phone.signIn(person, token)
    if (page) await this.open(page.kind)
  }

  /**
   * Flips a small switch beside the form, which waits in silence, as news do that are marked as read. A slow phone is busy
   * with it for a while after the answer.
   */
  flip(busy = 0) {
    if (this.sheet || this.isFlipping) return
    const data = { flag: `${this.diary.length}` }
    const wish = Object.assign(this.remember(this.person, data), { end: 'running', until: Number.POSITIVE_INFINITY })
    this.isFlipping = true
    const hear = clock.onThisPage((end: Wish['end']) => {
      this.isFlipping = false
      this.end(wish, end)
    })
    const store = () => busy && new Promise(done => setTimeout(done, busy))
    runWrite(() => app.apiClient.patch('/record', { data }).then(store), { waitOut: waitQuietly }).then(
      () => hear('done'),
      error => hear(error.unknownOutcome || error.followsLoss || isDropped(error) ? 'unclear' : 'refused'),
    )
  }

  /** They find what they have just made in its list, and correct it there. */
  private correct() {
    this.close()
    const row = this.server.rows.findLast(one => one.person === this.person && one.content && !one.isTheirs)
    if (row) row.price = `${this.diary.length}`
  }

  /** Somebody else changes the record. Nothing guards against that between a look and the write that follows at once. */
  async colleague(field: string) {
    do await clock.pass(50)
    while (this.server.onTheWay)
    // The page shows the new state, with another button.
    if (this.page?.kind === 'step' && !this.isHeld) this.close()
    this.interfere(field)
  }

  /** The end: the line is good again, they answer what they are asked, and see what there is. */
  async judge() {
    this.fault()
    this.noLine(0)
    await clock.pass(60_000)
    const { kind = 'item' } = this.page ?? {}
    if (this.isHeld && (isEdit(kind) || isButton(kind))) this.wrong.add('what harms nothing waits for its person')
    if (app.state.user && this.page?.isPressed && !this.isHeld && this.page.wish?.end === 'running')
      this.wrong.add('nobody says how a save has ended')
    if (this.page?.isDone) this.wrong.add('a form stays open though it is saved')
    for (let count = 0; count < 20; count++) {
      await clock.pass(20_000)
      this.confirm()
    }
    if (this.isHeld) this.wrong.add('a save does not end')
    this.giveUp()
    this.compare()
  }

  // ---------------------------------------------------------------- what they see and hear

  /** Nothing can be typed or pressed. */
  private get isHeld() {
    return Boolean(this.sheet || this.page?.busy)
  }

  private keepTyped() {
    const { page } = this
    if (page && hasDraft(page.kind)) this.unsaved.set(`${this.person} ${page.kind}`, { ...page.changes })
  }

  private hear(text: string) {
    this.note(`   the app says: ${text}`)
    const [, id, message = ''] = /^(\d+) (.*)$/s.exec(text) ?? []
    const page = this.pages[Number(id) - 1]
    const { wish } = page ?? {}
    if (!page || !wish) return
    page.isDone = message.startsWith('done')
    if (/لم يصل تأكيد|خرجت قبل/.test(message) && page === this.page && !wish.leftAt)
      this.wrong.add(`who is still here is told: ${message}`)
    if (app.state.user && wish.person !== this.person)
      this.wrong.add(`${this.person} hears what became of ${wish.person}'s`)
    if (wish.kind === 'parts' && message.startsWith('done, ') && wish.words.note) {
      const { note, ...words } = wish.words
      Object.assign(wish, { words })
      this.end(Object.assign(this.remember(wish.person, { note }, 'parts'), { from: wish.from }), 'unclear')
    }
    // Its record may stand there without the hours.
    const isUnclear =
      wish.kind === 'workshop' || /قد تكون العملية تمت|ربما وصلت محاولتك|قد يكون بعض ما كتبته حُفظ/.test(message)
    this.end(wish, message.startsWith('done') ? 'done' : isUnclear ? 'unclear' : 'refused')
    if (
      message === 'done' &&
      hasHours(wish.kind) &&
      !(this.hasTwin(wish) || this.server.rows.some(row => row.hours && hasMade(wish, row)))
    )
      this.wrong.add('a branch has no hours, and nobody says so')
  }
}
