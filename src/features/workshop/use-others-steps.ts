import { useLayoutEffect, useRef } from 'react'
import { isWrittenOn, type Versioned } from '@/data/maintenance/versioned'
import { restSteps } from '@/ui/buttons/step-rest'
import { showSnack } from '@/ui/feedback/snack'

/**
 * For the page of a booking or a repair, which the customer and colleagues move on meanwhile: the buttons may then stand
 * elsewhere, and rest for a moment. An open form hides the page, so the new state is said over it.
 */
export function useOthersSteps<Seen extends Versioned>(record: Seen | undefined, stateOf: (now: Seen) => string) {
  const last = useRef(record)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new answer of the server tells of a step
  useLayoutEffect(() => {
    const before = last.current
    last.current = record
    if (!before || !record || before.statusVersion === record.statusVersion || isWrittenOn(before)) return
    if (!document.querySelector('dialog[open]')) restSteps('everywhere')
    else if (stateOf(before) !== stateOf(record)) showSnack(`تغيّرت الحالة الآن: ${stateOf(record)}`)
  }, [record])
}
