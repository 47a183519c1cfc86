import type { Loss, WaitOut } from '@/core/saving/until-answered'
import { shortPause } from '@/platform/line'
import { cover, uncover } from '@/ui/dialogs/ask'
import { UnansweredSheet } from './unanswered-sheet'

const pauses = [1500, 3000, 5000, 5000]
const longestPause = 10_000
/** How often, at most, the server is read for somebody who has left: for about two minutes. */
const longestSearch = 15

const pause = (count: number) => shortPause(pauses[count - 1] ?? longestPause)

/** For what nobody waits for, such as news that are marked as read: three more tries in silence, and then the failure. */
export const waitQuietly: WaitOut = async ({ count, canAsk, failure }) => {
  if (!canAsk || count > 3) throw failure
  await pause(count)
  return 'waited'
}

export interface WaitingOptions {
  /** Where the person can look whether it was saved: "قائمة الفروع". */
  lookIn?: string
  /** What was sent is a text of theirs, not a press of a button. */
  isForm?: boolean
  /** They wait no longer. The form should close, since nobody knows yet what a correction would correct. */
  onLeave?: () => void
}

/**
 * Waits with the person for one press's lost answers. The first loss is not shown, unless only they can send again. From
 * the second on a sheet lies over the page until the answer is known. Once they leave the sheet or the page, nothing more
 * is sent: the press is given `hasLeft` together with `waitOut`. What the server still shows is told at the foot of the screen.
 */
export function waitWithPerson({ lookIn, isForm, onLeave }: WaitingOptions) {
  const sheet = {}
  let hasLeft = false
  let isSheetLeft = false
  /** One for each write that waits; a press may send several at once. */
  const waiting = new Set<(next: 'confirmed' | 'waited') => void>()
  const goOn = (next: 'confirmed' | 'waited') => {
    const each = [...waiting]
    waiting.clear()
    for (const one of each) one(next)
  }

  function leave() {
    hasLeft = true
    uncover(sheet)
    goOn('waited')
  }

  const show = (loss: Loss, isAsking = false) =>
    cover(
      sheet,
      <UnansweredSheet
        {...{ lookIn, isForm, isAsking }}
        canAsk={loss.canAsk}
        stands={loss.stands}
        onConfirm={() => {
          show(loss, true)
          goOn('confirmed')
        }}
        onLeave={() => {
          isSheetLeft = true
          leave()
          onLeave?.()
        }}
      />,
    )

  const waitOut: WaitOut = loss =>
    new Promise((resolve, reject) => {
      const { count, canAsk, failure } = loss
      if (hasLeft && count > longestSearch) return reject(failure)
      waiting.add(resolve)
      const needsPerson = !hasLeft && (count > 1 || !canAsk)
      if (needsPerson) show(loss)
      if (!canAsk) return
      void pause(count).then(() => {
        if (!waiting.delete(resolve)) return
        if (needsPerson) show(loss, true)
        resolve('waited')
      })
    })

  return {
    waitOut,
    leave,
    hasLeft: () => hasLeft,
    /** They left the sheet, which has told them where they stand. */
    hasLeftSheet: () => isSheetLeft,
    end() {
      waiting.clear()
      uncover(sheet)
    },
  }
}
