import { clock } from './clock.fixture'
import type { Kind } from './forms.fixture'
import { isStep, type Row, Server, type Texts } from './server.fixture'

/** Something that somebody meant, and what they were told of it. */
export interface Wish {
  person: string
  /** None for what was there from the start, and for what colleagues do. */
  kind?: Kind
  /** Fields of the record, or the `content` of something new. */
  words: Texts
  /** Only between these may it reach the server. */
  from: number
  until: number
  end: 'running' | 'done' | 'refused' | 'unclear'
  /** When they left its sheet, if they have not pressed since. */
  leftAt?: number
  row?: Row
}

/** What people meant and were told, and what must hold in the end. */
export class Memory {
  readonly diary: string[] = []
  readonly wrong = new Set<string>()
  protected readonly server = new Server(line => this.note(`   the server: ${line}`))
  protected readonly wishes: Wish[] = []
  /** What was typed and is not saved yet, by person and form. */
  protected readonly unsaved = new Map<string, Texts>()
  private readonly begin = clock.now

  /** How often something of theirs has reached the server. */
  get saves() {
    return this.server.writes.length
  }

  constructor() {
    for (const [person, record] of Object.entries(this.server.records)) this.remember(person, { ...record })
  }

  protected note(line: string) {
    this.diary.push(`${((clock.now - this.begin) / 1000).toFixed(1).padStart(7)} s  ${line}`)
  }

  protected remember(person: string, words: Texts, kind?: Kind) {
    const wish: Wish = { person, kind, words, from: clock.now, until: clock.now, end: 'done' }
    this.wishes.push(wish)
    return wish
  }

  protected end(wish: Wish, end: Wish['end']) {
    wish.end = end
    // What has left by now still arrives, if need be with a new token, and a slow server may be at something new for a while.
    wish.until = Math.min(wish.until, clock.now + (wish.words.content ? 4500 : 1500))
    const typed = this.unsaved.get(`${wish.person} ${wish.kind}`) ?? {}
    if (end === 'done') for (const name in typed) if (typed[name] === wish.words[name]) delete typed[name]
  }

  /** They wait no longer. */
  protected giveUp() {
    for (const one of this.wishes) if (one.end === 'running') this.end(one, 'unclear')
  }

  protected compare() {
    const edits = this.server.writes.filter(one => !one.body.content)
    for (const { person, body, before, at } of edits)
      for (const [name, text] of Object.entries(body)) {
        if (!this.isMeant(name, text, person, before, at) && text !== before[name])
          this.wrong.add(`${text} was written over ${name} ${before[name]} of ${person}`)
      }
    for (const { person, body } of edits.filter(one => isStep(one.body))) {
      const same = (words: Texts) => words.status === body.status
      const presses = this.wishes.filter(one => one.kind === 'step' && one.person === person && same(one.words))
      const taken = edits.filter(one => isStep(one.body) && one.person === person && same(one.body))
      if (taken.length > presses.length)
        this.wrong.add(`${body.status} was taken again, though somebody had taken it back`)
    }
    for (const row of this.server.rows.filter(one => one.content && !one.isTheirs)) {
      if (row.byColleague && row.hours !== row.byColleague)
        this.wrong.add(`${row.hours} was written over the hours ${row.byColleague} of a colleague`)
      if (new Set(row.parts).size !== (row.parts ?? []).length) this.wrong.add(`${row.content} has a part twice`)
      const owners = this.wishes.filter(one => !one.row && one.end !== 'refused' && hasMade(one, row))
      const told = owners.filter(one => one.end === 'done')
      const owner = told.find(one => !this.hasTwin(one)) ?? told[0] ?? owners[0]
      if (owner) owner.row = row
      else this.wrong.add(`${row.kind} ${row.content} is there, and was not meant`)
    }
    for (const wish of this.wishes)
      if (wish.words.content && wish.end === 'done' && !wish.row && !this.hasTwin(wish))
        this.wrong.add(`${wish.kind} ${wish.words.content} is told as done, and is not there`)
    for (const [person, record] of Object.entries(this.server.records))
      for (const [name, text] of Object.entries(record))
        if (!this.mayStand(person, name, text)) this.wrong.add(`the ${name} of ${person} must not be ${text}`)
  }

  /** A colleague has made the very same meanwhile, and nobody can tell them apart. */
  protected hasTwin({ person, kind, words, from }: Wish) {
    const isTwin = ({ isTheirs, ...row }: Row) =>
      isTheirs && row.person === person && row.kind === kind && row.at >= from
    return this.server.rows.some(row => isTwin(row) && row.content === words.content && row.price === words.content)
  }

  private isMeant(name: string, text: string, person: string, before: Texts, at: number) {
    if (name === 'status') return text === `${before.status}+`
    if (name === 'lot') return this.wishes.some(one => one.words.lot === text && at <= one.until)
    if (name === 'hours') return this.wishes.some(one => one.words.content === text && at <= (one.leftAt ?? at) + 1500)
    return name === 'flag' || this.wishes.some(one => one.kind && one.person === person && one.words[name] === text)
  }

  /** Somebody wrote it and was not told that it was refused, and nobody has written anything else since. */
  private mayStand(person: string, name: string, text: string) {
    const all = this.wishes.filter(one => one.person === person && one.words[name])
    const writes = this.server.writes.filter(
      one => one.kind === 'record' && one.person === person && one.body[name] === text,
    )
    return all.some(one => {
      const arrived = writes.find(({ at }) => at >= one.from)?.at ?? one.until
      const isOver = (later: Wish) =>
        later.end === 'done' && later.words[name] !== text && later.from > Math.min(arrived, one.until)
      return one.words[name] === text && one.end !== 'refused' && !all.some(isOver)
    })
  }
}

/** Whether it can be this wish's row. */
export const hasMade = ({ person, kind, words, from, until }: Wish, row: Row) =>
  !row.isTheirs &&
  row.person === person &&
  row.kind === kind &&
  row.content === words.content &&
  row.at >= from &&
  row.at <= until
