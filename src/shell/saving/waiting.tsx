import type { WaitOut } from '@/core/saving/until-answered'
import { cover, uncover } from '@/ui/dialogs/ask'
import { UnansweredSheet } from './unanswered-sheet'

const pauses = [1500, 3000, 5000, 5000]
const longestPause = 10_000
/** How often the server is asked for somebody who has left; about two minutes. */
const longestSearch = 15

/** Ends after the pause, and at once when the line is back. */
const pause = (count: number) =>
  new Promise<void>(done => {
    const finish = () => {
      clearTimeout(timer)
      removeEventListener('online', finish)
      done()
    }
    const timer = setTimeout(finish, pauses[count - 1] ?? longestPause)
    addEventListener('online', finish)
  })

/** For small switches: three tries that nobody notices, and then the failure. */
export const waitQuietly: WaitOut = async ({ count, canAsk, failure }) => {
  if (!canAsk || count > 3) throw failure
  await pause(count)
  return false
}

export interface WaitingOptions {
  /** Where the person can look whether it was saved: "قائمة الفروع". */
  lookIn?: string
  /** They wait no longer. The form should close, since nobody knows yet what a correction would correct. */
  onLeave?: () => void
}

/**
 * Waits with the person for one action's lost answers. The first loss passes unseen, unless only they can send again.
 * Then a sheet lies over the page until the answer is known. Whoever leaves it, or the page, is told later in a line.
 */
export function waitWithPerson({ lookIn, onLeave }: WaitingOptions) {
  const sheet = {}
  let hasLeft = false
  /** One for each write that waits; an action may send several at once. */
  const waiting = new Set<{ ask: (isWish: boolean) => void; goOnAlone: () => void }>()
  const all = (name: 'ask' | 'goOnAlone') => {
    const each = [...waiting]
    waiting.clear()
    for (const one of each) one[name](true)
  }

  function leave() {
    if (hasLeft) return
    hasLeft = true
    uncover(sheet)
    all('goOnAlone')
  }

  const show = (canAsk: boolean, isAsking = false) =>
    cover(
      sheet,
      <UnansweredSheet
        {...{ lookIn, isAsking, canAsk }}
        onConfirm={() => {
          show(canAsk, true)
          all('ask')
        }}
        onLeave={() => {
          leave()
          onLeave?.()
        }}
      />,
    )

  const waitOut: WaitOut = ({ count, canAsk, failure }) =>
    new Promise((resolve, reject) => {
      const goOnAlone = () => {
        if (canAsk && count <= longestSearch) void pause(count).then(() => resolve(false))
        else reject(failure)
      }
      if (hasLeft) return goOnAlone()
      const write = { ask: resolve, goOnAlone }
      waiting.add(write)
      const needsPerson = count > 1 || !canAsk
      if (needsPerson) show(canAsk)
      if (!canAsk) return
      void pause(count).then(() => {
        if (!waiting.delete(write)) return
        if (needsPerson) show(canAsk, true)
        resolve(false)
      })
    })

  return {
    waitOut,
    leave,
    hasLeft: () => hasLeft,
    end() {
      waiting.clear()
      uncover(sheet)
    },
  }
}
