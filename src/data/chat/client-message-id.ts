import { authController } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'

interface Unanswered {
  content: string
  stamp: string
}

const unanswered = new Map<string, Partial<Unanswered>>()
authController.onPersonChange(() => unanswered.clear())

let lastStamp = 0

/**
 * The server knows a message by its `clientMessageId`. So a message keeps its stamp, also over a reload, until the server
 * has accepted it or another is sent from the same `source` in its place.
 */
export async function withMessageStamp<Result>(
  source: string,
  content: string,
  send: (stamp: string) => Promise<Result>,
) {
  const kept = personalDraft<Partial<Unanswered>>(`brintova.unanswered-message.${source}`)
  const remember = (message: Partial<Unanswered>) => {
    unanswered.set(source, message)
    kept.keep(message)
  }
  const before = unanswered.get(source) ?? kept.read()
  lastStamp = Math.max(lastStamp + 1, Date.now() * 1000)
  const stamp = (before.content === content && before.stamp) || String(lastStamp)
  remember({ content, stamp })
  const result = await send(stamp)
  remember({})
  return result
}
