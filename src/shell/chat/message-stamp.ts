import { ApiException } from '@/core/http/api-exception'
import { authController } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'

interface Unanswered {
  content?: string
  stamp?: string
}

const unanswered = new Map<string, Unanswered>()
authController.onPersonChange(() => unanswered.clear())

const kept = (source: string) => personalDraft<Unanswered>(`brintova.unanswered-message.${source}`)

function remember(source: string, message: Unanswered) {
  unanswered.set(source, message)
  kept(source).keep(message)
}

/** The same words from this source are a new message from here on. */
export const forgetMessageStamp = (source: string) => remember(source, {})

let lastStamp = 0

/** Names one message to the server, and grows with each. */
export function newMessageStamp() {
  lastStamp = Math.max(lastStamp + 1, Date.now() * 1000)
  return String(lastStamp)
}

/**
 * The server knows a second try of a message by its stamp, sent as `clientMessageId` or as the idempotency key. Equal
 * content alone does not make one, since people say "نعم" many times. So a message keeps its stamp, also over a reload,
 * only until it is answered, or another is sent from the same `source` in its place.
 */
export async function withMessageStamp<Result>(
  source: string,
  message: { text: string; files: readonly { id: string }[] },
  send: (stamp: string) => Promise<Result>,
) {
  const content = JSON.stringify([message.text, ...message.files.map(file => file.id)])
  const before = unanswered.get(source) ?? kept(source).read()
  const earlierStamp = before.content === content && before.stamp
  const stamp = earlierStamp || newMessageStamp()
  remember(source, { content, stamp })
  try {
    const result = await send(stamp)
    forgetMessageStamp(source)
    return result
  } catch (error) {
    if (!(error instanceof ApiException)) throw error
    // The client would keep the key for an hour, and take every equal message for this one.
    if (error.unknownOutcome) error.unknownOutcome.confirm()
    else if (!earlierStamp) forgetMessageStamp(source)
    throw error
  }
}
