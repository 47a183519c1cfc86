import type { SecureUploadedFile } from '@/core/files/secure-files'
import type { ShownMessage } from './message-bubble'

/** A message that was sent from this device. */
export interface SentMessage {
  /** The same at every try. */
  stamp: string
  text: string
  files: readonly SecureUploadedFile[]
  /**
   * Unconfirmed: the answer was lost, and the message has not been seen in the conversation. Unsent: there was no line,
   * and it never left the phone.
   */
  state: 'sending' | 'sent' | 'unconfirmed' | 'unsent' | 'refused'
  /** Why it was refused. */
  reason?: string
  /** The last message that the conversation held when this one was written. */
  after?: string
  /** Its id in the conversation, once it has been seen there. */
  seenAs?: string
}

/**
 * Finds the sent messages among those that the server has given; few servers give the stamp back. A message stands after
 * those that were there when it was written, and has the same words and as many files. Gives the stamp by the id.
 */
export function recognise(messages: readonly ShownMessage[], sent: readonly SentMessage[]) {
  const stamps = new Map(sent.flatMap(one => (one.seenAs ? [[one.seenAs, one.stamp]] : [])))
  const missing = sent.filter(one => !one.seenAs)
  const accepted = missing.filter(one => one.state === 'sent')

  function claim(one: SentMessage, isIt: (message: ShownMessage) => boolean) {
    const from = messages.findIndex(message => message.id === one.after) + 1
    const found = messages.slice(from).find(message => message.mine && !stamps.has(message.id) && isIt(message))
    if (found) stamps.set(found.id, one.stamp)
    return !found
  }
  const hasContentOf = (one: SentMessage) => (message: ShownMessage) =>
    words(message.text) === words(one.text) && (message.files?.length ?? 0) === one.files.length

  // Of two equal messages, the one that the server has accepted is the one that is there.
  const unlike = accepted.filter(one => claim(one, hasContentOf(one)))
  for (const one of missing) if (one.state !== 'sent') claim(one, hasContentOf(one))
  // The server may have changed the words that it accepted.
  for (const one of unlike) claim(one, () => true)
  return stamps
}

const words = (text: string | null | undefined) => (text ?? '').trim().replace(/\s+/g, ' ')
