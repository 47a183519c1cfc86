import { randomKey } from '@/core/http/api-client'
import { writeMayHaveReachedServer } from '@/core/http/write-or-confirm'
import { personalDraft } from './auth/personal-draft'

export interface KeptTries<Try> {
  key: string
  sent: readonly Try[]
}

/** The tries of one form to create its record, as far as the server may have carried them out. */
export class OpenTries<Try> {
  /** The idempotency key that they share. */
  key: string
  sent: readonly Try[]

  constructor(
    kept?: KeptTries<Try>,
    private readonly onChange?: () => void,
  ) {
    this.key = kept?.key ?? randomKey()
    this.sent = kept?.sent ?? []
  }

  /** Noted before the request leaves, since the page may be gone before the answer. Only a clear refusal strikes it. */
  async send<Result>(one: Try, request: () => Promise<Result>) {
    const before = this.sent
    this.add(one)
    try {
      return await request()
    } catch (error) {
      if (!writeMayHaveReachedServer(error)) this.note(before)
      throw error
    }
  }

  add(one: Try) {
    this.note([...this.sent, one])
  }

  /** What the tries made is settled: the next one makes another record. */
  startAnew() {
    this.key = randomKey()
    this.note([])
  }

  private note(sent: readonly Try[]) {
    this.sent = sent
    this.onChange?.()
  }
}

/**
 * The draft of a form that creates a record, for `useFields`; one for each opened form. Its tries are stored inside it,
 * so a restored draft corrects the record that it may have made, and one that is saved or discarded takes them along.
 * They are stored in the clear: not for forms with a secret.
 */
export function creationDraft<Values extends object, Try>(name: string) {
  const shelf = personalDraft<{ changes?: Partial<Values>; tries?: KeptTries<Try> }>(name)
  const restored = shelf.read()
  let changes: Partial<Values> = restored.changes ?? {}
  const isEmpty = () => !Object.keys(changes).length
  const store = () => shelf.keep(isEmpty() ? {} : { changes, tries: { key: tries.key, sent: tries.sent } })
  // A request that outlives its discarded form must leave the next form's draft alone.
  const tries: OpenTries<Try> = new OpenTries(restored.tries, () => isEmpty() || store())
  return {
    tries,
    /** It was restored after a try whose outcome nobody saw. */
    mayBeSaved: tries.sent.length > 0,
    read: () => changes,
    keep(next: Partial<Values>) {
      changes = next
      store()
    },
  }
}
